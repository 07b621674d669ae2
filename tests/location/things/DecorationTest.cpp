/*
 * Checks that things in the home appear, fade and vanish with quests, acts of a screenplay and
 * other objects. Make builds a small piece of scene from markup, while LivedInHome supplies the
 * running game whose profile and events the piece listens to. A change of the completed quests
 * takes hold through InvalidateAll, and fades need time to run. Several tests hide or interrupt
 * something halfway, since that is where a state is easily lost.
 */
#include "story/screenplay/ScreenplayManager.h"
#include "tests/location/people/LivedInHome.h"

namespace hearth {

namespace {

SceneObject& Make(const char* xml) {
    Mistakes mistakes;
    SceneObject& made = Instantiate(*Templates::Get().Read("decoration", xml, mistakes));
    // Adds a failure for each mistake but goes on, so that all of them are listed at once.
    for (const Mistakes::Mistake& mistake : mistakes.All()) ADD_FAILURE() << mistake.ToText();
    return made;
}

TEST(Decoration, RubbishStaysUntilTheLastOfItsQuestsIsCompleted) {
    LivedInHome game;
    const SceneObject& rubbish = *Make(R"(
        <CompletedQuestSubscriber completedQuestIds="1003 1004 1005 7" dependentObject="#Heap"><Object name="Heap"/></CompletedQuestSubscriber>)")
                                      .Find("Heap");
    // Gives the new object a moment to start before anything is expected of it.
    game.Run(0.1);
    // The heap goes although 7 is never completed, so a number like that doesn't hold it back. The
    // last step takes quests away again and the heap returns: its state is worked out anew each
    // time.
    const std::pair<std::set<int>, bool> steps[] = {
        {{1001, 1003}, true}, {{1001, 1003, 1004}, true}, {{1001, 1003, 1004, 1005}, false}, {{1001}, true}};
    for (const auto& [completed, isThere] : steps) {
        game.profile.completedQuestIds = completed;
        game.quests.InvalidateAll(true, false);
        EXPECT_EQ(rubbish.IsActive(), isThere) << completed.size();
    }
    // The profile still holds 1001 from the last step and nothing is invalidated here, so the
    // object has to look up the past by itself.
    const SceneObject& late = Make(R"(
        <CompletedQuestSubscriber completedQuestIds="1001" dependentObject="#Heap"><Object name="Heap"/></CompletedQuestSubscriber>)");
    game.Run(0.1);
    EXPECT_FALSE(late.Find("Heap")->IsActive()) << "its quest was done before";
}

TEST(Decoration, WhatWasRepairedStaysSoWhileTheBoardHidesTheHome) {
    LivedInHome game;
    for (int quest = 1001; quest <= 1016; ++quest) game.profile.completedQuestIds.insert(quest);
    game.quests.InvalidateAll(true, false);
    game.Run(0.1);  // it doesn't slide there once more
    const Ref<SceneObject> wardrobe = game.home->Object().FindAnywhere("Quest_1016")->Find("Wardrobe");
    const Ref<SceneObject> pendulum = game.home->Object().FindAnywhere("Quest_1004")->FindAnywhere("Pendulum");
    const Vector3 aside = wardrobe->GetTransform().Position();
    // The wardrobe must stand exactly where its place in the iso world says, or the comparison
    // below would start from a slide still under way.
    EXPECT_EQ(aside.Flat(), game.home->IsoWorld()->ToScene(wardrobe->Get<IsoObject>()->Middle()));
    game.home->RootSceneObject()->SetActive(false);
    game.Run(1);
    game.home->RootSceneObject()->SetActive(true);
    // Looks after every frame for a second, because a slide that started again might be over by
    // the end.
    for (int i = 0; i < 20; ++i) {
        game.Run(0.05);
        EXPECT_EQ(wardrobe->GetTransform().Position(), aside);
    }
    // Hiding the home mustn't stop what moves for ever, so the angle has to differ after a short
    // while.
    const float angle = pendulum->GetTransform().LocalAngles().z;
    game.Run(0.3);
    EXPECT_NE(pendulum->GetTransform().LocalAngles().z, angle) << "the clock goes on";
}

TEST(Decoration, TheCatRunsAwayWhenTheDoorBursts) {
    LivedInHome game;
    const SceneObject& cat = *Make(R"(
        <CompletedQuestSubscriber questId="1005" screenplayId="10050" actType="Sound" index="3" delay="1" fadeController="#Cat" dependentObject="#Cat">
            <FadeController name="Cat" additionalItems="#Mouse"/>
            <FadeController name="Mouse"/>
        </CompletedQuestSubscriber>)")
                                  .Find("Cat");
    game.BringToLife();
    const auto begin = [](int screenplay, ActType type, int number) {
        GameRegister::Get<ScreenplayManager>().ActStarted.Raise(screenplay, type, number);
    };
    // Each of these differs from the awaited act in one thing: the screenplay, the type or the
    // number.
    begin(10040, ActType::Sound, 3);
    begin(10050, ActType::Dialog, 3);
    begin(10050, ActType::Sound, 2);
    game.profile.completedQuestIds.insert(1005);
    // The quest counts as completed but its scene is still playing. A refresh in that state
    // mustn't take the cat away before its act, not even after four seconds.
    game.quests.IsCompletingQuest = true;
    game.quests.InvalidateAll(false, false);  // the server speaks up meanwhile
    game.Run(4);
    EXPECT_TRUE(cat.IsActive());
    begin(10050, ActType::Sound, 3);
    // One second of delay and one of fading leave it about half visible; 1.2 seconds later it is
    // gone. The mouse, named as an additional item, keeps the same alpha throughout.
    game.Run(2);
    EXPECT_NEAR(cat.Get<CanvasGroup>()->Alpha(), 0.5f, 0.1f);
    EXPECT_EQ(cat.Parent()->Find("Mouse")->Get<CanvasGroup>()->Alpha(), cat.Get<CanvasGroup>()->Alpha());
    game.Run(1.2);
    EXPECT_FALSE(cat.IsActive());
}

TEST(Decoration, DustComesAndGoesWithTheHammer) {
    LivedInHome game;
    SceneObject& place = Make(R"(
        <Object>
            <Object name="Hammer" active="no"><with.FadeControllerFromAnimation fadeController="#Dust"/></Object>
            <FadeController name="Dust" active="no"/>
        </Object>)");
    const Ref<SceneObject> hammer = place.Find("Hammer"), dust = place.Find("Dust");
    // -1 means switched off, to tell it from dust that is active but still at alpha 0.
    const auto alpha = [&] { return dust->IsActive() ? dust->Get<CanvasGroup>()->Alpha() : -1; };
    hammer->SetActive(true);
    // The dust is switched on in the same call as the hammer, but starts invisible and fades in.
    EXPECT_EQ(alpha(), 0);
    game.Run(0.3);
    EXPECT_EQ(alpha(), 1);
    hammer->SetActive(false);
    game.Run(0.1);
    // The wide margin only asks that the fading is under way, neither just begun nor finished.
    EXPECT_NEAR(alpha(), 0.5f, 0.3f);
    // The fading out is turned round halfway. It mustn't run on and switch off the dust of a
    // hammer that is back.
    hammer->SetActive(true);  // again before it was gone
    game.Run(0.5);
    EXPECT_EQ(alpha(), 1);
    hammer->SetActive(false);
    game.Run(0.5);
    EXPECT_EQ(alpha(), -1);
    hammer->SetActive(true);
    // No frame passes between these calls, so the fading in is cut off right at its start and has
    // to be taken up again when the place returns.
    place.SetActive(false);  // with all that is around them
    place.SetActive(true);
    game.Run(0.5);
    EXPECT_EQ(alpha(), 1);
}

}  // namespace

}  // namespace hearth
