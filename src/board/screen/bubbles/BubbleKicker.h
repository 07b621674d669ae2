#pragma once

#include "engine/base/Vector.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// On something that moves through the air over the board: pushes floating bubbles out of its way, the harder the faster
// it comes.
class BubbleKicker : public Component, public ITouchListener {
    BOOST_DESCRIBE_CLASS(BubbleKicker, (Component), (), (), ())

public:
    // The radius is in canvas units.
    void SetKicking(bool isKicking, float radius = 0);
    void OnTouchBegun(PhysicsBody& self, PhysicsBody& other) override;

    // Pushes a bubble away from here, as something that moved so far in the last frame.
    static void Shove(Vector2 from, float speed, PhysicsBody& bubble);

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    Vector2 lastPosition_;
    float speed_ = 0;
};

}  // namespace hearth
