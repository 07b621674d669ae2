/*
 * Checks an animator that is driven by graphs written as XML: how flags, triggers and numbers
 * choose states, how movements are blended onto a transform, and what state behaviours hear. A
 * test passes a graph to Make, which puts the animator on the gift object, then changes parameters
 * or asks for states and lets frames of 0.1 seconds pass with Run. Results are read from the state
 * name, from the transform or from the notes of a Diary. The first state in a graph is the one it
 * starts in, and requests take effect when a frame runs.
 */
#include "engine/animation/Animator.h"

#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Mistakes.h"
#include "engine/content/Templates.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {

namespace {

// Notes what a behaviour is told. It does not note which state was meant, so tests clear lines
// after the first frame to drop the entry into the starting state.
struct Diary : StateBehaviour {
    std::vector<std::string> lines;
    std::string wayOut;
    int frames = 0;
    void OnStateEntered(Animator& animator) override { lines.push_back("in"); }
    void OnStateFrame(Animator& animator, float time) override { ++frames; }
    void OnStateLeft(Animator& animator, float time) override {
        lines.push_back("out");
        // The passage has to be read here, while the state is being left;
        // RestsUntilAParameterChanges relies on its name still being there at this moment.
        wayOut = animator.CurrentPassage().name;
    }
};

// Destroys its own object from inside the callback, the harshest moment for the animator, which is
// still telling behaviours about the new state.
struct Fuse : StateBehaviour {
    void OnStateEntered(Animator& animator) override {
        if (animator.State() == "Bounce") Object().DestroyNow();
    }
};

struct AnimatorTest : testing::Test {
    TestEngine engine;
    Mistakes mistakes;
    SceneObject& gift = Scene::Get().MakeRect("Gift");
    Animator* animator = nullptr;

    // Any mistake in the XML fails the test, including those from graphs that the test read
    // earlier, since the fixture has one list for all of them. Graphs that are meant to be wrong
    // must therefore be read without Make.
    Animator& Make(const char* xml) {
        const Ref<AnimatorGraph> graph = AnimatorGraphs::Get().Read("gift", xml, mistakes);
        for (const Mistakes::Mistake& mistake : mistakes.All()) ADD_FAILURE() << mistake.ToText();
        animator = &gift.Add<Animator>([&](Animator& added) { added.SetGraph(graph); });
        return *animator;
    }
    // Steps are 0.1 seconds long, so Run(0.1) is one frame, just enough for a request or a changed
    // parameter to take effect.
    void Run(double seconds) { engine.engine.RunFor(seconds, 0.1); }
    float Scale() const { return gift.GetTransform().LocalScale().x; }
};

constexpr const char* Gift = R"(
    <Animator>
        <Parameter name="Shake"/>
        <Parameter name="Bounce" kind="trigger"/>
        <Parameter name="Speed" kind="number" value="2"/>
        <State name="Idle"/>
        <State name="Shake" clears="Shake">
            <Move ease="linear" scale="0:1 1:2" at="0:0,10"/>
            <Transition to="Idle" after="1"/>
        </State>
        <State name="Bounce" seconds="0.5">
            <Transition to="Idle" after="1" seconds="0.4" name="back"/>
        </State>
        <Transition to="Shake" when="Shake and Speed above 1"/>
        <Transition to="Bounce" when="Bounce"/>
    </Animator>)";

TEST_F(AnimatorTest, FlagsLeadThroughTheStatesAgainAndAgain) {
    Animator& animator = Make(Gift);
    Run(0.3);
    EXPECT_EQ(animator.State(), "Idle");
    for (int i = 0; i < 2; ++i) {
        animator.SetFlag("Shake", true);
        Run(0.1);
        EXPECT_EQ(animator.State(), "Shake");
        EXPECT_FALSE(animator.Flag("Shake")) << "the state clears it, so that it can be set again";
        Run(0.5);
        // Half a second into a linear movement from 1 to 2.
        EXPECT_NEAR(Scale(), 1.5f, 1e-4);
        Run(0.6);
        EXPECT_EQ(animator.State(), "Idle");
        EXPECT_EQ(Scale(), 1);
    }
    // Speed 1 is not above 1, so the transition to Shake stays shut although its flag is set.
    // Otherwise it could win over Bounce, as it comes first in the graph.
    animator.SetNumber("Speed", 1);
    animator.SetFlag("Shake", true);
    animator.SetTrigger("Bounce");
    Run(0.1);
    EXPECT_EQ(animator.State(), "Bounce");
    EXPECT_FALSE(animator.Flag("Bounce"));
    // Bounce ends after 0.5 seconds and the passage takes another 0.4, so 0.6 seconds falls in the
    // middle of it.
    Run(0.6);
    EXPECT_TRUE(animator.IsPassing());
    EXPECT_EQ(animator.State(), "Bounce") << "it is in the old state until the passage ends";
    EXPECT_EQ(animator.CurrentPassage().name, "back");
}

TEST_F(AnimatorTest, ATriggerMayBeSetFromTheStart) {
    Animator& animator = Make(R"(
        <Animator>
            <Parameter name="Shake" kind="trigger" value="1"/>
            <State name="Idle"><Transition to="Shake" when="Shake"/></State>
            <State name="Shake" seconds="1"><Transition to="Rest" when="not Shake" after="1"/></State>
            <State name="Rest"/>
        </Animator>)");
    // Taking the transition uses up the trigger, which then makes "not Shake" true; the way to
    // Rest still waits until the second of the Shake state is over.
    Run(0.5);
    EXPECT_EQ(animator.State(), "Shake");
    EXPECT_FALSE(animator.Flag("Shake"));
    Run(1);
    EXPECT_EQ(animator.State(), "Rest");
}

TEST_F(AnimatorTest, EveryRequestEntersTheState) {
    Animator& animator = Make(Gift);
    Diary& diary = gift.Add<Diary>();
    Run(0.1);
    diary.lines.clear();
    animator.Play("Bounce", 1);
    Run(0.1);
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"in"}));
    animator.Play("Bounce", 1);  // on its way there already
    Run(0.1);
    EXPECT_EQ(diary.lines, (std::vector<std::string>{"in", "out", "in"}));
    // Both requests come before the next frame, and neither is merged into the other. With 3 lines
    // noted so far, 2 for each request and 1 for the passage they interrupt, the sum is 8.
    animator.Play("Bounce");
    animator.Play("Bounce");
    Run(0.1);
    EXPECT_EQ(diary.lines.size(), 3u + 2 * 2 + 1) << "both requests, and the one that was under way is left";
}

TEST_F(AnimatorTest, CanSkipTheWayToHowThingsAreAfterwards) {
    Animator& animator = Make(R"(<Animator>
        <State name="Shut"/>
        <State name="Opens"><Move ease="linear" scale="0:1 1:2"/></State>
    </Animator>)");
    // The end of the movement shows in the very next frame, while Play below starts over and is
    // only about 0.3 of the way from 1 to 2.
    animator.PlayEnd("Opens");
    Run(0.1);
    EXPECT_EQ(Scale(), 2);
    animator.Play("Opens");
    Run(0.3);
    EXPECT_LT(Scale(), 1.5f);
}

TEST_F(AnimatorTest, AStateMayEndItsOwnObject) {
    Animator& animator = Make(Gift);
    // Fuse is added before Diary, so the object is gone before Diary would hear "in". The "out"
    // comes from leaving Idle, which happens before Bounce is entered.
    gift.Add<Fuse>();
    Diary& diary = gift.Add<Diary>();
    const Ref<SceneObject> object = &gift;
    Run(0.1);
    diary.lines.clear();
    animator.Play("Bounce");
    // Shows that the callback ran at all; without it, the expectations inside could be skipped
    // unnoticed.
    bool hasLooked = false;
    engine.engine.At(Phase::Animation, [&] {
        hasLooked = true;
        EXPECT_FALSE(object);
        EXPECT_EQ(diary.lines, (std::vector<std::string>{"out"})) << "nobody hears of the state after that";
    });
    Run(0.1);
    EXPECT_TRUE(hasLooked);
}

TEST_F(AnimatorTest, LiesOnTopOfWhatOthersWriteAndLeavesExactlyThat) {
    Animator& animator = Make(Gift);
    Run(0.1);
    animator.Play("Shake");
    LocalMoveTo(gift.GetTransform(), {100, 0}, 0.4).With(EaseKind::Linear).Start();
    Run(0.25);
    // The tween writes x and the state adds its 10 to y, and neither wipes out what the other did.
    EXPECT_GT(gift.GetTransform().LocalPosition().x, 30);
    EXPECT_EQ(gift.GetTransform().LocalPosition().y, 10);
    Run(0.3);
    gift.GetTransform().SetLocalScale(3);
    Run(0.1);
    // The state multiplies the scale it finds: about 0.6 seconds in, 3 becomes roughly 4.8. Adding
    // its 0.6 instead would stay below 4.
    EXPECT_GT(Scale(), 4);
    // Switching off takes away the animator's share and leaves the values that the tween and
    // SetLocalScale wrote.
    animator.SetEnabled(false);
    EXPECT_EQ(gift.GetTransform().LocalPosition(), Vector3(100, 0));
    EXPECT_EQ(Scale(), 3);
    animator.Play("Shake");
    animator.SetEnabled(true);
    Run(0.1);
    EXPECT_EQ(animator.State(), "Shake") << "asked for while it was off";
}

TEST_F(AnimatorTest, EffectsRunAtTheirOwnSpeed) {
    Animator& animator =
        Make(R"(<Animator><State name="Burst"><Move ease="linear" scale="0:1 1:11"/></State></Animator>)");
    animator.SetSpeed(1.8f);
    Run(0.6);  // begins in the first of these frames
    // The first frame shows the start, so 0.5 seconds count. At speed 1.8 that is 0.9 of the
    // movement, and 1 + 10 * 0.9 is 10.
    EXPECT_NEAR(Scale(), 10, 0.01);
    animator.Restart();
    Run(0.1);
    EXPECT_EQ(Scale(), 1);
}

// A "with" gives a movement a share that follows a parameter: "Speed 1:0 3:1" is 0 up to Speed 1,
// 0.5 at 2 and 1 from 3 on. The Moves outside the states run in every state, and "pace" sets how
// fast time passes in Moving.
constexpr const char* Walker = R"(
    <Animator>
        <Parameter name="Speed" kind="number"/>
        <Parameter name="Side" kind="number" value="-1"/>
        <Parameter name="Wave"/>
        <Moves loops="yes" ease="linear">
            <Move of="Leg" with="Speed 1:0 3:1" rotation="0:0 1:10"/>
        </Moves>
        <State name="Moving" pace="Speed 3:1 4:2">
            <Moves with="Speed 0:1 1:0"><Move at="0:0,5" scale="0:3"/></Moves>
            <Moves with="Speed 1:0 3:1"><Move with="Side" at="0:10,0"/></Moves>
            <Transition to="Wave" when="Wave" seconds="0.2" name="greet"/>
        </State>
        <State name="Wave" seconds="1"><Move of="Leg" at="0:0,1"/><Transition to="Moving" after="1"/></State>
    </Animator>)";

TEST_F(AnimatorTest, MovementsAddUpAsMuchAsTheirParametersSay) {
    // Leg is a grandchild of the animated object, so it is found by name below the direct children
    // too.
    const Transform& leg = Scene::Get().MakeRect("Leg", &Scene::Get().MakeRect("Body", &gift)).GetTransform();
    Animator& animator = Make(Walker);
    const auto place = [&] { return gift.GetTransform().LocalPosition(); };
    Run(0.1);
    EXPECT_EQ(place(), Vector3(0, 5));
    EXPECT_EQ(Scale(), 3);
    animator.SetNumber("Speed", 0.5f);
    Run(0.1);
    // At Speed 0.5 the first share is 0.5 and the second still 0: 5 becomes 2.5, and the scale
    // goes half the way from 1 to 3.
    EXPECT_EQ(place(), Vector3(0, 2.5f));
    EXPECT_EQ(Scale(), 2);
    animator.SetNumber("Speed", 2);
    Run(0.1);
    // At Speed 2 the first share is 0 and the second 0.5, and Side is -1, so 10 * 0.5 * -1 gives
    // -5.
    EXPECT_EQ(place(), Vector3(-5, 0)) << "half of it, to the other side";
    EXPECT_NEAR(leg.LocalAngles().z, 1.5f, 1e-4) << "its beat has gone on all the time: 0.3 of 10 degrees, half of it";
    animator.SetFlag("Wave", true);
    Run(0.4);
    EXPECT_EQ(animator.State(), "Wave");
    EXPECT_NEAR(leg.LocalAngles().z, 3.5f, 1e-4) << "in every state";
    // With the flag still set, Moving would lead straight back to Wave.
    animator.SetFlag("Wave", false);
    Run(0.9);
    EXPECT_EQ(animator.State(), "Moving");
    animator.SetNumber("Speed", 4);
    // Speed 4 raises the share of the leg from 0.5 to 1, so the old angle is doubled to compare
    // like with like. The pace is then 2, and 0.1 seconds turn the leg by 2 degrees instead of 1.
    const float before = leg.LocalAngles().z * 2;
    Run(0.1);
    EXPECT_NEAR(leg.LocalAngles().z - before, 2, 1e-3) << "time runs twice as fast";
}

// In a game that nobody ends.
TEST_F(AnimatorTest, ALoopKeepsItsPaceForDays) {
    Make(R"(<Animator><State name="Turn" loops="yes"><Move ease="linear" scale="0:1 10:2"/></State></Animator>)");
    Run(0.1);
    for (int day = 0; day < 12; day += 4) {
        // Four days are 345600 seconds, a whole number of 10 second turns, so the second measured
        // next stays clear of the jump from 2 back to 1. A float that held all those seconds would
        // move in steps of 1/32, too coarse for frames of 1/60.
        engine.engine.RunFrame(4 * 86400);
        const float before = Scale();
        engine.engine.RunFor(1, 1.0 / 60);
        EXPECT_NEAR(Scale() - before, 0.1f, 1e-3f) << day;
    }
}

TEST_F(AnimatorTest, OneMayBeLikeAnother) {
    Scene::Get().MakeRect("Leg", &gift);
    // The graph named by "like" has to be read before the one that refers to it.
    AnimatorGraphs::Get().Read("walker", Walker, mistakes);
    Animator& animator = Make(R"(<Animator like="walker">
        <Move with="Side" at="0:0,1"/>
        <State name="Wave" seconds="7"><Transition to="Moving" after="1"/></State>
    </Animator>)");
    Run(0.1);
    EXPECT_EQ(animator.State(), "Moving");
    // The inherited 5 and the added movement, which Side turns into -1.
    EXPECT_EQ(gift.GetTransform().LocalPosition().y, 4);
    EXPECT_EQ(animator.LengthOf("Wave"), 7);
}

TEST_F(AnimatorTest, RestsUntilAParameterChanges) {
    Animator& animator = Make(Gift);
    Diary& diary = gift.Add<Diary>();
    animator.Play("Bounce");
    Run(2);
    EXPECT_EQ(animator.State(), "Idle");
    EXPECT_EQ(diary.wayOut, "back") << "readable when the state was left";
    const int frames = diary.frames;
    // Ten frames pass in Idle and the behaviour is told of none of them.
    Run(1);
    EXPECT_EQ(diary.frames, frames);
    animator.SetFlag("Shake", true);
    Run(0.3);
    EXPECT_EQ(animator.State(), "Shake");
    EXPECT_EQ(diary.frames, frames + 3) << "once a frame";
}

// The graph is read without an animator. One reading collects all the mistakes in the order of
// their lines, where the line of the opening Animator tag is 1, and goes on after each instead of
// stopping at the first.
TEST_F(AnimatorTest, TellsMistakesWithTheirLines) {
    AnimatorGraphs::Get().Read("broken", R"(<Animator>
        <State name="A" clear="B"><Move scale="0:1 0:2"/></State>
        <State name="B"><Sound/><Transition to="C" after="1"/></State>
        <Moves with="Speed 1:0"><Move with="Speed 1"/></Moves>
        <Transition to="A" when="Jump"/>
    </Animator>)",
                               mistakes);
    std::vector<std::string> found;
    for (const Mistakes::Mistake& mistake : mistakes.All()) found.push_back(mistake.ToText());
    EXPECT_EQ(
        found,
        (std::vector<std::string>{
            R"(broken.xml:2: State has no field "clear", did you mean "clears"?)",
            R"(broken.xml:2: scale: "0:1 0:2" is not values by their seconds like 0:1 0.2:1.3 0.6:1)",
            R"(broken.xml:3: "Sound" means nothing here)",
            R"(broken.xml:3: there is no State "C")",
            R"(broken.xml:4: there is no Parameter "Speed")",
            R"(broken.xml:4: with: "Speed 1" is not a Parameter, or one with shares like Speed 0:0 3.5:1)",
            R"(broken.xml:5: "Jump" is no condition like "Jump", "not Jump", "State is 5" or "Speed above 0.1" with a Parameter of that name)",
        }));
}

}  // namespace

}  // namespace hearth
