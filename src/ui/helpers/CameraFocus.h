#pragma once

#include <optional>

#include "engine/frame/Routine.h"
#include "engine/frame/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

class IsoWorld;
class WorldCamera;

// Leads the view of the home to a place, and shakes it. The camera follows one transform, and that is what moves here;
// the player's finger always goes first. Places are those of the world, and only x and y count.
class CameraFocus : public Tracked {
public:
    // The home brings it along.
    void SetCamera(const Ref<WorldCamera>& camera);

    // False, and nothing moves, when the view is there already.
    bool FocusOn(const SceneObject& object) { return FocusOn(object.GetTransform().Position()); }
    bool FocusOn(Vector3 position, double duration = 0.5);
    bool FocusOnIso(Vector3 place, const IsoWorld& world, double duration = 0.5);

    static bool IsNear(Vector3 a, Vector3 b);
    bool IsFarFrom(const SceneObject& object) const;
    // The square, for comparing.
    float DistanceSquared(Vector3 position) const;
    float DistanceSquared(const SceneObject& object) const { return DistanceSquared(object.GetTransform().Position()); }
    float DistanceSquaredIso(Vector3 place, const IsoWorld& world) const;

    // To half the visible height on a phone of 9 by 16, and back with 0 to the size before the first zoom. Ends when it
    // is there.
    Routine ZoomTo(float size, double seconds);

    // Until it is stopped. A second one takes the place of the first.
    void StartEarthquake(bool vibrate);
    void StopEarthquake();

private:
    void OnResized();
    Routine Earthquake(bool vibrate);

    Ref<WorldCamera> camera_;
    Ref<Transform> target_;            // what it follows
    std::optional<float> zoomBefore_;  // the first zoom of a scene
    std::optional<float> wanted_;      // what the scene asked for last
    RoutineHandle earthquake_;
    TweenHandle shake_;
};

}  // namespace hearth
