/*
 * Checks how QuestObjects removes, adds and replaces things in the home, played over time or set
 * at once. Build makes a small house from a layout with the lists under test, Play starts the
 * animation, and Seen tells which things are visible at that moment. The tests compare this
 * before, during and after a change, then look at scale, position and order, which have to end up
 * as the layout gave them. They also take changes back, set them while the home is hidden and
 * repeat them.
 */
#include "quests/scene/QuestObjects.h"

#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/world/IsoWorld.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

struct QuestObjectsTest : testing::Test {
    // The attributes go into the opening tag of the quest and the lists become its first children.
    // Old and New share one spot but differ in scale, 0.8 and 0.9, so a test can tell whether a
    // thing got back its own size and not just 1.
    void Build(const std::string& attributes, const std::string& lists) {
        Mistakes mistakes;
        const Ref<SceneObject> layout = Templates::Get().Read("house",
                                                              R"(
            <IsoWorld rect="no">
                <AnimatedQuestObjectsReference name="Quest_1" centerObject="#Chair" )" +
                                                                  attributes + ">" + lists + R"(
                    <IsoObject name="Old" corner="2,2,0" box="1,1,1" scale="0.8"/>
                    <IsoObject name="New" corner="2,2,0" box="1,1,1" scale="0.9" active="no"/>
                    <Object name="Chairs" active="no">
                        <IsoObject name="Chair" corner="5,5,0" box="1,1,2"/>
                        <IsoObject name="Chair2" corner="7,5,0" box="1,1,2"/>
                    </Object>
                    <Object.Animator.SkeletalAnimationController name="Lantern" graph="lantern" active="no">
                        <Object name="Light"/><Object name="Flame"/>
                    </Object.Animator.SkeletalAnimationController>
                </AnimatedQuestObjectsReference>
            </IsoWorld>)",
                                                              mistakes);
        for (const auto& mistake : mistakes.All()) ADD_FAILURE() << mistake.ToText();
        world = &Instantiate(*layout);
        quest = world->GetBelow<QuestObjects>();
    }
    SceneObject& Find(const char* path) const { return *quest->Object().Find(path); }
    // Whoever is there and can be seen.
    std::string Seen() const {
        std::string seen;
        // Only direct children are looked at, so the two chairs count as one thing, "Chairs". A
        // thing is unseen if it or something above it is inactive, if it has shrunk to nothing, or
        // if its group has faded out.
        for (const auto& thing : quest->Object().Children()) {
            const auto group = thing->Get<CanvasGroup>();
            if (thing->IsActive() && thing->GetTransform().LocalScale().x > 0.01f && (!group || group->Alpha() > 0.01f))
                seen += thing->Name() + ' ';
        }
        return seen;
    }
    void Play() {
        // The callback adds to a counter instead of setting a flag, so a second call at the end
        // would be noticed.
        quest->StartRoutine(quest->StartAnimation([this] { ++completed; }));
    }

    TestEngine test;
    Ref<SceneObject> world;
    Ref<QuestObjects> quest;
    int completed = 0;
};

// Before, in the middle, when everything has gone and come, and after the end.
TEST_F(QuestObjectsTest, ThingsGoAndComeInTheirOwnWays) {
    struct Case {
        const char* lists;
        const char *inTheMiddle, *atTheEnd;
    };
    for (const auto& [lists, inTheMiddle, atTheEnd] : {
             Case{R"(<removeObjects><it target="#Old"/></removeObjects><addObjects><it target="#New"/></addObjects>)",
                  "Old ", "New "},
             Case{R"(<removeObjects><it target="#Old" animation="Scale"/></removeObjects>
                     <addObjects><it target="#New" animation="Scale"/></addObjects>)",
                  "Old ", "New "},
             Case{R"(<removeObjects><it target="#Old" animation="Instant"/></removeObjects>
                     <addObjects><it target="#Chairs" animation="Bounce"/></addObjects>)",
                  "Chairs ", "Chairs "},
             Case{R"(<replaceObjects><it target="#Old" replacement="#New" placeAnimation="Scale"/></replaceObjects>)",
                  "Old ", "New "},
             Case{R"(<replaceObjects><it target="#Old" replacement="#Chairs" placeAnimation="Fade"/></replaceObjects>)",
                  "Old ", "Chairs "},
         }) {
        Build(
            "removeObjectAnimationDuration=\"1\" addObjectAnimationDuration=\"1\" replaceObjectAnimationDuration=\"2\"",
            lists);
        completed = 0;
        EXPECT_EQ("Old ", Seen());
        Play();
        // Half a second in, a removal that takes 1 second is half done, so Old can still be seen.
        // If Old goes at once, Chairs is already coming.
        test.engine.RunFor(0.5);
        EXPECT_EQ(inTheMiddle, Seen()) << lists;
        EXPECT_EQ(0, completed);
        // At 2.1 seconds both a removal and an addition of 1 second each, and a replacement of 2,
        // are over.
        test.engine.RunFor(1.6);
        EXPECT_EQ(atTheEnd, Seen()) << lists;
        EXPECT_EQ(1, completed);
        EXPECT_EQ(QuestObjectState::Enabled, quest->State());
        test.engine.RunFor(1);
        // Checked in each case, whether or not New took part: an animation has to end at the scale
        // of the layout, and a thing left alone has to keep it.
        EXPECT_FLOAT_EQ(0.9f, Find("New").GetTransform().LocalScale().x);
        EXPECT_FLOAT_EQ(1, Find("Chairs/Chair2").GetTransform().LocalScale().x);
        // Chair2 has its corner at 7,5 and a box 1 wide and 1 deep, so the middle of its floor is
        // at 7.5,5.5.
        EXPECT_EQ(world->Get<IsoWorld>()->ToScene({7.5f, 5.5f, 0}),
                  Find("Chairs/Chair2").GetTransform().Position().Flat());
        // The next round builds a house of its own, so the old one must be gone at once.
        world->DestroyNow();
    }
}

// The server takes a quest back, before and after the player has seen the change.
TEST_F(QuestObjectsTest, WhatHasGoneComesBackAsItWas) {
    for (const double when : {0.6, 3.0}) {
        Build("", R"(<removeObjects><a target="#Old" animation="Scale"/></removeObjects>
                     <addObjects><it target="#New"/></addObjects>)");
        Play();
        test.engine.RunFor(when);
        // Stopped before the state is set, or the running animation could go on changing things
        // that have just been put back.
        quest->StopRoutines();
        quest->ChangeToNewStateInstant(QuestObjectState::Disabled, true);
        // Gives anything left of the animation the time to show itself before the check.
        test.engine.RunFor(3);
        EXPECT_EQ("Old ", Seen());
        // Old was shrinking, so its scale has to be restored from what it was at first, and it
        // takes part in the sorting again.
        EXPECT_FLOAT_EQ(0.8f, Find("Old").GetTransform().LocalScale().x);
        EXPECT_TRUE(Find("Old").Get<IsoObject>()->IsSorted());
        quest->ChangeToNewStateInstant(QuestObjectState::Enabled, true);
        EXPECT_EQ("New ", Seen());
        world->DestroyNow();
    }
}

TEST_F(QuestObjectsTest, ChangesWhileTheHomeIsHidden) {
    Build("", R"(<replaceObjects><it target="#Old" replacement="#New" uncontrollable="yes"/></replaceObjects>
                 <addObjects><it target="#Chairs" alwaysEnabled="yes"/></addObjects>)");
    // The state is set while nothing can be seen; it has to hold once the home is shown, without
    // being set again.
    world->SetActive(false);
    quest->ChangeToNewStateInstant(QuestObjectState::Enabled, true);
    EXPECT_EQ("", Seen());
    world->SetActive(true);
    EXPECT_EQ("New Chairs ", Seen());
    // With true as the second argument, Old is left alone because it is uncontrollable: New goes
    // and nothing comes for it. With false, Old is switched on as well. Chairs is alwaysEnabled
    // and stays in both cases.
    quest->ChangeToNewStateInstant(QuestObjectState::Disabled, true);
    EXPECT_EQ("Chairs ", Seen()) << "others switch the old one too";
    quest->ChangeToNewStateInstant(QuestObjectState::Disabled, false);
    EXPECT_EQ("Old Chairs ", Seen());
}

// In the run in which a lantern was hung it burns, and in all later ones; an answer of the server doesn't disturb it.
TEST_F(QuestObjectsTest, WhatMovesByItselfGoesOn) {
    Build("", R"(<addObjects><it target="#Lantern" animation="AnimActionLoop"/></addObjects>)");
    const Animator& lantern = *Find("Lantern").Get<Animator>();
    quest->ChangeToNewStateInstant(QuestObjectState::Enabled, true);
    test.engine.RunFor(0.5);
    EXPECT_EQ("action_loop", lantern.State());
    const float share = lantern.Share();
    EXPECT_GT(share, 0);
    // No time passes between the two readings, so they have to be equal to the digit; starting the
    // loop again would put the share back to 0.
    quest->ChangeToNewStateInstant(QuestObjectState::Enabled, true);
    EXPECT_EQ(share, lantern.Share());
    // Switched off and on again, the lantern has to find its way back into the loop.
    quest->ChangeToNewStateInstant(QuestObjectState::Disabled, true);
    quest->ChangeToNewStateInstant(QuestObjectState::Enabled, true);
    test.engine.RunFor(0.1);
    EXPECT_EQ("action_loop", lantern.State());
}

TEST_F(QuestObjectsTest, IsLiftedAboveOthersWhileItComes) {
    Build("addObjectAnimationDuration=\"1\"",
          R"(<addObjects><it target="#Chairs" setOrder="yes" orderInLayer="7"/></addObjects>)");
    const IsoObject& chair = *Find("Chairs/Chair").Get<IsoObject>();
    Play();
    // Checked before any time has run, so the lift has to happen within the start itself. The
    // target is the group, yet the order reaches the chair inside it.
    EXPECT_EQ(7, chair.Order());
    test.engine.RunFor(1.1);
    EXPECT_EQ(0, chair.Order());
}

}  // namespace
}  // namespace hearth
