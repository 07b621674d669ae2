/*
 * Plays the repairs of the home from start to finish on a whole game, through taps, keys and
 * waiting. RepairGame adds the shortcuts that the tests share: stars, levels, opening the first
 * quest and going on with the dialogs. The first tests look at single moments of quest 1001 and
 * the one after it, such as a greeting, a game that ends too early or a photo's award.
 * RepairTheHouse then walks through the open quests one by one, and the last two tests run it with
 * different behaviour of the player. Waits are loops with a limit, so a game that hangs fails a
 * check and doesn't block the run.
 */
#include <gtest/gtest.h>

#include <set>

#include "WholeGame.h"
#include "board/screen/tasks/TasksPanel.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "engine/world/WorldCamera.h"
#include "location/scene/SceneObjectsContainer.h"
#include "protocol/record/ProfileRecords.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestWorldStateService.h"
#include "quests/scene/QuestMarker.h"
#include "quests/scene/SceneQuestManager.h"
#include "quests/screen/GoToQuest.h"
#include "tests/core/KeptSettings.h"
#include "tests/data/sync/NextLevel.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/hud/IQuestBox.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

namespace hearth {
namespace {

// A WholeGame with the moves that a repair needs. Its own Tap takes a name, and the inherited ones
// are brought back by a using-declaration, since the new one would hide them.
struct RepairGame : WholeGame {
    using WholeGame::WholeGame;

    // The stars go into the profile and, with the same count, into an action for the sync service,
    // so both sides are told of the same gain. The panel of tasks is refreshed afterwards because
    // the stars didn't come from a task.
    void GiveStars(int count) {
        GameRegister::Get<PlayerProfile>().AddStars(count);
        GameRegister::Get<ProgressSyncService>().RecordAction(
            {.action = MergeActionType::DropFromFactory, .balance = {{.assetKind = AssetKind::STARS, .count = count}}});
        MergeMenu::Get().TasksPanel->UpdateTasks();
        Run(1);
    }
    using WholeGame::Tap;
    void RaiseLevelTo(int level) {
        PlayerProfile& player = GameRegister::Get<PlayerProfile>();
        // Experience is given in portions of 200, and the next level asked for after each, until
        // the level is reached. A player who is there already gets nothing.
        while (player.Level() < level) {
            GainExperience(200);
            AskForNextLevel();
            Run(1);
        }
    }
    void OpenFirstQuest() {
        // An ASSERT in a helper ends the helper, not the test: the caller goes on with its next
        // line even when this fails.
        ASSERT_TRUE(WaitUntilPlaying());
        GiveStars(20);
        Tap("MetaCell");
        // Up to 60 rounds of at least half a second, in which the greeting is tapped away until
        // the quest's window opens.
        for (int i = 0; i < 60 && !Windows::IsOpen<IQuestBox>(); ++i) GoOnWithTheStory();
        Run(1);
    }
    void GoOnWithTheStory() {
        if (Windows::IsOpen("DialogBox")) Tap("Next");
        Run(0.5);
    }
    void WatchRepair() {
        // A reference, so that both loops see the flag change while the game runs. The first waits
        // up to 10 seconds for the repair to begin, the second goes through its dialogs until it
        // is over. With a copy neither would notice anything.
        const bool& isShown = GameRegister::Get<QuestManager>().IsCompletingQuest;
        for (int i = 0; i < 100 && !isShown; ++i) Run(0.1);
        for (int i = 0; i < 100 && isShown; ++i) GoOnWithTheStory();
    }
    void TapRepair() { Tap(Windows::Find<IQuestBox>()->CompleteButton()->GetTransform().Position().Flat()); }
    void Tap(const std::string& name) {
        // The part before the first slash is looked for in the whole scene, the rest below what
        // was found. "TasksBox/Panel/Close" finds TasksBox and then Panel/Close in it; without a
        // slash the whole name is the first part.
        const std::size_t slash = name.find('/');
        Ref<SceneObject> target = Scene::Get().Find(name.substr(0, slash));
        if (target && slash != name.npos) target = target->Find(name.substr(slash + 1));
        ASSERT_TRUE(target && target->IsActive()) << name;
        Tap(*target);
    }
};

// From the board, where stars were earned, through the first repair to the next one, with taps alone.
TEST(Quests, AFingerRepairsTheStepsAndFindsTheLantern) {
    // Declared before the game and so destroyed after it: the folder is still there while the game
    // shuts down.
    const TestFolder folder;
    RepairGame game;
    game.OpenFirstQuest();
    game.TakePicture("window");
    game.TapRepair();
    for (int i = 0; i < 100 && !Windows::IsOpen("DialogBox"); ++i) game.Run(0.2);
    game.Run(1);
    game.TakePicture("words");
    for (int line = 0; line < 2; ++line) {
        game.Tap("Next");
        game.Run(1.5);
    }
    game.Run(3);
    game.TakePicture("next");
    const SceneQuestManager& home = GameRegister::Get<SceneQuestManager>();
    // The marker has moved on: the finished quest 1001 has none any more, and 1002 has got one.
    EXPECT_EQ(home.GetObjectsReference(1001)->State(), QuestObjectState::Enabled);
    EXPECT_FALSE(home.GetMarker(1001));
    ASSERT_TRUE(home.GetMarker(1002));
    // The marker stands in the world, so the camera above it has to turn its place into one on the
    // screen before a finger can tap there.
    game.Tap(home.GetMarker(1002)->GetAbove<WorldCamera>()->ToScreen(
        home.GetMarker(1002)->Get<QuestMarker>()->fingerPoint->Position().Flat()));
    game.Run(1);
    EXPECT_TRUE(Windows::IsOpen<IQuestBox>());
    const Ref<CanvasGroup> corner = Scene::Get().Find("Darkness")->Get<CanvasGroup>();
    game.TapRepair();
    QuestManager& quests = GameRegister::Get<QuestManager>();
    // Looks every 0.05 seconds, to catch the moment when the quest counts as completed but its
    // scene hasn't been played yet. A coarser step could miss the darkness that is checked next.
    for (int i = 0; i < 100 && !quests.IsCompleted(1002); ++i) game.Run(0.05);
    ASSERT_TRUE(quests.IsCompleted(1002));
    // Refreshing everything at this moment must not light the corner early, though the quest is
    // already completed.
    quests.InvalidateAll(false, false);
    EXPECT_LT(corner->Tint().r, 1) << "it stays dark until the player sees the lantern burn";
    for (int i = 0; i < 100 && corner->Tint().r < 1; ++i) game.Run(0.1);
    EXPECT_EQ(corner->Tint().r, 1);
}

TEST(Quests, ThePeopleGreetThePlayerOnceBeforeTheFirstRepair) {
    const TestFolder folder;
    RepairGame game;
    ASSERT_TRUE(game.WaitUntilPlaying());
    game.GiveStars(20);
    // The same way from the board to the quest is gone twice: the first time people must speak,
    // the second time they must not.
    for (const bool areThereWords : {true, false}) {
        game.Tap("MetaCell");
        EXPECT_EQ(Hud::Get().MainMenuButtonsController.IsBottomVisible(), !areThereWords)
            << "what the greeting takes away isn't seen first";
        int lines = 0;
        // Counts the rounds in which a dialog was open, not the lines spoken; only whether there
        // were some matters below.
        for (int i = 0; i < 60 && !Windows::IsOpen<IQuestBox>(); ++i, game.GoOnWithTheStory())
            lines += Windows::IsOpen("DialogBox");
        EXPECT_EQ(lines > 0, areThereWords);
        ASSERT_TRUE(Windows::IsOpen<IQuestBox>());
        game.Run(1);
        Input::Get().PressKey(Key::Back);
        game.Run(1);
        EXPECT_TRUE(ScreenStateQuery().IsHomeFree());
        // MetaCell is tapped on the board, so the next round has to start from there.
        MergeMenu::Get().ShowMainBoard();
        game.Run(2);
    }
}

// The game ends between the server's yes and the repair, or while people talk about it: the next one shows it all.
TEST(Quests, ARepairIsSeenThoughTheGameEndedMeanwhile) {
    // Three games follow one another over one folder. The first ends before the repair was shown,
    // the second must show it, and the third must find it done without showing it again.
    for (const bool isTalkedAbout : {false, true}) {
        SCOPED_TRACE(isTalkedAbout);
        const TestFolder folder;
        // Asks the register at each call, because every game brings its own objects and a kept
        // reference would point into one that has ended.
        const auto state = [] { return GameRegister::Get<SceneQuestManager>().GetObjectsReference(1001)->State(); };
        {
            RepairGame game;
            game.OpenFirstQuest();
            game.TapRepair();
            const QuestManager& quests = GameRegister::Get<QuestManager>();
            // Ends as soon as the quest is completed; the object must still be in its old state
            // then. In the second variant the game goes on for up to 20 seconds more, until people
            // begin to talk.
            for (int i = 0; i < 100 && !quests.IsCompleted(1001); ++i) game.Run(0.05);
            ASSERT_TRUE(quests.IsCompleted(1001));
            EXPECT_EQ(state(), QuestObjectState::Disabled);
            for (int i = 0; i < 100 && isTalkedAbout && !Windows::IsOpen("DialogBox"); ++i) game.Run(0.2);
        }
        {
            RepairGame game({.startsAt = 60});
            ASSERT_TRUE(game.WaitUntilPlaying());
            EXPECT_EQ(state(), QuestObjectState::Disabled) << "it waits for the player to look";
            for (int i = 0; i < 100 && !Windows::IsOpen("DialogBox"); ++i) game.Run(0.2);
            EXPECT_TRUE(Windows::IsOpen("DialogBox"));
            game.WatchRepair();
            EXPECT_EQ(state(), QuestObjectState::Enabled);
            EXPECT_TRUE(GameRegister::Get<SceneQuestManager>().GetMarker(1002));
        }
        // Nobody watches a repair here: the object has to be in its new state as soon as the game
        // can be played.
        RepairGame game({.startsAt = 120});
        ASSERT_TRUE(game.WaitUntilPlaying());
        EXPECT_EQ(state(), QuestObjectState::Enabled) << "once";
    }
}

// What was repaired is kept as a photo, and the first look at it is worth something.
TEST(Quests, APhotoOfTheStepsPaysItsAward) {
    const TestFolder folder;
    // The game gets its own copy of the tables, kept in the test's folder.
    RepairGame game({.tables = CopyTables(folder.path / "tables")});
    game.OpenFirstQuest();
    game.TapRepair();
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    game.WatchRepair();
    game.Run(2);
    const int credits = player.Credits();
    // The photos are opened twice, and both times the balance must be 2 above the start: the first
    // look pays, the second adds nothing.
    for (int times = 0; times < 2; ++times) {
        game.Tap("Repairs");
        game.Run(1);
        game.Tap("PhotosTab");
        game.Run(6);
        game.TakePicture("photos");
        EXPECT_EQ(player.Credits(), credits + 2);
        EXPECT_EQ(TopMenu::Get().credits->GetText(), std::to_string(credits + 2));
        game.Tap("TasksBox/Panel/Close");
        game.Run(1);
        EXPECT_TRUE(ScreenStateQuery().IsHomeFree());
    }
}

// Or the shop would open from there and hide what was repaired.
TEST(Quests, NothingOpensOverTheWindowOfARepairThatIsBeingDone) {
    const TestFolder folder;
    RepairGame game;
    game.OpenFirstQuest();
    const auto tapOnReward = [&] {
        const Ref<SceneObject> gift = Scene::Get().Find("QuestBox")->Find("Panel/Rewards/Gift1");
        game.Tap(*gift);
        game.Run(0.3);
        return Windows::IsOpen<IFamilyInfoBox>();
    };
    // Shows that the tap on the gift works at all. Without this, the refusals during the repair
    // would prove nothing.
    EXPECT_TRUE(tapOnReward());
    game.Run(1);
    game.Tap("FamilyBox/Panel/Close");
    game.Run(1);
    game.TapRepair();
    // The loop asks first whether the window is still open, since the gift is looked up inside it
    // at each tap.
    for (int i = 0; i < 50 && Windows::IsOpen<IQuestBox>(); ++i) ASSERT_FALSE(tapOnReward());
    EXPECT_FALSE(Windows::IsOpen<IQuestBox>());
}

// Quick taps can open the board under the window of a repair.
TEST(Quests, ARepairIsSeenAtHomeWhateverHasOpenedThere) {
    const TestFolder folder;
    RepairGame game;
    game.OpenFirstQuest();
    // The board comes up while the quest's window is open, so the repair starts with the wrong
    // place beneath it and has to find its way home.
    MergeMenu::Get().ShowMainBoard();
    game.Run(1);
    game.TapRepair();
    game.WatchRepair();
    game.Run(2);
    EXPECT_TRUE(ScreenStateQuery().IsHomeFree());
    EXPECT_FALSE(GameRegister::Get<AppMenu>().Hud->screener->IsActive());
    EXPECT_EQ(GameRegister::Get<SceneQuestManager>().GetObjectsReference(1001)->State(), QuestObjectState::Enabled);
}

TEST(Quests, WhereTheServerWantsItTheNextLevelComesWithoutATap) {
    const TestFolder folder;
    const KeptSettings settings;
    RepairGame game;
    game.OpenFirstQuest();
    game.GainExperience(20);
    GameSettings::LevelUpAuto = true;
    game.TapRepair();
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    // After the repair's button nothing but Next is tapped, so the way from level 1 to 2 must come
    // without a tap on the level itself.
    for (int i = 0; i < 60 && player.Level() == 1; ++i) game.GoOnWithTheStory();
    EXPECT_EQ(player.Level(), 2);
}

// Things that are there, and bubbles that have a size.
std::set<std::string> WhatIsSeenIn(const SceneObject& place) {
    // Returns paths such as "Room", "Room/Lamp". What is inactive or scaled to zero is left out
    // together with everything below it. Siblings of one name share an entry.
    std::set<std::string> seen;
    for (const Ref<SceneObject>& thing : place.ChildrenNow()) {
        if (!thing->IsSelfActive() || thing->GetTransform().LocalScale() == Vector3()) continue;
        seen.insert(thing->Name());
        for (const std::string& part : WhatIsSeenIn(*thing)) seen.insert(thing->Name() + "/" + part);
    }
    return seen;
}

// The server may speak up at any moment.
void ExpectOnlyTheSceneChangesTheHome() {
    const SceneObject& house = *GameRegister::Get<AppMenu>().Home;
    const std::set<std::string> before = WhatIsSeenIn(house);
    GameRegister::Get<QuestManager>().InvalidateAll(false, false);
    std::vector<std::string> changed;
    // Collects the paths that are in just one of the two looks, so both what appeared and what
    // vanished is named when the check fails. The algorithm needs sorted input, which a std::set
    // gives.
    std::ranges::set_symmetric_difference(before, WhatIsSeenIn(house), std::back_inserter(changed));
    EXPECT_EQ(changed, std::vector<std::string>());
}

// One after another, as the story allows: after each the house has changed, and the screen is the player's again. All
// the while `act` is what the player does.
void RepairTheHouse(RepairGame& game, const std::function<void()>& act) {
    ASSERT_TRUE(game.WaitUntilPlaying());
    MergeMenu::Get().Hide({});
    game.Run(1);
    const QuestManager& quests = GameRegister::Get<QuestManager>();
    const SceneQuestManager& home = GameRegister::Get<SceneQuestManager>();
    const Hud& hud = Hud::Get();
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    const char* const only = std::getenv("HEARTHFOLD_REPAIR");  // whose film somebody wants to see
    int repaired = 0;
    // The list is fetched anew after each repair, because a finished quest can unlock others. The
    // first of them is taken each time.
    for (auto open = quests.GetQuests(); !open.empty(); open = quests.GetQuests()) {
        const auto quest = open.front();
        // A quest above the highest level in the resources can't be reached, and RaiseLevelTo
        // would never come to an end for it.
        if (quest->requiredLevel > resources.MaxLevel()) break;
        SCOPED_TRACE(quest->id);
        game.RaiseLevelTo(quest->requiredLevel);
        game.GiveStars(quest->requireStars);
        const bool isFilmed = !only || std::to_string(quest->id) == only;
        if (isFilmed) game.BeginStrip("repair-" + std::to_string(quest->id));
        GoToQuest(quest, true);
        // The repair is over only when all of this holds: completed in this run, nothing covering
        // the screen, the lower buttons back, and no dialog open.
        const auto isFree = [&] {
            return quests.IsCompletedThisRun(quest->id) && !hud.screener->IsSelfActive() &&
                   hud.MainMenuButtonsController.IsBottomVisible() && !Windows::IsOpen("DialogBox");
        };
        for (int i = 0; i < 300 && !isFree(); ++i) {
            // The player acts only while the screen is covered or somebody talks. On a free home a
            // tap could start something that has nothing to do with this repair.
            if (hud.screener->IsSelfActive() || Windows::IsOpen("DialogBox")) act();
            // While the scene is still playing, a refresh from outside must not make anything in
            // the house appear or vanish.
            if (quests.IsCompletingQuest) ExpectOnlyTheSceneChangesTheHome();
            game.Run(0.3);
        }
        ASSERT_TRUE(isFree());
        game.Run(3);
        game.EndStrip();
        // With one film asked for, the work ends here, before the checks of this repair and before
        // the count at the end. The repairs before it were played and checked as usual, since the
        // story needs them first.
        if (only && isFilmed) return;
        ASSERT_TRUE(home.GetObjectsReference(quest->id));
        EXPECT_EQ(home.GetObjectsReference(quest->id)->State(), QuestObjectState::Enabled);
        EXPECT_FALSE(quests.IsCompletingQuest || quests.questAnimationRunning.Any());
        // A quest that was just unlocked must have a marker exactly when the home has an object
        // for it.
        for (const int next : quest->UnlockQuestsId())
            EXPECT_EQ(bool(home.GetMarker(next)), bool(home.GetObjectsReference(next))) << next;
        // In the next run.
        const std::set<CharacterId> present = GameRegister::Get<QuestWorldStateService>().GetPresentCharacters();
        // Compares the characters in the house with those that the quest state says are present:
        // the others must be off, and whoever is there must be fully opaque and activated.
        for (const auto& npc : GameRegister::Get<AppMenu>().Home->GetAllBelow<NpcBehavior>(true)) {
            SCOPED_TRACE(EnumName(npc->WhoTook()));
            EXPECT_EQ(npc->IsActiveAndEnabled(), present.contains(npc->WhoTook()));
            if (!npc->IsActiveAndEnabled()) continue;
            EXPECT_EQ(npc->Object().Get<CanvasGroup>()->Alpha(), 1);
            EXPECT_TRUE(npc->IsActivated()) << "they stand there without a life";
        }
        ++repaired;
    }
    EXPECT_GE(repaired, 10);
}

TEST(Quests, TheWholeHouseIsRepairedAndTalkedAbout) {
    const TestFolder folder;
    RepairGame game;
    RepairTheHouse(game, [&] {
        if (game.strip && Windows::IsOpen("DialogBox")) game.Run(1);  // somebody wants to read what is said
        // Asked again, because the dialog may have closed during the extra second, and Tap fails
        // the test when Next isn't there.
        if (Windows::IsOpen("DialogBox")) game.Tap("Next");
    });
}

TEST(Quests, NoSceneIsHeldUpByTapsOnAnything) {
    const TestFolder folder;
    RepairGame game;
    RepairTheHouse(game, [&] {
        const Vector2 screen = Screen::Get().Size();
        const float x = Random::Get().Value(), y = Random::Get().Value();
        // Squaring y draws the taps towards 0: a value of 0.5 lands at a quarter of the height, so
        // with even chances half of them fall into that quarter.
        game.Tap(Vector2{x * screen.x, y * y * screen.y});  // mostly near the buttons
    });
}

}  // namespace
}  // namespace hearth
