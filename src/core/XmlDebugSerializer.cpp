/*
 * Writes records as indented XML by walking their type descriptions, and reads such text back into
 * a record. Write calls itself for nested values and asks TextOf first: what has a plain text
 * becomes an attribute or the content of an element, the rest becomes child elements. Reading
 * leaves the conversion to ValueReader and keeps only the handling of escaped input and mistakes
 * here.
 */
#include "core/XmlDebugSerializer.h"

#include <sstream>

#include "engine/base/Text.h"
#include "engine/content/ValueReader.h"

namespace hearth::XmlDebugSerializer {

namespace {

// None for what is written as an element.
std::optional<std::string> TextOf(const DataType& type, const void* value) {
    switch (type.kind) {
        case DataType::Kind::Flag:
            return *static_cast<const bool*>(value) ? "true" : "false";
        case DataType::Kind::Whole: {
            const WholeType& whole = static_cast<const WholeType&>(type);
            const std::string_view name = whole.NameOf(whole.Get(value));
            // A number without a name, such as an enumeration value that is no member, is written
            // as digits.
            return name.empty() ? std::to_string(whole.Get(value)) : std::string(name);
        }
        case DataType::Kind::Real: {
            const RealType& real = static_cast<const RealType&>(type);
            // Narrowed first, so that a single 0.1 is not written with the extra digits it has as
            // a double.
            return real.IsSingle() ? ToText(static_cast<float>(real.Get(value))) : ToText(real.Get(value));
        }
        case DataType::Kind::Text: {
            const TextType& text = static_cast<const TextType&>(type);
            // A secret that is set shows as stars, while one that is missing still looks missing.
            return text.isSecret && !text.IsNothing(value) ? "***" : text.Get(value);
        }
        default:
            return std::nullopt;
    }
}

void Write(pugi::xml_node element, const DataType& type, const void* value) {
    if (const std::optional<std::string> text = TextOf(type, value)) {
        element.text().set(text->c_str());
    } else if (type.kind == DataType::Kind::List) {
        const ListType& list = static_cast<const ListType&>(type);
        list.ForEach(value, [&](const void* item) { Write(element.append_child("item"), list.Element(), item); });
    } else if (type.kind == DataType::Kind::Map) {
        const MapType& map = static_cast<const MapType&>(type);
        map.ForEach(value, [&](std::string_view key, const void* item) {
            Write(element.append_child(std::string(key).c_str()), map.Value(), item);
        });
    } else if (type.kind == DataType::Kind::Pointer) {
        const PointerType& pointer = static_cast<const PointerType&>(type);
        // A null pointer writes nothing, which leaves the element made for it empty.
        if (const void* target = pointer.Get(value)) Write(element, pointer.Target(), target);
    } else if (type.kind == DataType::Kind::Record) {
        // The fields come from the object's actual type, so those of a derived record are written
        // too.
        const RecordType& record = static_cast<const RecordType&>(type).RuntimeType(value);
        for (const RecordType::Field& field : record.fields) {
            const std::string name(field.name);
            const void* content = field.In(value);
            if (const std::optional<std::string> text = TextOf(field.Type(), content))
                element.append_attribute(name.c_str()) = text->c_str();
            else if (!field.Type().IsNothing(content))
                Write(element.append_child(name.c_str()), field.Type(), content);
        }
    }
}

}  // namespace

std::string Serialize(const RecordType& type, const void* record) {
    pugi::xml_document document;
    // "hearth::Price" has its last colon at 7, so the name starts at 8. Without a colon, npos + 1
    // wraps to 0 and the whole name stays.
    const std::string name(type.name.substr(type.name.rfind(':') + 1));  // without namespaces
    Write(document.append_child(name.c_str()), type, record);
    std::ostringstream text;
    document.save(text, "    ");
    return text.str();
}

void Deserialize(std::string_view xml, const RecordType& type, void* record) {
    std::string text(Trim(xml));
    // Only text that doesn't already start with a tag is unescaped; in real XML this would turn
    // escaped characters in the content into markup.
    if (!text.starts_with('<')) text = Replace(Replace(text, "&lt;", "<"), "&gt;", ">");
    Mistakes mistakes;
    const XmlFile file(std::string(type.name), std::move(text), mistakes);
    // Must come before ReadRecord: mistakes in the XML itself throw, with the first as the
    // message, whereas those found while reading fields are only logged.
    if (!mistakes.IsEmpty()) throw Error(mistakes.All().front().ToText());
    ValueReader(file).ReadRecord(type, record, file.Root());
    mistakes.Log();
}

}  // namespace hearth::XmlDebugSerializer
