/*
 * Opens the quest windows in an online game with a full menu, taps them and checks that nothing
 * stays blocked afterwards. QuestBoxes starts the quest services, makes the window from a named
 * layout and moves time on after each opening. The tests with a parameter run once for each of the
 * two layouts, through the interface they share. The tap only starts a completion; the exchange,
 * the flight of the rewards and the closing follow while Run lets time pass, so the order and
 * length of the runs matter.
 */
#include <gtest/gtest.h>

#include "economy/rules/EnergyService.h"
#include "engine/ui/Button.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/QuestRequirementListItem.h"
#include "quests/screen/box/QuestBoxBase.h"
#include "quests/screen/box/QuestNoLevelBox.h"
#include "quests/screen/box/StarsQuestBox.h"
#include "tests/board/OnlineGame.h"
#include "ui/hud/IQuestBox.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/QuestRewardTooltip.h"

namespace hearth {
namespace {

struct QuestBoxes : OnlineGame {
    // The one that the layout names takes the place of the usual one.
    explicit QuestBoxes(const char* layout) {
        GameRegister::Get<QuestManager>().Init(true);
        // The quests get their parameters before the window exists, so it finds them ready when it
        // opens.
        quests.ApplyQuestParams();
        quests.InvalidateAll(true, false);
        box = Instantiate(*Templates::Get().Find(layout), &menu->Object()).Get<IQuestBox>();
        window = box.As<Component>();
    }
    void Open(int quest) {
        box->Show(GameRegister::Get<ResourceManager>().GetQuest(quest), true, nullptr, false);
        Run(1);
    }
    // The stars go into the profile and, as an action, to the server. With only the first, the
    // server wouldn't know of the stars that a quest is paid with.
    void GainStars(int count) {
        player.AddStars(count);
        sync.RecordAction(
            {.action = MergeActionType::DropFromFactory, .balance = {{.assetKind = AssetKind::STARS, .count = count}}});
    }
    // Goes through a real tap at the button's place, so anything that covers or blocks the button
    // also counts.
    void TapButton() { Tap(box->CompleteButton()->GetTransform().Position().Flat()); }
    // Nothing that completing a quest has stopped stays so.
    void ExpectFree() {
        EXPECT_FALSE(quests.questAnimationRunning.Any());
        EXPECT_FALSE(quests.IsCompletingQuest);
        EXPECT_FALSE(GameRegister::Get<EnergyRegenService>().Paused);
        EXPECT_FALSE(GameRegister::Get<LoadingOverlay>().IsShown());
        EXPECT_TRUE(menu->topMenu->UpdateUserLevel);
        EXPECT_FALSE(menu->screener->IsSelfActive());
    }

    QuestManager& quests = GameRegister::Get<QuestManager>();
    Ref<IQuestBox> box;
    Ref<Component> window;
    // The quest window above hides the inherited member of the same name, so the board is reached
    // under this one.
    MergeMenu& board = OnlineGame::window;
};

struct QuestBoxTest : testing::TestWithParam<const char*> {};

TEST_P(QuestBoxTest, CompletesAQuestWithATap) {
    QuestBoxes game(GetParam());
    game.GainStars(12);
    game.Open(1001);
    game.TapButton();
    // The second tap and the back key come while the quest is being completed. Neither may
    // complete it twice or close the window early.
    game.TapButton();
    game.Back();
    game.Run(1);
    EXPECT_TRUE(game.window->IsActiveAndEnabled()) << "the rewards are still on their way";
    game.Run(6);
    EXPECT_TRUE(game.quests.IsCompletedThisRun(1001));
    EXPECT_FALSE(game.window->IsActiveAndEnabled());
    EXPECT_TRUE(game.menu->MainMenuButtonsController.IsBottomVisible());
    game.ExpectFree();

    // It can be used again, and closed by the back key.
    game.Open(1002);
    EXPECT_TRUE(game.box->IsShow());
    game.Back();
    game.Run(1);
    EXPECT_FALSE(game.window->IsActiveAndEnabled());
    game.ExpectFree();
}

TEST_P(QuestBoxTest, OpensAgainForTheNextStage) {
    QuestBoxes game(GetParam());
    game.GainStars(12);
    game.Open(1001);
    game.TapButton();
    // Small steps, for 5 seconds at most, catch the moment when the quest is completed but its
    // window hasn't closed yet. A single long run would miss it.
    for (int i = 0; i < 100 && !game.quests.IsCompleted(1001); ++i) game.Run(0.05);
    game.player.completedQuestIds.clear();  // it was only a stage
    game.Run(5);
    EXPECT_TRUE(game.window->IsActiveAndEnabled());
    game.ExpectFree();
}

TEST_P(QuestBoxTest, LeadsToTheBoardForMissingStars) {
    QuestBoxes game(GetParam());
    game.Open(1002);
    // No stars were gained, so the same button leads to the board instead of completing the quest.
    game.TapButton();
    game.Run(2);
    EXPECT_TRUE(game.board.IsActiveAndEnabled());
    EXPECT_FALSE(game.quests.IsCompleted(1002));
    game.ExpectFree();
}

TEST_P(QuestBoxTest, NeverLeavesTheScreenBlocked) {
    for (const int exchange : {1, 2}) {
        for (const auto fault : {Fault::Kind::Fail, Fault::Kind::LoseAnswer}) {
            SCOPED_TRACE(std::string(EnumName(fault)) + " " + std::to_string(exchange));
            QuestBoxes game(GetParam());
            game.GainStars(12);
            game.server->Plan({.kind = fault, .exchange = exchange});
            game.Open(1001);  // which sends what the player did
            game.TapButton();
            // Long enough for the connection to be found again after the fault.
            game.Run(30);
            game.ExpectFree();
            while (GameRegister::Get<MessageBoxService>().IsShown()) game.Back(), game.Run(1);
            // Exactly one of the two must hold: the window is still open for a quest that isn't
            // done, or the quest is done and the window has gone.
            EXPECT_NE(game.window->IsActiveAndEnabled(), game.quests.IsCompleted(1001)) << "it offers what is done";
            // Only a window that is still open needs the second tap. Either way the quest is
            // completed in the end.
            if (game.window->IsActiveAndEnabled()) game.TapButton();
            game.Run(8);
            EXPECT_TRUE(game.quests.IsCompleted(1001));
            game.Back();
            game.Run(1);
            EXPECT_FALSE(game.window->IsActiveAndEnabled());
            game.ExpectFree();
        }
    }
}

// Something fails while the rewards fly: the window goes all the same, and the home shows what has changed.
TEST_P(QuestBoxTest, AFlightThatFailsLocksNobodyIn) {
    QuestBoxes game(GetParam());
    game.GainStars(12);
    game.Open(1001);
    game.TapButton();
    // Taken away after the tap, when the completion is already under way, so that the flight
    // misses what it needs.
    game.window.As<QuestBoxBase>()->itemsGroup = nullptr;
    game.Run(8);
    EXPECT_TRUE(game.quests.IsCompletedThisRun(1001));
    EXPECT_FALSE(game.window->IsActiveAndEnabled());
    game.ExpectFree();
}

TEST(StarsQuestBox, AThingHopsAndGrowsBeforeItFlies) {
    QuestBoxes game("stars_quest_box");
    game.GainStars(12);
    game.Open(1001);
    const Ref<Image> picture = game.window.As<StarsQuestBox>()->rewardItems[0]->image;
    const Transform& thing = picture->GetTransform();
    // A copy of where the picture stood at first, while thing follows it as it moves.
    const Vector2 place = thing.Position().Flat();
    float highest = 0, largest = 0;
    game.TapButton();
    // Looks every 0.05 seconds until the picture is hidden, for 5 seconds at most. The hop lies
    // between two resting places, so only the largest values on the way show it.
    for (int i = 0; i < 100 && picture->IsActiveAndEnabled(); ++i) {
        highest = std::max(highest, thing.Position().y - place.y);
        largest = std::max(largest, thing.LocalScale().x);
        // All this time it stays within 60 of its place, so it hops on the spot.
        EXPECT_LT((thing.Position().Flat() - place).Length(), 60);
        game.Run(0.05);
    }
    EXPECT_GT(highest, 20);
    EXPECT_GT(largest, 1.45);
    EXPECT_FALSE(picture->IsActiveAndEnabled());
}

TEST(QuestNoLevelBox, TellsTheLevelAndLeadsToTheBoard) {
    QuestBoxes game("quest_box");
    auto& box = *Instantiate(*Templates::Get().Find("quest_no_level_box"), &game.menu->Object()).Get<QuestNoLevelBox>();
    const auto quest = GameRegister::Get<ResourceManager>().GetQuest(1010);
    const auto open = [&] {
        box.Show(quest, true);
        game.Run(1);
        EXPECT_EQ(box.level->GetText(), std::to_string(quest->requiredLevel));
    };
    open();
    // A tap in the corner, away from the window, closes it and leads nowhere. The start click
    // further down closes it too, but opens the board.
    game.Tap({20, 20});
    game.Run(1);
    EXPECT_FALSE(box.IsActiveAndEnabled());
    EXPECT_FALSE(game.board.IsActiveAndEnabled());
    open();
    box.HandleStartClick();
    game.Run(1);
    EXPECT_FALSE(box.IsActiveAndEnabled());
    EXPECT_TRUE(game.board.IsActiveAndEnabled());
}

TEST(QuestRewardTooltip, NamesTheLastThingFirst) {
    TestShell shell;
    auto& tooltip =
        *Instantiate(*Templates::Get().Find("chest_tooltip"), &shell.menu->Object()).Get<QuestRewardTooltip>();
    tooltip.Init({{.assetKind = AssetKind::CREDITS, .count = 2}, {.assetKind = AssetKind::STARS, .count = 3}});
    // Each Toggle turns it over: open, closed, open. It ends open, and its cells are read after
    // that.
    for (const bool isOpen : {true, false, true}) {
        tooltip.Toggle();
        shell.Run(1);
        EXPECT_EQ(tooltip.IsActiveAndEnabled(), isOpen);
    }
    std::string counts;
    for (const auto& cell : tooltip.cellsContainer->Children()) counts += cell->GetBelow<Text>()->GetText() + ' ';
    // The stars were given last and come first, as x3. The credits follow as a bare 2.
    EXPECT_EQ(counts, "x3 2 ");
}

// The parameter is the name of a layout, and the test's name is made from its position in the
// list.
INSTANTIATE_TEST_SUITE_P(Both, QuestBoxTest, testing::Values("quest_box", "stars_quest_box"),
                         [](const auto& info) { return info.index == 0 ? "Usual" : "Stars"; });

}  // namespace
}  // namespace hearth
