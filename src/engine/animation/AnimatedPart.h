#pragma once

#include "engine/animation/AnimatorGraph.h"

namespace hearth {

class CanvasGroup;
class Graphic;
class SceneObject;

// An object that an animator moves. What the animator does lies on top of what others give the same properties, and can
// be taken away again: whatever somebody else wrote since then counts as the new value below it.
class AnimatedPart {
public:
    // What the movements add.
    struct Pose {
        Vector2 at, scale{1, 1};
        float rotation = 0, alpha = 1;
        Color color;

        void Add(const animator::Movement& movement, float time, float share);
        static Pose Between(const Pose& from, const Pose& to, float share);
    };

    explicit AnimatedPart(Ref<SceneObject> object);
    void Show(const Pose& pose);

private:
    template <class T>
    struct Layered {
        T below{}, shown{};
        bool isShown = false;
        T Below(const T& now) const { return isShown && now == shown ? below : now; }
    };

    Ref<SceneObject> object_;
    Ref<Graphic> graphic_;
    Ref<CanvasGroup> group_;
    Layered<Vector3> at_, scale_, angles_;
    Layered<Color> color_;
    Layered<float> alpha_;
};

}  // namespace hearth
