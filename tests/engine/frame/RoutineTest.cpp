/*
 * A Component's routines are coroutines: StartRoutine runs them to their first wait and the
 * engine's frames carry them on. The routines here append words to one shared text, so the order
 * of the words shows which step ran when. The tests cover waiting, nesting, errors, stopping, and
 * what happens when the object behind a routine is switched off or destroyed.
 */
#include "engine/frame/Routine.h"

#include <gtest/gtest.h>

#include "TestEngine.h"
#include "engine/base/Error.h"

namespace hearth {
namespace {

// Global so that lambdas outside Player can write to it too. The fixture clears it for each test
// and Told() empties it, so a check sees only the words since the last one.
std::string told;

struct Player : Component {
    // The name is taken by value because the coroutine outlives the call; a reference to a
    // temporary would dangle after the first wait. With frames 1 it says "n0" at once and "nend"
    // one frame later.
    Routine Count(std::string name, int frames) {
        for (int i = 0; i < frames; ++i) {
            told += name + std::to_string(i) + " ";
            co_await NextFrame();
        }
        told += name + "end ";
    }
    Routine Outer() {
        told += "before ";
        co_await Count("n", 1);
        told += "after ";
    }
    Routine Sleep(double seconds) {
        co_await Seconds(seconds);
        told += "awake ";
    }
    Routine SwitchOffSelf() {
        co_await NextFrame();
        // The running step isn't cut off here: it goes on to the next co_await, and there the
        // routine is over.
        Object().SetActive(false);
        told += "finished-step ";
        co_await NextFrame();
        told += "never ";
    }
    Routine Fail() {
        // Waits first, so that the error comes out of a frame of the engine and not out of
        // StartRoutine.
        co_await NextFrame();
        throw Error("failed");
    }
    Routine Catch() {
        try {
            co_await Fail();
        } catch (const Error& error) {
            told += "caught-" + error.Message() + " ";
        }
    }
    Routine Follow(RoutineHandle other) {
        co_await Ended(other);
        told += "followed ";
    }
};

struct RoutineTest : testing::Test {
    TestEngine test;
    SceneObject& object = Scene::Get().Make("object");
    Player& player = object.Add<Player>();

    RoutineTest() { told.clear(); }
    std::string Told() { return std::exchange(told, {}); }
};

TEST_F(RoutineTest, RunsToItsFirstWaitInsideTheCallAndGoesOnInTheNextFrame) {
    player.StartRoutine(player.Outer());
    EXPECT_EQ(Told(), "before n0 ");
    test.engine.RunFrame(0.01);
    // The end of the inner routine and the rest of the outer one fall into the same frame; the
    // return costs no extra frame.
    EXPECT_EQ(Told(), "nend after ");
}

TEST_F(RoutineTest, EqualWaitsThatStartTogetherEndTogether) {
    player.StartRoutine(player.Sleep(0.3));
    // As doubles, 0.1 + 0.1 + 0.1 is slightly more than 0.3. Both must still end in the third
    // frame, not one of them a frame later.
    player.StartRoutine(player.Sleep(0.1 + 0.1 + 0.1));
    for (int i = 0; i < 2; ++i) test.engine.RunFrame(0.1);
    EXPECT_EQ(Told(), "");
    test.engine.RunFrame(0.1);
    EXPECT_EQ(Told(), "awake awake ");
    // Even a wait of zero seconds lasts until the next frame, however short that is.
    player.StartRoutine(player.Sleep(0));
    EXPECT_EQ(Told(), "");
    test.engine.RunFrame(0);
    EXPECT_EQ(Told(), "awake ");
}

TEST_F(RoutineTest, ASwitchedOffObjectEndsItsRoutinesForGoodAfterTheRunningStep) {
    int ends = 0;
    player.StartRoutine(player.SwitchOffSelf(), Action([&] { ++ends; }));
    test.engine.RunFrame(0.1);
    object.SetActive(true);
    test.engine.RunFrame(0.1);
    EXPECT_EQ(Told(), "finished-step ");
    // The action for the end is also called when a routine is cut short, and just once.
    EXPECT_EQ(ends, 1);
    // Switching off the component alone doesn't hinder its routines, in contrast to switching off
    // the object. On an inactive object a new routine doesn't even take its first step, so "x0" is
    // missing.
    player.SetEnabled(false);
    player.StartRoutine(player.Count("d", 1));
    test.engine.RunFrame(0.1);
    EXPECT_EQ(Told(), "d0 dend ");
    object.SetActive(false);
    EXPECT_FALSE(player.StartRoutine(player.Count("x", 1)).IsRunning());
    EXPECT_EQ(Told(), "");
}

TEST_F(RoutineTest, AnErrorReachesWhoWaitsElseTheLog) {
    player.StartRoutine(player.Catch());
    test.engine.RunFrame(0.1);
    EXPECT_EQ(Told(), "caught-failed ");
    int logged = 0;
    const LogListener listener([&](const LogLine& line) { logged += line.kind == LogKind::Exception; });
    player.StartRoutine(player.Fail());
    // Started after the failing one and due in the same frame, it shows that an error ends only
    // its own routine.
    player.StartRoutine(player.Count("on", 1));
    test.engine.RunFrame(0.1);
    EXPECT_EQ(logged, 1);
    EXPECT_EQ(Told(), "on0 onend ");
}

TEST_F(RoutineTest, StoppingStopsThoseThatWaitAndEndingWakesThemInTheSameStep) {
    const RoutineHandle counted = player.StartRoutine(player.Count("a", 1));
    player.StartRoutine(player.Follow(counted));
    test.engine.RunFrame(0.1);
    EXPECT_EQ(Told(), "a0 aend followed ");
    const RoutineHandle stopped = player.StartRoutine(player.Count("b", 9));
    const RoutineHandle follower = player.StartRoutine(player.Follow(stopped));
    // The follower waits for an end that can no longer come, so it is stopped along with the other
    // and doesn't say "followed".
    stopped.Stop();
    EXPECT_FALSE(follower.IsRunning());
    test.engine.RunFrame(0.1);
    EXPECT_EQ(Told(), "b0 ");
}

// As a camera lets go of whom it follows, also when the game is closed meanwhile: the engine ends after the test.
TEST_F(RoutineTest, OneMayEndOthersWhileAllAreDestroyed) {
    struct EndsOthers {
        std::vector<RoutineHandle> others;
        ~EndsOthers() {
            for (const RoutineHandle other : others) other.Stop();
        }
    };
    const auto end = std::make_shared<EndsOthers>();
    end->others.push_back(player.StartRoutine(player.Sleep(9)));
    // The lambda holds a share of "end" and, once the test body is left, the last one. Its
    // destructor therefore runs while the engine clears its routines, and stops one that was
    // started before it and one after it.
    player.StartRoutine(Routine::From([end]() -> Routine { co_await Seconds(9); }));
    end->others.push_back(player.StartRoutine(player.Sleep(9)));
}

TEST_F(RoutineTest, ResumingDropsTheRestOfTheWait) {
    const RoutineHandle sleeping = player.StartRoutine(player.Sleep(100));
    sleeping.Pause();
    test.engine.RunFrame(200);
    EXPECT_EQ(Told(), "");
    // Goes on inside this call, without a frame. The 200 seconds that passed during the pause did
    // not end the wait.
    sleeping.Resume();
    EXPECT_EQ(Told(), "awake ");
}

TEST_F(RoutineTest, EndsWithTheObjectWhoseCodeItIs) {
    SceneObject& other = Scene::Get().Make("other");
    Player& guest = other.Add<Player>();
    // Started by player, but the code runs on guest's members. It has to end with guest, though
    // player lives on.
    const RoutineHandle handle = player.StartRoutine(guest.Count("g", 5));
    other.Destroy();
    test.engine.RunFrame(0.1);
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_EQ(Told(), "g0 ");
}

TEST_F(RoutineTest, KeepsALambdaAliveThatIsARoutine) {
    const std::string text(100, 'x');
    // A coroutine reaches its captures through the lambda object, which here is a temporary that
    // dies with this statement. From has to keep it until the routine ends.
    player.StartRoutine(Routine::From([text]() -> Routine {
        co_await NextFrame();
        told += text.substr(0, 1);
    }));
    test.engine.RunFrame(0.1);
    EXPECT_EQ(Told(), "x");
}

TEST_F(RoutineTest, IsSteppedByHand) {
    // Step is true as long as the routine stops at another wait. With two waits the third step
    // runs to the end and is false. No engine frame is involved.
    SteppedRoutine steps(player.Count("s", 2));
    EXPECT_TRUE(steps.Step());
    EXPECT_TRUE(steps.Step());
    EXPECT_FALSE(steps.Step());
    EXPECT_EQ(Told(), "s0 s1 send ");
}

}  // namespace
}  // namespace hearth
