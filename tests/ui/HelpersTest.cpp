/*
 * Checks the small helpers of the interface one at a time, against a test screen of 540 by 960
 * with one box on it. Most of them work over time, so a test starts a movement, runs the engine up
 * to just before and just after the expected moment, and compares places and scales. The tests of
 * the camera build their own view from a short template, and two tests at the end deal with step
 * flags and the letters that a font remembers.
 */
#include <gtest/gtest.h>

#include "core/CompletionFlags.h"
#include "core/FontsStore.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/draw/Font.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/ui/Text.h"
#include "engine/world/WorldCamera.h"
#include "tests/engine/ui/TestInterface.h"
#include "ui/helpers/CameraFocus.h"
#include "ui/helpers/CameraMovementTracker.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/helpers/SafeAreaPosition.h"
#include "ui/helpers/UiUtils.h"
#include "ui/helpers/VfxLooping.h"

namespace hearth {
namespace {

struct HelpersTest : testing::Test {
    TestInterface screen{{540, 960}};
    SceneObject& box = screen.Box("box", *screen.canvas, {100, -40}, {80, 60});

    static Ref<WorldCamera> AddCamera() {
        Mistakes mistakes;
        // The focus and the tracker work on the object named Target, so the template has to bring
        // one along.
        const char* home =
            R"(<WorldCamera rect="no" target="#Target" overview="1440"><Object name="Target"/></WorldCamera>)";
        return Instantiate(*Templates::Get().Read("home", home, mistakes)).Get<WorldCamera>();
    }
};

TEST_F(HelpersTest, WhatPopsInEndsAtFullSizeAndTellsSo) {
    bool isDone = false;
    UiUtils::PopIn(box.GetTransform(), [&] { isDone = true; });
    screen.engine.RunFor(0.2);
    // On its way in the box grows beyond its full size, so a scale above 1.1 in the middle is
    // right.
    EXPECT_GT(box.GetTransform().LocalScale().y, 1.1f);
    EXPECT_FALSE(isDone);
    screen.engine.RunFor(0.3);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(box.GetTransform().LocalScale(), Vector3(1, 1, 1));
    UiUtils::PopIn(box.GetTransform());
    // The punch starts while the box is still popping in. If it took the scale of that moment for
    // its resting size, the box would not end at exactly 1.
    UiUtils::Punch(box.GetTransform());
    screen.engine.RunFor(0.5);
    EXPECT_EQ(box.GetTransform().LocalScale(), Vector3(1, 1, 1)) << "a punch ends what moved it before";
}

TEST_F(HelpersTest, APunchedTextChangesAsThePunchBegins) {
    Text& text = box.Add<Text>();
    text.SetText("1");
    // The last number is a delay: the old text is still there after 0.2 seconds, the new one after
    // 0.35.
    UiUtils::PunchText(text, "2", 0.3);
    screen.engine.RunFor(0.2);
    EXPECT_EQ(text.GetText(), "1");
    screen.engine.RunFor(0.15);
    EXPECT_EQ(text.GetText(), "2");
}

TEST_F(HelpersTest, StaysOnTheScreen) {
    const RectTransform& rect = box.Rect();
    const auto clamp = [&](Vector2 place, float scale) { return UiUtils::ClampToScreen(rect, place, scale).Flat(); };
    // Half the box is 40 by 30, so its middle may be at 40 to 500 across and 30 to 930 up: 10
    // becomes 40 and 955 becomes 930.
    EXPECT_EQ(clamp({10, 955}, 1), (Vector2{40, 930}));
    EXPECT_EQ(clamp({300, 300}, 1), (Vector2{300, 300}));
    // Ten times as large it is 800 wide on a screen of 540. The left edge asks for at least 400
    // and the right one for at most 140, and 400 is taken.
    EXPECT_EQ(clamp({300, 300}, 10), (Vector2{400, 300})) << "too wide: the left edge wins";
}

TEST_F(HelpersTest, AnElementMovesOutOfTheNotch) {
    const Vector3 place = box.Rect().Position();
    box.Add<SafeAreaPosition>();
    EXPECT_EQ(box.Rect().Position(), place) << "the whole screen is safe";
    // The area changes before the second element gets its component, so that one has to reckon
    // with the new border at 30.
    Screen::Get().SetSafeArea({{30, 0}, {510, 900}});
    SceneObject& corner = screen.Box("corner", *screen.canvas, {-540, 960}, {80, 60});
    corner.Add<SafeAreaPosition>();
    EXPECT_EQ(corner.Rect().Position().x, 30);
}

TEST_F(HelpersTest, AnEffectStandsWhereItIsAskedForAndComesBack) {
    Vfx& vfx = GuiConfigsInfo::Instance().Vfx;
    const Ref<SceneObject> slam = vfx.Spawn("Slam", {200, 300}, box);
    EXPECT_EQ(slam->GetTransform().Position(), Vector3(200, 300));
    EXPECT_EQ(slam->GetTransform().LocalScale(), Vector3(1, 1, 1));
    EXPECT_TRUE(slam->Get<ParticleSystem>()->IsPlaying());
    const Ref<SceneObject> ring = vfx.SpawnAndPlay("Timer", box, 0.5f);
    EXPECT_EQ(ring->GetTransform().Position(), box.GetTransform().Position());
    EXPECT_EQ(ring->GetTransform().LocalScale(), Vector3(0.5f, 0.5f, 0.5f));
    VfxSpawner::SpawnLevelReward(box);
    // All three effects hang on the box. Those from SpawnAndPlay and SpawnLevelReward go back by
    // themselves within 1.1 seconds, while one from Spawn stays until its PooledObject is
    // returned.
    EXPECT_EQ(box.ChildCount(), 3);
    screen.engine.RunFor(1.1);
    EXPECT_EQ(box.ChildCount(), 1) << "the one that nobody sent back";
    slam->Get<PooledObject>()->Return();
    // The very same object comes out of the pool again, so whoever has returned an effect must not
    // go on using it.
    EXPECT_EQ(vfx.Spawn("Slam", box), slam);

    // An unknown name gives an empty reference, and asking for it must not create a pool either.
    EXPECT_FALSE(vfx.Spawn("NoSuchEffect", box));
    EXPECT_FALSE(vfx.HasPool("NoSuchEffect"));
}

// All names that the game's code asks for.
TEST_F(HelpersTest, EveryEffectIsThere) {
    // Only the pools are asked for, nothing is spawned; the name in the message tells which one is
    // missing.
    for (const char* name :
         {"BoxDestruction",     "Circle",           "Energy",        "EnergyGreen",         "EnergyPink",
          "ExpExplosion",       "FastGlow",         "Glow",          "LevelReward",         "MergeObjects",
          "QuestCompliteGreen", "RewardsExplosion", "Slam",          "SmokePuffs",          "Timer",
          "TaskItemSparks",     "BoostedFXLabel",   "BoostedFXSlam", "BoostedFXLabel_blue", "BoostedFXSlam_blue",
          "GemRotating",        "GemExplosion",     "ExpRotating",   "RubyRotating",        "StarRotating",
          "EnergyRotating",     "XPRotating",       "SlamLoop",      "BoostTargetShine"})
        EXPECT_TRUE(GuiConfigsInfo::Instance().Vfx.HasPool(name)) << name;
}

TEST_F(HelpersTest, AGlintComesAgainUntilItIsSwitchedOff) {
    ParticleSystem& glint = box.Add<ParticleSystem>();
    VfxLooping& looping = box.Add<VfxLooping>([&](VfxLooping& looping) {
        looping.particleObject = &box;
        looping.offsetTime = 1;
        // With equal limits nothing is left to chance: the glint starts at 1 second and again at
        // 4. The checks fall at 0.9, 1.1, 2.6 and 4.2 seconds, and by 2.6 the first one has died
        // away.
        looping.minCycleTime = looping.maxCycleTime = 3;
    });
    screen.engine.RunFor(0.9);
    EXPECT_FALSE(glint.IsPlaying());
    screen.engine.RunFor(0.2);
    EXPECT_TRUE(glint.IsPlaying());
    screen.engine.RunFor(1.5);
    EXPECT_FALSE(glint.IsPlaying());
    screen.engine.RunFor(1.6);
    EXPECT_TRUE(glint.IsPlaying());
    looping.SetEnabled(false);
    screen.engine.RunFor(5);
    EXPECT_FALSE(glint.IsPlaying());
}

TEST_F(HelpersTest, IconsHaveTheirPlaceAndSize) {
    GridIconSettingsConfig config;
    config.IconSettings = {{.iconName = "coins_1", .iconLocalPosition = {0, 8}, .sizeScale = 0.5f}};
    const IconSettingRecord set = config.GetIconSetting("coins_1");
    // The full size is 140, and the scale of 0.5 makes 70 of it.
    EXPECT_EQ(set.iconSize, (Vector2{70, 70}));
    EXPECT_EQ(set.iconLocalPosition, Vector3(0, 8));
    EXPECT_EQ(set.icon->Name(), "coins_1");
    // If the scaled size were written back into the settings, asking again would shrink the icon
    // further.
    EXPECT_EQ(config.GetIconSetting("coins_1").iconSize, set.iconSize) << "the settings stay as they are";
    // An icon without settings gets the full size and no picture.
    EXPECT_EQ(config.GetIconSetting("mug").iconSize, (Vector2{140, 140}));
    EXPECT_FALSE(config.GetIconSetting("mug").icon);

    // In a cell half as large as one of the board, whatever the layout does to fill it.
    RectTransform& cell = box.Rect();
    cell.SetSizeDelta({70, 70});
    SceneObject& fixed = screen.Box("fixed", box, {0, 0}, {70, 70});
    SceneObject& stretched = screen.Box("stretched", box, {0, 0}, {0, 0});
    stretched.Rect().Stretch();
    // The cell of 70 is half of 140, so the offset of 8 becomes 4. The same icon comes twice to
    // show that offsets do not add up, and mug comes last to show that the middle is found again.
    for (const auto& [icon, place] : {std::pair("coins_1", Vector2{0, 4}), {"coins_1", {0, 4}}, {"mug", {0, 0}}})
        for (SceneObject* const image : {&fixed, &stretched}) {
            SCOPED_TRACE(image->Name() + " " + icon);
            config.Show(icon, *image->Get<Image>());
            // Middles are compared in the world, since the two images are anchored differently and
            // their own positions would not match.
            const Vector2 middle = image->Rect().ToWorld(image->Rect().LocalBox().Center());
            EXPECT_LT((middle - cell.ToWorld(cell.LocalBox().Center() + place)).Length(), 0.01f);
        }
}

TEST_F(HelpersTest, TheViewOfTheHomeYieldsToTheFinger) {
    CameraFocus camera;
    const Ref<WorldCamera> view = AddCamera();
    camera.SetCamera(view);
    Transform& target = *view->Target();
    CameraMovementTracker& tracker = target.Object().Add<CameraMovementTracker>();
    // A working tracker clears IsDragging when no finger is down, which would undo the value set
    // by hand below.
    tracker.SetEnabled(false);
    // So short a way is not worth a movement, and the answer tells that none was begun.
    EXPECT_FALSE(camera.FocusOn({0.9f, -0.9f}));
    EXPECT_TRUE(camera.FocusOn({300, 0}));
    screen.engine.RunFor(0.2);
    tracker.IsDragging = true;
    screen.engine.RunFor(1);
    // The drag breaks the movement off for good, a second is long enough for it to have arrived
    // otherwise.
    EXPECT_LT(target.Position().x, 299);
    tracker.IsDragging = false;
    camera.FocusOn({300, 0});
    screen.engine.RunFor(1);
    EXPECT_EQ(target.Position(), Vector3(300, 0));

    // Started twice but stopped once: the quakes are not counted, and the view returns to exactly
    // where it stood.
    camera.StartEarthquake(true), camera.StartEarthquake(false);
    screen.engine.RunFor(11);
    EXPECT_NE(target.Position(), Vector3(300, 0));
    camera.StopEarthquake();
    screen.engine.RunFor(1);
    EXPECT_EQ(target.Position(), Vector3(300, 0));
}

// As when the window is put away.
TEST_F(HelpersTest, NobodyMovesTheViewWhoseFingerHasGoneUnheard) {
    const CameraMovementTracker& tracker = AddCamera()->Target()->Object().Add<CameraMovementTracker>();
    screen.Press({100, 100});
    EXPECT_TRUE(tracker.IsDragging);
    // No release is ever reported for this finger, so the tracker has to notice in the next frame
    // that it is gone.
    Input::Get().CancelPointer(0);
    screen.engine.RunFrame(0.02);
    EXPECT_FALSE(tracker.IsDragging);
}

TEST_F(HelpersTest, AZoomOfNothingLeadsBackToBeforeTheFirst) {
    CameraFocus camera;
    const Ref<WorldCamera> view = AddCamera();
    camera.SetCamera(view);
    const auto zoom = [&](float size) {
        view->StartRoutine(camera.ZoomTo(size, 0.5));
        // The zoom takes half a second, so after one second it has ended.
        screen.engine.RunFor(1);
        return view->HalfHeight();
    };
    EXPECT_EQ(zoom(600), 600);
    Screen::Get().SetSize({1080, 2400});
    // 600 times 2400 / 1920 is 750, which keeps the width that was seen before.
    EXPECT_EQ(view->HalfHeight(), 750) << "nobody is cut off at the sides of a long phone";
    // The same reckoning would make 1125 of 900, but the view stops at 1000.
    EXPECT_EQ(zoom(900), 1000) << "the world ends there";
    Screen::Get().SetSize(Screen::Canvas);
    EXPECT_EQ(zoom(400), 400);
    Screen::Get().SetSize({3413, 1920});
    EXPECT_EQ(view->HalfHeight(), 300) << "people stay large where the window has become wide";
    Screen::Get().SetSize(Screen::Canvas);
    // After 600, 900 and 400 it goes back to the height from before all three, not to the one
    // before the last. That height is then forgotten, so the next zero leads to the default of
    // 800.
    EXPECT_EQ(zoom(0), 700);
    EXPECT_EQ(zoom(0), 800) << "nothing was remembered";
    view->ZoomTo(1280, 0);
    zoom(400);
    Screen::Get().SetSize({3413, 1920});
    // The wide window made 300 of 400, which is three quarters; the same share of the limit of
    // 1000 is 750.
    EXPECT_EQ(zoom(0), 750) << "nobody may step back so far where the window has become wide";
}

TEST(CompletionFlagsTest, TheLastStepCallsOnce) {
    int calls = 0;
    CompletionFlags flags(2, [&] { ++calls; });
    // A step that is set again counts once, otherwise two calls for step 0 would already complete
    // both.
    flags.Set(0), flags.Set(0);
    EXPECT_EQ(calls, 0);
    flags.Set(1), flags.Set(1);
    EXPECT_EQ(calls, 1);
    // Zero steps leave no valid index, so even 0 is refused.
    EXPECT_THROW(CompletionFlags(0).Set(0), IndexError);
}

TEST_F(HelpersTest, AFontThatForgotItsLettersKnowsThemAgain) {
    const Ref<Font> font = Font::Find("Comfortaa-Bold");
    const float width = font->Advance(U'w', 40);
    EXPECT_GT(font->LetterCount(), 0);
    FontsStore{.clearFonts = {"Comfortaa-Bold"}}.ClearFonts();
    EXPECT_EQ(font->LetterCount(), 0);
    // Measuring the letter loads it again, and a text laid out earlier keeps fitting because the
    // width is the same.
    EXPECT_EQ(font->Advance(U'w', 40), width);
}

}  // namespace
}  // namespace hearth
