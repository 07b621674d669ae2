/*
 * Taps the strip of orders while it moves or while an order is handed in, and checks what has
 * become of the tap some seconds later. The fixture offers three things to tap, each with its own
 * sign of success: a present that lands on the board, a quest box, and a box that explains an
 * item. The tests cover taps that must take effect in the end, quick taps that empty the inbox,
 * and taps that are dropped because something else came after them.
 */
#include <gtest/gtest.h>

#include "quests/rules/QuestManager.h"
#include "tests/board/OnlineGame.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/hud/IQuestBox.h"
#include "ui/popups/Windows.h"

namespace hearth {
namespace {

constexpr int Tools2 = 1, Tools3 = 2;  // the orders
constexpr int Toolbox = 30;            // the cell of one

// A present like those that orders bring, a repair and the orders.
struct BusyStrip : OnlineGame {
    BusyStrip() {
        GameSettings::IsVisibleMeta = true;
        GameRegister::Get<QuestManager>().Init(true);
        player.SetUnlockedQuestsParams({{.id = 1001}});
        player.SetStars(20);
        player.inbox = {SampleBoard::Make("EXP_1")};
        // Remembered by uid, as an order can bring another EXP_1 and the key would not tell the
        // two apart.
        present = player.inbox[0]->uid;
        tasks.UpdateActiveTasks({.activeTasks = {tasks.ActiveTasks()[1], tasks.ActiveTasks()[0]}});  // all are in view
        OpenBoard();
        // The strip comes to rest here, so what moves later is only what a test sets going.
        Run(3);
    }
    // An order becomes ready.
    void Slide() {
        Put(player.mergeGrid, 24, "TOOLS_2");
        strip.RebuildSlow();
    }
    // The slide is over before the click, so the times in the tests count from the start of the
    // hand-in.
    void HandIn() {
        Slide();
        Run(3);
        CardOf(Tools2)->CompleteClick();
    }
    // This one, and not a newer one that lies above it when the tap has its turn.
    bool HasTakenPresent() const { return hearth::PlaceOf(present, player.mergeGrid) != -1; }
    bool IsQuestOpen() const { return Windows::IsOpen<IQuestBox>(); }
    bool IsItemExplained() const { return Windows::IsOpen<IFamilyInfoBox>(); }
    // The item is found through the card of its order, anything else by its name in the scene. The
    // result is the place at this moment, so ask for it right before the tap while the strip
    // moves. This method hides the free function of the same name, which is why HasTakenPresent
    // writes hearth:: before it.
    Vector2 PlaceOf(const std::string& cell) const {
        return cell == "item" ? CardOf(Tools3)->itemCells[0]->GetTransform().Position().Flat()
                              : Find(cell)->GetTransform().Position().Flat();
    }

    int present;  // its uid
};

TEST(StripTaps, EveryCellTakesThemWhileTheStripMoves) {
    // Each cell is paired with the check that tells whether its tap worked. Three cells at five
    // moments make 15 games, each begun anew.
    const struct {
        const char* cell;
        bool (BusyStrip::*isDone)() const;
    } cells[] = {{"RewardSlot", &BusyStrip::HasTakenPresent},
                 {"MetaCell", &BusyStrip::IsQuestOpen},
                 {"item", &BusyStrip::IsItemExplained}};
    const struct {
        void (BusyStrip::*begin)();
        // The first time counts from the start of the movement, the second from the tap. A hand-in
        // delays the tap's effect, so an early tap gets longer to work: 0.1 + 5 s, 1.5 + 4 s, 2.5
        // + 3 s.
        double tapAfter, doneAfter;
    } moments[] = {{&BusyStrip::Slide, 0.05, 0.5},
                   {&BusyStrip::Slide, 0.5, 0.5},
                   {&BusyStrip::HandIn, 0.1, 5},
                   {&BusyStrip::HandIn, 1.5, 4},
                   {&BusyStrip::HandIn, 2.5, 3}};
    for (const auto& [cell, isDone] : cells) {
        for (const auto& [begin, tapAfter, doneAfter] : moments) {
            SCOPED_TRACE(Format("{0} after {1} s", cell, tapAfter));
            BusyStrip game;
            (game.*begin)();
            game.Run(tapAfter);
            // Makes sure that the tap does fall into a time when the strip is closed.
            EXPECT_TRUE(game.strip.screener->IsSelfActive());
            game.present = game.window.RewardSlot->ItemCell()->Item()->uid;  // that of the order may be there already
            game.Tap(game.PlaceOf(cell));
            game.Run(doneAfter);
            EXPECT_TRUE((game.*isDone)());
            // Each of the three counts as 0 or 1, so a sum of 1 means that the expected one
            // happened alone.
            EXPECT_EQ(game.HasTakenPresent() + game.IsQuestOpen() + game.IsItemExplained(), 1) << "nothing else";
        }
    }
}

// What comes out of it may make an order ready, and the strip moves.
TEST(StripTaps, TheInboxIsEmptiedAsFastAsAFingerCan) {
    for (const double pause : {0.05, 0.12, 0.2, 0.35, 0.6}) {
        SCOPED_TRACE(pause);
        BusyStrip game;
        for (int i = 0; i < 5; ++i) game.player.inbox.push_back(SampleBoard::Make("TOOLS_2"));
        game.window.UpdateRewardSlot();
        // The condition also counts down, so inside the loop left is what must remain after this
        // tap: with the fixture's present and five more it runs 5, 4, 3, 2, 1, 0.
        for (std::size_t left = game.player.inbox.size(); left-- > 0;) {
            game.Tap(game.PlaceOf("RewardSlot"));
            // Even the shortest pause must be enough for a tap to take its present, so none may
            // wait until the strip has come to rest.
            game.Run(pause);
            EXPECT_EQ(game.player.inbox.size(), left);
        }
    }
}

// While an order is being handed in.
TEST(StripTaps, WhatIsNoLongerMeantDoesNothing) {
    // Each play starts 0.7 s into a hand-in, when taps on the strip have to wait. The last field
    // tells whether a tap on the quest's cell still counts in the end.
    const struct {
        const char* what;
        std::function<void(BusyStrip&)> play;
        bool isQuestOpen;
    } cases[] = {
        {"an earlier tap",
         [](BusyStrip& game) {
             // Only the latest tap is kept: the one on the quest replaces this one, so the quest
             // opens and the present stays in the inbox.
             game.Tap(game.PlaceOf("RewardSlot"));
             game.Run(0.6);
             game.Tap(game.PlaceOf("MetaCell"));
         },
         true},
        {"the order that goes", [](BusyStrip& game) { game.Tap(game.CardOf(Tools2)->body->Position().Flat()); }, false},
        {"something has come over it",
         [](BusyStrip& game) {
             game.Tap(game.PlaceOf("MetaCell"));
             Windows::Find<IFamilyInfoBox>()->Show(SampleBoard::Make("PAINT_1")->ItemRes);
             // The box stays open until the hand-in is over, so the tap would have had its turn
             // beneath it. Closing the box must not bring the quest up late.
             game.Run(6);
             game.Back();
         },
         false},
        {"a swipe",
         [](BusyStrip& game) {
             const Vector2 from = game.PlaceOf("MetaCell");
             game.Press(from);
             // The finger lifts 60 units beside the place where it went down, so this is no tap,
             // though it began on the cell.
             game.Move(from + Vector2{60, 0});
             game.Release(from + Vector2{60, 0});
         },
         false},
        {"the player taps an item",
         [](BusyStrip& game) {
             game.Tap(game.PlaceOf("item"));
             game.Tap(game.window.SlotPosition(Toolbox).Flat());
         },
         false},
        {"the player begins to drag one",
         [](BusyStrip& game) {
             game.Tap(game.PlaceOf("MetaCell"));
             // Press and move are enough to cancel the tap; the finger is still down when the
             // checks are made.
             game.Press(game.window.SlotPosition(Toolbox).Flat());
             game.Move(game.window.SlotPosition(Toolbox + 1).Flat());
         },
         false},
        {"the player takes one out of the bag",
         [](BusyStrip& game) {
             const int uid = game.Put(game.player.inventory, 0, "TOOLS_1")->uid;
             // The item was put into the data directly, so the panel has to be rebuilt before
             // there is a cell to tap.
             game.window.InventoryPanel->Rebuild();
             game.Tap(game.PlaceOf("MetaCell"));
             game.Tap(game.window.InventoryPanel->GetItemCellPos(uid).Flat());
         },
         false},
        {"the board was left and opened again",
         [](BusyStrip& game) {
             game.Tap(game.PlaceOf("MetaCell"));
             game.window.InstantHide();
             game.OpenBoard();
         },
         false},
    };
    for (const auto& [what, play, isQuestOpen] : cases) {
        SCOPED_TRACE(what);
        BusyStrip game;
        game.HandIn();
        game.Run(0.7);
        play(game);
        // Well past the end of the hand-in, so a tap that was still kept would have had its effect
        // by now.
        game.Run(8);
        EXPECT_EQ(game.IsQuestOpen(), isQuestOpen);
        EXPECT_FALSE(game.HasTakenPresent() || game.IsItemExplained());
        EXPECT_FALSE(game.strip.screener->IsSelfActive());
        EXPECT_EQ(game.strip.taskCells.size(), 3u);
    }
}

}  // namespace
}  // namespace hearth
