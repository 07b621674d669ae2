#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/record/FunctionRef.h"

// What the fields of a record are, for code that works on any record: JSON, log texts, layouts. `Record.h` says how a
// class gets its description. Every operation takes the address of a value of the type that it belongs to.
namespace hearth {

class DataType {
public:
    enum class Kind { Flag, Whole, Real, Text, List, Map, Pointer, Record, Other };

    DataType(Kind kind, const std::type_info& cppType) : kind(kind), cppType(cppType) {}
    DataType(const DataType&) = delete;
    DataType& operator=(const DataType&) = delete;
    virtual ~DataType() = default;

    // False, 0, none or an empty text: what a stored record may leave out. Lists and records say no.
    virtual bool IsNothing(const void* value) const { return false; }

    const Kind kind;
    const std::type_info& cppType;
};

// Types refer to each other in rings, so they are looked up when needed.
using TypeGetter = const DataType& (*)();

// bool
class FlagType : public DataType {
public:
    FlagType() : DataType(Kind::Flag, typeid(bool)) {}
    bool IsNothing(const void* value) const override { return !*static_cast<const bool*>(value); }
};

// Whole numbers of every size, and enumerations.
class WholeType : public DataType {
public:
    struct Member {
        std::int64_t value;
        std::string_view name;
    };

    explicit WholeType(const std::type_info& cppType, bool isEnumeration, std::vector<Member> members)
        : DataType(Kind::Whole, cppType), isEnumeration(isEnumeration), members(std::move(members)) {}

    virtual std::int64_t Get(const void* value) const = 0;
    // False, and nothing is changed, when the number does not fit.
    virtual bool Set(void* value, std::int64_t number) const = 0;
    bool IsNothing(const void* value) const override { return Get(value) == 0; }

    // The member's name, or nothing for a number without one.
    std::string_view NameOf(std::int64_t number) const;

    const bool isEnumeration;
    const std::vector<Member> members;  // of an enumeration, as declared
};

// float and double
class RealType : public DataType {
public:
    explicit RealType(const std::type_info& cppType) : DataType(Kind::Real, cppType) {}
    bool IsSingle() const { return cppType == typeid(float); }
    double Get(const void* value) const;
    void Set(void* value, double number) const;
    bool IsNothing(const void* value) const override { return Get(value) == 0; }
};

// std::string and SecretText
class TextType : public DataType {
public:
    TextType(const std::type_info& cppType, bool isSecret) : DataType(Kind::Text, cppType), isSecret(isSecret) {}
    const std::string& Get(const void* value) const { return *static_cast<const std::string*>(value); }
    std::string& Get(void* value) const { return *static_cast<std::string*>(value); }
    bool IsNothing(const void* value) const override { return Get(value).empty(); }

    const bool isSecret;
};

// Vectors and sets.
class ListType : public DataType {
public:
    ListType(const std::type_info& cppType, TypeGetter element) : DataType(Kind::List, cppType), element_(element) {}
    const DataType& Element() const { return element_(); }
    virtual std::size_t Size(const void* list) const = 0;
    virtual void ForEach(const void* list, FunctionRef<void(const void* element)> visit) const = 0;
    virtual void Clear(void* list) const = 0;
    // Adds an element that `fill` has written. In a vector it may go on writing until the next one is added.
    virtual void Add(void* list, FunctionRef<void(void* element)> fill) const = 0;

private:
    TypeGetter element_;
};

// Maps whose keys are texts, whole numbers or enumerations; here a key is always its text.
class MapType : public DataType {
public:
    MapType(const std::type_info& cppType, TypeGetter value) : DataType(Kind::Map, cppType), value_(value) {}
    const DataType& Value() const { return value_(); }
    virtual void ForEach(const void* map, FunctionRef<void(std::string_view key, const void* value)> visit) const = 0;
    virtual void Clear(void* map) const = 0;
    // False when the text is no key of this map.
    virtual bool Add(void* map, std::string_view key, FunctionRef<void(void* value)> fill) const = 0;

private:
    TypeGetter value_;
};

// Shared, std::shared_ptr, std::unique_ptr, std::optional: one value or none.
class PointerType : public DataType {
public:
    PointerType(const std::type_info& cppType, TypeGetter target) : DataType(Kind::Pointer, cppType), target_(target) {}
    const DataType& Target() const { return target_(); }
    virtual const void* Get(const void* pointer) const = 0;
    // Makes a fresh value and says where it is.
    virtual void* Make(void* pointer) const = 0;
    bool IsNothing(const void* pointer) const override { return !Get(pointer); }

private:
    TypeGetter target_;
};

class RecordType : public DataType {
public:
    struct Field {
        std::string_view name;  // without the underscore at the end of a private member's name
        void* (*in)(void* record);
        TypeGetter type;

        void* In(void* record) const { return in(record); }
        const void* In(const void* record) const { return in(const_cast<void*>(record)); }
        const DataType& Type() const { return type(); }
    };
    using Getter = const RecordType& (*)();

    RecordType(const std::type_info& cppType, std::string_view name, std::vector<Field> fields)
        : DataType(Kind::Record, cppType), name(name), fields(std::move(fields)) {}

    // None when there is no such field. Members mostly come in order: `next` is where to look first, and is moved on.
    const Field* Find(std::string_view name, std::size_t& next) const;

    // A record that is held through its base class may be of a derived one: gives that one's description and moves
    // `record` to its beginning. Throws when the derived class was not named beside its base in IMPLEMENT_RECORD.
    virtual const RecordType& RuntimeType(const void*& record) const { return *this; }

    const std::string_view name;
    const std::vector<Field> fields;  // those of the base classes first
};

// The description of a record, from the .cpp that says IMPLEMENT_RECORD.
template <class T>
const RecordType& RecordTypeOf();

}  // namespace hearth
