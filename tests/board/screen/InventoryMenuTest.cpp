/*
 * Opens the inventory window of an online game and checks how a place is bought, how items return
 * to the board, and what happens without enough credits or room. Bag opens the board first and
 * then offers shortcuts: it moves items aside through the board's own rules and lists the
 * inventory as text, so that the data can be compared before and after a login.
 */
#include "board/screen/inventory/InventoryMenu.h"

#include "board/rules/BoardController.h"
#include "board/screen/inventory/InventoryCell.h"
#include "core/LocalizedText.h"
#include "economy/screen/bank/BankMenu.h"
#include "tests/board/OnlineGame.h"

namespace hearth {
namespace {

struct Bag : OnlineGame {
    Bag() { OpenBoard(); }
    void Open() {
        TapOn("BottomPanel/Row/Inventory");
        Run(1);
    }
    // Cell 30 is used again and again, as each move empties it. The second item is a TOOLS_2, so
    // that the order can be told; -1 names no particular place.
    void PutAside(int count) {
        for (int i = 0; i < count; ++i) {
            Put(player.mergeGrid, 30, i == 1 ? "TOOLS_2" : "TOOLS_1");
            board.MoveToInventory(30, -1);
        }
    }
    // Empty places are written as "-", and a space follows each entry, also the last.
    std::string Stored() const {
        std::string names;
        for (const Shared<GridItem>& item : player.inventory) names += (item ? item->ItemRes->Key() : "-") + " ";
        return names;
    }
    Ref<InventoryCell> Place(int ix) const { return TestShell::Find("Places")->Child(ix).Get<InventoryCell>(); }

    BoardController& board = GameRegister::Get<BoardController>();
    InventoryMenu& bag = *Windows::Find<InventoryMenu>();
};

TEST(InventoryMenu, SellsAPlaceThatTheServerKnows) {
    Bag game;
    const int credits = game.player.Credits();
    game.Open();
    EXPECT_EQ(game.bag.SlotPriceTmp->GetText(), "10");
    game.TapOn("Places/More");
    EXPECT_EQ(game.bag.SlotPriceTmp->GetText(), "15");
    game.ExpectAtRest();
    // Six items fit only because of the purchase, since there are five places to begin with.
    game.PutAside(6);
    const std::string stored = game.Stored();
    EXPECT_EQ(stored, "TOOLS_1 TOOLS_2 TOOLS_1 TOOLS_1 TOOLS_1 TOOLS_1 ");
    game.sync.SyncNow();
    game.Run(1);
    // What is compared next comes from the server, so the sync before it has to be through.
    game.LogInAgain();
    EXPECT_EQ(game.Stored(), stored);
    EXPECT_EQ(game.player.Credits(), credits - 10);
}

TEST(InventoryMenu, SellsNothingThatCantBePaidOrIsNotThere) {
    Bag game;
    // One credit less than the first place costs, so the tap leads to the bank and the inventory
    // keeps its size.
    game.player.SetCredits(9);
    game.Open();
    game.TapOn("Places/More");
    game.Run(3);
    EXPECT_TRUE(Windows::IsOpen<BankMenu>());
    EXPECT_EQ(game.player.Credits(), 9);
    EXPECT_EQ(game.player.inventory.size(), 5u);

    // The table now ends with a place of cost 0, which isn't offered. The click is called directly
    // because the hidden button can't be tapped, and it must refuse as well.
    GameRegister::Get<ResourceManager>().RegisterInventorySlots({{.slot = 6, .cost = 0}});
    game.bag.Show();
    EXPECT_FALSE(game.bag.BuyCell->IsSelfActive());
    game.bag.OnBuyClick();
    EXPECT_EQ(game.player.inventory.size(), 5u);
}

TEST(InventoryMenu, GivesBackWhatTheBoardHasRoomFor) {
    Bag game;
    game.PutAside(3);
    // A gap between them isn't shown.
    std::ranges::rotate(game.player.inventory, game.player.inventory.end() - 2);
    // Five places held "TOOLS_1 TOOLS_2 TOOLS_1 - -"; the rotation puts the two empty ones in
    // front. The window still starts with the first item, so place 1 shows TOOLS_2.
    game.Open();
    EXPECT_TRUE(game.Place(1)->CheckIcon->IsActive()) << "an order wants it";
    EXPECT_FALSE(game.Place(0)->CheckIcon->IsActive());

    // The board is full but for one cell.
    const std::size_t free = static_cast<std::size_t>(game.board.Geometry().EmptyCells().front());
    for (Shared<GridItem>& cell : game.player.mergeGrid)
        if (!cell) cell = SampleBoard::Make("PAINT_1");
    game.player.mergeGrid[free] = nullptr;
    // The second tap comes while there is no room left, so just one item leaves.
    for (int i = 0; i < 2; ++i) game.Tap(game.Place(1)->GetTransform().Position().Flat());
    EXPECT_EQ(game.player.mergeGrid[free]->ItemRes->Key(), "TOOLS_2");
    // The remaining items have moved together, and the empty places are at the end.
    EXPECT_EQ(game.Stored(), "TOOLS_1 TOOLS_1 - - - ");
    game.Tap(game.Place(0)->GetTransform().Position().Flat());
    EXPECT_TRUE(game.Place(0)->Icon->IsActiveAndEnabled()) << "there is no room";
    game.Run(0.1);
    EXPECT_EQ(game.TextOf("Toasts"), LocalizedText::Localize("NoSpaceWarning"));

    const int children = game.bag.Object().ChildCount();
    game.Back();  // while it still flies
    game.Run(1);
    // The flying picture was a child of the window and has to go with it, while the item on the
    // board becomes visible even though the flight was cut short.
    EXPECT_EQ(game.bag.Object().ChildCount(), children - 1);
    EXPECT_TRUE(game.window.SlotCells[free]->ItemCell()->Icon->IsActiveAndEnabled());
}

}  // namespace
}  // namespace hearth
