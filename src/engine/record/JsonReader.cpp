/*
 * Reads a JSON text into a record in one pass, without building a tree of it first. ReadJson hands
 * the whole text to Boost.JSON's push parser, which calls the on_ methods of Reader in the order
 * of the text. A stack of levels holds the records, lists and maps that are open, and the
 * innermost one decides, by way of ForNext and Place, where a value goes. What stands under an
 * unknown name gets no level; its brackets are only counted until it is over. Faults of type or
 * range are thrown out of the callbacks, faults of syntax come back as an error code that ReadJson
 * throws.
 */
#include <boost/json/basic_parser_impl.hpp>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/base/Error.h"
#include "engine/record/Json.h"
#include "engine/record/JsonMembers.h"

namespace hearth {
namespace {

// The parser counts the brackets of skipped values too, so an unknown member that is nested too
// deeply also makes the text malformed.
constexpr std::size_t deepest = 64;

// Hears from the parser what stands in the text, piece by piece, and writes it straight into the record.
class Reader {
public:
    // basic_parser demands these four limits of its handler and checks sizes against them. At the
    // maximum they limit nothing.
    static constexpr std::size_t max_object_size = std::numeric_limits<std::size_t>::max();
    static constexpr std::size_t max_array_size = max_object_size;
    static constexpr std::size_t max_key_size = max_object_size;
    static constexpr std::size_t max_string_size = max_object_size;
    using Code = boost::system::error_code;
    using View = boost::json::string_view;

    Reader(const RecordType& type, void* record, const JsonMemberListener& onMember)
        : rootType_(type), root_(record), onMember_(onMember) {}

    // The parser demands these handlers as well. Returning true means go on; Reader stops by
    // throwing instead, so no handler sets the code.
    bool on_document_begin(Code&) { return true; }
    bool on_document_end(Code&) { return true; }
    bool on_comment_part(View, Code&) { return true; }
    bool on_comment(View, Code&) { return true; }

    bool on_object_begin(Code&) { return Begin(true); }
    bool on_object_end(std::size_t, Code&) { return End(); }
    bool on_array_begin(Code&) { return Begin(false); }
    bool on_array_end(std::size_t, Code&) { return End(); }

    bool on_key_part(View part, std::size_t, Code& code) { return on_string_part(part, 0, code); }
    // Chooses where the next value goes. For a record the search begins at level.next, for a map
    // the key is copied, because the view may point into parts_, which is cleared below.
    bool on_key(View part, std::size_t, Code&) {
        const std::string_view key = WholeText(part);
        if (skipped_ == 0) {
            Level& level = levels_.back();
            if (level.type->kind == DataType::Kind::Map)
                level.key = key;
            else
                level.field = static_cast<const RecordType*>(level.type)->Find(key, level.next);
            // Inside a skipped value nobody is told, so of an unknown object only its own name is
            // reported and not the members in it.
            if (onMember_) {
                const bool isKnown = level.field || level.type->kind == DataType::Kind::Map;
                // With an unknown field Path ends in a bare dot, "ConfigsPush.items[3].", and the
                // key completes it.
                onMember_(isKnown ? Path() : Path() + std::string(key), part.data(), isKnown);
            }
        }
        // Keys and texts share parts_. It is cleared for skipped ones too, or their pieces would
        // run into the next text.
        parts_.clear();
        return true;
    }

    bool on_string_part(View part, std::size_t, Code&) {
        parts_.append(part.data(), part.size());
        return true;
    }
    bool on_string(View part, std::size_t, Code&) {
        ForNext([&](const DataType& type, void* value) {
            if (type.kind != DataType::Kind::Text) Fail(type, "a text");
            static_cast<const TextType&>(type).Get(value) = WholeText(part);
        });
        parts_.clear();
        return true;
    }

    bool on_number_part(View, Code&) { return true; }
    // Keeps all 64 bits of a whole number, whereas on_double has to stop at 9e15. A real field
    // takes whole numbers too, so 5 is as good as 5.0 there.
    bool on_int64(std::int64_t number, View text, Code&) {
        ForNext([&](const DataType& type, void* value) {
            if (type.kind == DataType::Kind::Real)
                static_cast<const RealType&>(type).Set(value, static_cast<double>(number));
            else if (type.kind != DataType::Kind::Whole)
                Fail(type, "a whole number");
            else if (!static_cast<const WholeType&>(type).Set(value, number))
                FailOutOfRange(text);
        });
        return true;
    }
    // The parser calls this for whole numbers above the range of int64. They are past 9e15, so a
    // whole field reports them as out of range, while a real field takes them.
    bool on_uint64(std::uint64_t number, View text, Code&) { return on_double(static_cast<double>(number), text); }
    bool on_double(double number, View text, Code&) { return on_double(number, text); }

    bool on_bool(bool flag, Code&) {
        ForNext([&](const DataType& type, void* value) {
            if (type.kind != DataType::Kind::Flag) Fail(type, "a truth value");
            *static_cast<bool*>(value) = flag;
        });
        return true;
    }
    bool on_null(Code&) {
        // Place would accept a null for the root and leave the record untouched without a word.
        if (levels_.empty()) Fail(rootType_, "null");
        // Goes to Place and not ForNext, so that no pointer is made. In a list null still adds an
        // element, which keeps the places of those behind it.
        Place([](const DataType&, void*) {});
        return true;
    }

private:
    // A record, list or map that has begun and not ended.
    struct Level {
        const DataType* type;
        void* object;
        const RecordType::Field* field = nullptr;  // of a record: the one whose value comes, none for an unknown one
        std::size_t next = 0;                      // of a record: where to look for the next field; of a list: its size
        std::string key = {};                      // of a map
    };

    bool on_double(double number, View text) {
        ForNext([&](const DataType& type, void* value) {
            if (type.kind == DataType::Kind::Real) {
                // The parser's own number can be off by its last bit.
                std::from_chars(text.data(), text.data() + text.size(), number);
                static_cast<const RealType&>(type).Set(value, number);
            } else if (type.kind != DataType::Kind::Whole || number != std::floor(number)) {
                // 5.5 in a whole field ends here. 1e3 equals its floor and goes on to be stored as
                // 1000; 1e16 is whole too, but beyond 9e15, up to which a double holds every whole
                // number exactly.
                Fail(type, "a broken number");
            } else if (std::abs(number) > 9e15 ||
                       !static_cast<const WholeType&>(type).Set(value, static_cast<std::int64_t>(number))) {
                FailOutOfRange(text);  // else it was a whole number that somebody wrote as 5.0 or 1e3
            }
        });
        return true;
    }

    // Opens a level for a value with brackets. Lists and maps are emptied first, so the text
    // replaces them; a record is not, so fields that the text lacks keep their values.
    bool Begin(bool isObject) {
        bool isKnown = false;
        if (skipped_ == 0)
            ForNext([&](const DataType& type, void* value) {
                // Stays false when Place drops the value, and then the skipping begins here.
                isKnown = true;
                if (type.kind == DataType::Kind::List && !isObject)
                    static_cast<const ListType&>(type).Clear(value);
                else if (type.kind == DataType::Kind::Map && isObject)
                    static_cast<const MapType&>(type).Clear(value);
                else if (type.kind != DataType::Kind::Record || !isObject)
                    Fail(type, isObject ? "an object" : "a list");
                levels_.push_back({&type, value});
            });
        if (!isKnown) ++skipped_;
        return true;
    }

    // Mirrors Begin: with "x" unknown in {"x": {"a": [1]}}, skipped_ goes 1, 2, 1, 0, and only the
    // last bracket pops a level.
    bool End() {
        if (skipped_ > 0)
            --skipped_;
        else
            levels_.pop_back();
        return true;
    }

    // Makes room for the value that comes and says where. Nothing happens when nobody wants it.
    void Place(FunctionRef<void(const DataType& type, void* value)> write) {
        if (skipped_ > 0) return;
        if (levels_.empty()) return write(rootType_, root_);
        // Begin pushes onto levels_ from within write, which can move the levels, so this
        // reference must not be used once write has run.
        Level& level = levels_.back();
        if (level.type->kind == DataType::Kind::Record) {
            if (level.field) write(level.field->Type(), level.field->In(level.object));
        } else if (level.type->kind == DataType::Kind::List) {
            const ListType& list = static_cast<const ListType&>(*level.type);
            // Counted before the element is written, so that Path, which takes one off, gives the
            // first element as [0] while it is being read.
            ++level.next;
            list.Add(level.object, [&](void* element) { write(list.Element(), element); });
        } else {
            const MapType& map = static_cast<const MapType&>(*level.type);
            if (!map.Add(level.object, level.key, [&](void* value) { write(map.Value(), value); }))
                throw FormatError(Path() + ": this key is no whole number in range");
        }
    }

    // The same for a value that is not null: what may be none is made.
    void ForNext(FunctionRef<void(const DataType& type, void* value)> write) {
        Place([&](const DataType& declared, void* value) {
            const DataType* type = &declared;
            // A loop, because a pointer may lead to another pointer. Each one gets its target
            // before the value is written.
            while (type->kind == DataType::Kind::Pointer) {
                const PointerType& pointer = static_cast<const PointerType&>(*type);
                value = pointer.Make(value);
                type = &pointer.Target();
            }
            write(*type, value);
        });
    }

    // The result points into the JSON text or into parts_, so it has to be used before parts_ is
    // cleared.
    std::string_view WholeText(View last) {
        if (parts_.empty()) return {last.data(), last.size()};
        return parts_.append(last.data(), last.size());
    }

    std::string Path() const {
        std::string path(rootType_.name);
        for (const Level& level : levels_) {
            if (level.type->kind == DataType::Kind::Record)
                path += '.' + std::string(level.field ? level.field->name : "");
            else if (level.type->kind == DataType::Kind::List)
                path += '[' + std::to_string(level.next - 1) + ']';
            else
                path += '.' + level.key;
        }
        return path;
    }

    [[noreturn]] void Fail(const DataType& expected, std::string_view found) const {
        static constexpr std::string_view names[] = {"a truth value", "a whole number", "a number",  "a text",
                                                     "a list",        "an object",      "something", "an object"};
        // The names stand in the order of DataType::Kind, and a new kind must keep them in step. A
        // kind behind the last name throws Error and not FormatError, since the field is at fault
        // there and not the text.
        const std::size_t kind = static_cast<std::size_t>(expected.kind);
        if (kind >= std::size(names)) throw Error(Path() + ": no JSON for a field of this type");
        throw FormatError(Path() + ": expected " + std::string(names[kind]) + ", found " + std::string(found));
    }

    [[noreturn]] void FailOutOfRange(View number) const {
        throw FormatError(Path() + ": the number " + std::string(number.data(), number.size()) + " is out of range");
    }

    const RecordType& rootType_;
    void* const root_;
    // Only a reference: the listener must outlive the parsing. It may be empty.
    const JsonMemberListener& onMember_;
    std::vector<Level> levels_;
    std::size_t skipped_ = 0;  // how deep we are inside a value that nobody wants
    std::string parts_;        // of a text with escapes
};

}  // namespace

void ReadJson(std::string_view json, const RecordType& type, void* record) {
    // The nullptr becomes an empty listener that lives until this call returns.
    ReadJson(json, type, record, nullptr);
}

void ReadJson(std::string_view json, const RecordType& type, void* record, const JsonMemberListener& onMember) {
    boost::json::basic_parser<Reader> parser({.max_depth = deepest}, type, record, onMember);
    boost::system::error_code error;
    const std::size_t read = parser.write_some(false, json.data(), json.size(), error);
    // The parser stops behind the first complete value without complaint, so what follows it, as
    // in "{} {}", has to be noticed here.
    if (!error && read < json.size()) error = boost::json::error::extra_data;
    if (!error) return;
    const auto line = 1 + std::ranges::count(json.substr(0, read), '\n');  // for those who write files by hand
    throw FormatError(std::string(type.name) + ": malformed JSON at byte " + std::to_string(read) + " of " +
                      std::to_string(json.size()) + (line > 1 ? " in line " + std::to_string(line) : "") + ", " +
                      error.message());
}

}  // namespace hearth
