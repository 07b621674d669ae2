#pragma once

#include <vector>

#include "engine/frame/Tween.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Input.h"

namespace hearth {

// Shows the worlds below its object. It looks at its target, as far as the bounds `from` and `to` allow; whoever wants
// to lead the view moves that target. So do the player's fingers: one drags, two also spread the view, the wheel does
// as well, and what is let go glides on.
class WorldCamera final : public Component {
    BOOST_DESCRIBE_CLASS(WorldCamera, (Component), (), (),
                         (target_, from_, to_, halfHeight_, nearest_, farthest_, overview_))

public:
    const Ref<Transform>& Target() const { return target_; }

    // Points of the scene and pixels of the logical screen.
    Vector2 ToScreen(Vector2 scene) const { return SceneToPixels().Apply(scene); }
    Vector2 ToScene(Vector2 pixel) const;
    Matrix SceneToPixels() const;
    // The part of the scene that is seen.
    Box View() const;

    // What can be seen at most.
    void SetBounds(const Box& scene) { from_ = scene.min, to_ = scene.Max(); }
    float BoundsHalfHeight() const { return (to_.y - from_.y) / 2; }

    // Half of what is seen from top to bottom: the smaller, the nearer.
    float HalfHeight() const { return halfHeight_; }
    // As far as the player may step back on this screen.
    float Farthest() const;
    void ZoomTo(float halfHeight, double seconds);
    // How many pixels pictures have for a unit: so many that they are hardly stretched when the player looks as closely
    // as possible. To the last pixel they would take a third more memory, and nobody would see it.
    float PictureFineness() const;

    // Whether fingers and wheel move the view. Off while windows cover it or a scene is played.
    void FollowFingers(bool follows) { followsFingers_ = follows; }
    // The fingers that are down, or were lifted in this frame, have moved the view: that was no tap.
    bool WasDragged() const { return wasDragged_; }

protected:
    void OnFirstActive() override;
    void OnFrame() override;

private:
    struct Finger {
        int id;
        Vector2 pressed, before, now;
        bool isDown = true;
    };

    Vector2 Middle() const;
    void ReadFingers();
    void Drag(float seconds);
    void Glide(float seconds);
    void MoveBy(Vector2 scene);
    // What lies under the pixel stays there.
    void ZoomBy(float factor, Vector2 pixel);

    Ref<Transform> target_;
    Vector2 from_{-1000, -1000}, to_{1000, 1000};
    float halfHeight_ = 700, nearest_ = 500, farthest_ = 750;
    float overview_ = 0;  // from left to right

    bool followsFingers_ = true;
    std::vector<Finger> fingers_;
    bool wasDragged_ = false;
    Vector2 speed_;  // of the view, in the scene
    TweenHandle zoom_;
};

}  // namespace hearth
