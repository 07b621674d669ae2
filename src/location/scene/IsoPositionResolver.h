#pragma once

#include <optional>
#include <string>

#include "engine/base/Ref.h"
#include "engine/base/Vector.h"

namespace hearth {

class IsoObject;
class SceneObject;

// Where things of the home are, as places of its world. For what has no box of its own, nor belongs to something that
// has one, an IsoLayerMapping above it says how high it is.
struct IsoPositionResolver {
    // None, and a word in the log, where nothing says how high it is.
    static std::optional<Vector3> GetIsoPosition(const Ref<SceneObject>& object);
    // A thing of one cell is where its corner is; a larger one is known by the middle of its ground.
    static Vector3 GetIsoBoxPoint(const IsoObject& object);
    static std::optional<float> GetIsoHeight(const Ref<SceneObject>& object);
    static std::string ToText(Vector3 place);  // for logs: "(6, 11.5, 0)"
};

}  // namespace hearth
