/*
 * Tweens change the scale and position of a Transform while the tests move the engine on by chosen
 * frame times. Start() sets a chain going, and Tweens::Get() stops or completes those that belong
 * to one target. The actions write words to a text whose order is checked. Where a value on the
 * way is compared, the ease is mostly Linear, so it can be worked out by hand.
 */
#include "engine/frame/Tween.h"

#include <gtest/gtest.h>

#include "TestEngine.h"
#include "engine/base/Error.h"
#include "engine/scene/TransformTweens.h"

namespace hearth {
namespace {

struct TweenTest : testing::Test {
    TestEngine test;
    SceneObject& object = Scene::Get().Make("object");
    Transform& place = object.GetTransform();
    std::string told;

    float Scale() const { return place.LocalScale().x; }
    // The action keeps its own copy of the word but reaches the text through the fixture.
    Action Tell(std::string what) {
        return [this, what] { told += what + " "; };
    }
};

TEST_F(TweenTest, ReadsItsStartAfterTheWaitAndWritesNothingBefore) {
    ScaleTo(place, 3, 1).Wait(0.5).With(EaseKind::Linear).OnStart(Tell("start")).OnComplete(Tell("end")).Start();
    test.engine.RunFrame(0.25);
    // Changed by hand during the wait. The tween reads its start only when the wait is over, so it
    // goes from 2 to 3 and stands at 2.5 half way, not at a value reckoned from 1.
    place.SetLocalScale(2);
    test.engine.RunFrame(0.25);
    EXPECT_EQ(told, "start ");
    EXPECT_FLOAT_EQ(Scale(), 2);
    test.engine.RunFrame(0.5);
    EXPECT_FLOAT_EQ(Scale(), 2.5f);
    test.engine.RunFrame(0.5);
    EXPECT_FLOAT_EQ(Scale(), 3);
    EXPECT_EQ(told, "start end ");
}

TEST_F(TweenTest, OfOverlappingOnesTheLaterMadeWritesLast) {
    ScaleTo(place, 5, 1).Start();
    ScaleTo(place, 2, 1).With(EaseKind::Linear).Start();
    test.engine.RunFrame(0);
    test.engine.RunFrame(0.5);
    // The second is half way from 1 to 2. Had the first written last, its way to 5 would show.
    EXPECT_FLOAT_EQ(Scale(), 1.5f);
}

TEST_F(TweenTest, StopLeavesTheValueAndCompleteJumpsWithItsActions) {
    ScaleTo(place, 3, 1).With(EaseKind::Linear).OnComplete(Tell("never")).Start();
    test.engine.RunFrame(0.5);
    Tweens::Get().Stop(place);
    EXPECT_FLOAT_EQ(Scale(), 2);
    ScaleTo(place, 3, 1)
        .OnComplete([&] {
            told += "first ";
            ScaleTo(place, 9, 1).Start();  // not completed by the call that runs
        })
        .Start();
    ScaleTo(place, 4, 1).Wait(5).OnComplete(Tell("waiting")).Start();
    ScaleTo(place, 8, 1).Loop(-1).OnComplete(Tell("never")).Start();
    // Completes in the order of making: the first jumps to 3, the waiting one skips its wait and
    // jumps to 4. The endless one has no end to jump to, so it neither writes 8 nor calls its
    // action. The tween to 9, made during this call, is left to run.
    Tweens::Get().Complete(place);
    EXPECT_EQ(told, "first waiting ");
    EXPECT_FLOAT_EQ(Scale(), 4);
    test.engine.RunFrame(1);
    EXPECT_FLOAT_EQ(Scale(), 9);
    ScaleTo(place, 1, 1).OnComplete(Tell("silent")).Start();
    // With false the value still jumps to its end, but the actions stay silent.
    Tweens::Get().Complete(place, false);
    EXPECT_EQ(told, "first waiting ");
    EXPECT_FLOAT_EQ(Scale(), 1);
}

TEST_F(TweenTest, GoesOnWhileItsObjectIsInactiveAndVanishesWithIt) {
    ScaleTo(place, 3, 1).OnComplete(Tell("end")).Start();
    // Unlike routines, tweens go on when the object is inactive. Destroying the object drops them
    // without OnComplete.
    object.SetActive(false);
    test.engine.RunFrame(1);
    EXPECT_EQ(told, "end ");
    ScaleTo(place, 1, 0.1).OnComplete(Tell("never")).Start();
    object.Destroy();
    test.engine.RunFrame(1);
    EXPECT_EQ(told, "end ");
}

TEST_F(TweenTest, ASwingLeavesExactlyTheValueThatEverythingElseGives) {
    place.SetLocalScale(1.1f);
    PunchScale(place, {0.3f, 0.3f, 0}, 1, 5).Start();
    PunchScale(place, {0.7f, 0.7f, 0}, 2, 5).Start();
    test.engine.RunFrame(0.15);
    EXPECT_NE(Scale(), 1.1f);
    ScaleTo(place, 1.7f, 0.5).Start();
    // Makes 0.7 seconds, so the ScaleTo of 0.5 is finished while both swings, 1 and 2 seconds
    // long, are still under way.
    for (int i = 0; i < 10; ++i) test.engine.RunFrame(0.07);
    EXPECT_NE(Scale(), 1.7f);
    Tweens::Get().Stop(place);
    // Compared exactly on purpose. Adding a swing to the value and subtracting it again could
    // leave a rounding error, and these would add up over many swings.
    EXPECT_EQ(Scale(), 1.7f);
    ShakePosition(place, {10, 10, 0}, 0.5).Start();
    test.engine.RunFrame(0.1);
    // The shake has to take this as the new resting place and end on 5, not on the place where it
    // began.
    place.SetLocalPosition({5, 5});  // somebody moves it meanwhile
    test.engine.RunFrame(0.1);
    test.engine.RunFrame(0.5);
    EXPECT_EQ(place.LocalPosition().x, 5);
}

TEST_F(TweenTest, ActionsMayStopCompleteAndDestroy) {
    // Stops its own tween from inside its update, so the first frame's value stays.
    MoveTo(place, {100, 0}, 1).OnUpdate([&] { Tweens::Get().Stop(place); }).OnComplete(Tell("never")).Start();
    test.engine.RunFrame(0.5);
    const float stoppedAt = place.Position().x;
    test.engine.RunFrame(0.5);
    EXPECT_EQ(place.Position().x, stoppedAt);
    // Both tweens are due in the same frame. The first destroys the object, so the second, though
    // also at its end, must not call its action any more.
    ScaleTo(place, 2, 0.1).OnComplete([&] { object.Destroy(); }).Start();
    ScaleTo(place, 3, 0.1).OnComplete(Tell("never")).Start();
    test.engine.RunFrame(0.5);
    EXPECT_EQ(told, "");
}

TEST_F(TweenTest, ZeroSecondsAreAtOnce) {
    // Runs to its end inside Start(), with both actions, before any frame.
    ScaleTo(place, 2, 0).OnStart(Tell("start")).OnComplete(Tell("end")).Start();
    EXPECT_EQ(told, "start end ");
    EXPECT_FLOAT_EQ(Scale(), 2);
}

TEST_F(TweenTest, SequencesRunTheirStepsInARowAndTogether) {
    // The steps lie in time like this: growing from 0 to 1 with the move beside it from 0 to 0.5,
    // the call at 1, the pause until 2, shrinking from 2 to 3.
    Sequence(place)
        .Then(ScaleTo(place, 2, 1).With(EaseKind::Linear).OnComplete(Tell("grown")))
        .Together(MoveTo(place, {10, 0}, 0.5))
        .Call(Tell("call"))
        .Pause(1)
        .Then(ScaleTo(place, 1, 1).With(EaseKind::Linear).OnStart(Tell("shrinks")))
        .OnComplete(Tell("end"))
        .Start();
    test.engine.RunFrame(0.5);
    EXPECT_FLOAT_EQ(Scale(), 1.5f);
    EXPECT_FLOAT_EQ(place.Position().x, 10);
    test.engine.RunFrame(0.5);
    EXPECT_EQ(told, "grown call ");
    // This frame reaches from 1 to 2.5. The time left over after the pause goes into the next
    // step, which is therefore half way from 2 to 1.
    test.engine.RunFrame(1.5);
    EXPECT_FLOAT_EQ(Scale(), 1.5f);
    test.engine.RunFrame(1);
    EXPECT_EQ(told, "grown call shrinks end ");
    // Without steps it is over at once, like a tween of zero seconds.
    Sequence(place).OnComplete(Tell("empty")).Start();
    EXPECT_EQ(told, "grown call shrinks end empty ");
}

TEST_F(TweenTest, APropertyThatFailsStopsNothingAndTheEndComesInTime) {
    // Throws at each write. The time of the tween runs on regardless, so OnComplete and the next
    // step of the sequence still come after 1 second, and the tween made after them is not
    // disturbed.
    const auto fail = [](float) { throw Error("gone"); };
    Progress(place, 1, fail).OnComplete(Tell("end")).Start();
    Sequence(place).Then(Progress(place, 1, fail)).Call(Tell("call")).Start();
    ScaleTo(place, 3, 1).With(EaseKind::Linear).Start();
    test.engine.RunFrame(0.5);
    EXPECT_FLOAT_EQ(Scale(), 2);
    test.engine.RunFrame(0.5);
    EXPECT_EQ(told, "end call ");
    EXPECT_FLOAT_EQ(Scale(), 3);
    EXPECT_FALSE(Tweens::Get().IsRunning(place));
}

TEST_F(TweenTest, LoopsRestartOrGoThereAndBack) {
    ScaleTo(place, 2, 1).With(EaseKind::Linear).Loop(-1, LoopKind::ThereAndBack).Start();
    test.engine.RunFrame(1.25);
    // One second to get to 2, then a quarter of the way back.
    EXPECT_FLOAT_EQ(Scale(), 1.75f);
    Tweens::Get().Stop(place);
    place.SetLocalScale(1);
    int steps = 0;
    Sequence(place)
        .Then(ScaleTo(place, 2, 1).With(EaseKind::Linear).OnComplete([&] { ++steps; }))
        .Loop(3)
        .OnComplete(Tell("end"))
        .Start();
    test.engine.RunFrame(1.25);
    // The second round starts from 1 again, not from the 2 where the first one ended.
    EXPECT_FLOAT_EQ(Scale(), 1.25f);
    // One long frame takes in the rest of all rounds. The step's action is still called for each
    // of the three, the sequence's own only at the very end.
    test.engine.RunFrame(5);
    EXPECT_FLOAT_EQ(Scale(), 2);
    EXPECT_EQ(steps, 3);
    EXPECT_EQ(told, "end ");
}

TEST(Ease, BeginsAndEndsWhereItShould) {
    // Relies on InOutBounce being the last kind; one added behind it would not be tried.
    for (int kind = 0; kind <= static_cast<int>(EaseKind::InOutBounce); ++kind) {
        const Ease ease = static_cast<EaseKind>(kind);
        EXPECT_NEAR(ease(0), 0, 1e-5) << kind;
        EXPECT_NEAR(ease(1), 1, 1e-5) << kind;
    }
    // OutBack shoots beyond its goal before it settles. OutQuad is 1 - (1 - t)², which is 0.75 at
    // one half.
    EXPECT_GT(Ease(EaseKind::OutBack)(0.6f), 1);
    EXPECT_NEAR(Ease(EaseKind::OutQuad)(0.5f), 0.75f, 1e-5);
}

}  // namespace
}  // namespace hearth
