/*
 * Turns a record into one line for a log by walking its type description. LogText writes the names
 * of the fields and AppendField their values, with quotes and words for none; Append does the bare
 * values and calls itself for what lies inside lists, maps and pointers. A record within a record
 * goes back through LogText, so its fields look the same at every depth.
 */
#include "engine/record/LogText.h"

#include "engine/base/Error.h"
#include "engine/base/Text.h"

namespace hearth {
namespace {

constexpr std::size_t longestList = 100;

void Append(std::string& out, const DataType& type, const void* value);

void AppendList(std::string& out, const ListType& type, const void* list) {
    const std::size_t size = type.Size(list);
    // A list of exactly 100 is still written out, one of 101 becomes "101 items". Maps have no
    // such limit.
    if (size > longestList) {
        out += std::to_string(size) + " items";
        return;
    }
    out += '[';
    // Empty before the first element, so the comma comes only between elements.
    std::string_view separator;
    type.ForEach(list, [&](const void* element) {
        out += separator;
        separator = ", ";
        Append(out, type.Element(), element);
    });
    out += ']';
}

void AppendMap(std::string& out, const MapType& type, const void* map) {
    out += '{';
    std::string_view separator;
    type.ForEach(map, [&](std::string_view key, const void* value) {
        out += separator;
        separator = ", ";
        out += key;
        out += '=';
        Append(out, type.Value(), value);
    });
    out += '}';
}

void Append(std::string& out, const DataType& type, const void* value) {
    switch (type.kind) {
        case DataType::Kind::Flag:
            out += *static_cast<const bool*>(value) ? "True" : "False";
            break;
        case DataType::Kind::Whole: {
            const std::int64_t number = static_cast<const WholeType&>(type).Get(value);
            const std::string_view name = static_cast<const WholeType&>(type).NameOf(number);
            // Both branches become a string_view, and for a number it points into a temporary
            // string that lives just until the end of this statement. Keeping the result in a
            // variable would leave it dangling.
            out += name.empty() ? std::to_string(number) : name;
            break;
        }
        case DataType::Kind::Real: {
            const RealType& real = static_cast<const RealType&>(type);
            // A float is passed on as a float, since widening would turn 0.1f into
            // 0.10000000149011612.
            out += real.IsSingle() ? ToText(*static_cast<const float*>(value)) : ToText(real.Get(value));
            break;
        }
        case DataType::Kind::Text: {
            const TextType& text = static_cast<const TextType&>(type);
            // An empty secret stays empty instead of masked, so the log tells whether there was
            // one.
            out += text.isSecret && !text.IsNothing(value) ? "***" : OneLine(std::string(text.Get(value)));
            break;
        }
        case DataType::Kind::List:
            return AppendList(out, static_cast<const ListType&>(type), value);
        case DataType::Kind::Map:
            return AppendMap(out, static_cast<const MapType&>(type), value);
        case DataType::Kind::Pointer:
            // None adds nothing here: a list of 1, none and 3 reads [1, , 3].
            if (const void* target = static_cast<const PointerType&>(type).Get(value))
                Append(out, static_cast<const PointerType&>(type).Target(), target);
            break;
        case DataType::Kind::Record:
            out += LogText(static_cast<const RecordType&>(type), value);
            break;
        case DataType::Kind::Other:
            out += "?";
            break;
    }
}

// A field says "null" for none and puts a text between quotes; elements of lists do neither.
void AppendField(std::string& out, const DataType& type, const void* value) {
    const DataType* shown = &type;
    if (type.kind == DataType::Kind::Pointer) {
        const void* target = static_cast<const PointerType&>(type).Get(value);
        shown = &static_cast<const PointerType&>(type).Target();
        if (!target) {
            // A list or map that is none looks like an empty one.
            out += shown->kind == DataType::Kind::List ? "[]" : shown->kind == DataType::Kind::Map ? "{}" : "null";
            return;
        }
        value = target;
    }
    const std::string_view quote = shown->kind == DataType::Kind::Text ? "\"" : "";
    out += quote;
    Append(out, *shown, value);
    out += quote;
}

}  // namespace

std::string LogText(const RecordType& declaredType, const void* record) {
    const RecordType& type = declaredType.RuntimeType(record);
    std::string out = "{";
    for (const RecordType::Field& field : type.fields) {
        // The opening brace alone makes the size 1, so more than that means that a field stands
        // before this one.
        if (out.size() > 1) out += ", ";
        out += '"';
        out += field.name;
        out += "\": ";
        AppendField(out, field.Type(), field.In(record));
    }
    out += '}';
    return out;
}

}  // namespace hearth
