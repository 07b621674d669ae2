/*
 * Checks the markers that SceneQuestManager sets up where quests wait in the home: which ones
 * stand there, where a tap finds them, and how new ones come after a quest is finished. The
 * fixture builds a small home from a layout, gives its camera to CameraFocus, starts the manager
 * and refreshes the quests, which brings the first markers. A test then changes the profile and
 * calls InvalidateAll or FinishQuest. FinishQuest takes its time and reports through callbacks, so
 * the order of runs and refreshes matters.
 */
#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/world/IsoObject.h"
#include "engine/world/WorldCamera.h"
#include "quests/rules/QuestManager.h"
#include "quests/scene/QuestMarker.h"
#include "quests/scene/SceneQuestManager.h"
#include "tests/data/SmallGame.h"
#include "ui/helpers/CameraFocus.h"

namespace hearth {
namespace {

// A home in which the quests 1 to 5 change something. 1 and 2 can be done, 3 and 4 come after 1, 5 waits for a level.
struct QuestMarkers : testing::Test {
    QuestMarkers() {
        std::vector<QuestConfigRecord> rows;
        for (int id = 1; id <= 6; ++id)
            rows.push_back({{.id = id, .readyForProduction = true, .requiredLevel = id == 5 ? 9 : 1}});
        game.resources.RegisterLevels({{.level = 1}, {.level = 9}});
        // Quest 6 is unlocked along with 3 and 4 but has no object in the layout, so no marker may
        // come for it.
        rows[0].unlockQuests = "3,4,6";
        game.resources.RegisterQuests(rows);
        Unlock({1, 2, 5});
        game.profile.SetLevel(3);

        Mistakes mistakes;
        // Quest_1 lies one level deeper than the others, and Quest_x has no number in its name, so
        // the search must go below Porch and must not stumble over the odd name. Each centerObject
        // is called At, and each reference has to find its own.
        const Ref<SceneObject> layout = Templates::Get().Read("small_home", R"(
            <WorldCamera rect="no" target="#Target" nearest="300" farthest="900">
                <Object name="Target"/>
                <SceneQuestManager name="Quests" questMarkerTemplate="quest_marker" questsObject="#Things" markersContainer="#Markers"/>
                <IsoWorld name="World">
                    <Object name="Things">
                        <Object name="Porch">
                            <QuestObjectsReference name="Quest_1" centerObject="#At"><IsoObject name="At" corner="4,2,0"/></QuestObjectsReference>
                            <QuestObjectsReference name="Quest_x" centerObject="#At"><IsoObject name="At"/></QuestObjectsReference>
                        </Object>
                        <QuestObjectsReference name="Quest_2" centerObject="#At" customZ="yes" z="3"><IsoObject name="At" corner="9,9,0"/></QuestObjectsReference>
                        <QuestObjectsReference name="Quest_3" centerObject="#At"><IsoObject name="At" corner="-6,2,0"/></QuestObjectsReference>
                        <QuestObjectsReference name="Quest_4" centerObject="#At"><IsoObject name="At" corner="-6,8,0"/></QuestObjectsReference>
                        <QuestObjectsReference name="Quest_5" centerObject="#At"><IsoObject name="At" corner="0,-8,0"/></QuestObjectsReference>
                    </Object>
                    <Object name="Markers"/>
                </IsoWorld>
            </WorldCamera>)",
                                                              mistakes);
        for (const auto& mistake : mistakes.All()) ADD_FAILURE() << mistake.ToText();
        home = &Instantiate(*layout);
        // Finishing a quest moves the view to the places of new quests, so the camera has to be
        // known before a test does that.
        GameRegister::Get<CameraFocus>().SetCamera(home->Get<WorldCamera>());
        manager = home->GetBelow<SceneQuestManager>();
        manager->Init();
        quests.InvalidateAll(true, false);
    }
    // Replaces the whole list, so leaving out an id locks that quest again.
    void Unlock(std::initializer_list<int> ids) {
        std::vector<QuestParamsStructure> params;
        for (const int id : ids) params.push_back({.id = id});
        game.profile.SetUnlockedQuestsParams(params);
    }
    std::string Markers() const {
        std::string names;
        // Markers that are destroyed may still be among the children and are skipped. The cut
        // takes off 12 characters, the length of "quest_marker", and leaves the id; a shorter name
        // would make substr throw. The ids come in the order of the children, so newer markers
        // stand at the end.
        for (const auto& marker : home->Find("World/Markers")->Children())
            if (!marker->IsDestroyed()) names += marker->Name().substr(12);
        return names;
    }
    void Run(double seconds) { game.engine.RunFor(seconds); }

    // Must stay before quests: members are set up in the order of their declaration, and the
    // manager is taken from the register that the game fills.
    SmallGame game;
    QuestManager& quests = GameRegister::Get<QuestManager>();
    Ref<SceneObject> home;
    Ref<SceneQuestManager> manager;
};

TEST_F(QuestMarkers, StandWhereQuestsWait) {
    EXPECT_EQ("125", Markers());
    EXPECT_EQ("markers=[1,2,5]", manager->SpawnedMarkers());
    // Quest 5 needs level 9 and the player has 3, so its marker stands there with a lock.
    EXPECT_TRUE(manager->GetMarker(5)->Get<QuestMarker>()->lockImage->Object().IsActive());
    EXPECT_FALSE(manager->GetMarker(1)->Get<QuestMarker>()->lockImage->Object().IsActive());
    EXPECT_EQ(Vector3(4, 2, 0), manager->GetMarker(1)->Get<IsoObject>()->Corner());
    // Only the flat position is compared, because customZ gives this marker a height of its own.
    EXPECT_EQ(home->Find("World/Things/Quest_2/At")->GetTransform().Position().Flat(),
              manager->GetMarker(2)->GetTransform().Position().Flat())
        << "higher up, and so farther to the front";
    // 3 and 4 come after 1, but the profile hasn't unlocked them, so the refresh takes one marker
    // away and adds none.
    game.profile.completedQuestIds = {1};
    quests.InvalidateAll(false, false);
    EXPECT_EQ("25", Markers());
}

// The bubble is a circle 54 units wide to each side; what is tapped is the box around it.
TEST_F(QuestMarkers, AreTappedWhereTheyAreSeen) {
    WorldCamera& camera = *home->Get<WorldCamera>();
    // Offsets are in units of the world, so the same points must hit or miss however near the
    // camera is.
    for (const float halfHeight : {400.0f, 800.0f}) {
        camera.ZoomTo(halfHeight, 0);
        Run(0.1);
        const auto hit = [&](Vector2 fromMiddle) {
            // Looked up on each call, since a refresh between two calls may have put another
            // marker in its place.
            const Ref<QuestMarker> marker = manager->GetMarker(1)->Get<QuestMarker>();
            const Vector2 middle = marker->fingerPoint->Position().Flat();
            const auto found = manager->MarkerAt(camera.ToScreen(middle + fromMiddle));
            return found ? found->QuestId() : 0;
        };
        for (const Vector2 inside : {Vector2(0, 0), {50, 0}, {-50, 0}, {0, 50}, {0, -50}}) EXPECT_EQ(1, hit(inside));
        // Sideways and upwards a tap misses at 90; downwards the test asks only at 130.
        for (const Vector2 outside : {Vector2(90, 0), {-90, 0}, {0, 90}, {0, -130}}) EXPECT_EQ(0, hit(outside));
        manager->HideAllMarkers();
        EXPECT_EQ(0, hit({0, 0}));
        quests.InvalidateAll(false, false);
        EXPECT_EQ(0, hit({0, 0})) << "an answer of the server came in the midst of a repair";
        // Brings the markers back for the second round, and the run lets them finish appearing.
        manager->ShowAllMarkers();
        Run(0.6);
    }
}

TEST_F(QuestMarkers, ComeWhenAQuestUnlocksThem) {
    // The profile already knows the new quests when the animation starts, yet their markers must
    // wait until the view has arrived.
    Unlock({1, 2, 3, 4, 5, 6});
    std::string heard;
    manager->FinishQuest(
        game.resources.GetQuest(1), [&](const auto& quest) { heard += std::to_string(quest->id); },
        [&] { heard += "none"; }, [&](const auto& all) { heard += " all " + std::to_string(all.size()); });
    EXPECT_TRUE(quests.questAnimationRunning.Any());
    // After 0.5 seconds the view is still moving, after 1.1 the markers of 3 and 4 exist, and
    // after 1.7 both have been reported, first one by one and then together.
    Run(0.5);
    EXPECT_EQ("125", Markers());
    Run(0.6);
    EXPECT_EQ("12534", Markers());
    Run(0.6);
    EXPECT_EQ("34 all 2", heard);
    EXPECT_FALSE(quests.questAnimationRunning.Any());
    // Quest 3 unlocks nothing, so the callback for that case runs within the call, before any time
    // passes. The other two aren't needed and may be null.
    manager->FinishQuest(game.resources.GetQuest(3), nullptr, [&] { heard = "none"; }, nullptr);
    EXPECT_EQ("none", heard);
}

// An answer of the server comes while the view is on its way, and everything is made anew. Or the quest is gone again.
TEST_F(QuestMarkers, ARefreshInBetweenLeavesOneOfEach) {
    for (const bool isTakenBack : {false, true}) {
        Unlock({1, 2, 3, 4, 5});
        int heard = 0;
        manager->FinishQuest(game.resources.GetQuest(1), [&](const auto&) { ++heard; }, nullptr, nullptr);
        Run(0.5);
        // Takes 3 and 4 back while the view is on its way to them.
        if (isTakenBack) Unlock({1, 2, 5});
        quests.InvalidateAll(false, false);
        Run(2);
        EXPECT_EQ(isTakenBack ? "125" : "12345", Markers());
        // Both quests are reported even if they were taken back, and the mark of a running
        // animation is cleared, so whoever waits for the end isn't left waiting.
        EXPECT_EQ(2, heard);
        EXPECT_FALSE(quests.questAnimationRunning.Any());
        for (const int id : {1, 2, 5})
            EXPECT_EQ(1, manager->GetMarker(id)->Get<QuestMarker>()->bubleImage->GetTransform().LocalScale().x);
    }
}

}  // namespace
}  // namespace hearth
