/*
 * Checks a tween of an object's scale by running frames and reading the scale back. Add builds the
 * player with its loops and counts its completions; After lets time pass and returns the scale. As
 * the tween is linear from 1 to 3 within a second, half a second stands for a scale of 2.
 */
#include "engine/ui/TweenPlayer.h"

#include <gtest/gtest.h>

#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

struct TweenPlayerTest : testing::Test {
    TestEngine test;
    SceneObject& object = Scene::Get().Make("object");
    int completed = 0;

    TweenPlayer& Add(int loops, LoopKind kind) {
        // The object is off while the player is set up, so that the listener is in place before
        // switching it on starts the tween.
        object.SetActive(false);
        TweenPlayer& player = object.Add<TweenPlayer>([&](TweenPlayer& p) {
            p.Set(TweenedProperty::Scale, 3, 1, EaseKind::Linear);
            p.SetLoops(loops, kind);
        });
        player.Completed.Add([this] { ++completed; });
        object.SetActive(true);
        return player;
    }
    float After(double seconds) {
        // Four equal frames, so the result has to add up over several steps.
        for (int i = 0; i < 4; ++i) test.engine.RunFrame(seconds / 4);
        return object.GetTransform().LocalScale().x;
    }
};

TEST_F(TweenPlayerTest, PlaysPausesAndGoesBack) {
    TweenPlayer& player = Add(1, LoopKind::Restart);
    EXPECT_FLOAT_EQ(After(0.5), 2);
    player.Pause();
    EXPECT_FLOAT_EQ(After(0.5), 2);
    player.Play();
    EXPECT_FLOAT_EQ(After(1), 3);
    EXPECT_EQ(completed, 1);
    EXPECT_FLOAT_EQ(After(1), 3);
    player.PlayBackwards();
    EXPECT_FLOAT_EQ(After(0.25), 2.5f);
    // Asking again on the way back must not turn it round. It stops at 1 though 2 seconds pass,
    // and completes a second time.
    player.PlayBackwards();
    EXPECT_FLOAT_EQ(After(2), 1);
    EXPECT_EQ(completed, 2);
    player.Play();
    EXPECT_FLOAT_EQ(After(0.5), 2);
    player.Restart();
    // No frame has run since Restart, so the scale has to jump back at once.
    EXPECT_FLOAT_EQ(object.GetTransform().LocalScale().x, 1);
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_FLOAT_EQ(After(0.5), 2) << "it begins anew whenever it is switched on";
}

TEST_F(TweenPlayerTest, LoopsThereAndBackAndEndsWhereItBegan) {
    Add(2, LoopKind::ThereAndBack);
    // The times add up to 0.5, 1.5 and 2.5 seconds: halfway out, halfway back, and past the end of
    // both loops, which count as one completion.
    EXPECT_FLOAT_EQ(After(0.5), 2);
    EXPECT_FLOAT_EQ(After(1), 2);
    EXPECT_FLOAT_EQ(After(1), 1);
    EXPECT_EQ(completed, 1);
}

}  // namespace
}  // namespace hearth
