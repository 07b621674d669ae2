/*
 * Builds run-time descriptions of C++ types from templates and Boost.Describe. IMPLEMENT_RECORD
 * checks the field list while compiling and defines RecordTypeOf for its class. The RecordTypeFor
 * made there lists the fields, each with a function that finds it in a record and the address of
 * TypeOf for its type. TypeOf chooses the describing class by the traits of the type. Constructors
 * only store these getters and don't call them, so records that refer to each other can be made in
 * any order.
 */
#pragma once

#include <boost/describe.hpp>
#include <boost/mp11.hpp>
#include <boost/pfr/tuple_size.hpp>
#include <charconv>
#include <concepts>
#include <cstddef>
#include <memory>
#include <utility>

#include "engine/base/Error.h"
#include "engine/record/DataType.h"
#include "engine/record/Record.h"
#include "engine/record/SecretText.h"

// Makes the descriptions that Record.h speaks of. For .cpp files only: it is heavy.
namespace hearth {

template <class T>
const DataType& TypeOf();

// For a field type that is none of the known ones: specialise it with a class derived from DataType of kind Other (or
// of any other kind that fits) that can be made without arguments.
template <class T>
class DataTypeFor;

namespace record {

// Holds for vectors and sets, but for maps as well, which is why TypeOf asks for MapLike first.
template <class T>
concept ListLike = requires(T list) {
    typename T::value_type;
    list.clear();
    list.insert(list.end(), typename T::value_type());
} && !std::derived_from<T, std::string>;

template <class T>
concept MapLike = requires { typename T::mapped_type; };

template <class T>
concept PointerLike = requires(T pointer) {
    *pointer;
    pointer.reset();
    static_cast<bool>(pointer);
};

template <class T>
class WholeTypeOf : public WholeType {
public:
    WholeTypeOf() : WholeType(typeid(T), std::is_enum_v<T>, Members()) {}

    std::int64_t Get(const void* value) const override {
        return static_cast<std::int64_t>(*static_cast<const T*>(value));
    }
    bool Set(void* value, std::int64_t number) const override {
        // Tested against the underlying type of an enumeration, not its members: 300 is refused
        // for one of 8 bits, while a number without a name gets in.
        if (!std::in_range<Number>(number)) return false;
        *static_cast<T*>(value) = static_cast<T>(number);
        return true;
    }

private:
    static auto NumberOf() {
        if constexpr (std::is_enum_v<T>)
            return std::underlying_type_t<T>();
        else
            return T();
    }
    using Number = decltype(NumberOf());

    static std::vector<Member> Members() {
        std::vector<Member> members;
        if constexpr (boost::describe::has_describe_enumerators<T>::value)
            boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>(
                [&](auto member) { members.push_back({static_cast<std::int64_t>(member.value), member.name}); });
        return members;
    }
};

template <class List>
class ListTypeOf : public ListType {
    using Element = typename List::value_type;

public:
    ListTypeOf() : ListType(typeid(List), &TypeOf<Element>) {}

    std::size_t Size(const void* list) const override { return static_cast<const List*>(list)->size(); }
    void ForEach(const void* list, FunctionRef<void(const void*)> visit) const override {
        for (const Element& element : *static_cast<const List*>(list)) visit(&element);
    }
    void Clear(void* list) const override { static_cast<List*>(list)->clear(); }
    // A vector's element is written where it will stay. A set's elements are const, so there the
    // value is finished first and then moved in; one that the set already has is dropped.
    void Add(void* list, FunctionRef<void(void*)> fill) const override {
        if constexpr (requires(List l) { l.emplace_back(); }) {
            fill(&static_cast<List*>(list)->emplace_back());
        } else {
            static_assert(std::is_scalar_v<Element> || std::is_same_v<Element, std::string>, "sets hold plain values");
            Element element{};
            fill(&element);
            static_cast<List*>(list)->insert(std::move(element));
        }
    }
};

template <class Map>
class MapTypeOf : public MapType {
    using Key = typename Map::key_type;

public:
    MapTypeOf() : MapType(typeid(Map), &TypeOf<typename Map::mapped_type>) {}

    // The text made from a number lives only until `visit` returns, so a visitor must not keep the
    // key.
    void ForEach(const void* map, FunctionRef<void(std::string_view, const void*)> visit) const override {
        for (const auto& [key, value] : *static_cast<const Map*>(map)) {
            if constexpr (std::convertible_to<Key, std::string_view>)
                visit(key, &value);
            else
                visit(std::to_string(static_cast<std::int64_t>(key)), &value);
        }
    }
    void Clear(void* map) const override { static_cast<Map*>(map)->clear(); }
    bool Add(void* map, std::string_view text, FunctionRef<void(void*)> fill) const override {
        if constexpr (std::convertible_to<Key, std::string_view>) {
            fill(&(*static_cast<Map*>(map))[Key(text)]);
        } else {
            std::int64_t number = 0;
            const auto end = text.data() + text.size();
            Key key{};
            // The number must take up the whole text: "12x" stops at the x. An empty text stops at
            // its end too, so it needs its own test. Set refuses what is too big for Key, such as
            // 300 for 8 bits.
            if (std::from_chars(text.data(), end, number).ptr != end || text.empty() ||
                !WholeTypeOf<Key>().Set(&key, number))
                return false;
            fill(&(*static_cast<Map*>(map))[key]);
        }
        return true;
    }
};

template <class Pointer>
class PointerTypeOf : public PointerType {
    using Target = std::remove_cvref_t<decltype(*std::declval<Pointer>())>;

public:
    PointerTypeOf() : PointerType(typeid(Pointer), &TypeOf<Target>) {}

    const void* Get(const void* pointer) const override {
        const Pointer& p = *static_cast<const Pointer*>(pointer);
        return p ? &*p : nullptr;
    }
    void* Make(void* pointer) const override {
        Pointer& p = *static_cast<Pointer*>(pointer);
        // An optional has emplace. A unique_ptr is told from a shared_ptr by not being copyable,
        // since both can be made from a unique_ptr. Whatever was held before is let go.
        if constexpr (requires { p.emplace(); })
            p.emplace();
        else if constexpr (std::convertible_to<std::unique_ptr<Target>, Pointer> && !std::copyable<Pointer>)
            p = std::make_unique<Target>();
        else
            p = std::make_shared<Target>();
        return &*p;
    }
};

template <class T, class... Derived>
class RecordTypeFor : public RecordType {
public:
    explicit RecordTypeFor(std::string_view name) : RecordType(typeid(T), name, Fields()) {}

    const RecordType& RuntimeType(const void*& record) const override {
        if constexpr (std::is_polymorphic_v<T>) {
            const T* object = static_cast<const T*>(record);
            const std::type_info& type = typeid(*object);
            if (type == typeid(T)) return *this;
            // The base may lie somewhere inside the derived object, whose field functions expect
            // the address of its beginning.
            record = dynamic_cast<const void*>(object);
            // Only the classes named in the macro are tried, by exact type: a class derived from
            // one of them has to be named itself.
            for (const Getter derived : std::initializer_list<Getter>{&RecordTypeOf<Derived>...})
                if (derived().cppType == type) return derived();
            throw Error(std::string(type.name()) + " was not named beside " + std::string(this->name));
        }
        return *this;
    }

private:
    // The member is a template argument, so each field gets its own function, and a plain function
    // pointer is enough. `record` has to be the address of a T, not of a base inside it.
    template <class Descriptor>
    static void* In(void* record) {
        return &(static_cast<T*>(record)->*Descriptor::pointer);
    }

    static std::vector<Field> Fields() {
        using namespace boost::describe;
        std::vector<Field> fields;
        boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>([&]<class D>(D) {
            std::string_view name = D::name;
            if (name.ends_with('_')) name.remove_suffix(1);
            using Value = std::remove_reference_t<decltype(std::declval<T&>().*D::pointer)>;
            fields.push_back({name, &In<D>, &TypeOf<Value>});
        });
        return fields;
    }
};

// Stands in as the base of a class that lists none, so that the copy begins with a pointer to
// virtual functions.
struct Polymorphic {
    virtual ~Polymorphic() = default;
};

// Puts one field after those of Base. Folded over the list, it builds a class with the listed
// fields in their order.
template <class Base, class Described>
struct WithField : Base {
    template <class T, class Field>
    static Field TypeOf(Field T::*);
    decltype(TypeOf(Described::pointer)) field;
};

// The place of `end` tells more than sizeof, which rounds up. With 64-bit pointers, a virtual
// pointer, an int and a bool put it at 13; a forgotten second bool makes it 14, though both sizes
// are 16.
template <class T>
struct WithEnd : T {
    char end;
};

// Whether no field of this class is missing in its list. Those of a plain struct are counted; any other is compared
// with one that has just the listed fields, which doesn't see a small one that fits between two others.
template <class T>
constexpr bool ListsEveryField() {
    using namespace boost::mp11;
    using Listed = boost::describe::describe_members<T, boost::describe::mod_any_access>;
    using Bases = boost::describe::describe_bases<T, boost::describe::mod_any_access>;
    if constexpr (std::is_aggregate_v<T> && mp_empty<Bases>::value) {
        return boost::pfr::tuple_size_v<T> == mp_size<Listed>::value;
    } else {
        using Base = typename mp_front<mp_push_back<Bases, mp_identity<Polymorphic>>>::type;
        using Same = mp_fold<Listed, Base, WithField>;
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Winvalid-offsetof"
        return offsetof(WithEnd<T>, end) == offsetof(WithEnd<Same>, end);
#pragma clang diagnostic pop
    }
}

}  // namespace record

// Each type has one description, made at the first call. The order of the cases counts: a
// DataTypeFor goes before all else, bool before whole numbers, and texts and maps before lists.
template <class T>
const DataType& TypeOf() {
    using namespace record;
    // sizeof fails for a class that is only declared, so this holds where a specialisation is
    // defined. It has to be visible before TypeOf is first used for T.
    if constexpr (requires { sizeof(DataTypeFor<T>); }) {
        static const DataTypeFor<T> type;
        return type;
    } else if constexpr (std::is_same_v<T, bool>) {
        static const FlagType type;
        return type;
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        static const WholeTypeOf<T> type;
        return type;
    } else if constexpr (std::is_floating_point_v<T>) {
        static const RealType type(typeid(T));
        return type;
    } else if constexpr (std::is_base_of_v<std::string, T>) {
        static const TextType type(typeid(T), std::is_same_v<T, SecretText>);
        return type;
    } else if constexpr (MapLike<T>) {
        static const MapTypeOf<T> type;
        return type;
    } else if constexpr (ListLike<T>) {
        static const ListTypeOf<T> type;
        return type;
    } else if constexpr (PointerLike<T>) {
        static const PointerTypeOf<T> type;
        return type;
    } else {
        // Whatever is left has to be a record with IMPLEMENT_RECORD in some .cpp, or the program
        // doesn't link.
        return RecordTypeOf<T>();
    }
}

}  // namespace hearth

// Once for each described record, in namespace hearth of a .cpp. The derived records that may stand in its place
// follow.
#define IMPLEMENT_RECORD(T, ...)                                                               \
    static_assert(record::ListsEveryField<T>(),                                                \
                  "a field of " #T " isn't in its list: it would neither be stored nor sent"); \
    IMPLEMENT_RECORD_IN_PART(T __VA_OPT__(, ) __VA_ARGS__)

// The same for a record that keeps some of its fields to itself.
#define IMPLEMENT_RECORD_IN_PART(T, ...)                                           \
    template <>                                                                    \
    const RecordType& RecordTypeOf<T>() {                                          \
        static const record::RecordTypeFor<T __VA_OPT__(, ) __VA_ARGS__> type(#T); \
        return type;                                                               \
    }
