/*
 * Bodies are put on a canvas that is scaled by half, then pushed, moved or switched off while the
 * engine runs frames. The checks compare places, speeds and the tags that each body's Listener
 * wrote down when a touch began. Sizes are given in canvas units, but places and speeds in the
 * units of the scene, so a size of 200 is 100 wide there.
 */
#include "engine/physics/Physics.h"

#include <gtest/gtest.h>

#include "engine/physics/PhysicsBody.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

struct Listener final : Component, ITouchListener {
    std::string seen;
    std::function<void(PhysicsBody&)> onTouch;

    void OnTouchBegun(PhysicsBody& self, PhysicsBody& other) override {
        seen += other.Tag() + " ";
        // May be empty. A test sets it to act from inside the touch, when physics is in the middle
        // of its work.
        if (onTouch) onTouch(other);
    }
};

struct PhysicsTest : testing::Test {
    PhysicsTest() {
        root = &Scene::Get().MakeRect("Canvas");
        root->GetTransform().SetLocalScale(0.5f);  // half a pixel for a canvas unit
    }

    // A mass of 0 makes a body that pushes and touches don't move, such as a wall. The place is
    // where the middle of the body lies.
    PhysicsBody& Make(std::string tag, Vector2 place, float mass, Vector2 size = {200, 200},
                      BodyShape shape = BodyShape::Circle) {
        SceneObject& object = Scene::Get().MakeRect(tag, root);
        object.Rect().SetSize(size);
        object.GetTransform().SetPosition(place);
        object.Add<Listener>();
        return object.Add<PhysicsBody>([&](PhysicsBody& body) {
            body.SetShape(shape);
            body.SetMass(mass);
            body.SetTag(tag);
        });
    }
    static Vector2 PlaceOf(const PhysicsBody& body) { return body.GetTransform().Position().Flat(); }
    static std::string& SeenBy(PhysicsBody& body) { return body.Object().Get<Listener>()->seen; }

    TestEngine test;
    SceneObject* root;
};

TEST_F(PhysicsTest, APushedBodyDriftsSlowsDownAndStaysBetweenWalls) {
    PhysicsBody& bubble = Make("bubble", {200, 200}, 0.03f);
    PhysicsBody& wall = Make("wall", {330, 200}, 0, {40, 2000}, BodyShape::Box);  // its face at 320
    EXPECT_EQ((Vector2{100, 100}), bubble.Bounds().size);
    bubble.Push({9, 0});
    // A push is divided by the mass: 9 / 0.03 = 300.
    EXPECT_EQ((Vector2{300, 0}), bubble.Velocity());
    test.engine.RunFor(0.2, 0.01);
    // Without braking it would go 300 * 0.2 = 60. With 0.82 of that it stands near 249, still
    // short of the wall, which its edge reaches at 270.
    EXPECT_NEAR(200 + 300 * 0.2 * 0.82, PlaceOf(bubble).x, 3);  // it has lost speed on the way
    test.engine.RunFor(0.2, 0.01);
    EXPECT_EQ("wall ", SeenBy(bubble));
    EXPECT_EQ("bubble ", SeenBy(wall));
    EXPECT_LT(bubble.Velocity().x, 0);
    // It comes back with less than half of its first speed, as both the drift and the bounce cost
    // some.
    EXPECT_GT(bubble.Velocity().x, -150);
    test.engine.RunFor(5, 0.01);
    EXPECT_NEAR(0, bubble.Velocity().Length(), 1);
    EXPECT_EQ((Vector2{330, 200}), PlaceOf(wall));
    EXPECT_LT(PlaceOf(bubble).x, 270);
    EXPECT_FLOAT_EQ(200, PlaceOf(bubble).y);
}

// A finger moves the body by its object, in one long frame right across the other.
TEST_F(PhysicsTest, WhatIsMovedByHandTouchesAndPushesOnlyByCode) {
    PhysicsBody& dragged = Make("dragged", {100, 500}, 0.03f);
    PhysicsBody& resting = Make("resting", {500, 500}, 0.03f);
    test.engine.RunFrame(0.1);
    dragged.SetFrozen(true);
    // A frozen body ignores pushes, and this one isn't saved up either: after the thaw below, the
    // speed is exactly 3 / 0.03 = 100.
    dragged.Push({20, 0});
    dragged.Object().Get<Listener>()->onTouch = [&](PhysicsBody& other) { other.Push({0, 6}); };
    // Goes from 100 to 900 within one frame and is clear of the body at 500 before and after. The
    // touch is found only if the way between is looked at.
    dragged.GetTransform().SetPosition({900, 500});
    test.engine.RunFrame(0.1);
    EXPECT_EQ("resting ", SeenBy(dragged));
    EXPECT_EQ("dragged ", SeenBy(resting));
    EXPECT_EQ((Vector2{900, 500}), PlaceOf(dragged));
    // 6 / 0.03 = 200 from the push in onTouch, less a little braking.
    EXPECT_NEAR(200, resting.Velocity().y, 40);

    dragged.SetFrozen(false);
    dragged.Push({3, 0});
    EXPECT_EQ((Vector2{100, 0}), dragged.Velocity());
    test.engine.RunFrame(0.02);
    EXPECT_GT(PlaceOf(dragged).x, 901);
}

TEST_F(PhysicsTest, WhatIsNotSolidOnlyNotices) {
    PhysicsBody& resting = Make("resting", {500, 500}, 0.03f);
    PhysicsBody& kicker = Make("kicker", {100, 100}, 0, {120, 120});
    kicker.SetSolid(false);
    // Off and on again, because not being solid has to outlast that.
    kicker.SetEnabled(false);
    kicker.SetEnabled(true);
    test.engine.RunFrame(0.02);
    EXPECT_EQ("", SeenBy(resting));
    kicker.GetTransform().SetPosition({510, 500});
    test.engine.RunFor(0.1, 0.02);
    EXPECT_EQ("resting ", SeenBy(kicker));
    // They overlap, but the resting one isn't pushed out by as much as a hair.
    EXPECT_EQ((Vector2{500, 500}), PlaceOf(resting));
}

TEST_F(PhysicsTest, ATouchMayDestroyOrSwitchOffWhatItMeets) {
    PhysicsBody& dragged = Make("dragged", {100, 500}, 0);
    // Held by Ref, which turns to none when its object is destroyed; a plain reference would
    // dangle. Both lie in one spot, so a single move meets them together.
    const Ref<PhysicsBody> first = &Make("first", {500, 500}, 0.03f), second = &Make("second", {500, 500}, 0.03f);
    test.engine.RunFrame(0.02);
    dragged.Object().Get<Listener>()->onTouch = [&](PhysicsBody& other) {
        if (other.Tag() == "first")
            other.Object().Destroy();
        else
            other.Object().SetActive(false);
    };
    dragged.GetTransform().SetPosition({500, 500});
    test.engine.RunFor(0.1, 0.02);
    EXPECT_FALSE(first);
    ASSERT_TRUE(second);
    // Starts the record afresh, so that the check below shows whether a body that is switched off
    // is still noticed.
    SeenBy(dragged) = "";
    second->Push({5, 5});  // harmless
    EXPECT_EQ((Vector2{}), second->Velocity());
    test.engine.RunFor(0.1, 0.02);
    EXPECT_EQ("", SeenBy(dragged));
    // Without this the next touch would switch the second body off again. Once it is active,
    // standing in the same place counts as a new touch.
    dragged.Object().Get<Listener>()->onTouch = nullptr;
    second->Object().SetActive(true);
    test.engine.RunFor(0.1, 0.02);
    EXPECT_EQ("second ", SeenBy(dragged));
}

TEST_F(PhysicsTest, ABodyThatPulsesKeepsItsTouches) {
    PhysicsBody& wall = Make("wall", {500, 500}, 0);
    PhysicsBody& bubble = Make("bubble", {595, 500}, 0.03f);
    for (int i = 0; i < 50; ++i) {
        // The wall's radius goes from 50 up to 70 in steps of 5 and then drops back to 50. At
        // first the bodies overlap by 5, since they are 95 apart and both have a radius of 50.
        wall.GetTransform().SetLocalScale(1 + 0.1f * static_cast<float>(i % 5));
        test.engine.RunFrame(0.016);
        EXPECT_GE(PlaceOf(bubble).x, 590);
    }
    // Only the first touch is compared, as more may follow when the wall shrinks away and grows
    // again.
    EXPECT_EQ("wall ", SeenBy(bubble).substr(0, 5));
    EXPECT_GT(PlaceOf(bubble).x, 615);  // the wall was up to 70 wide, the bubble is 50
}

// The whole layer slides away under it, in frames that physics takes in several parts.
TEST_F(PhysicsTest, ADriftingBodyGoesWithWhatCarriesIt) {
    PhysicsBody& still = Make("still", {200, 200}, 0.03f);
    PhysicsBody& drifting = Make("drifting", {600, 200}, 0.03f);
    test.engine.RunFrame(0.1);
    drifting.Push({3, 0});
    for (int i = 0; i < 3; ++i) {
        // Three frames carry the layer up by 900, from 200 to 1100. The shift has to count once
        // for a frame, not once for each part of it, and must leave the body's own drift to the
        // right as it is.
        root->GetTransform().SetPosition(root->GetTransform().Position() + Vector3(0, 300));
        test.engine.RunFrame(0.1);
    }
    EXPECT_EQ(PlaceOf(still), (Vector2{200, 1100}));
    EXPECT_NEAR(PlaceOf(drifting).y, 1100, 0.01);
    EXPECT_GT(PlaceOf(drifting).x, 615);
}

}  // namespace
}  // namespace hearth
