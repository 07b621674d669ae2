/*
 * Plays through the ways that lead a player to a quest: the cell on the board, the way back home,
 * the notice that there are no orders, and the list of repairs. The fixture registers a home that
 * counts how often it is asked to look at the next quest, starts the quests and opens the board.
 * Each test then sets up the profile, goes its way mostly by tapping objects by name, and lets
 * time run before it looks at the windows, since these come and go over time.
 */
#include <gtest/gtest.h>

#include "core/LocalizedText.h"
#include "data/model/GameBoardParams.h"
#include "engine/ui/Button.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestScene.h"
#include "quests/screen/GoToQuest.h"
#include "quests/screen/box/QuestBoxBase.h"
#include "quests/screen/list/QuestListItem.h"
#include "story/tutorial/screen/commands/MaskHoles.h"
#include "tests/board/OnlineGame.h"
#include "tests/quests/FakeQuestObjects.h"
#include "ui/hud/IQuestBox.h"
#include "ui/popups/Windows.h"

namespace hearth {
namespace {

// The player on the board, with a home in which each quest has a place.
struct WaysToQuests : OnlineGame {
    // Gives the same place for any quest id, so a test can take the place away from all quests at
    // once by setting it to null.
    struct Home : QuestScene {
        Ref<IQuestObjectsReference> GetObjectsReference(int) const override { return place; }
        void LookAtNextQuest() override { ++looks; }
        Ref<FakeQuestObjects> place;
        int looks = 0;
    };

    WaysToQuests() {
        GameSettings::IsVisibleMeta = true;
        home.place = &Scene::Get().Make("Quest").Add<FakeQuestObjects>();
        // The home is a member of the fixture, so the fixture keeps owning it while the register
        // refers to it.
        GameRegister::SetUnowned<QuestScene>(home);
        quests.Init(true);
        quests.InvalidateAll(true, false);
        OpenBoard();
    }
    // Setting the stars is followed by an update of the strip by hand and a second for its cells
    // to change; a test that looked sooner could see the old ones.
    void HaveStars(int count) {
        player.SetStars(count);
        strip.UpdateTasks();
        Run(1);
    }
    bool IsBoxOpen() const { return Windows::IsOpen<IQuestBox>(); }

    Home home;
    QuestManager& quests = GameRegister::Get<QuestManager>();
};

TEST(WaysToQuests, FromTheBoardToTheDearestRepair) {
    WaysToQuests game;
    game.HaveStars(4);
    EXPECT_FALSE(TestShell::Find("MetaCell"));
    // 1001 and 1002 can be repaired with 50 stars, while 1005 needs a higher level and isn't
    // counted in the cell.
    game.player.SetUnlockedQuestsParams({{.id = 1001}, {.id = 1002}, {.id = 1005}});
    game.HaveStars(50);
    EXPECT_EQ(game.TextOf("MetaCell/Count"), "2") << "the third waits for a level";
    game.TapOn("MetaCell");
    game.Run(2);
    EXPECT_FALSE(game.window.IsActiveAndEnabled());
    EXPECT_TRUE(game.IsBoxOpen());
    // The cell stands for two quests but opens the box of one, the dearer 1002, though 1001 comes
    // first in the list.
    EXPECT_EQ(Windows::Find<QuestBoxBase>()->title->GetText(), LocalizedText::Localize("Quest/1002.name"));
    // Once the box is there the way to it is over, so neither the screener nor the mark of a
    // running animation may be left on.
    EXPECT_FALSE(game.menu->screener->IsSelfActive());
    EXPECT_FALSE(game.quests.questAnimationRunning.Any());
}

TEST(WaysToQuests, FromTheMainBoardHomeToTheNextRepair) {
    WaysToQuests game;
    const auto event = MakeShared<GameBoardParams>();
    event->boardId = 7;
    // The grid needs its full number of cells, even though all of them are empty.
    event->mergeGrid.assign(PlayerProfile::gridSize, nullptr);
    game.player.gameBoards = {event};
    // The looks add up over both rounds, so the event board has to come first: leaving it adds
    // none, and leaving board 0 then adds one.
    for (const auto& [board, looks] : {std::pair{7, 0}, {0, 1}}) {
        game.window.Show(board, PopupAnimationKind::DownUpBounce);
        game.Run(1.5);
        game.TapOn("BottomPanel/Row/Back");
        game.Run(1);
        EXPECT_FALSE(game.window.IsActiveAndEnabled());
        EXPECT_EQ(game.home.looks, looks) << "from board " << board;
    }
}

TEST(WaysToQuests, WithoutOrdersTheNextThingIsShown) {
    WaysToQuests game;
    game.tasks.UpdateActiveTasks({});
    game.Run(2);
    game.TapOn("NoTasks");
    game.Run(1);
    EXPECT_TRUE(TestShell::Find("LevelUpBox")) << "there are no stars for a repair";
    // The same button is tapped twice. After the level box is closed, five stars are enough to
    // make it lead to a quest instead.
    game.Back();
    game.HaveStars(5);
    game.TapOn("NoTasks");
    game.Run(2);
    EXPECT_TRUE(game.IsBoxOpen());
}

TEST(WaysToQuests, TheListShowsWhatIsReadyFirst) {
    WaysToQuests game;
    game.player.SetUnlockedQuestsParams({{.id = 1001}, {.id = 1002}, {.id = 1005}, {.id = 1009}, {.id = 1006}});
    // With 20 stars in hand a price of 99 puts 1001 behind 1002, yet before the quests that wait
    // for a level. Those follow as 1005, 1006, 1009, although 1009 was unlocked before 1006.
    GameRegister::Get<ResourceManager>().GetQuest(1001)->requireStars = 99;
    game.window.InstantHide();
    game.HaveStars(20);
    game.TapOn("BottomRight/Repairs");
    game.Run(1);
    std::vector<int> rows;
    for (const auto& row : TestShell::Find("TasksBox")->GetAllBelow<QuestListItem>()) rows.push_back(row->QuestId());
    EXPECT_EQ(rows, (std::vector{1002, 1001, 1005, 1006, 1009}));
    EXPECT_TRUE(TestShell::Find("TasksBox")->IsActive());
    EXPECT_EQ(MaskHoles::OnQuestListItem(1001).boxes.size(), 1) << "a lesson can point at it";
}

TEST(WaysToQuests, ATapOnWhatIsReadyInTheListRepairsItAtOnce) {
    WaysToQuests game;
    game.window.InstantHide();
    game.player.AddStars(5);
    // The stars are also recorded as an action with the same balance, so that the record of
    // actions accounts for what the profile holds.
    game.sync.RecordAction(
        {.action = MergeActionType::DropFromFactory, .balance = {{.assetKind = AssetKind::STARS, .count = 5}}});
    game.TapOn("BottomRight/Repairs");
    game.Run(1);
    game.TapOn("quest_row_ready/Show");
    // Long enough for the list to close and the whole repair to play; the quest counts as
    // completed without its box staying open.
    game.Run(10);
    EXPECT_TRUE(game.quests.IsCompletedThisRun(1001));
    EXPECT_FALSE(game.IsBoxOpen());
    EXPECT_FALSE(game.menu->screener->IsSelfActive());
}

// Whoever looks at it goes on in the list.
TEST(WaysToQuests, WhatHasNoPlaceInTheHomeHasItsWindowOverTheList) {
    WaysToQuests game;
    // Without a place there is nothing in the home to go to, so the box opens on top and the list
    // stays beneath it. Going back then closes the box alone.
    game.home.place = nullptr;
    game.window.InstantHide();
    game.TapOn("BottomRight/Repairs");
    game.Run(1);
    game.TapOn("quest_row/Show");
    game.Run(1);
    EXPECT_TRUE(game.IsBoxOpen());
    EXPECT_TRUE(Windows::IsOpen("TasksBox"));
    game.Back();
    game.Run(1);
    EXPECT_FALSE(game.IsBoxOpen());
    EXPECT_TRUE(Windows::IsOpen("TasksBox"));
}

TEST(WaysToQuests, WhatWaitsForALevelTellsWhich) {
    WaysToQuests game;
    game.player.SetUnlockedQuestsParams({{.id = 1005}});
    // Read from the resource, so that the expected text follows the level in the data.
    const int level = GameRegister::Get<ResourceManager>().GetQuest(1005)->requiredLevel;
    GoToQuest(GameRegister::Get<ResourceManager>().GetQuest(1005), false);
    game.Run(2);
    EXPECT_EQ(TestShell::Find("LockQuest/Panel/Text")->Get<Text>()->GetText(),
              LocalizedText::Localize("LockQuestText", std::to_string(level)));
}

}  // namespace
}  // namespace hearth
