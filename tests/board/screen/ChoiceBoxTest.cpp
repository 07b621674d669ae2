/*
 * Plays a choice box from the tap on its cell to the things it leaves on an event's board. The
 * fixture climbs levels until the server has handed out such an event, then the test opens that
 * board, puts the box on it and picks. The two boards are compared as sorted lists of ids, taken
 * before and after, so it does not matter in which cells the picks land.
 */
#include <gtest/gtest.h>

#include "board/rules/BoardController.h"
#include "board/screen/choicebox/ChoiceBoxPopup.h"
#include "board/screen/choicebox/ChoiceRewardCell.h"
#include "data/model/GameBoardParams.h"
#include "engine/ui/Button.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/OnlineGame.h"
#include "tests/data/sync/NextLevel.h"
#include "tests/server/TestTables.h"

namespace hearth {
namespace {

struct Choice : OnlineGame {
    Shared<GameBoardParams> Event() const {
        // The first generic event of the player, or null as long as there is none, which is what
        // the loop below waits for.
        const auto event = std::ranges::find(player.gameBoards, GameBoardType::Generic, &GameBoardParams::type);
        return event == player.gameBoards.end() ? nullptr : *event;
    }
    // The next level brings an event with a board of its own.
    void AwaitEvent() {
        // The tables are changed while the server opens again, so the levels gained afterwards
        // already bring the event.
        OpenServerAgain([this] { LeaveOneEvent(tables, 1); });
        GainExperience(10000);
        // One level may not be enough, so this goes on until the event has arrived.
        while (!Event()) {
            AskForNextLevel();
            Run(0.4);
        }
    }
    void TapCell(int cell) { Tap(window.SlotPosition(cell).Flat()); }
    // Indices count from 0 and the names in the scene from 1: TapChoice(0) taps Choice1.
    void TapChoice(int ix) { TapOn("ChoiceBox/Panel/Choices/Choice" + std::to_string(ix + 1)); }
    // Equal ids stay in the list as often as they occur, so a thing too many or too few shows up
    // in the comparison.
    std::vector<int> ItemsOn(const GridCells& cells) const {
        std::vector<int> ids;
        for (const Shared<GridItem>& item : cells)
            if (item) ids.push_back(item->itemId);
        std::ranges::sort(ids);
        return ids;
    }

    BoardController& board = GameRegister::Get<BoardController>();
    ChoiceBoxPopup& popup = *Windows::Find<ChoiceBoxPopup>();
};

// A box of two picks, on the board of an event: nothing of the main board may be touched.
TEST(Choice, TakesThePlaceOfTheBox) {
    Choice game;
    game.AwaitEvent();
    game.window.Show(game.Event()->boardId, PopupAnimationKind::DownUpBounce);
    game.Run(1);
    CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    ASSERT_FALSE(board.IsMainBoard());
    const int cell = game.board.Geometry().EmptyCells().front();
    // Both lists are taken before the box is put down, so the box itself is not in them and must
    // be gone at the end.
    const std::vector<int> before = game.ItemsOn(board.Grid()), main = game.ItemsOn(game.player.mergeGrid);
    game.Put(board.Grid(), static_cast<std::size_t>(cell), "CHOICE_BOX_2");
    game.Run(0.5);

    // The first tap chooses the box and the second one opens it.
    game.TapCell(cell);
    game.Run(0.2);
    game.TapCell(cell);
    game.Run(2);
    ASSERT_TRUE(game.popup.IsActiveAndEnabled());
    game.TapChoice(0);
    game.TapChoice(1);
    game.Run(0.5);
    EXPECT_TRUE(game.popup.takeBtn->IsInteractable());
    // Two picks are made already, so the third choice is not taken. The next tap puts back choice
    // 1 and leaves only choice 0, which is one too few for the button.
    game.TapChoice(2);
    game.TapChoice(1);
    game.Run(0.5);
    EXPECT_FALSE(game.popup.takeBtn->IsInteractable()) << "one was put back";
    EXPECT_EQ(game.popup.takeBtn->GetTransform().LocalScale().x, 0);
    game.TapChoice(2);
    game.Run(0.5);
    std::vector<int> after = before;
    // Choices 0 and 2 are the ones picked in the end, so their items are added to what lay there
    // before.
    for (const int ix : {0, 2}) after.push_back(game.popup.cells[static_cast<std::size_t>(ix)]->ItemId());
    std::ranges::sort(after);

    game.popup.OnTakeClick();
    // A second click before any time has passed must not hand out the picks again.
    game.popup.OnTakeClick();
    game.Run(2);
    EXPECT_FALSE(game.popup.IsActiveAndEnabled() || GameRegister::Get<LoadingOverlay>().IsShown());
    EXPECT_EQ(game.ItemsOn(board.Grid()), after);
    EXPECT_EQ(game.ItemsOn(game.player.mergeGrid), main);
}

}  // namespace
}  // namespace hearth
