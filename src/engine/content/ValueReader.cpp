/*
 * Writes XML texts and elements into C++ values that are known only by their type descriptions.
 * ReadRecord and ReadAttributes look up each name with Find and pass the place on to ReadElement
 * or ReadAttribute; these go down through records, lists, maps and pointers until a text is left
 * for ReadText. ReadText returns its problem as a text, empty for none, and the callers add where
 * in the file it is, so one wrong value is reported and the reading goes on.
 */
#include "engine/content/ValueReader.h"

#include <algorithm>

#include "engine/base/Suggestion.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"

namespace hearth {

namespace {

std::string NoField(const RecordType& type, std::string_view name) {
    std::vector<std::string_view> known;
    for (const RecordType::Field& field : type.fields) known.push_back(field.name);
    // Without a colon rfind gives npos, and npos + 1 is 0, so a name without namespaces stays
    // whole.
    const std::string_view own = type.name.substr(type.name.rfind(':') + 1);  // without namespaces
    return std::string(own) + " has no field " + Quoted(name) + Suggestion(name, known);
}

// Names are tried before numbers and in any case of letters. The value of an enumeration may also
// be written as a number, if Set accepts it.
std::string ReadWhole(const WholeType& type, void* value, std::string_view text) {
    std::vector<std::string_view> names;
    for (const WholeType::Member& member : type.members) {
        if (EqualsIgnoreCase(member.name, text)) {
            type.Set(value, member.value);
            return {};
        }
        names.push_back(member.name);
    }
    const std::optional<std::int64_t> number = ParseLong(text);
    if (number && type.Set(value, *number)) return {};
    if (type.isEnumeration) return Quoted(text) + " is no " + TypeName(type.cppType) + Suggestion(text, names);
    // A number that was parsed but that Set refused is out of range; anything else was no number
    // at all.
    return Quoted(text) + (number ? " is out of range" : " is no whole number");
}

// Where a text stands for several values, blanks part them.
std::vector<std::string_view> Words(std::string_view text) {
    // The words are views into `text`, which has to outlive them. " 3  40 " gives "3" and "40"; a
    // text of blanks alone gives none.
    std::vector<std::string_view> words;
    for (std::size_t at = 0; (at = text.find_first_not_of(" \t\r\n", at)) != text.npos;) {
        // After the last word there may be no blank, and find_first_of gives npos; the smaller of
        // both is then the text's end.
        const std::size_t end = std::min(text.find_first_of(" \t\r\n", at), text.size());
        words.push_back(text.substr(at, end - at));
        at = end;
    }
    return words;
}

}  // namespace

std::string Quoted(std::string_view text) {
    return '"' + std::string(text) + '"';
}

std::string ValueReader::ReadText(const DataType& type, void* value, std::string_view text) {
    switch (type.kind) {
        case DataType::Kind::Flag:
            // Unlike the names of an enumeration, these must be in small letters: "Yes" is
            // refused, and the value stays as it was.
            if (text != "yes" && text != "no" && text != "true" && text != "false")
                return Quoted(text) + " is neither yes nor no";
            *static_cast<bool*>(value) = text == "yes" || text == "true";
            return {};
        case DataType::Kind::Whole:
            return ReadWhole(static_cast<const WholeType&>(type), value, text);
        case DataType::Kind::Real:
            if (const std::optional<double> number = ParseDouble(text)) {
                static_cast<const RealType&>(type).Set(value, *number);
                return {};
            }
            return Quoted(text) + " is no number";
        case DataType::Kind::Text:
            static_cast<const TextType&>(type).Get(value) = text;
            return {};
        case DataType::Kind::List: {
            const ListType& list = static_cast<const ListType&>(type);
            const std::vector<std::string_view> words = Words(text);
            std::string problem;
            // What the list held before goes, even if a word then turns out to be wrong: the text
            // replaces a default and does not add to it.
            list.Clear(value);
            for (const std::string_view word : words)
                list.Add(value, [&](void* element) {
                    // Only the first problem is told. The words after it still add their elements,
                    // but are not read.
                    if (problem.empty()) problem = ReadText(list.Element(), element, word);
                });
            return problem;
        }
        case DataType::Kind::Pointer: {
            const PointerType& pointer = static_cast<const PointerType&>(type);
            return ReadText(pointer.Target(), pointer.Make(value), text);
        }
        case DataType::Kind::Record: {
            const auto& fields = static_cast<const RecordType&>(type).fields;
            // One number can stand for a whole record of real numbers: "8" for a record with four
            // such fields sets all four to 8. A single field of another kind, even a nested
            // record, rules this out.
            const bool areNumbers = std::all_of(fields.begin(), fields.end(), [](const RecordType::Field& field) {
                return field.Type().kind == DataType::Kind::Real;
            });
            if (!areNumbers) return "is written as an element, not as an attribute";
            // Tested once before any field is touched, so a wrong text changes none of them, and
            // the loop below need not look at what ReadText returns.
            if (!ParseDouble(text)) return Quoted(text) + " is not one number for all";
            for (const RecordType::Field& field : fields) ReadText(field.Type(), field.In(value), text);
            return {};
        }
        case DataType::Kind::Map:
            return "is written as an element, not as an attribute";
        case DataType::Kind::Other:
            break;
    }
    // The types left over share one kind and are told apart by their class.
    if (const auto* written = dynamic_cast<const WrittenType*>(&type))
        return written->Read(text, value) ? "" : Quoted(text) + " is not " + std::string(written->form);
    if (const auto* reference = dynamic_cast<const ReferenceType*>(&type)) return Point(*reference, value, text);
    if (const auto* handler = dynamic_cast<const HandlerType*>(&type)) return Bind(*handler, value, text);
    return "cannot be written in a file: it is a " + TypeName(type.cppType);
}

// This and Bind only refuse. A reader that knows the objects overrides them, and ReadText then
// reaches its versions.
std::string ValueReader::Point(const ReferenceType&, void*, std::string_view) {
    return "only layouts can refer to objects";
}

std::string ValueReader::Bind(const HandlerType&, void*, std::string_view) {
    return "only layouts can name what an object does";
}

void ValueReader::ReadAttribute(const DataType& type, void* value, pugi::xml_node element,
                                pugi::xml_attribute attribute) {
    const std::string problem = ReadText(type, value, attribute.value());
    // The brackets make a std::string of the right half first; two plain C strings could not be
    // added.
    if (!problem.empty()) file_.Report(element, attribute, attribute.name() + (": " + problem));
}

void ValueReader::ReadElement(const DataType& type, void* value, pugi::xml_node element) {
    switch (type.kind) {
        case DataType::Kind::Record:
            ReadRecord(static_cast<const RecordType&>(type), value, element);
            return;
        case DataType::Kind::Pointer: {
            const PointerType& pointer = static_cast<const PointerType&>(type);
            // The pointer leaves no trace in the XML: the element is read as if the target itself
            // stood there.
            ReadElement(pointer.Target(), pointer.Make(value), element);
            return;
        }
        case DataType::Kind::List: {
            const ListType& list = static_cast<const ListType&>(type);
            list.Clear(value);
            // Each child element is one item, whatever its name; comments and texts between them
            // are passed over.
            for (const pugi::xml_node item : element.children())
                if (item.type() == pugi::node_element)
                    list.Add(value, [&](void* target) { ReadElement(list.Element(), target, item); });
            return;
        }
        case DataType::Kind::Map: {
            const MapType& map = static_cast<const MapType&>(type);
            map.Clear(value);
            // Here the child's name is the key. Add returns false when the name does not fit the
            // key's type, and the item is then reported and the next one read.
            for (const pugi::xml_node item : element.children())
                if (item.type() == pugi::node_element &&
                    !map.Add(value, item.name(), [&](void* target) { ReadElement(map.Value(), target, item); }))
                    file_.Report(item, Quoted(item.name()) + " is no key of " + element.name());
            return;
        }
        default:
            // All other kinds stand as text inside the element, and blanks around it do not count:
            // " 12 " is read as "12".
            const std::string problem = ReadText(type, value, Trim(element.child_value()));
            if (!problem.empty()) file_.Report(element, element.name() + (": " + problem));
    }
}

void ValueReader::ReadRecord(const RecordType& type, void* record, pugi::xml_node element) {
    // Attributes come first, so where an attribute and a child element set the same field, the
    // child has the last word.
    ReadAttributes(type, record, element);
    for (const pugi::xml_node child : element.children()) {
        if (child.type() != pugi::node_element) continue;
        if (const Place place = Find(type, record, child.name()); place.type)
            ReadElement(*place.type, place.value, child);
        else
            file_.Report(child, NoField(type, child.name()));
    }
}

void ValueReader::ReadAttributes(const RecordType& type, void* record, pugi::xml_node element) {
    for (const pugi::xml_attribute attribute : element.attributes()) {
        if (const Place place = Find(type, record, attribute.name()); place.type)
            ReadAttribute(*place.type, place.value, element, attribute);
        else
            file_.Report(element, attribute, NoField(type, attribute.name()));
    }
}

// "padding.left" is cut at its first dot: "padding" is looked up here, and "left" by another call
// inside that record. An empty Place means that there is no such field.
ValueReader::Place ValueReader::Find(const RecordType& type, void* record, std::string_view name) {
    std::size_t next = 0;
    const std::size_t dot = name.find('.');
    const RecordType::Field* field = type.Find(name.substr(0, dot), next);
    if (!field) return {};
    if (dot == name.npos) return {&field->Type(), field->In(record)};
    // Only records that lie directly inside can be entered with a dot; pointers and lists are not
    // followed.
    if (field->Type().kind != DataType::Kind::Record) return {};
    return Find(static_cast<const RecordType&>(field->Type()), field->In(record), name.substr(dot + 1));
}

}  // namespace hearth
