#include <gtest/gtest.h>

#include "BoardShell.h"
#include "board/screen/BoardItemAnimator.h"
#include "data/model/GameBoardParams.h"
#include "engine/sound/Sounds.h"

namespace hearth {
namespace {

std::string Full(const std::string& first) {
    std::string board = first;
    for (int i = 0; i < 63; ++i) board += " FLOWERS_7";
    return board;
}

// What comes out of a generator hops to its cell, and is seen there once.
TEST(Flight, ADropLandsOnItsCell) {
    BoardShell shell("TOOL_BOX_3");
    const std::size_t cells = shell.CellsInUse();
    shell.TapCell(0);
    shell.TapCell(0);
    EXPECT_EQ(shell.At(1), "TOOLS_1");
    EXPECT_FALSE(shell.window.SlotCells[1]->ItemCell()->Object().IsActive());
    EXPECT_EQ(shell.CellsInUse(), cells + 1);
    shell.Run(1);
    EXPECT_TRUE(shell.window.SlotCells[1]->ItemCell()->Object().IsActive());
    EXPECT_EQ(shell.CellsInUse(), cells);
    EXPECT_EQ(shell.TextOf("Energy/Count"), "82");
}

// A split item that finds no room waits in the inbox, from where a tap brings it to the board.
TEST(Flight, WhatFindsNoRoomGoesThroughTheInbox) {
    BoardShell shell(Full("SPLIT_BOOSTER_1 TOOLS_4"));
    shell.Drag(0, 1);
    shell.Run(0.2);
    EXPECT_FALSE(shell.window.RewardSlot->ItemCell()->Object().IsActive()) << "not before it has landed";
    shell.Run(0.6);
    const Transform& flying = shell.window.Flying->Object().GetAllBelow<ItemCell>().back()->GetTransform();
    const Transform& there = shell.window.RewardSlot->ItemCell()->GetTransform();
    EXPECT_FLOAT_EQ(flying.WorldScale().x, there.WorldScale().x) << "else it shrinks when it has landed";
    shell.Run(0.9);
    ASSERT_EQ(shell.player.inbox.size(), 1u);
    EXPECT_TRUE(shell.window.RewardSlot->ItemCell()->Object().IsActive());

    const Vector2 slot = shell.window.RewardSlot->GetTransform().Position().Flat();
    shell.Tap(slot);
    shell.Run(1);
    EXPECT_EQ(shell.player.inbox.size(), 1u) << "there is still no room";
    shell.player.mergeGrid[5] = nullptr;
    shell.Tap(slot - Vector2(0, 75));  // below the slot, but still in the strip
    shell.Run(1.5);
    EXPECT_TRUE(shell.player.inbox.empty());
    EXPECT_EQ(shell.At(5), "TOOLS_3");
    EXPECT_FALSE(shell.window.RewardSlot->Object().IsActive());
    EXPECT_EQ(shell.CellsInUse(), shell.window.SlotCells.size());
}

// The nearer they lie, the sooner they jump; the one in the middle rests, and all land where they lay.
TEST(Flight, ARippleRunsOverTheBoard) {
    BoardShell shell("TOOLS_1 PAINT_1 - - - PAINT_2");
    const auto height = [&](int cell) { return shell.window.SlotCells[cell]->ItemCell()->GetTransform().Position().y; };
    const std::vector<float> before{height(0), height(1), height(5)};
    GameRegister::Get<BoardItemAnimator>().RippleFromCell(0);
    shell.Run(0.06);
    EXPECT_EQ(height(0), before[0]);
    EXPECT_NE(height(1), before[1]);
    EXPECT_EQ(height(5), before[2]);
    shell.Run(0.4);
    EXPECT_NE(height(5), before[2]);
    shell.Run(1.5);
    EXPECT_EQ((std::vector<float>{height(0), height(1), height(5)}), before);
}

TEST(Flight, AWandShowsThatItWorks) {
    BoardShell shell("TOOL_BOX_4 TIER_UP_BOOSTER_1");
    shell.Drag(1, 0);
    shell.Run(0.2);
    EXPECT_EQ(shell.At(1), "-");
    EXPECT_TRUE(shell.Find("BoostedFXSlam") && shell.Find("BoostedFXLabel"));
}

// Cartons open one after the other, half a second apart.
TEST(Flight, CartonsOpenInTurns) {
    BoardShell shell("TOOLS_1 ?PAINT_1 - - - - - #TOOLS_1 ?PAINT_2 - - - - - ?PAINT_3");
    const auto cartons = [&] {
        int count = 0;
        for (const Ref<SlotCell>& slot : shell.window.SlotCells)
            if (!slot->IsEmpty() && slot->ItemCell()->Icon->GetSprite()->Name().starts_with("CartonBox")) ++count;
        return count;
    };
    EXPECT_EQ(cartons(), 3);
    shell.Drag(0, 7);
    shell.Run(0.1);
    EXPECT_EQ(shell.At(8), "#PAINT_2");
    EXPECT_EQ(cartons(), 2);
    shell.Run(0.5);
    EXPECT_EQ(cartons(), 1) << "that one lies apart";
    shell.Run(1.5);
    EXPECT_EQ(shell.At(1), "?PAINT_1");
}

// Whoever goes to an event meanwhile sees that one's board, and no cartons burst there.
TEST(Flight, CartonsStayOnTheirBoard) {
    BoardShell shell("TOOLS_1 - - - - - - #TOOLS_1 ?PAINT_2 - - - - - ?PAINT_3");
    const auto event = MakeShared<GameBoardParams>();
    event->boardId = 7;
    event->mergeGrid.resize(PlayerProfile::gridSize);
    shell.player.gameBoards = {event};
    shell.Drag(0, 7);
    shell.window.InstantHide();
    shell.window.Show(7, PopupAnimationKind::DownUpBounce);
    for (int i = 0; i < 20; ++i) {
        shell.Run(0.1);
        for (const Ref<SlotCell>& slot : shell.window.SlotCells)
            ASSERT_FALSE(slot->ItemCell()->Object().IsActive()) << "cell " << slot->Ix();
        ASSERT_FALSE(shell.Find("BoxDestruction"));
    }
}

}  // namespace
}  // namespace hearth
