/*
 * Builds small scenes from XML and checks how things play their animations, change their skins and
 * report their height. The fixture runs the engine in steps of 0.05 seconds, and the tolerances on
 * times and angles allow for that step. Animator graphs are read under the name "thing" before the
 * object that refers to them is made. Mistakes from both readings gather in one list, which Make
 * turns into test failures.
 */
#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/ui/Image.h"
#include "location/scene/IsoPositionResolver.h"
#include "location/things/SkeletalAnimationController.h"
#include "location/things/SkinManager.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {

namespace {

struct ThingsTest : testing::Test {
    TestEngine engine;
    Mistakes mistakes;

    // Since the list is shared, a mistake in a graph read earlier in the test is reported here as
    // well.
    SceneObject& Make(const char* xml) {
        SceneObject& made = Instantiate(*Templates::Get().Read("thing", xml, mistakes));
        for (const Mistakes::Mistake& mistake : mistakes.All()) ADD_FAILURE() << mistake.ToText();
        return made;
    }
    void Run(double seconds) { engine.engine.RunFor(seconds, 0.05); }
};

TEST_F(ThingsTest, ADoorOpensOnceAndAClockTicksAgainWhenItIsSeenAgain) {
    AnimatorGraphs::Get().Read("thing", R"(<Animator>
        <State name="static_start"/>
        <State name="action"><Move ease="Linear" rotation="0:0 1:90"/></State>
        <State name="action_loop" loops="yes"><Move ease="Linear" rotation="0:0 1:360"/></State>
    </Animator>)",
                               mistakes);
    SceneObject& thing = Make("<Animator.SkeletalAnimationController graph='thing' disableOnAnimComplete='yes'/>");
    const auto turn = [&] { return thing.GetTransform().LocalAngles().z; };
    SkeletalAnimationController& controller = *thing.Get<SkeletalAnimationController>();
    Run(1);
    EXPECT_EQ(turn(), 0);
    controller.PlayAnimation(SkeletalAnimation::StaticEnd);  // which it doesn't have
    controller.PlayAnimation(SkeletalAnimation::Action);
    // The action turns 90 degrees in one second, so about 45 are reached by now.
    Run(0.5);
    EXPECT_GT(turn(), 10);
    controller.PlayAnimation(SkeletalAnimation::Action);
    // This is 1.3 seconds after the first start but 0.8 after the second, so the thing would be
    // inactive by now if playing again didn't begin the second anew.
    Run(0.8);
    EXPECT_TRUE(thing.IsActive()) << "the second time isn't over";
    Run(0.5);
    EXPECT_FALSE(thing.IsActive());
    // The end of the action isn't kept: once the thing has switched itself off, its turn is back
    // at 0 instead of 90.
    EXPECT_EQ(turn(), 0);

    thing.SetActive(true);
    controller.PlayAnimation(SkeletalAnimation::ActionLoop);
    Run(3);
    // Hiding must not end the loop. At a full turn per second, half a second after the return
    // gives about 180 degrees, while a loop that stayed still would show 0.
    thing.SetActive(false);
    thing.SetActive(true);
    Run(0.5);
    EXPECT_GT(turn(), 90);

    controller.StartFade(1, 0, 1);
    EXPECT_EQ(thing.Get<CanvasGroup>()->Alpha(), 0);
    Run(0.5);
    // Halfway through a fade of one second; the tolerance is just over what one step of 0.05 adds.
    EXPECT_NEAR(thing.Get<CanvasGroup>()->Alpha(), 0.5f, 0.06f);
    controller.SetColor({0.5f, 0.5f, 0.5f, 0.3f});
    // The 0.3 given as alpha doesn't reach the tint, which keeps 1.
    EXPECT_EQ(thing.Get<CanvasGroup>()->Tint(), (Color{0.5f, 0.5f, 0.5f, 1}));
}

TEST_F(ThingsTest, AGroupChangesItsLookOnlyAsAWhole) {
    const SceneObject& room = Make(R"(
        <SkinManager>
            <entities><curtains id="curtains" items="#Left #Right"/><none id="none"/></entities>
            <Image.SpriteSkin name="Left"><skins><a skinId="dots" skinSprite="fx_star"/><b skinId="plain" skinSprite="bee"/></skins></Image.SpriteSkin>
            <Image.SpriteSkin name="Right"><skins><b skinId="plain" skinSprite="bee"/></skins></Image.SpriteSkin>
        </SkinManager>)");
    SkinManager& skins = *room.Get<SkinManager>();
    // Left has "dots" but Right doesn't, so the whole change is refused. Left must still be
    // without a sprite afterwards, which shows that the group is checked before its first member
    // changes.
    EXPECT_FALSE(skins.TryChangeSkin("curtains", "dots"));
    // Skin ids are compared with their case.
    EXPECT_FALSE(skins.TryChangeSkin("curtains", "Plain"));
    EXPECT_FALSE(room.Find("Left")->Get<Image>()->GetSprite());
    EXPECT_TRUE(skins.TryChangeSkin("curtains", "plain"));
    EXPECT_EQ(room.Find("Right")->Get<Image>()->GetSprite()->Name(), "bee");
    EXPECT_EQ(skins.GetCurrentSkin("curtains"), "plain");
    EXPECT_TRUE(skins.ExistSkin("curtains", "plain"));
    EXPECT_FALSE(skins.ExistSkin("none", "plain")) << "there is nothing in it";
    EXPECT_EQ(room.Find("Left")->Get<SpriteSkin>()->GetSkinsId(), (std::vector<std::string>{"dots", "plain"}));
}

TEST_F(ThingsTest, WhatIsHiddenAtFirstIsSeenWhenItPlays) {
    AnimatorGraphs::Get().Read("thing", "<Animator><State name='static_start'/><State name='action'/></Animator>",
                               mistakes);
    SceneObject& thing = Make("<Animator.SkeletalAnimationController graph='thing' hideRenderOnStart='yes'/>");
    Run(0.1);
    const CanvasGroup& group = *thing.Get<CanvasGroup>();
    SkeletalAnimationController& controller = *thing.Get<SkeletalAnimationController>();
    EXPECT_EQ(group.Alpha(), 0);
    controller.PlayAnimation(SkeletalAnimation::Action);
    // No frame has run since the call, so playing must show the thing at once.
    EXPECT_EQ(group.Alpha(), 1);
    controller.Rest(std::nullopt);
    EXPECT_EQ(group.Alpha(), 0);
    // Resting in an animation shows the thing, while resting in none hides it, even though the
    // Action played before.
    controller.Rest(SkeletalAnimation::Action);
    EXPECT_EQ(group.Alpha(), 1) << "it has played long ago";
}

TEST_F(ThingsTest, APictureIsAsHighAsWhatItsLayerNames) {
    SceneObject& world = Make(R"(<IsoWorld rect="no">
        <IsoObject name="Shelf" corner="3,3,2" box="1,1,1"/>
        <Object.IsoLayerMapping name="Attic" sameHeightObject="#Shelf"><Object name="Lamp"/></Object.IsoLayerMapping>
        <Object name="Rug"/>
    </IsoWorld>)");
    // The height is the z of the Shelf's corner, 2, and not its top at 3. The Lamp gets it through
    // its parent Attic, which carries the mapping.
    EXPECT_EQ(IsoPositionResolver::GetIsoHeight(world.Find("Attic/Lamp")), 2);
    EXPECT_TRUE(IsoPositionResolver::GetIsoPosition(world.Find("Attic/Lamp")));
    EXPECT_FALSE(IsoPositionResolver::GetIsoPosition(world.Find("Rug")));
}

}  // namespace

}  // namespace hearth
