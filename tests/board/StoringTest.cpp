/*
 * Follows items that leave the open board or return to it: into the inventory, out of the inbox,
 * and into and out of a bench. Items are placed directly with Put, Store and Make, moved through
 * the controller, and then looked for in the log and in the slots. In DropOnCell the flag tells
 * whether the first number is a cell of the board or a slot of the inventory. The last test checks
 * which item ids the profile remembers from all this.
 */
#include "BoardGame.h"
#include "board/rules/ItemDiscoveryService.h"

namespace hearth {
namespace {

TEST(Inventory, KeepsItsItemsTogether) {
    BoardGame game;
    game.Store(0, "mug_1");
    game.Store(1, "mug_2");
    game.Put(10, "mug_3");
    // Slot 0 is taken, so mug_3 goes in there and the two others move up by one.
    game.controller.MoveToInventory(10, 0);
    EXPECT_EQ(game.Log(), "hand back; changed 10; stored mug_3; *MoveToInventory mug_3");
    EXPECT_EQ(game.Inventory(), "mug_3 mug_1 mug_2 - -");

    // An item of the board changes places with one of these, and merging takes one away.
    game.Put(10, "mug_1");
    game.Put(11, "flower_1");
    // mug_3 in slot 0 changes places with flower_1. Then mug_1 in slot 1 merges with its like in
    // cell 10, and mug_2 closes the gap.
    game.controller.DropOnCell(0, false, 11);
    game.controller.DropOnCell(1, false, 10);
    EXPECT_EQ(game.Inventory(), "flower_1 mug_2 - - -");
    // Slot 4 is empty, so flower_1 would leave a gap in front. The items close up again and it
    // ends in slot 1.
    game.controller.SwapInventorySlots(0, 4);
    EXPECT_EQ(game.Inventory(), "mug_2 flower_1 - - -");
    game.Log();

    EXPECT_TRUE(game.controller.MoveFromInventoryByUid(game.profile.inventory[0]->uid));
    EXPECT_EQ(game.Log(), "taken out mug_2; *MoveFromInventory mug_2");
    EXPECT_EQ(game.At(0), "mug_2") << "the first free cell, not the nearest";
    EXPECT_TRUE(game.controller.ConsumePlacedFromInventory(0));
    // The first question uses up the note that the item came from the inventory, so a second one
    // gets no.
    EXPECT_FALSE(game.controller.ConsumePlacedFromInventory(0));
    EXPECT_EQ(game.Inventory(), "flower_1 - - - -");
}

TEST(Inventory, TakesOnlyWhatItHasRoomFor) {
    BoardGame game;
    for (int slot = 0; slot < 5; ++slot) game.Store(slot, "mug_1");
    game.Put(10, "mug_3");
    game.controller.MoveToInventory(10, -1);
    EXPECT_EQ(game.Log(), "! no space; rejected 10");
    // The slots are sold in order: the sixth costs 60, which 59 cannot pay, and 100 - 60 leaves
    // exactly the 40 for the seventh.
    game.resources.RegisterInventorySlots({{.slot = 6, .cost = 60}, {.slot = 7, .cost = 40}});
    game.profile.SetCredits(59);
    EXPECT_FALSE(game.controller.BuyInventorySlot());
    EXPECT_EQ(game.Log(), "! not enough CREDITS");
    game.profile.SetCredits(100);
    EXPECT_TRUE(game.controller.BuyInventorySlot());
    EXPECT_EQ(game.Log(), "*BuyInventorySlot CREDITS-60");
    EXPECT_EQ(game.profile.Credits(), 40);
    game.controller.MoveToInventory(10, -1);
    EXPECT_TRUE(game.Log().ends_with("*MoveToInventory mug_3"));
    EXPECT_EQ(game.Inventory(), "mug_1 mug_1 mug_1 mug_1 mug_1 mug_3");

    game.controller.BuyInventorySlot();
    // The seventh slot is free by now, so it is not for want of room that the chest is turned
    // down: it is being unlocked.
    game.recharge.StartUnlock(game.Put(10, "chest_1")->uid);
    game.Log();
    game.controller.MoveToInventory(10, -1);
    game.board.BoardId = 7;  // the board of an event has none
    game.controller.MoveToInventory(10, -1);
    EXPECT_EQ(game.Log(), "rejected 10; rejected 10");
}

// What was ready while it lay out of sight gets ready where the player sees it.
TEST(Inventory, ARechargeEndsOnTheBoard) {
    BoardGame game;
    game.Store(0, "cupboard_3")->onRechargeTill = BoardGame::Start - 100;
    game.controller.DropOnCell(0, false, 10);
    // The timer ran out 100 seconds ago in the inventory. On the board it gets a new end, two
    // seconds from now.
    EXPECT_EQ(game.controller.GetItem(10, true)->onRechargeTill, BoardGame::Start + 2);
}

TEST(Inbox, GivesTheNewestItemFirst) {
    BoardGame game;
    // The newest item is the last in the list. Each call returns the cell that was filled, or -1
    // once the inbox is empty.
    game.board.Inbox() = {game.Make("mug_1"), game.Make("mug_2")};
    EXPECT_EQ(game.controller.TakeFromInbox(), 0);
    EXPECT_EQ(game.controller.TakeFromInbox(), 1);
    EXPECT_EQ(game.At(0) + game.At(1), "mug_2mug_1");
    EXPECT_EQ(game.controller.TakeFromInbox(), -1);
}

TEST(Bench, MakesSomethingOfWhatIsPutIntoIt) {
    BoardGame game;
    const auto bench = game.Put(31, "bench_1");
    game.Put(10, "mug_1");
    game.Put(11, "mug_2");  // of the other recipe
    game.Put(12, "flower_1");
    game.controller.DropOnCell(10, true, 31);
    game.controller.DropOnCell(11, true, 31);
    EXPECT_EQ(game.Log(), "*PutOnBench > bench_1 mug_1; put on bench 10 31; rejected 11");

    // An ingredient can be taken back, once.
    const auto mug = GridItem::FromStructure(bench->containedItems[0]);
    EXPECT_TRUE(game.controller.TakeFromBench(31, mug));
    EXPECT_EQ(game.Log(), "dropped mug_1 31 24; *TakeFromBench > bench_1 mug_1");
    EXPECT_FALSE(game.controller.TakeFromBench(31, mug));

    // The mug came back at cell 24, so it starts from there this time. With flower_1 the recipe is
    // complete and the craft starts by itself.
    game.controller.DropOnCell(24, true, 31);
    game.controller.DropOnCell(12, true, 31);
    EXPECT_TRUE(game.Log().ends_with("*PutOnBench > bench_1 flower_1; put on bench 12 31; *StartCraft > bench_1"));
    EXPECT_FALSE(game.controller.TapGenerator(31));
    // A craft counts as finished only after its end time, not at it, so the wait has to go past
    // it.
    game.Pass(61);
    EXPECT_EQ(game.Log(), "*CraftFinished > bench_1");
    game.controller.TapGenerator(31);
    EXPECT_EQ(game.Log(), "dropped mug_3 31 24; *DropFromBench > bench_1 mug_3");
    // The craft made two mugs. One is still inside, so the bench keeps its recipe until the next
    // tap.
    EXPECT_EQ(bench->benchRecipeId, 1);
    game.controller.TapGenerator(31);
    EXPECT_EQ(bench->benchRecipeId, 0) << "it is free again";
}

TEST(Discovery, RemembersEveryKindThatThePlayerHad) {
    BoardGame game;
    GameRegister::Get<ItemDiscoveryService>().Init();
    game.Put(10, "mug_1");
    game.Put(11, "#mug_1");
    game.Put(12, "?flower_2");
    game.Put(18, "?flower_3")->isLocked = false;
    game.controller.DropOnCell(10, true, 11);
    // 10002 is the mug_2 that the merge made, and 10103 is flower_3, whose lock was taken off.
    // flower_2 in cell 12 is still locked and does not count.
    EXPECT_EQ(game.profile.unlockedItemIds, (std::set{10002, 10103})) << "the webbed one is only seen";
    game.Put(31, "CRYSTALS_1");
    game.Put(32, "bag_1");
    game.controller.TapGenerator(32);
    EXPECT_EQ(game.profile.unlockedItemIds, (std::set{10001, 10002, 10101, 10102, 10103}));
}

}  // namespace
}  // namespace hearth
