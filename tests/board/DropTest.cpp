/*
 * Drops items on each other through BoardController and compares the events and recorded actions
 * with one expected line of text. The first test holds the table of rules for pairs of items; the
 * others look at single points, such as what a merge reveals, what becomes of boosters and stock,
 * and what a tutorial forbids. Items are written by name, with # for one that is webbed and ? for
 * one that is still hidden. Put() and Store() set the scene, a drop changes it, and Log() hands
 * over what was written since it was last read.
 */
#include "BoardGame.h"

namespace hearth {
namespace {

// One item is dropped on another: from cell 10, or from the first slot of the inventory, on cell 11.
struct DropCase {
    // An empty target stands for a free cell.
    const char *source, *target;
    // What the log says after a drop from the board.
    const char* fromBoard;
    const char* fromInventory;  // none when it is no other rule
};

TEST(Drop, DoesWhatTheTwoItemsAllow) {
    // A split of mug_3 makes three mug_2. The first takes cell 11 itself, the others go to 4 and
    // to 10, which the booster has just left. On mug_1 or mug_5 it finds nothing to split and is
    // moved like a plain item. A webbed target can be merged into, but it is not pushed aside by
    // another kind, and a hidden one refuses everything.
    const DropCase cases[] = {
        {"mug_1", "", "moved 10 11~", "placed 0 11~"},
        {"mug_1", "flower_1", "moved 10 11~", "placed for flower_1 0 11~"},
        {"mug_1", "mug_1", "merged mug_2 10 11; *Merge mug_1 mug_1 > mug_2",
         "merged slot mug_2 0 11; *Merge mug_1 mug_1 > mug_2"},
        {"mug_1", "#mug_1", "merged mug_2 10 11; *Merge mug_1 mug_1 > mug_2", nullptr},
        {"mug_1", "#mug_2", "rejected 10", "rejected slot 0"},
        {"mug_1", "?mug_1", "rejected 10", "rejected slot 0"},
        {"mug_6", "mug_6", "! TooltipItemsForbiddenMergeInfo 11; rejected 10",
         "! TooltipItemsForbiddenMergeInfo 11; rejected slot 0"},
        // A bench takes what one of its recipes needs. From the inventory it changes places like anything else.
        {"mug_1", "bench_1", "*PutOnBench > bench_1 mug_1; put on bench 10 11", "placed for bench_1 0 11~"},
        {"mug_6", "bench_1", "rejected 10", nullptr},
        {"bench_1", "bench_1", "rejected 10", nullptr},
        {"mug_1", "#bench_1", "rejected 10", "rejected slot 0"},
        // Boosters. Where one can do nothing it is an item like others.
        {"SPLIT_BOOSTER_1", "mug_3",
         "changed 11; dropped mug_2 11 11; dropped mug_2 11 4; dropped mug_2 11 10; boosted Split 10 11; "
         "*SplitByBooster mug_3 SPLIT_BOOSTER_1 > mug_2 mug_2 mug_2; noted SplitByBooster 11",
         nullptr},
        {"SPLIT_BOOSTER_1", "mug_1", "moved 10 11~", nullptr},
        {"SPLIT_BOOSTER_1", "mug_5", "moved 10 11~", nullptr},
        {"CLONE_ITEM_BOOSTER_1", "mug_3",
         "dropped mug_3 11 4; boosted CloneItem 10 11; *CloneByBooster mug_3 CLONE_ITEM_BOOSTER_1 > mug_3; "
         "noted CloneByBooster 11",
         nullptr},
        {"TIER_UP_BOOSTER_1", "cupboard_3",
         "boosted TierUp 10 11; *IncreaseDropTierByBooster TIER_UP_BOOSTER_1 > cupboard_3",
         "boosted slot TierUp 0 11; *IncreaseDropTierByBooster TIER_UP_BOOSTER_1 > cupboard_3"},
        {"ENERGY_BOOSTER_1", "#cupboard_3", "rejected 10", nullptr},
    };
    for (const DropCase& drop : cases) {
        SCOPED_TRACE(std::string(drop.source) + " on " + drop.target);
        for (const bool onBoard : {true, false}) {
            const char* const expected = onBoard ? drop.fromBoard : drop.fromInventory;
            if (!expected) continue;
            // A fresh game for each drop, so that no row depends on the one before it.
            BoardGame game;
            if (onBoard)
                game.Put(10, drop.source);
            else
                game.Store(0, drop.source);
            game.Put(11, drop.target);
            // The first number is a cell or a slot, depending on the flag after it.
            game.controller.DropOnCell(onBoard ? 10 : 0, onBoard, 11);
            EXPECT_EQ(game.Log(), expected);
        }
    }
}

TEST(Drop, AGeneratorKeepsWhatABoosterGivesIt) {
    const std::pair<const char*, BoostParams> cases[] = {
        {"TIER_UP_BOOSTER_1", {.higherTierItems = 5, .tierIncrement = 1}},
        {"ADD_ITEM_BOOSTER_1", {.extraItems = 3}},
        {"ENERGY_BOOSTER_1", {.noEnergyUseItems = 2}},
    };
    for (const auto& [booster, boosts] : cases) {
        BoardGame game;
        game.Put(10, booster);
        // The booster works on the generator that is already there. The pointer taken before the
        // drop therefore shows what was given.
        const auto cupboard = game.Put(11, "cupboard_3");
        game.controller.DropOnCell(10, true, 11);
        // The whole set is compared, so a booster that also touched another value would be
        // noticed.
        EXPECT_EQ(cupboard->BoostedParams, boosts) << booster;
    }
}

TEST(Drop, GoesBackWhenThereIsNoUseForIt) {
    BoardGame game;
    game.Put(10, "mug_1");
    // 10 is the item's own cell. It is refused like the two numbers that no cell has, and the item
    // stays at 10 for the next try.
    for (const int target : {-1, 10, 63}) game.controller.DropOnCell(10, true, target);
    EXPECT_EQ(game.Log(), "rejected 10; rejected 10; rejected 10");
    // The server's answer may have taken the item away from under the finger.
    game.controller.DropOnCell(20, true, 11);
    game.controller.DropOnCell(4, false, 11);
    EXPECT_EQ(game.Log(), "rejected 20; rejected slot 4");

    // What a chest holds, and what a box has shown, would be lost.
    const auto full = game.Put(12, "chest_1"), opening = game.Put(13, "chest_1"), box = game.Put(14, "choice_1");
    // Three items are left in this chest, while the one on 13 is still being unlocked and the box
    // on 14 has already shown its content.
    full->storedItems = 3;
    game.Put(15, "choice_1");
    game.recharge.StartUnlock(opening->uid);
    box->guaranteedItems = {{.assetKind = AssetKind::ITEM, .itemId = 10001}};
    // Starting to unlock may have written something that does not belong to the drops below.
    game.Log();
    game.controller.DropOnCell(13, true, 12);
    // A closed chest takes the place of the one that was being unlocked. The drop is still refused
    // because of the 3 items in the target, but this time without the hint about unlocking.
    game.Put(13, "chest_1");
    game.controller.DropOnCell(13, true, 12);
    game.controller.DropOnCell(15, true, 14);
    EXPECT_EQ(game.Log(), "! TooltipChestOpenProgressInfo 12; rejected 13; rejected 13; rejected 15~");

    const auto cupboard = game.Put(16, "cupboard_3");
    // One drop without energy is left, so a second energy booster is refused with a hint and is
    // not used up.
    cupboard->BoostedParams.noEnergyUseItems = 1;
    game.Put(10, "ENERGY_BOOSTER_1");
    game.controller.DropOnCell(10, true, 16);
    EXPECT_EQ(game.Log(), "! TooltipGeneratorApplyInfo 16; rejected 10~");
}

TEST(Drop, AMergeFreesWhatWasHiddenAroundIt) {
    BoardGame game;
    // 17 is merged into; 24 is free as soon as it is seen, and lets 31 be seen; 16 is webbed and hides 15 still.
    game.Put(10, "mug_1");
    game.Put(17, "#mug_1");
    game.Put(16, "?mug_2");
    game.Put(15, "?mug_2");
    game.Put(24, "?cupboard_3")->isLocked = false;
    game.Put(31, "?flower_1");
    // Emptied so that the generator can get into the list only by being revealed.
    game.profile.obtainedGenerators.clear();
    // The 2 points show twice below: in the event of the merge and as EVENT_CURRENCY in its
    // action.
    game.controller.EventPointsForMerge = [] { return 2; };
    game.controller.DropOnCell(10, true, 17);
    // All that was revealed goes into a single Reveal action, which is written after the Merge
    // that caused it.
    EXPECT_EQ(game.Log(),
              "merged for 2 mug_2 10 17; noted Reveal 24; noted Reveal 31; noted Reveal 16; "
              "revealed cupboard_3 flower_1 mug_2; *Merge mug_1 mug_1 > mug_2 EVENT_CURRENCY+2; "
              "*Reveal cupboard_3 flower_1 mug_2");
    // 16 came out webbed and so does not pass the view on to 15, which keeps its question mark.
    EXPECT_EQ(game.At(16) + game.At(15) + game.At(24) + game.At(31), "#mug_2?mug_2cupboard_3#flower_1");
    EXPECT_TRUE(game.profile.HasObtainedGenerator(11003));
}

TEST(Drop, AMergedGeneratorKeepsItsBoostersAndItsPartOfTheStock) {
    BoardGame game;
    std::vector<ItemConfigRecord> rows = BoardGame::AllItems();
    for (ItemConfigRecord& row : rows)
        if (row.family == "cupboard" && row.level >= 3) {
            // A cupboard of level 3 holds 4 and the higher ones hold 10, so the stock of a merge
            // has to be converted from one size to the other.
            row.maxStoredItems = row.level == 3 ? 4 : 10;
            row.noRefillOnMerge = true;
        }
    game.resources.RegisterItems(rows);
    // Can be called again: Put() replaces whatever the last merge left on cell 11. The merged item
    // is fetched anew, since it is not the target that was put there.
    const auto merge = [&](const char* kind, int firstStock, int secondStock) {
        const auto source = game.Put(10, kind), target = game.Put(11, kind);
        source->storedItems = firstStock;
        target->storedItems = secondStock;
        source->BoostedParams = {.higherTierItems = 2, .tierIncrement = 1, .noEnergyUseItems = 1};
        target->BoostedParams = {.tierIncrement = 5, .noEnergyUseItems = 3};
        game.controller.DropOnCell(10, true, 11);
        return game.controller.GetItem(11, true);
    };
    const auto merged = merge("cupboard_3", 1, 2);
    // The stocks 1 + 2 are set against the room of both parts, 4 + 4, and the result is rounded
    // down.
    EXPECT_EQ(merged->storedItems, 3);  // 3 of 8 are 3.75 of 10
    // Of the drops without energy the larger number stays, 3 and not 1 + 3. The target's increment
    // of 5 has no items left to go with it, so the source's increment of 1 is kept with its 2
    // items.
    EXPECT_EQ(merged->BoostedParams, (BoostParams{.higherTierItems = 2, .tierIncrement = 1, .noEnergyUseItems = 3}));
    EXPECT_EQ(merge("cupboard_2", 0, 0)->storedItems, 4) << "its parts had no stock: it begins as any new one";
}

TEST(Drop, SaysWhatWouldHappenWhileTheItemHangsOverACell) {
    BoardGame game;
    game.Put(10, "mug_1");
    game.Put(11, "mug_1");
    game.Put(12, "SPLIT_BOOSTER_1");
    game.Put(13, "mug_3");
    game.Store(0, "mug_3");
    // Asking changes nothing on the board, so the same mug can hang over five targets in turn. Its
    // own cell, a booster, a free cell and no cell at all promise nothing.
    for (const int target : {11, 10, 12, 20, -1}) game.controller.CheckDropTarget(10, true, target);
    game.controller.CheckDropTarget(12, true, 13);
    game.controller.CheckDropTarget(0, false, 13);
    EXPECT_EQ(game.Log(),
              "would merge 11; nothing 10; nothing 12; nothing 20; nothing -1; would boost 13; would merge 13");
}

TEST(Drop, ATutorialKeepsItemsApart) {
    BoardGame game;
    using Ban = BoardController::Ban;
    Ban ban = Ban::Merge;
    // The ban is read through the reference at each drop, which is why changing the variable below
    // is enough.
    game.controller.BannedByTutorial = [&](const GridItem&) { return ban; };
    game.Put(10, "mug_1");
    game.Put(11, "mug_1");
    game.Put(12, "bench_1");
    // Without the merge the two mugs change places. Cell 10 therefore holds a mug again, and the
    // next drop can put it on the bench, which this ban still allows.
    game.controller.DropOnCell(10, true, 11);
    game.controller.DropOnCell(10, true, 12);
    EXPECT_EQ(game.Log(), "moved 10 11; *PutOnBench > bench_1 mug_1; put on bench 10 12");
    ban = Ban::MergeAndBench;
    game.controller.DropOnCell(11, true, 12);
    EXPECT_EQ(game.Log(), "moved 11 12");
}

// A picture that fails to move must not cost the player a merge.
TEST(Drop, AListenerThatFailsDoesNotStopTheMerge) {
    BoardGame game;
    // The error is thrown in the middle of the merge. What comes after the event, the revealing
    // and both recorded actions, has to happen all the same.
    game.controller.OnItemsMerged.Add([](int, int, const auto&, bool, int) { throw Error("no such effect"); });
    game.Put(10, "mug_1");
    game.Put(11, "#mug_1");
    game.Put(12, "?mug_2");
    game.controller.DropOnCell(10, true, 11);
    EXPECT_EQ(game.Log(),
              "merged mug_2 10 11; noted Reveal 12; revealed mug_2; *Merge mug_1 mug_1 > mug_2; *Reveal mug_2");
}

}  // namespace
}  // namespace hearth
