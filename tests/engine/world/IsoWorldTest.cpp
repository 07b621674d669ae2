/*
 * Checks how places in the world turn into points of the scene, how taps find boxes, and how
 * objects put their pictures into place and order. Most tests read a small layout, stop if reading
 * it reported mistakes, and make the objects from it; the others build them by hand. An object's
 * corner and box size are the source: the picture's position, the tap's result and the painting
 * order are derived from them.
 */
#include "engine/world/IsoWorld.h"

#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/world/IsoBox.h"
#include "engine/world/IsoObject.h"

namespace hearth {

namespace {

// Remembers the colours of what it was given, one letter for each.
class Colours final : public Painter {
public:
    std::string seen;

private:
    // Goes by the first corner's colour and asks for red, then green; anything else counts as
    // blue.
    void Triangles(const Texture*, std::span<const Vertex> corners, std::span<const int>, Blend) override {
        const Color8 color = corners.front().color;
        seen += color.r ? 'r' : color.g ? 'g' : 'b';
    }
    void PushClip(const Box&) override {}
    void PopClip() override {}
    float Fineness() const override { return 1; }
};

}  // namespace

TEST(IsoWorld, PlacesAndTheSceneAreExactInverses) {
    Engine engine;
    SceneObject& root = Scene::Get().Make("World");
    IsoWorld& world = root.Add<IsoWorld>();
    // Moved away from the origin, so the conversions have to take the world's own position into
    // account.
    root.GetTransform().SetPosition({-64, 235});
    // Many places share one point of the scene, so the way back needs the height as well.
    for (const Vector3 place : {Vector3(), Vector3(3, 0, 0), Vector3(0, 7.5f, 2), Vector3(-6, 20.25f, 4.3f)})
        EXPECT_EQ(world.ToPlace(world.ToScene(place), place.z), place);
    EXPECT_GT(world.ToScene({1, 0, 0}).x, world.ToScene({0, 1, 0}).x) << "x runs to the right, y to the left";
    // One step along both x and y raises a point as much as 0.8 of height does.
    EXPECT_EQ(world.ToScene({1, 1, 0}), world.ToScene({0, 0, 0.8f}));
}

TEST(IsoWorld, ATapHitsTheNearestBoxFirst) {
    Engine engine;
    Mistakes mistakes;
    const Ref<SceneObject> layout = Templates::Get().Read("room", R"(
        <IsoWorld rect="no">
            <IsoObject.IsoBox name="Floor" corner="0,0,-1" box="10,10,1"/>
            <IsoObject.IsoBox name="Cupboard" corner="4,4,0" box="2,1,4"/>
            <IsoObject name="Chair" corner="3,3,0" box="1,1,1">
                <Object><with.IsoBox offset="0,0,1" extent="1,1,1" isTrigger="yes"/></Object>
            </IsoObject>
            <IsoObject.IsoBox name="Glass" layer="2" corner="0,0,0" box="10,1,5"/>
        </IsoWorld>)",
                                                          mistakes);
    // Stops here if the layout was not understood, before anything is made from it.
    ASSERT_TRUE(mistakes.All().empty());
    const Ref<IsoWorld> world = Instantiate(*layout).Get<IsoWorld>();
    // No camera stands above this world, so a point of the scene serves as the pixel. The chair's
    // box sits on a child, which is why the name is looked up from the IsoObject above it.
    const auto hit = [&](Vector3 place) {
        std::string names;
        for (const Ref<IsoBox>& box : world->HitsAt(world->ToScene(place)))
            names += box->Object().GetAbove<IsoObject>()->Object().Name() + ' ';
        return names;
    };
    // Places behind this one share its point when x and y grow by t and z falls by 0.8 t. After
    // the chair, t = 1 gives (4.5, 4.5, 0.7) in the cupboard, and t = 1.875 gives (5.375, 5.375,
    // 0) on the floor.
    EXPECT_EQ(hit({3.5f, 3.5f, 1.5f}), "Chair Cupboard Floor ");
    EXPECT_EQ(hit({3.2f, 3.2f, 0.1f}), "Floor ") << "the chair's box begins higher up";
    EXPECT_EQ(hit({9, 1, 0}), "Floor ") << "taps go through what lies in layer 2";
    EXPECT_EQ(hit({20, 20, 0}), "");
}

TEST(IsoObject, ItsPictureFollowsItsPlaceUnlessItIsMovedByOthers) {
    Engine engine;
    SceneObject& root = Scene::Get().Make("World");
    const IsoWorld& world = root.Add<IsoWorld>();
    SceneObject& object = Scene::Get().Make("Table", &root);
    // Switched off, it still has to follow its corner.
    object.SetActive(false);
    IsoObject& table = object.Add<IsoObject>([](IsoObject& table) { table.SetSize({3, 2, 1.6f}); });

    table.SetCorner({10, 20, 1});
    // The position is the middle of the ground it covers, at the height of its corner: 10 + 3 / 2,
    // 20 + 2 / 2 and 1.
    EXPECT_EQ(object.GetTransform().Position(), Vector3(world.ToScene({11.5f, 21, 1})));

    table.SetSorted(false);
    object.GetTransform().SetPosition({5, 5});
    // The corner is remembered though the picture stays where others put it. Sorting again then
    // moves the picture to 4 + 1.5, 4 + 1.
    table.SetCorner({4, 4, 0});
    EXPECT_EQ(object.GetTransform().Position(), Vector3(5, 5));
    table.SetSorted(true);
    EXPECT_EQ(object.GetTransform().Position(), Vector3(world.ToScene({5.5f, 5, 0})));
}

TEST(IsoObject, ItsPictureStandsOnTheNearestCorner) {
    Engine engine;
    Mistakes mistakes;
    const Ref<SceneObject> layout = Templates::Get().Read("room", R"(
        <IsoWorld rect="no"><IsoObject.Image corner="10,20,0" box="3,1,1.6" size="130,200"/></IsoWorld>)",
                                                          mistakes);
    ASSERT_TRUE(mistakes.All().empty());
    const Ref<IsoWorld> world = Instantiate(*layout).Get<IsoWorld>();
    const RectTransform& picture = world->Object().Children()[0]->Rect();
    const Box box = picture.LocalBox().Moved(picture.WorldMatrix());
    // The lower edge lies 4 below the nearest corner, while sideways the picture is centred on the
    // covered ground, 10 + 3 / 2 and 20 + 1 / 2.
    EXPECT_FLOAT_EQ(box.min.y, world->ToScene({10, 20, 0}).y - 4);
    EXPECT_FLOAT_EQ(box.Center().x, world->ToScene({11.5f, 20.5f, 0}).x);
}

TEST(IsoWorld, WhatHasNoPictureDoesNotDisturbTheOrderOfTheOthers) {
    Engine engine;
    Mistakes mistakes;
    // Seen alone, the house would stand before the wall and behind the wardrobe, which stands behind the wall.
    const Ref<SceneObject> layout = Templates::Get().Read("room", R"(
        <IsoWorld rect="no">
            <IsoObject name="House" corner="0,0,0" box="24,21,4"/>
            <IsoObject.Image name="Wall" corner="17.6,10,0" box="6.4,0.4,1.2" size="200" color="#0000ff"/>
            <IsoObject.Image name="Wardrobe" corner="17.9,10.5,0" box="2.6,1,4.8" size="200" color="#ff0000"/>
        </IsoWorld>)",
                                                          mistakes);
    ASSERT_TRUE(mistakes.All().empty());
    Instantiate(*layout);
    Colours painter;
    // Raised by hand, this paints the world without a frame. The house adds no letter, and the
    // wardrobe, whose y starts at 10.5 behind the wall's 10.4, has to come first.
    Screen::Get().PaintingWorld.Raise(painter);
    EXPECT_EQ(painter.seen, "rb");
}

}  // namespace hearth
