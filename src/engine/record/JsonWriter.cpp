/*
 * Appends a record to a string as JSON by walking its type description. Writer::Write picks the
 * form by the kind of the type and calls itself again for elements, map values, fields and targets
 * of pointers. Commas, line breaks and indentation come from Begin, Next and End alone, which
 * share one flag and one depth for all levels, so Next has to be called before each element or
 * member. Texts are checked byte by byte, so that broken UTF-8 cannot get into the document.
 */
#include <charconv>
#include <cmath>

#include "engine/base/Error.h"
#include "engine/record/Json.h"

namespace hearth {
namespace {

// How many bytes the UTF-8 character at the beginning takes, or 0 when it is broken.
std::size_t CharacterLength(std::string_view text) {
    // Past the end this gives 0, which is no continuation byte, so a character that is cut off,
    // such as E2 82 at the end of a text, counts as broken.
    const auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    const unsigned first = byte(0);
    const std::size_t length = first < 0x80                    ? 1
                               : first >= 0xC2 && first < 0xE0 ? 2
                               : first >= 0xE0 && first < 0xF0 ? 3
                               : first >= 0xF0 && first < 0xF5 ? 4
                                                               : 0;
    for (std::size_t i = 1; i < length; ++i)
        if ((byte(i) & 0xC0) != 0x80) return 0;
    const unsigned second = byte(1);
    // These have the right shape but are still not UTF-8: after E0 and F0 a longer form than
    // needed, after ED a surrogate half, after F4 a number above 10FFFF.
    const bool isOutside = (first == 0xE0 && second < 0xA0) || (first == 0xED && second >= 0xA0) ||
                           (first == 0xF0 && second < 0x90) || (first == 0xF4 && second >= 0x90);
    return isOutside ? 0 : length;
}

class Writer {
public:
    Writer(std::string& out, JsonForm form) : out_(out), form_(form) {}

    void Write(const DataType& type, const void* value) {
        switch (type.kind) {
            case DataType::Kind::Flag:
                out_ += *static_cast<const bool*>(value) ? "true" : "false";
                break;
            case DataType::Kind::Whole:
                WriteNumber(static_cast<const WholeType&>(type).Get(value));
                break;
            case DataType::Kind::Real:
                WriteReal(static_cast<const RealType&>(type), value);
                break;
            case DataType::Kind::Text:
                WriteText(static_cast<const TextType&>(type).Get(value));
                break;
            case DataType::Kind::List:
                WriteList(static_cast<const ListType&>(type), value);
                break;
            case DataType::Kind::Map:
                WriteMap(static_cast<const MapType&>(type), value);
                break;
            case DataType::Kind::Pointer:
                // A pointer leaves no trace in the text: either its target is written in its place
                // or null.
                if (const void* target = static_cast<const PointerType&>(type).Get(value))
                    Write(static_cast<const PointerType&>(type).Target(), target);
                else
                    out_ += "null";
                break;
            case DataType::Kind::Record:
                // The fields come from the type that the object really has, not from the one it is
                // declared with.
                WriteRecord(static_cast<const RecordType&>(type).RuntimeType(value), value);
                break;
            case DataType::Kind::Other:
                throw Error(std::string("no JSON for a field of type ") + type.cppType.name());
        }
    }

private:
    template <class Number>
    void WriteNumber(Number number) {
        // Enough for the longest cases: 20 characters for a 64-bit whole number with its sign, 24
        // for the shortest form of a double.
        char text[32];
        out_.append(text, std::to_chars(text, text + sizeof(text), number).ptr);
    }

    void WriteReal(const RealType& type, const void* value) {
        // JSON has no way to write NaN or infinity. Read back, the null leaves the field as it
        // was.
        if (!std::isfinite(type.Get(value)))
            out_ += "null";
        else if (type.IsSingle())
            WriteNumber(*static_cast<const float*>(value));
        else
            WriteNumber(*static_cast<const double*>(value));
    }

    void WriteText(std::string_view text) {
        out_ += '"';
        // Where the stretch begins that needs no escape and is not copied yet. For a"b, the quote
        // at 1 copies a and moves this to 2, and the b follows after the loop.
        std::size_t plainFrom = 0;
        for (std::size_t i = 0; i < text.size();) {
            const unsigned char c = static_cast<unsigned char>(text[i]);
            if (c >= 0x20 && c < 0x80 && c != '"' && c != '\\') {
                ++i;
                continue;
            }
            // Here length is above 1 for a sound longer character, which stays in the stretch, 0
            // for a broken byte, and 1 for a quote, a backslash or a control character.
            const std::size_t length = CharacterLength(text.substr(i));
            if (length > 1) {
                i += length;
                continue;
            }
            out_.append(text, plainFrom, i - plainFrom);
            plainFrom = ++i;
            if (length == 0) {  // one broken byte would make the whole document unreadable
                out_ += "\xEF\xBF\xBD";
            } else if (c == '"' || c == '\\') {
                out_ += '\\';
                out_ += static_cast<char>(c);
            } else if (c == '\n') {
                out_ += "\\n";
            } else {
                out_ += "\\u00";
                out_ += "0123456789abcdef"[c >> 4];
                out_ += "0123456789abcdef"[c & 15];
            }
        }
        out_.append(text, plainFrom);
        out_ += '"';
    }

    void WriteList(const ListType& type, const void* list) {
        Begin('[');
        // Elements are not tested with IsNothing as fields are: leaving one out would shift the
        // places of the rest.
        type.ForEach(list, [&](const void* element) {
            Next();
            Write(type.Element(), element);
        });
        End(']');
    }

    void WriteMap(const MapType& type, const void* map) {
        Begin('{');
        type.ForEach(map, [&](std::string_view key, const void* value) {
            Next();
            WriteText(key);
            WriteColon();
            Write(type.Value(), value);
        });
        End('}');
    }

    void WriteRecord(const RecordType& type, const void* record) {
        Begin('{');
        for (const RecordType::Field& field : type.fields) {
            const DataType& fieldType = field.Type();
            const void* value = field.In(record);
            // Must come before Next, or a member that is left out would still get its comma.
            if (form_ != JsonForm::Wire && fieldType.IsNothing(value)) continue;
            Next();
            out_ += '"';
            // The name goes in without escapes, so it must not contain quotes or backslashes.
            out_ += field.name;
            out_ += '"';
            WriteColon();
            Write(fieldType, value);
        }
        End('}');
    }

    void WriteColon() {
        out_ += ':';
        if (form_ == JsonForm::ReadableStore) out_ += ' ';
    }

    void Begin(char bracket) {
        out_ += bracket;
        isFirst_ = true;
        ++depth_;
    }
    void Next() {
        if (!isFirst_) out_ += ',';
        isFirst_ = false;
        NewLine();
    }
    void End(char bracket) {
        // Lowered before the line break, so that the closing bracket stands as far in as the line
        // that opened it.
        --depth_;
        // Still true only when nothing was written since Begin, so an empty list stays [] even
        // over many lines.
        if (!isFirst_) NewLine();
        // What has just ended was itself an element of the level around it. In [[],1] this is what
        // brings the comma before the 1.
        isFirst_ = false;
        out_ += bracket;
    }
    void NewLine() {
        if (form_ != JsonForm::ReadableStore) return;
        out_ += '\n';
        out_.append(2 * depth_, ' ');
    }

    std::string& out_;
    const JsonForm form_;
    bool isFirst_ = true;
    std::size_t depth_ = 0;
};

}  // namespace

void AppendJson(std::string& json, const RecordType& type, const void* record, JsonForm form) {
    // Adds to what json already holds. When a field has no JSON form, the Error leaves the part
    // written so far in it.
    Writer(json, form).Write(type, record);
}

}  // namespace hearth
