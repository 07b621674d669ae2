/*
 * Follows items out of generators, sacks, choice boxes and bubbles: what a drop costs, where the
 * item lands and when the source disappears. Drops start from a tap, from the hive's own timer or
 * from a direct call to the controller. An item goes to a free cell, or to the cell of a source
 * that is used up. What finds no cell after that is kept in the inbox, which the log shows as cell
 * -1.
 */
#include "BoardGame.h"
#include "economy/rules/EnergyService.h"

namespace hearth {
namespace {

// The cupboard gives mugs: 4 in stock, then it recharges 30 and 60 seconds by turns.
TEST(Generator, GivesForEnergyUntilItIsEmpty) {
    BoardGame game;
    // The cupboard is cut down to a single kind of item, so that the expected lines do not depend
    // on a roll. This has to come before the cupboard is put on the board.
    game.resources.RegisterItems([] {
        std::vector<ItemConfigRecord> rows = BoardGame::AllItems();
        for (ItemConfigRecord& row : rows)
            if (row.family == "cupboard" && row.level == 3) row.generatedItemsStr = "mug_1";
        return rows;
    }());
    const auto cupboard = game.Put(31, "cupboard_3");
    // Enough for two drops. The third tap is refused for lack of energy although two of the four
    // items are still in stock.
    game.profile.SetEnergy(2);
    EXPECT_TRUE(game.controller.TapGenerator(31));
    EXPECT_EQ(game.Log(), "dropped mug_1 31 24; energy 1; *DropFromFactory cupboard_3 > mug_1 ENERGY-1");
    EXPECT_EQ(cupboard->onRechargeTill, BoardGame::Start + 30) << "it recharges from the first drop on";

    game.controller.TapGenerator(31);
    game.Log();
    EXPECT_FALSE(game.controller.TapGenerator(31));
    EXPECT_EQ(game.Log(), "! not enough ENERGY") << "and nothing was dropped";

    // Free drops are used up first, and a booster's items come out higher.
    cupboard->BoostedParams = {.higherTierItems = 1, .tierIncrement = 2, .noEnergyUseItems = 1, .extraItems = 1};
    // The energy is at 0, so this drop can only be a free one. Mug_1 comes out two tiers higher,
    // as mug_3. The increment goes with the last item it was meant for, and the extra item stays
    // for later.
    game.controller.TapGenerator(31);
    EXPECT_EQ(game.Log(), "dropped mug_3+ 31 32; *DropFromFactory cupboard_3 > mug_3");
    EXPECT_EQ(cupboard->BoostedParams, (BoostParams{.extraItems = 1}));
    game.profile.SetEnergy(10);
    // Three drops have used 3 of the 4 in stock. The last one and the extra one make two more,
    // each for one energy, and the third tap finds nothing. That leaves 10 - 2 = 8.
    for (int i = 0; i < 3; ++i) game.controller.TapGenerator(31);
    EXPECT_EQ(cupboard->StoredItemsTotal(), 0);
    EXPECT_TRUE(game.Log().ends_with("! NoChargesWarning 31"));
    EXPECT_EQ(game.profile.Energy(), 8);
}

TEST(Generator, OnlyWhatCanBeTappedReacts) {
    BoardGame game;
    for (const char* what :
         {"", "#cupboard_3", "?cupboard_3", "mug_1", "cupboard_1", "SPLIT_BOOSTER_1", "bench_1", "chest_1", "hive_1"}) {
        // Each item replaces the one before it on the same cell. The log is read only after the
        // loop, so a single event from one of these taps would spoil the line expected at the end.
        game.Put(31, what);
        EXPECT_FALSE(game.controller.TapGenerator(31)) << what;
    }
    game.Put(31, "choice_1");
    EXPECT_FALSE(game.controller.TapGenerator(31));
    EXPECT_EQ(game.Log(), "choose from choice_1");
}

TEST(Generator, IsGoneWhenItIsUsedUp) {
    BoardGame game;
    game.Put(31, "CRYSTALS_1");
    game.controller.TapGenerator(31);
    EXPECT_EQ(game.Log(), "paid CREDITS 5 31; *DropFromFactory CRYSTALS_1 CREDITS+5; changed 31; *Dispose CRYSTALS_1");
    // One tap does it all: the mug is the last drop, then the bag is taken off and its content
    // follows. The first flower gets the bag's own cell, the second one a cell beside it.
    game.Put(31, "bag_1");
    game.controller.TapGenerator(31);
    EXPECT_EQ(game.Log(),
              "dropped mug_1 31 24; *DropFromFactory bag_1 > mug_1; changed 31; dropped flower_1 31 31; "
              "dropped flower_2 31 30; *Dispose bag_1 > flower_1 flower_2");

    // The sack fills up once more before that.
    const auto sack = game.Put(20, "sack_1");
    // The stock is nearly empty, but one recharge remains. The sack must stay and begin its 10
    // seconds.
    sack->storedItems = 1;
    game.controller.TapGenerator(20);
    EXPECT_EQ(game.At(20), "sack_1");
    EXPECT_EQ(sack->onRechargeTill, BoardGame::Start + 10);
}

// On a full board the last drop takes the generator's own cell, also when it is of the same kind.
TEST(Generator, ItsLastDropMayTakeItsPlace) {
    BoardGame game;
    game.Put(31, "bag_2");
    // No free cell is left, so the drop depends on the bag's own.
    game.FillExcept({});
    game.controller.TapGenerator(31);
    // The cell is cleared before the new item is set on it. As both are of the same kind, the
    // board alone could not tell a new bag from the old one; the log can.
    EXPECT_EQ(game.Log(), "changed 31; dropped bag_2 31 31; *DropFromFactory bag_2 > bag_2; *Dispose bag_2");
    EXPECT_EQ(game.At(31), "bag_2");
}

TEST(Generator, DropsByItselfOntoFreeCellsAroundIt) {
    BoardGame game;
    const auto hive = game.Put(31, "hive_1");  // 5 flowers
    // Of the three free cells, 23 and 38 touch the hive and 62 does not. Two of the 5 flowers come
    // out, 3 stay inside, and 62 remains empty.
    game.FillExcept({23, 38, 62});
    // The service has to be listening before the screen is shown, because that is what sets off
    // the first drops.
    game.recharge.Init();
    game.screen.OnShown.Raise();
    EXPECT_EQ(hive->storedItems, 3);
    EXPECT_EQ(game.At(23) + game.At(38) + game.At(62), "flower_1flower_1");
    EXPECT_TRUE(game.Log().ends_with("*DropFromFactory hive_1 > flower_1 flower_1"));
    EXPECT_EQ(hive->onRechargeTill, BoardGame::Start + 90);

    // A second after a cell became free it goes on, but not while it is being sold or dragged.
    game.Put(38, "");
    game.controller.OnCellChanged.Raise(38);
    for (int* const hindrance : {&game.screen.pendingSale, &game.screen.dragged}) {
        *hindrance = hindrance == &game.screen.dragged ? hive->uid : 31;
        game.engine.RunFor(1.1, 0.1);
        EXPECT_EQ(game.At(38), "");
        *hindrance = -1;
        // The drop that was held back is not made up for by itself. A new change starts the second
        // again, and in the first round the next hindrance is there before it is over.
        game.controller.OnCellChanged.Raise(38);
    }
    game.engine.RunFor(1.1, 0.1);
    EXPECT_EQ(game.At(38), "flower_1");
}

TEST(Generator, GivesItsLastDropByItselfBeforeItIsGone) {
    BoardGame game;
    game.resources.RegisterItems([] {
        std::vector<ItemConfigRecord> rows = BoardGame::AllItems();
        for (ItemConfigRecord& row : rows)
            if (row.family == "hive") row.disposable = true, row.dropsPerRecharge = 2, row.rechargeTimeArray.clear();
        return rows;
    }());
    game.Put(31, "hive_1");
    // One free cell for two flowers. The first takes 23, the last takes the cell of the hive,
    // which is then used up and disposed of.
    game.FillExcept({23});
    game.controller.AutoDrop(game.controller.GetItem(31, true), 31);
    EXPECT_EQ(game.At(23) + game.At(31), "flower_1flower_1");
    EXPECT_TRUE(game.Log().ends_with("*DropFromFactory hive_1 > flower_1 flower_1; *Dispose hive_1"));
}

TEST(Generator, AChoiceBoxBecomesWhatWasChosen) {
    BoardGame game;
    game.Put(31, "choice_2");
    game.FillExcept({});
    // Cell 30 holds an ordinary item. The call must leave it alone and write nothing.
    game.controller.OpenChoiceBox(30, {10001});
    EXPECT_EQ(game.Log(), "") << "there is no box";
    // Three items for one cell: the first takes the place of the box and the other two go to the
    // inbox in the order of choice.
    game.controller.OpenChoiceBox(31, {10001, 10002, 10003});
    EXPECT_EQ(game.Log(),
              "changed 31; dropped mug_1 31 31; dropped mug_2 31 -1; dropped mug_3 31 -1; "
              "*DropFromFactory choice_2 > mug_1 mug_2 mug_3; *Dispose choice_2; noted SplitByBooster 31");
    EXPECT_EQ(game.Inbox(), "mug_2 mug_3");
}

// Each operation that places an item, on a board without a free cell.
TEST(Generator, AFullBoardLosesNothing) {
    struct Case {
        const char* name;
        // Runs on a board that is already full, with a cupboard on 31. It may put something else
        // there first.
        std::function<void(BoardGame&)> play;
        const char* log;
        const char* inbox;
    };
    // The cases fall into two groups. What can still be refused is refused, and the item stays in
    // its generator, slot, bench or inbox. Where the source is already used up, what has no room
    // goes to the inbox.
    const Case cases[] = {
        {"tap", [](BoardGame& game) { game.controller.TapGenerator(31); }, "! NoSpaceWarning 31", "mug_5"},
        {"auto drop",
         [](BoardGame& game) {
             game.Put(31, "hive_1");
             game.controller.AutoDrop(game.controller.GetItem(31, true), 31);
         },
         "", "mug_5"},
        {"tap on what drops by itself",
         [](BoardGame& game) {
             game.Put(31, "hive_1");
             game.controller.TapGenerator(31);
         },
         "! NoSpaceBesideWarning 31", "mug_5"},
        {"sack with content",
         [](BoardGame& game) {
             game.Put(31, "bag_1");
             game.controller.TapGenerator(31);
         },
         "! NoSpaceWarning 31", "mug_5"},
        {"sack on its last free cell",
         [](BoardGame& game) {
             game.Put(31, "bag_1");
             // The bag needs one free cell for its mug. After that its own cell is free for
             // flower_1, and flower_2 finds none.
             game.Put(30, "");
             game.controller.TapGenerator(31);
         },
         "dropped mug_1 31 30; *DropFromFactory bag_1 > mug_1; changed 31; dropped flower_1 31 31; "
         "dropped flower_2 31 -1; *Dispose bag_1 > flower_1 flower_2",
         "mug_5 flower_2"},
        {"clone",
         [](BoardGame& game) {
             // The booster comes from the inventory, as one from the board would leave a free cell
             // behind.
             game.Store(0, "CLONE_ITEM_BOOSTER_1");
             game.Put(31, "mug_3");
             game.controller.DropOnCell(0, false, 31);
         },
         "dropped mug_3 31 -1; boosted slot CloneItem 0 31; *CloneByBooster mug_3 CLONE_ITEM_BOOSTER_1 > mug_3; "
         "noted CloneByBooster 31",
         "mug_5 mug_3"},
        {"split",
         [](BoardGame& game) {
             // Three mugs come of one: the first replaces it on 31 and two are sent to the inbox.
             game.Store(0, "SPLIT_BOOSTER_1");
             game.Put(31, "mug_3");
             game.controller.DropOnCell(0, false, 31);
         },
         "changed 31; dropped mug_2 31 31; dropped mug_2 31 -1; dropped mug_2 31 -1; boosted slot Split 0 31; "
         "*SplitByBooster mug_3 SPLIT_BOOSTER_1 > mug_2 mug_2 mug_2; noted SplitByBooster 31",
         "mug_5 mug_2 mug_2"},
        {"inbox", [](BoardGame& game) { EXPECT_EQ(game.controller.TakeFromInbox(), -1); }, "", "mug_5"},
        {"inventory",
         [](BoardGame& game) {
             EXPECT_FALSE(game.controller.MoveFromInventoryByUid(game.Store(1, "mug_4")->uid));
             EXPECT_EQ(game.Inventory(), "- mug_4 - - -");
         },
         "", "mug_5"},
        {"ingredient",
         [](BoardGame& game) {
             const auto bench = game.Put(31, "bench_1");
             const auto mug = game.Make("mug_1");
             EXPECT_TRUE(bench->TryPutIntoBench(mug));
             // The mug must still be in the bench after the refusal, or it would be nowhere.
             EXPECT_FALSE(game.controller.TakeFromBench(31, mug));
             EXPECT_TRUE(bench->containedItems[0]);
         },
         "", "mug_5"},
        {"burst bubble",
         [](BoardGame& game) {
             const auto bubble = game.Make("mug_2", {.bubbleResId = 1});
             // A bubble is not put on a cell, so its name for the log has to be entered by hand.
             game.names[bubble->uid] = "mug_2";
             game.board.Bubbles() = {bubble};
             game.controller.ReleaseBubble(bubble->uid, "CRYSTALS_1", false);
             EXPECT_TRUE(game.board.Bubbles().empty());
         },
         "out of the bubble CRYSTALS_1; bubble gone; *Dispose mug_2 > CRYSTALS_1; *MoveToInbox CRYSTALS_1",
         "mug_5 CRYSTALS_1"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        BoardGame game;
        game.Put(31, "cupboard_3");
        game.FillExcept({});
        // One item waits there from the start. It shows that what comes later is added behind it
        // and that nothing takes its place.
        game.board.Inbox() = {game.Make("mug_5")};
        each.play(game);
        EXPECT_EQ(game.Log(), each.log);
        EXPECT_EQ(game.Inbox(), each.inbox);
        EXPECT_FALSE(game.controller.Geometry().HasEmptyCell());
    }
}

}  // namespace
}  // namespace hearth
