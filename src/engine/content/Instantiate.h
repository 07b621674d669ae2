#pragma once

#include <functional>

#include "engine/scene/SceneObject.h"

namespace hearth {

struct CopyOptions {
    // The copy stands in the world where the original stands. Else its own numbers stay and count from the new parent.
    bool keepPlace = false;
    // Sets the copy up before any of its callbacks runs.
    std::function<void(SceneObject& copy)> setUp = nullptr;
};

// Copies an object with all below it: a template (Templates::Find) or a living one. What the components' described
// fields hold is copied; references inside the tree lead into the copy. Tweens, routines and listeners stay behind.
// Without a parent the copy stands at the root. OnBuilt and the activation callbacks have run when this returns.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr, const CopyOptions& options = {});

// The same with the object of a component; gives the component that stands in its place.
Component& InstantiateWith(const Component& original, SceneObject* parent, const CopyOptions& options);
template <std::derived_from<Component> T>
T& Instantiate(const T& original, SceneObject* parent = nullptr, const CopyOptions& options = {}) {
    return static_cast<T&>(InstantiateWith(original, parent, options));
}

class SceneBuilder;
// For readers of layouts: the copy becomes part of a tree that is still being built.
SceneObject& CopyInto(SceneBuilder& builder, const SceneObject& original, SceneObject* parentInTree);

}  // namespace hearth
