#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

namespace hearth {

// What layouts know of a kind of component: its name and how to make one. Its fields and the handlers that a layout may
// name come from its Boost.Describe description: inside the class
//
//     BOOST_DESCRIBE_CLASS(Door, (Component), (), (), (isLocked_, handle_, Open))
//
// and in its .cpp file, once:  HEARTHFOLD_COMPONENT(Door);
struct ComponentType {
    std::string name;
    std::unique_ptr<Component> (*make)();

    static void Register(ComponentType type);
    static const ComponentType* Find(std::string_view name);
};

template <class T>
struct ComponentRegistration {
    explicit ComponentRegistration(const char* name) {
        ComponentType::Register({name, [] { return std::unique_ptr<Component>(std::make_unique<T>()); }});
    }
};

#define HEARTHFOLD_COMPONENT(Type) static const ::hearth::ComponentRegistration<Type> registered##Type(#Type)

}  // namespace hearth
