/*
 * Puts items in different states on a board and checks which picture and marks their cells show.
 * CellGame turns a cell into a short line of text, so that a whole board can be compared with a
 * table. States are set directly on the items, and time has to run before the cells are read. A
 * second test follows the timer through a wait.
 */
#include <gtest/gtest.h>

#include "BoardShell.h"
#include "data/sync/TaskService.h"
#include "engine/ui/Image.h"

namespace hearth {
namespace {

struct CellGame : BoardShell {
    using BoardShell::BoardShell;

    int Now() const { return static_cast<int>(GameRegister::Get<ServerClock>().Now()); }
    GridItem& Item(int ix) const { return *board.GetItem(ix, true); }
    // What the player sees in the cell: the picture and its marks.
    std::string Look(const Ref<ItemCell>& cell) const {
        if (!cell->Object().IsActive()) return "nothing";
        // Nine characters tell the kinds apart but may cut off the level: "tool_box_4" becomes
        // "tool_box_". Where the rest matters, the full name is compared.
        std::string look = cell->Icon->GetSprite()->Name().substr(0, 9);
        const auto add = [&](bool isShown, const char* what) { look += isShown ? what : ""; };
        add(cell->Icon->Alpha() < 1, " faded");
        add(cell->Web->Object().IsActive(), " web");
        add(cell->Timer->Object().IsActive(), " timer");
        add(cell->UseEnergyIcon->Object().IsActive(), " energy");
        // Effects are listed by the names of the objects in their containers, so one left behind
        // by an earlier state would show up too.
        for (const auto& effect : cell->EnergyEffectContainer->Children()) look += " " + effect->Name();
        for (const auto& effect : cell->RewardBoxEffectContainer->Children()) look += " " + effect->Name();
        add(cell->MaxRank->Object().IsActive(), " crown");
        add(cell->CheckIcon->IsActive(), " tick");
        return look;
    }
    std::string Look(int ix) const { return Look(window.SlotCells[static_cast<std::size_t>(ix)]->ItemCell()); }
};

TEST(ItemCell, ShowsTheStateOfItsItem) {
    CellGame game(
        "TOOLS_2 #TOOLS_2 ?TOOLS_2 TOOL_BOX_4 TOOL_BOX_4 TOOL_BOX_4 CRYSTALS_4 TOOLS_8 REWARD_BOX_1 CHOICE_BOX_1 - "
        "TOOLS_1 #TOOL_BOX_3 CHEST_1");
    // The task wants a TOOLS_2. The free one in cell 0 gets a tick, but not the one in the web or
    // the one in the carton.
    GameRegister::Get<TaskService>().UpdateActiveTasks(
        {.activeTasks = {{.id = 1, .requiredItems = {game.Item(0).itemId}}}});
    // Two boxes of one kind differ from the third by state alone: this one is empty and waits, the
    // next has three uses without energy.
    game.Item(4).storedItems = 0;
    game.Item(4).onRechargeTill = game.Now() + 50;
    game.Item(5).BoostedParams.noEnergyUseItems = 3;
    // With an item already settled the choice box shows its opened picture, which is checked by
    // its full name at the end.
    game.Item(9).guaranteedItems = {{.assetKind = AssetKind::ITEM, .itemId = game.Item(0).itemId}};
    game.player.inbox = {SampleBoard::Make("TOOL_BOX_4")};
    // The inbox was set directly, so the slot has to be told.
    game.window.UpdateRewardSlot();
    game.Run(2);
    const std::pair<int, const char*> cases[] = {
        {0, "tools_2 tick"},
        {1, "tools_2 faded web"},
        {2, "CartonBox"},
        {3, "tool_box_ energy Energy"},
        {4, "tool_box_ timer"},
        {5, "tool_box_ EnergyPink"},
        {6, "crystals_ crown"},
        {7, "tools_8"},
        {8, "reward_bo EnergyGreen Circle"},
        {9, "choice_bo EnergyGreen"},
        {10, "nothing"},
        {12, "tool_box_ faded web"},
        {13, "chest_1"},
    };
    for (const auto& [ix, look] : cases) EXPECT_EQ(game.Look(ix), look) << "cell " << ix;
    // In the inbox the same box carries no energy marks, only the circle of the slot.
    EXPECT_EQ(game.Look(game.window.RewardSlot->ItemCell()), "tool_box_ Circle");
    EXPECT_EQ(game.window.SlotCells[9]->ItemCell()->Icon->GetSprite()->Name(), "choice_box_1_opened");
}

// In the last second the clock runs full and vanishes by itself.
TEST(ItemCell, TheTimerGrowsAndThenCloses) {
    CellGame game("TOOL_BOX_4");
    game.Item(0).storedItems = 0;
    game.Item(0).onRechargeTill = game.Now() + 60;
    game.Run(2);
    const Image& timer = *game.window.SlotCells[0]->ItemCell()->Timer;
    // Two of 60 seconds are about 0.03, within the tolerance.
    EXPECT_NEAR(timer.FillShare(), 0.04, 0.01) << "however long the wait";
    game.Run(28);
    // After 30 of 60 seconds the clock is half full.
    EXPECT_NEAR(timer.FillShare(), 0.5, 0.05);
    // 63 seconds in all, so the wait is over and the box looks ready again without a touch.
    game.Run(33);
    EXPECT_EQ(game.Look(0), "tool_box_ energy Energy");
}

}  // namespace
}  // namespace hearth
