#pragma once

#include <boost/describe/class.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/content/CopiedTree.h"
#include "engine/content/FieldTypes.h"
#include "engine/content/Handler.h"
#include "engine/scene/Component.h"

namespace hearth {

BOOST_DESCRIBE_STRUCT(Component, (), ())

// What layouts know of a kind of component: its name, its fields, what it can do, and how to make one. All of that
// comes from its Boost.Describe description. In the class (whose header includes engine/record/Record.h):
//
//     BOOST_DESCRIBE_CLASS(Door, (Component), (), (), (isLocked_, handle_, onOpen_, Open))
//
// and once in its .cpp file, which alone includes this heavy header:
//
//     HEARTHFOLD_COMPONENT(Door);
//
// A field may be a flag, a number, an enumeration (BOOST_DESCRIBE_ENUM), a text, a Vector2, Vector3, Color, Ease or
// Curve, a Ref to an object, a transform, a component, an interface, a Sprite or a Font, a Handler, a record of such
// fields (IMPLEMENT_RECORD) or a std::vector of any of these. An underscore at the end of its name is not written in
// layouts. In an object's short form the names name, active, layer, rect, at, size, anchor, pivot, stretch, scale,
// rotation and template mean the object itself, so a field is better called otherwise: fontSize, not size.
struct ComponentType {
    std::string_view name;
    const std::type_info& cppType;
    std::unique_ptr<Component> (*make)();
    // The component's address as its fields count from it.
    void* (*address)(Component& component);
    const RecordType& (*fields)();
    const std::vector<Operation>& (*operations)();
    // All described fields; references inside the tree then lead into the copy.
    void (*copy)(const Component& from, Component& to, const CopiedTree& tree);

    static void Register(const ComponentType& type);
    static const ComponentType* Find(std::string_view name);
    // None for a kind that layouts do not know.
    static const ComponentType* Of(const std::type_info& type);
    static const ComponentType* Of(const Component& component) { return Of(typeid(component)); }
    static std::vector<const ComponentType*> All();
};

template <class T>
class ComponentRegistration {
    template <unsigned Kinds>
    using Members =
        boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited | Kinds>;

    template <class Member, class Result, class Class, class... Parameters>
    static void AddOperation(std::vector<Operation>& list, Result (Class::*)(Parameters...)) {
        if constexpr (sizeof...(Parameters) == 0) {
            list.push_back(
                {Member::name, nullptr, [](Component& owner, void*) { (static_cast<T&>(owner).*Member::pointer)(); }});
        } else if constexpr (sizeof...(Parameters) == 1) {
            using Value = std::remove_cvref_t<boost::mp11::mp_front<boost::mp11::mp_list<Parameters...>>>;
            list.push_back({Member::name, &typeid(Value), [](Component& owner, void* argument) {
                                (static_cast<T&>(owner).*Member::pointer)(*static_cast<Value*>(argument));
                            }});
        }
    }

    static const std::vector<Operation>& Operations() {
        static const std::vector<Operation> operations = [] {
            std::vector<Operation> list;
            boost::mp11::mp_for_each<Members<boost::describe::mod_function>>(
                [&]<class Member>(Member) { AddOperation<Member>(list, Member::pointer); });
            return list;
        }();
        return operations;
    }

    static const RecordType& Fields() {
        static const record::RecordTypeFor<T> fields(ComponentType::Of(typeid(T))->name);
        return fields;
    }

    static void Copy(const Component& from, Component& to, const CopiedTree& tree) {
        boost::mp11::mp_for_each<Members<0>>([&](auto member) {
            auto& value = static_cast<T&>(to).*member.pointer;
            value = static_cast<const T&>(from).*member.pointer;
            tree.Repoint(value);
        });
    }

public:
    explicit ComponentRegistration(const char* name) {
        ComponentType::Register({
            .name = name,
            .cppType = typeid(T),
            .make = [] { return std::unique_ptr<Component>(std::make_unique<T>()); },
            .address = [](Component& component) -> void* { return &static_cast<T&>(component); },
            .fields = &Fields,
            .operations = &Operations,
            .copy = &Copy,
        });
    }
};

#define HEARTHFOLD_COMPONENT(Type) static const ::hearth::ComponentRegistration<Type> registered##Type(#Type)

}  // namespace hearth
