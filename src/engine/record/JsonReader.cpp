#include <boost/json.hpp>
#include <cmath>

#include "engine/base/Error.h"
#include "engine/record/Json.h"

namespace hearth {
namespace {

constexpr std::size_t deepest = 64;

// Where the reader stands, for the message of an error: a field of a record or an element of a list.
struct Place {
    const Place* outer;
    std::string_view name;
    std::size_t index;

    std::string ToText() const {
        std::string text = outer ? outer->ToText() : std::string();
        if (name.data()) return outer ? text + '.' + std::string(name) : std::string(name);
        return text + '[' + std::to_string(index) + ']';
    }
};

std::string_view KindOf(const boost::json::value& json) {
    switch (json.kind()) {
        case boost::json::kind::null:
            return "null";
        case boost::json::kind::bool_:
            return "a truth value";
        case boost::json::kind::int64:
        case boost::json::kind::uint64:
            return "a whole number";
        case boost::json::kind::double_:
            return "a broken number";
        case boost::json::kind::string:
            return "a text";
        case boost::json::kind::array:
            return "a list";
        case boost::json::kind::object:
            return "an object";
    }
    return "something else";
}

[[noreturn]] void FailExpecting(std::string_view expected, const boost::json::value& json, const Place& place) {
    throw FormatError(place.ToText() + ": expected " + std::string(expected) + ", found " + std::string(KindOf(json)));
}

void Read(const boost::json::value& json, const DataType& type, void* value, const Place& place);

void ReadWhole(const boost::json::value& json, const WholeType& type, void* value, const Place& place) {
    const std::int64_t* number = json.if_int64();
    const double* real = json.if_double();
    // Some writers put whole numbers as 5.0 or 1e3.
    const bool isWhole = real && std::abs(*real) < 9e15 && *real == std::floor(*real);
    if (!number && !isWhole && !json.is_uint64()) FailExpecting("a whole number", json, place);
    if (json.is_uint64() || !type.Set(value, number ? *number : static_cast<std::int64_t>(*real)))
        throw FormatError(place.ToText() + ": the number " + boost::json::serialize(json) + " is out of range");
}

void ReadRecord(const boost::json::value& json, const RecordType& type, void* record, const Place& place) {
    const boost::json::object* object = json.if_object();
    if (!object) FailExpecting("an object", json, place);
    std::size_t next = 0;
    for (const boost::json::key_value_pair& member : *object) {
        if (member.value().is_null()) continue;
        const std::string_view name(member.key().data(), member.key().size());
        if (const RecordType::Field* field = type.Find(name, next))
            Read(member.value(), field->Type(), field->In(record), Place{&place, field->name, 0});
    }
}

void ReadList(const boost::json::value& json, const ListType& type, void* list, const Place& place) {
    const boost::json::array* array = json.if_array();
    if (!array) FailExpecting("a list", json, place);
    type.Clear(list, array->size());
    const DataType& elementType = type.Element();
    Place elementPlace{&place, {}, 0};
    for (const boost::json::value& element : *array) {
        type.Add(list, [&](void* value) {
            if (!element.is_null()) Read(element, elementType, value, elementPlace);
        });
        ++elementPlace.index;
    }
}

void ReadMap(const boost::json::value& json, const MapType& type, void* map, const Place& place) {
    const boost::json::object* object = json.if_object();
    if (!object) FailExpecting("an object", json, place);
    type.Clear(map);
    for (const boost::json::key_value_pair& member : *object) {
        const std::string_view key(member.key().data(), member.key().size());
        const Place memberPlace{&place, key, 0};
        const bool isKey = type.Add(map, key, [&](void* value) {
            if (!member.value().is_null()) Read(member.value(), type.Value(), value, memberPlace);
        });
        if (!isKey) throw FormatError(memberPlace.ToText() + ": this key is no whole number in range");
    }
}

void Read(const boost::json::value& json, const DataType& type, void* value, const Place& place) {
    switch (type.kind) {
        case DataType::Kind::Flag:
            if (!json.is_bool()) FailExpecting("a truth value", json, place);
            *static_cast<bool*>(value) = json.get_bool();
            return;
        case DataType::Kind::Whole:
            return ReadWhole(json, static_cast<const WholeType&>(type), value, place);
        case DataType::Kind::Real:
            if (!json.is_number()) FailExpecting("a number", json, place);
            return static_cast<const RealType&>(type).Set(value, json.to_number<double>());
        case DataType::Kind::Text:
            if (!json.is_string()) FailExpecting("a text", json, place);
            static_cast<const TextType&>(type).Get(value).assign(json.get_string().data(), json.get_string().size());
            return;
        case DataType::Kind::List:
            return ReadList(json, static_cast<const ListType&>(type), value, place);
        case DataType::Kind::Map:
            return ReadMap(json, static_cast<const MapType&>(type), value, place);
        case DataType::Kind::Pointer: {
            const PointerType& pointer = static_cast<const PointerType&>(type);
            return Read(json, pointer.Target(), pointer.Make(value), place);
        }
        case DataType::Kind::Record:
            return ReadRecord(json, static_cast<const RecordType&>(type), value, place);
        case DataType::Kind::Other:
            throw Error(place.ToText() + ": no JSON for a field of this type");
    }
}

}  // namespace

void ReadJson(std::string_view json, const RecordType& type, void* record) {
    boost::json::monotonic_resource memory(json.size() + 1024);
    boost::json::parser parser(&memory, {.max_depth = deepest});
    boost::json::error_code error;
    const std::size_t read = parser.write_some({json.data(), json.size()}, error);
    if (!error && read < json.size()) error = boost::json::error::extra_data;
    if (error)
        throw FormatError(std::string(type.name) + ": malformed JSON at byte " + std::to_string(read) + " of " +
                          std::to_string(json.size()) + ", " + error.message());
    Read(parser.release(), type, record, Place{nullptr, type.name, 0});
}

}  // namespace hearth
