#pragma once

#include "engine/content/FieldTypes.h"
#include "engine/content/XmlFile.h"

namespace hearth {

// Fills described fields from XML, and notes what doesn't fit. A value that fits into one text stands in an attribute;
// a record is an element with its fields as attributes, a list is an element with one element for each of its own. For
// .cpp files only.
class ValueReader {
public:
    explicit ValueReader(const XmlFile& file) : file_(file) {}
    virtual ~ValueReader() = default;

    void ReadAttribute(const DataType& type, void* value, pugi::xml_node element, pugi::xml_attribute attribute);
    void ReadElement(const DataType& type, void* value, pugi::xml_node element);
    // All attributes and elements of `element` are the record's fields.
    void ReadRecord(const RecordType& type, void* record, pugi::xml_node element);
    // For readers that know better what the elements in it are.
    void ReadAttributes(const RecordType& type, void* record, pugi::xml_node element);

    struct Place {
        const DataType* type = nullptr;  // none: there is no such field
        void* value = nullptr;
    };
    // A field by its name, or one of a record inside: "padding.left".
    static Place Find(const RecordType& type, void* record, std::string_view name);

protected:
    // What is wrong with the text, or nothing. Only layouts have objects that one could refer to.
    std::string ReadText(const DataType& type, void* value, std::string_view text);
    virtual std::string Point(const ReferenceType& type, void* reference, std::string_view text);
    virtual std::string Bind(const HandlerType& type, void* handler, std::string_view text);

    const XmlFile& file_;
};

// `text` in double quotes, for messages.
std::string Quoted(std::string_view text);

}  // namespace hearth
