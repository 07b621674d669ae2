/*
 * Checks that a touch acts on what the player sees, even when the data behind the picture has just
 * changed. The first group completes an order while things lie in the bag or are held, so that the
 * strip and the profile differ for a moment. The next covers taps that go on after a window has
 * closed, and the rest the moments in which one board gives way to another. Pictures, things in
 * flight and the whole profile as JSON are compared before and after, often in steps of 0.05 s,
 * because the faults looked for last a few frames.
 */
#include <gtest/gtest.h>

#include "BoardShell.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "engine/base/Text.h"
#include "engine/record/Json.h"
#include "engine/ui/Button.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/OnlineGame.h"

// What the finger takes is what moves, whatever has become of it and of its neighbours since it was drawn.
namespace hearth {
namespace {

constexpr int Tools2 = 1;  // the order
constexpr int Target = 24;

// The things are put in before the board opens, so the strip is drawn with them. They are
// remembered by uid, since their places in the bag change once the order has taken one.
struct BagGame : OnlineGame {
    BagGame() {
        tools = Put(player.inventory, 0, "TOOLS_2")->uid;
        clone = Put(player.inventory, 1, "CLONE_ITEM_BOOSTER_1")->uid;
        split = Put(player.inventory, 2, "SPLIT_BOOSTER_1")->uid;
        Put(player.mergeGrid, Target, "TOOLS_3");
        OpenBoard();
    }
    bool IsInBag(int uid) const { return PlaceOf(uid, player.inventory) != -1; }

    int tools, clone, split;
};

// From the tap on "Done!" until the strip has closed the gap, and afterwards.
TEST(UnderTheFinger, TheBagGivesWhatIsSeenAfterAnOrderHasTakenSomething) {
    for (const double after : {0.2, 0.3, 0.4, 0.5, 0.6, 0.8, 1.5, 6.0}) {
        SCOPED_TRACE(after);
        BagGame game;
        game.CardOf(Tools2)->CompleteClick();
        game.Run(after);
        ASSERT_FALSE(game.tasks.IsTaskActive(Tools2));
        // Asks for the place by uid at this very moment. The TOOLS_2 has left the bag, so the
        // booster has another index there than before, while the strip may still be closing the
        // gap.
        const Vector2 booster = game.window.InventoryPanel->GetItemCellPos(game.split).Flat();
        const Vector2 target = game.window.SlotPosition(Target).Flat();
        game.Press(booster);
        // Moves in three steps, as a finger does, so that the press becomes a drag before it is
        // released.
        for (const float share : {0.2f, 0.6f, 1.0f}) game.Move(Lerp(booster, target, share));
        game.Release(target);
        game.Run(1);
        EXPECT_TRUE(game.IsInBag(game.clone));
        EXPECT_FALSE(game.IsInBag(game.split));
        // The TOOLS_3 in the cell has become a TOOLS_2, so it was the split booster that was
        // dropped and not its neighbour.
        EXPECT_EQ(game.player.mergeGrid[Target]->ItemRes->Key(), "TOOLS_2");
    }
}

// What an order has taken is still seen in the strip as two others change places there.
TEST(UnderTheFinger, TheBagShowsEachThingOnceWhateverIsStillToFly) {
    BagGame game;
    const InventoryPanel& strip = *game.window.InventoryPanel;
    const Vector2 from = strip.GetItemCellPos(game.clone).Flat(), above = from + Vector2(0, 200);
    game.Press(from);
    // Holds the clone booster above the strip while the order is completed, so the bag changes
    // with a thing in the hand.
    for (const float share : {0.2f, 0.6f, 1.0f}) game.Move(Lerp(from, above, share));
    game.CardOf(Tools2)->CompleteClick();
    while (game.tasks.IsTaskActive(Tools2)) game.Run(0.02);
    const Vector2 target = strip.GetItemCellPos(game.split).Flat();
    game.Move(target);
    game.Release(target);
    std::vector<int> shown;
    for (const Ref<InventoryMiniCell>& cell : strip.Cells) shown.push_back(cell->Uid());
    // The drop has made the two boosters change places. The item for the order is gone from the
    // bag but still has its cell, and no uid appears twice or is missing.
    EXPECT_EQ(shown, (std::vector{game.tools, game.split, game.clone}));
}

// Each answer of the server brings all things anew.
TEST(UnderTheFinger, WhatAnOrderTakesOutOfTheBagFliesIntoItsCard) {
    BagGame game;
    // Gives the player its own state back, which replaces the items by new ones with the same
    // uids. A strip that held on to the old objects would no longer find what the order takes.
    game.player.Apply(game.player.ToStructure(), true);
    game.CardOf(Tools2)->CompleteClick();
    int flying = 0;
    for (int i = 0; i < 20; ++i) {
        game.Run(0.05);
        // Keeps the highest number seen within 1 s, as the flight is short. It has to be exactly
        // one: 0 would mean that nothing flew, 2 that the item flew twice.
        flying = std::max(flying, game.window.Flying->Object().ChildCount());
    }
    EXPECT_EQ(flying, 1);
}

// The X of a window, whose taps go on after it has closed.
TEST(UnderTheFinger, WhatLiesWhereAWindowWasIsUsedOnceThePlayerHasLooked) {
    const std::pair<const char*, std::function<Vector2(BoardShell&)>> places[] = {
        {"a generator", [](BoardShell& g) { return g.PlaceOf(0); }},
        {"a thing in the bag", [](BoardShell& g) { return g.PlaceInStrip(0); }}};
    // A fast and a slow frame rate, because a wait counted in frames instead of seconds would pass
    // at one and fail at the other.
    for (const double frame : {1.0 / 60, 1.0 / 8}) {
        for (const auto& [what, placeIn] : places) {
            SCOPED_TRACE(Format("{0}, {1:0.00} s a frame", what, frame));
            BoardShell game("TOOL_BOX_3");
            SampleBoard::Fill(game.player.inventory, "PAINT_1");
            game.window.InventoryPanel->Rebuild();
            // The generator is already selected, so a single tap on it would give something.
            game.window.SelectSlot(0);
            game.Run(1);
            const Vector2 place = placeIn(game);
            SceneObject& window = game.Box("Close", *game.root, {}, {100, 100});
            window.GetTransform().SetPosition(place);
            // Stands in for a window with its X right above the thing. The first tap switches it
            // off, and the following ones reach what lies beneath.
            window.Add<Button>().Clicked.Add([&] { window.SetActive(false); });
            const auto tap = [&] {
                Input::Get().PressPointer(0, place);
                Input::Get().ReleasePointer(0, place);
                game.engine.RunFor(0.3, frame);
            };
            const auto things = [&] { return ToJson(game.player.ToStructure()); };
            const std::string before = things();
            // The first tap closes the window. The other four, up to about 1.2 s later, hit the
            // thing below and must change nothing.
            for (int taps = 0; taps < 5; ++taps) tap();
            EXPECT_FALSE(window.IsActive());
            EXPECT_EQ(things(), before);
            // After a pause the very same tap has to work, so the protection must end by itself.
            game.Run(0.5);
            tap();
            EXPECT_NE(things(), before);
        }
    }
}

constexpr int EventBoard = 7;

// Fills both boards and opens that of the event. On the main board the cells the fingers touch
// hold a generator, something to collect and two items that merge, so a touch that slipped through
// to it would change the profile.
struct TwoBoards : BoardShell {
    TwoBoards() : BoardShell("TOOL_BOX_3 CRYSTALS_1 TOOLS_1 TOOLS_1") {
        const auto event = MakeShared<GameBoardParams>();
        event->boardId = EventBoard;
        event->mergeGrid.assign(PlayerProfile::gridSize, nullptr);
        SampleBoard::Fill(event->mergeGrid, "FLOWERS_5 FLOWERS_1 FLOWERS_1 FLOWERS_2");
        player.gameBoards = {event};
        window.Show(EventBoard, PopupAnimationKind::DownUpBounce);
        Run(1.5);
        GameSettings::IsVisibleMeta = true;
    }
    // Names the visible pictures in the order of the cells, each followed by a space. Counting the
    // spaces therefore gives the number of things seen.
    std::string Pictures() const {
        std::string names;
        for (const Ref<SlotCell>& slot : window.SlotCells)
            if (slot->ItemCell()->Object().IsActive()) names += slot->ItemCell()->Icon->GetSprite()->Name() + " ";
        return names;
    }

    Vector2 sell;  // the button
};

// The player leaves an event, or it ends, and the finger goes on for a moment.
TEST(UnderTheFinger, ABoardThatLeavesKeepsItsThingsAndTakesNoTaps) {
    const std::pair<const char*, std::function<void(TwoBoards&)>> fingers[] = {
        {"taps a cell twice", [](TwoBoards& g) { g.TapCell(1), g.TapCell(1); }},
        {"taps what it had selected", [](TwoBoards& g) { g.TapCell(0); }},
        {"drags", [](TwoBoards& g) { g.Drag(2, 3); }},
        {"sells", [](TwoBoards& g) { g.Tap(g.sell); }},
        {"lets go", [](TwoBoards& g) { g.Release(g.PlaceOf(3)); }},
        {"rests, and the server has ended the event",
         [](TwoBoards&) { GameRegister::Get<ProgressSyncService>().ProgressReverted.Raise(); }},
    };
    for (const auto& [what, play] : fingers) {
        SCOPED_TRACE(what);
        TwoBoards game;
        const std::string before = ToJson(game.player.ToStructure()), pictures = game.Pictures();
        game.TapCell(0);
        game.Run(0.5);
        // Measured while the board is still open, because the finger taps this place after it has
        // begun to leave.
        game.sell = game.Find("Sell")->GetTransform().Position().Flat();
        // This finger must already hold something when the board leaves. The view compares the
        // text, where two plain pointers would compare addresses.
        if (std::string_view(what) == "lets go") game.Lift(game.PlaceOf(2), game.PlaceOf(3));
        game.window.Hide({});
        // The context is that of the main board at once, while the screen still shows the event. A
        // touch in this gap could change the wrong board.
        EXPECT_TRUE(GameRegister::Get<CurrentBoardContext>().IsMainBoard());
        play(game);
        for (int i = 0; i < 3; ++i) {
            EXPECT_EQ(game.Pictures(), pictures);
            game.Run(0.05);
        }
        game.Run(1);
        EXPECT_EQ(ToJson(game.player.ToStructure()), before);
    }
}

// A generator has just given something.
TEST(UnderTheFinger, WhatFliesLandsAsItsBoardBeginsToLeave) {
    for (const int board : {CurrentBoardContext::MainBoardId, EventBoard}) {
        SCOPED_TRACE(board);
        TwoBoards game;
        // Puts a generator in cell 0 of the event board, where the main board has one too, so the
        // same taps work on both.
        SampleBoard::Fill(game.player.gameBoards[0]->mergeGrid, "TOOL_BOX_3 FLOWERS_1");
        game.window.Show(board, PopupAnimationKind::DownUpBounce);
        game.Run(1.5);
        for (int i = 0; i < 2; ++i) game.TapCell(0), game.Run(0.1);
        EXPECT_GT(game.window.Flying->Object().ChildCount(), 0);
        // Counts the items in the profile, where the one in flight already has its cell.
        const auto things = std::ranges::count_if(GameRegister::Get<CurrentBoardContext>().Grid(),
                                                  [](const Shared<GridItem>& item) { return item != nullptr; });
        game.window.Hide({});
        for (int i = 0; i < 3; ++i) {
            const std::string pictures = game.Pictures();
            // What was flying has to be seen in its cell right after the hiding, before a frame
            // has run, and nothing may be left in the air.
            EXPECT_EQ(std::ranges::count(pictures, ' '), things);
            EXPECT_EQ(game.window.Flying->Object().ChildCount(), 0);
            game.Run(0.05);
        }
        game.Run(1);

        // From there to another one, as where there is no home.
        game.window.Show(board, PopupAnimationKind::DownUpBounce);
        game.Run(1.5);
        game.TapCell(0), game.Run(0.1), game.TapCell(0);
        EXPECT_GT(game.window.Flying->Object().ChildCount(), 0);
        // Gives the other one of the two boards, which works as long as the main board's id is 0:
        // 7 - 0 is 7, and 7 - 7 is 0.
        game.window.Show(EventBoard - board, PopupAnimationKind::DownUpBounce);
        EXPECT_EQ(game.window.Flying->Object().ChildCount(), 0);
    }
}

// What a merge has freed comes out one after the other.
TEST(UnderTheFinger, ABoardThatLeavesOpensNoMoreCartons) {
    TwoBoards game;
    // Cell 1 is webbed and cells 2 and 8 are hidden. The merge in cell 1 begins to free what lies
    // around it.
    SampleBoard::Fill(game.player.gameBoards[0]->mergeGrid, "FLOWERS_1 #FLOWERS_1 ?FLOWERS_3 - - - - - ?FLOWERS_4");
    game.window.Show(EventBoard, PopupAnimationKind::DownUpBounce);
    game.Run(1.5);
    game.Drag(0, 1);
    // Stops while the opening is under way. From the hiding on, the pictures must stay as they are
    // here, even if a carton was still to open.
    game.Run(0.4);
    const std::string pictures = game.Pictures();
    game.window.Hide({});
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(game.Pictures(), pictures);
        game.Run(0.05);
    }
}

}  // namespace
}  // namespace hearth
