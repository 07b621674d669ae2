/*
 * Plays Katy's reactions one after another, on top of each other and at awkward moments, and
 * checks the animator's state and how often each end is reported. Ask starts a reaction whose end
 * is counted in `ended`; SetReaction starts one that nobody awaits. Requests reach the animator as
 * frames pass, so most tests run the engine between an order and a look at the result. After a
 * reaction she has to be back in the state "Moving".
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/ui/Image.h"
#include "location/people/CharacterAnimationController.h"
#include "location/people/FacingBody.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {

namespace {

// Katy as she is, without a home around her.
struct ReactionTest : testing::Test {
    // Members are built in this order: the engine has to run before Katy is made, and she has to
    // exist before her parts are looked up.
    TestEngine engine;
    SceneObject& katy = Instantiate(*Templates::Get().Find("katy"));
    Ref<Animator> animator = katy.GetBelow<Animator>();
    Ref<CharacterAnimationController> controller = katy.Get<CharacterAnimationController>();
    int ended = 0;

    void Run(double seconds) { engine.engine.RunFor(seconds, 1.0 / 60); }
    void Ask(const char* reaction) {
        EXPECT_TRUE(controller->TrySetContinuousReaction(reaction, 0, {[this] { ++ended; }}));
    }
    bool IsThere(const char* part) const { return katy.FindAnywhere(part)->IsActive(); }
};

TEST_F(ReactionTest, OneThatIsAskedForAtAnyMomentPlaysAndEndsOnce) {
    // The seconds are how long "Wave" has been running when "Cheer" is asked for, from not even
    // one frame to after its end.
    const std::pair<const char*, double> moments[] = {
        {"before she first moves", 0}, {"on the way into the one before", 0.1}, {"during it", 1},
        {"on the way back", 1.95},     {"when she stands again", 2.5},
    };
    for (const auto& [moment, seconds] : moments) {
        SCOPED_TRACE(moment);
        // Switching her off and on starts each round afresh, whatever state the last one left.
        katy.SetActive(false);
        katy.SetActive(true);
        int before = 0;
        controller->TrySetContinuousReaction("Wave", 0, {[&before] { ++before; }});
        Run(seconds);
        ended = 0;
        Ask("Cheer");
        // Checked without a frame in between. A reaction that is pushed aside reports its end at
        // once, and one that was already over doesn't report it again.
        EXPECT_EQ(before, 1);
        // After 1.3 seconds "Cheer" is still playing and its end untold; three more seconds are
        // enough for both the end and the way back.
        Run(1.3);
        EXPECT_EQ(animator->State(), "Cheer");
        EXPECT_EQ(ended, 0);
        Run(3);
        EXPECT_EQ(animator->State(), "Moving");
        EXPECT_EQ(ended, 1);
        EXPECT_EQ(before, 1);
    }
}

TEST_F(ReactionTest, IsOnlyWorthAWarningWhenItIsRefused) {
    std::string warnings;
    const LogListener listener([&](const LogLine& line) { warnings += line.message + "\n"; });
    Run(0.5);
    for (const char* reaction : {"Cheer", "Wave"}) {
        Ask(reaction);
        // Four seconds let each reaction finish, so the next one interrupts nothing and no warning
        // is due.
        Run(4);
    }
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(warnings, "");
    Ask("Cheer");
    Run(0.5);
    // Now somebody awaits the end of "Cheer". The reset is refused, the state stays and the log
    // says so.
    controller->ResetAnimation();
    EXPECT_EQ(animator->State(), "Cheer");
    EXPECT_NE(warnings, "");
}

TEST_F(ReactionTest, TheLastOfSeveralInOneFrameCounts) {
    Run(0.5);
    controller->SetReaction("Wave", 0, true);
    Run(0.5);
    // No frame passes from here to Ask, so the reset, "Think" and the reaction 0 are all replaced
    // before the animator can show them.
    controller->ResetOnBase();
    controller->SetReaction("Think", 0, true);
    controller->SetReaction(0, 0, true);
    Ask("Cheer");
    Run(1);
    EXPECT_EQ(animator->State(), "Cheer");
    // Nobody would be told of this one's end, so it has to give way to the awaited one.
    controller->SetReaction("Wave", 0, true);
    Run(0.3);
    EXPECT_EQ(animator->State(), "Cheer") << "somebody awaits its end";
}

TEST_F(ReactionTest, LoopsEndByThemselves) {
    // The loop is seen a second before its time and a second after: at 9 and 11 for the short
    // kind, at 49 and 51 for the long one.
    for (const auto& [isShort, seconds] : {std::pair(true, 10), std::pair(false, 50)}) {
        Run(1);
        controller->SetReaction("Work", 0, isShort);
        Run(seconds - 1);
        EXPECT_EQ(animator->State(), "Work");
        Run(2);
        EXPECT_EQ(animator->State(), "Moving");
    }
}

TEST_F(ReactionTest, WhatSheCarriesComesAndGoesWithTheReaction) {
    Run(0.5);
    EXPECT_FALSE(IsThere("Load"));
    Ask("Carry");
    Run(0.5);
    EXPECT_TRUE(IsThere("Load"));
    // Moving on to the next sub state ends the carrying: the load goes, the end is reported once
    // and the number returns to 0 for the next reaction.
    controller->IncSubState();
    Run(0.5);
    EXPECT_FALSE(IsThere("Load"));
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(animator->Number("SubState"), 0);
}

TEST_F(ReactionTest, HerBodyShowsWhereSheLooks) {
    const Ref<FacingBody> body = katy.GetBelow<FacingBody>();
    const Ref<Image> head = katy.FindAnywhere("Head")->Get<Image>();
    // A negative width scale flips the picture, so two drawings serve four directions.
    const auto isMirrored = [&] { return body->GetTransform().LocalScale().x < 0; };
    const struct {
        float heading;
        const char* picture;
        bool isMirrored;
        float side;
    } looks[] = {
        {-45, "katy_head", false, 1},     {-135, "katy_head", true, 1},       {135, "katy_head_back", false, -1},
        {45, "katy_head_back", true, -1}, {2, "katy_head_back", true, -1.4f},  // almost on the border she keeps her
                                                                               // back to us
    };
    // Negative headings show the front and positive ones the back. The sizes of the side fit √2
    // times the cosine of the heading: 1 at 45 and 135 degrees, about 1.41 at 2 degrees. The sign
    // is plus for the front and minus for the back.
    for (const auto& look : looks) {
        body->SetHeading(look.heading);
        EXPECT_EQ(head->GetSprite()->Name(), look.picture) << look.heading;
        EXPECT_EQ(isMirrored(), look.isMirrored) << look.heading;
        EXPECT_NEAR(animator->Number("Side"), look.side, 0.02) << look.heading;
    }
}

}  // namespace

}  // namespace hearth
