/*
 * Starts the interface around a board written as text, so that a test can act through touches and
 * read the outcome back as text. The constructor loads the tables, begins the player, starts the
 * menu and the recharging, then shows the window and lets a second pass, so that a test starts on
 * an opened board. Helpers turn cell numbers into points for press, move and release, while At and
 * Inventory read the game's data and not the picture.
 */
#pragma once

#include "app/SampleBoard.h"
#include "board/rules/BoardController.h"
#include "board/rules/RechargeService.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/inventory/InventoryMiniCell.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "core/pools/ObjectPool.h"
#include "tests/server/TestTables.h"
#include "tests/ui/TestShell.h"

namespace hearth {

// The whole interface with the board open, played by a finger.
struct BoardShell : TestShell {
    // As SampleBoard::Fill wants it; what is missing is empty.
    explicit BoardShell(const std::string& board, Vector2 screen = {1080, 1920}) : TestShell(screen) {
        SampleBoard::LoadTables(TestTables());
        SampleBoard::BeginPlayer(board);
        Instantiate(*Templates::Get().Find("audio"));
        menu->Init();
        recharge.Init();
        GameRegister::Get<Ticker>().Add(recharge);
        window.Show(PopupAnimationKind::DownUpBounce, true);
        // The reference members below are bound before this body runs, which is why window and
        // recharge can already be used in it.
        Run(1);
    }

    Vector2 PlaceOf(int cell) const { return window.SlotPosition(cell).Flat(); }
    Vector2 PlaceInStrip(int ix) const {
        return window.InventoryPanel->Cells.at(static_cast<std::size_t>(ix))->GetTransform().Position().Flat();
    }
    void TapCell(int cell) { Tap(PlaceOf(cell)); }
    // Slowly enough to be a drag. It stays down.
    void Lift(Vector2 from, Vector2 to) {
        Press(from);
        // Five moves, each a fifth of the way: from x 0 to 100 the finger passes 20, 40, 60 and 80
        // and ends exactly on the target.
        for (const float share : {0.2f, 0.4f, 0.6f, 0.8f, 1.0f}) Move(Lerp(from, to, share));
    }
    void Drag(Vector2 from, Vector2 to) { Lift(from, to), Release(to); }
    void Drag(int from, int to) { Drag(PlaceOf(from), PlaceOf(to)); }

    // An empty cell reads "-". Hidden wins over locked, so a thing that is both reads "?TOOLS_1",
    // and "#TOOLS_1" once it is no longer hidden.
    std::string At(int cell) const {
        const Shared<GridItem> item = board.GetItem(cell, true);
        return item ? (item->isHidden ? "?" : item->isLocked ? "#" : "") + item->ItemRes->Key() : "-";
    }
    // Empty places are skipped, so the order can be read from this but not the place: PAINT_2
    // behind an empty first place reads just "PAINT_2".
    std::string Inventory() const {
        std::string names;
        for (const Shared<GridItem>& item : player.inventory)
            if (item) names += (names.empty() ? "" : " ") + item->ItemRes->Key();
        return names;
    }
    // Cells that are in use: those of the slots, and whatever flies.
    std::size_t CellsInUse() const { return window.ItemCellsPool->ActiveObjects().size(); }

    PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    BoardController& board = GameRegister::Get<BoardController>();
    RechargeService& recharge = GameRegister::Get<RechargeService>();
    ItemDragController& drag = GameRegister::Get<ItemDragController>();
    MergeMenu& window = MergeMenu::Get();
};

}  // namespace hearth
