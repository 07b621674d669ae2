#pragma once

#include <string>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

class b2Body;

namespace hearth {

enum class BodyShape { Circle, Box };
BOOST_DESCRIBE_ENUM(BodyShape, Circle, Box)

// Makes its object a thing that others bump into. With a mass it drifts, slows down and is pushed aside, and never
// turns; without one it is a wall, or whatever moves it. An object may be put elsewhere at any time: it touches what it
// meets there. All lengths are pixels of the screen; there is no gravity.
//
// When two bodies begin to touch, every component with ITouchListener on both objects is told.
class PhysicsBody final : public Component {
    BOOST_DESCRIBE_CLASS(PhysicsBody, (Component), (), (),
                         (shape_, bodySize_, mass_, damping_, bounce_, isSolid_, tag_))

public:
    // The size in the object's own units; zero takes its rectangle. Of a circle the smaller side counts.
    void SetShape(BodyShape shape, Vector2 size = {});
    void SetMass(float mass) { mass_ = mass; }
    // One that isn't solid only notices what it touches, and pushes nobody.
    void SetSolid(bool isSolid) { isSolid_ = isSolid; }
    // A word by which others know what kind of thing they touched.
    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }

    // Pixels a second.
    Vector2 Velocity() const;
    void SetVelocity(Vector2 velocity);
    // Changes the velocity by so much for each unit of mass. Does nothing to walls and to what is frozen.
    void Push(Vector2 impulse);

    // Frozen, it stays where it is and moves only with its object, as under a finger.
    void SetFrozen(bool isFrozen);

    // What it covers of the screen.
    Box Bounds() const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Physics;

    // Circle and box alike: the middle as seen from the object's place, and half the size.
    struct Extent {
        Vector2 middle, half;
        float angle = 0;
    };
    Extent ExtentNow() const;
    bool IsDrifting() const { return mass_ > 0 && !isFrozen_; }

    BodyShape shape_ = BodyShape::Circle;
    Vector2 bodySize_;
    float mass_ = 0;
    float damping_ = 2;  // the share of its speed that it loses in a second, at first
    float bounce_ = 0.5f;
    bool isSolid_ = true;
    std::string tag_;

    bool isFrozen_ = false;
    b2Body* body_ = nullptr;  // while it is active
    Vector2 seen_;            // where the object stood when physics last looked
    Vector2 ahead_;           // the rest of the way on which the body follows it, within a long frame
    Extent extent_;
};

class ITouchListener {
public:
    virtual void OnTouchBegun(PhysicsBody& self, PhysicsBody& other) = 0;

protected:
    ~ITouchListener() = default;
};

}  // namespace hearth
