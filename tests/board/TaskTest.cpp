/*
 * Checks the orders a player is asked to fill, first as plain bookkeeping and then against a
 * server. The first test gives the service a list of tasks and asks which items it wants and which
 * of those lying about it would accept. The second uses ShippedGame to hand in one order three
 * times, and expects the item and the order to disappear only when the server has agreed.
 */
#include "BoardGame.h"
#include "ShippedGame.h"

namespace hearth {
namespace {

TEST(Tasks, KnowWhatIsAskedForAndWhatLiesReady) {
    BoardGame game;
    TaskService& tasks = GameRegister::Get<TaskService>();
    using enum AssetKind;
    tasks.UpdateActiveTasks(
        {.activeTasks = {
             {.id = 1, .requiredItems = {10002, 10002, 999}, .awards = {{ITEM, 0, 10001}, {STARS, 3}, {STARS, 2}}},
             {.id = 2, .requiredItems = {10004}, .awards = {{ITEM, 0, 10001}}}}});
    // The two awards of STARS are added up, 3 + 2 = 5, and come before the item.
    EXPECT_EQ(tasks.ActiveTasks()[0].awards, (std::vector<GenericAwardStructure>{{STARS, 5}, {ITEM, 0, 10001}}));
    EXPECT_EQ(tasks.ActiveTasks()[1].awards.size(), 1u);
    EXPECT_TRUE(tasks.IsBelowRequiredLevel(*game.Kind("mug_3")));
    EXPECT_FALSE(tasks.IsBelowRequiredLevel(*game.Kind("mug_4")));
    // mug_4 is asked for, so mug_3 is on the way to it, while no task wants a flower.
    EXPECT_FALSE(tasks.IsBelowRequiredLevel(*game.Kind("flower_1")));
    EXPECT_TRUE(tasks.IsItemRequired(10004));

    // Free items only, those on the board first.
    EXPECT_FALSE(tasks.CanCompleteTask(2));
    game.Put(10, "#mug_4");
    game.Put(11, "mug_4")->isSelling = true;
    game.Store(2, "mug_4");
    const auto free = game.Put(12, "mug_4");
    // The webbed mug and the one being sold are left out, which leaves cell 12 and slot 2. The
    // next line needs at least one holder, hence the ASSERT.
    ASSERT_EQ(tasks.CountItem(10004), 2);
    EXPECT_EQ(tasks.GetItemHolders(10004)[0].Item, free);
    EXPECT_TRUE(tasks.CanCompleteTask(2));
    EXPECT_FALSE(tasks.CanCompleteTask(3));
}

// An order handed in well, with the wrong item, and without a server.
TEST_F(ShippedGame, AnOrderIsHandedInOnceOrNotAtAll) {
    BoardScreen& screen = GameRegister::Get<BoardScreen>();
    // A copy, because the order is still needed after it has left the list of active tasks.
    const QuestTaskStructure order = tasks.ActiveTasks().at(0);
    ASSERT_EQ(order.requiredItems.size(), 1u);
    const auto put = [&](std::size_t cell, int itemId) {
        profile.mergeGrid.at(cell) = profile.AssignUid(GridItem::Create(resources.GetItem(itemId)));
        run.sync.RecordAction({});
        return profile.mergeGrid[cell]->uid;
    };
    const int wrong = put(24, order.requiredItems[0] + 1), right = put(25, order.requiredItems[0]);
    int completed = 0;
    tasks.TaskCompleted.Add([&] { ++completed; });
    std::string answers;
    const auto handIn = [&](int uid) {
        tasks.CompleteTask(order, {uid}, [&](bool isDone) { answers += isDone ? "yes " : "no "; });
        // The screen is switched off from the call until the answer, and the loop below waits for
        // it to come back.
        EXPECT_FALSE(screen.IsActive()) << "what is played now would be lost";
        while (!screen.IsActive()) run.engine.RunFor(0.1);
    };

    handIn(wrong);
    EXPECT_EQ(run.UidAt(24), wrong);
    // The right item meets a failing request here. Item and order must both survive it, or the
    // third attempt would have nothing to hand in.
    server->Plan({.kind = Fault::Kind::Fail});
    handIn(right);
    EXPECT_EQ(run.UidAt(25), right);
    EXPECT_TRUE(tasks.IsTaskActive(order.id));
    run.engine.RunFor(5);  // the connection is back
    handIn(right);
    EXPECT_EQ(run.UidAt(25), 0);
    EXPECT_FALSE(tasks.IsTaskActive(order.id));
    EXPECT_EQ(answers, "no no yes ");
    EXPECT_EQ(completed, 1);
}

}  // namespace
}  // namespace hearth
