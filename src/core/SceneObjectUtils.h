#pragma once

#include <string>
#include <string_view>

#include "engine/content/Instantiate.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

// What is asked of a tree of objects by its transforms.
namespace hearth::SceneObjectUtils {

// "Home/Kitchen/Lamp"
inline std::string TransformPath(const Transform& transform) {
    return transform.Object().Path();
}
inline void SetLayerRecursively(SceneObject& object, int layer) {
    object.SetLayer(layer);
    for (const auto& child : object.Children()) SetLayerRecursively(*child, layer);
}
// A child by its path, else the first one at any depth; none when there is no such one.
inline Transform* FindDeep(const Transform& transform, std::string_view name) {
    const Ref<SceneObject> found = transform.Object().FindAnywhere(name);
    return found ? &found->GetTransform() : nullptr;
}
// With `inWorldSpace` the copy stands where the original does, whatever the parent.
template <class T>
Ref<T> InstantiateAndGet(const SceneObject& original, SceneObject* parent = nullptr, bool inWorldSpace = false) {
    return Instantiate(original, parent, {.keepPlace = parent && inWorldSpace}).template Get<T>();
}
template <class T>
Ref<T> FirstComponentInParents(const SceneObject& object, bool includeInactive) {
    return object.GetAbove<T>(includeInactive);
}
template <class T>
Ref<T> FirstComponentInParents(const Transform& transform, bool includeInactive) {
    return transform.Object().GetAbove<T>(includeInactive);
}

}  // namespace hearth::SceneObjectUtils
