/*
 * Checks what the strip of orders shows and when it takes taps: which card stands where, how cards
 * come and go, when it scrolls by itself, and what fits on a card. The tests change the orders
 * through Ask, or the player's items, inbox and sales directly, then let time run and look at the
 * result. Line turns the visible cells into a short text such as #312, so that order, inbox and
 * unwanted gaps are compared at once. Places are also sampled during a movement where the way
 * there matters and not just its end.
 */
#include <gtest/gtest.h>

#include <set>

#include "board/screen/BoardGuest.h"
#include "board/screen/tasks/TaskCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "data/sync/TaskService.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LineLayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/screen/BoardShell.h"
#include "ui/hud/HudVisibility.h"

namespace hearth {
namespace {

struct Strip : BoardShell {
    // FLOWERS_1 lies in cell 0 and a pair of TOOLS_2 in cells 1 and 2. Order 3 is therefore ready
    // from the start, and order 1 becomes so once the pair is merged.
    Strip() : BoardShell("FLOWERS_1 TOOLS_2 TOOLS_2") { Ask({{1, "TOOLS_3"}, {2, "PAINT_1"}, {3, "FLOWERS_1"}}); }

    // From now on these orders are open.
    void Ask(const std::vector<std::pair<int, std::string>>& orders) {
        // Each order asks for one item and gives two stars. The new list replaces the old one as a
        // whole, so an order that is left out goes.
        QuestTasksStructure open;
        for (const auto& [id, item] : orders)
            open.activeTasks.push_back({.id = id,
                                        .requiredItems = {GameRegister::Get<ResourceManager>().GetItemByKey(item)->id},
                                        .awards = {{.assetKind = AssetKind::STARS, .count = 2}}});
        GameRegister::Get<TaskService>().UpdateActiveTasks(open);
    }
    void Sell(const std::string& item) {
        const int now = static_cast<int>(GameRegister::Get<ServerClock>().Now());
        const int id = GameRegister::Get<ResourceManager>().GetItemByKey(item)->id;
        const auto product = MakeShared(ProductStructure{.content = {{.assetKind = AssetKind::ITEM, .itemId = id}}});
        // This takes the place of all the player's catalog sections. It expires later than the
        // server clock's present time, so the sale is running when the strip looks at it.
        player.catalogSections = {MakeShared(CatalogSectionStructure{
            .sectionId = CatalogSectionId::FlashSale, .expiryTime = now + 60, .products = {product}})};
    }

    // What is seen, from left to right: orders by their numbers, the inbox as #. Gaps as they are, in canvas units.
    std::string Line() const {
        // The map is sorted by x, so the cells come out from left to right, whatever their order
        // among the children.
        std::map<float, const SceneObject*> seen;
        for (const auto& cell : strip.layoutGroup->Object().Children())
            if (cell->IsActive()) seen[cell->GetTransform().LocalPosition().x] = cell.get();
        std::string text;
        float end = 0;
        for (const auto& [x, cell] : seen) {
            // Measured from the right edge of the cell before, or from 0 for the first. A cell 100
            // wide at x = 150, after one that ends at 70, gives 150 - 50 - 70 = 30 and the text
            // (30). Up to 1 unit passes as rounding.
            const float gap = x - cell->Rect().Width() / 2 - end;
            if (std::abs(gap) > 1) text += "(" + std::to_string(std::lround(gap)) + ")";
            const Ref<TaskCell> card = cell->Get<TaskCell>();
            // A visible cell without a TaskCell is written as #, so this stands for the inbox only
            // as long as no other special cell is shown.
            text += card ? std::to_string(card->Task().id) : "#";
            end = x + cell->Rect().Width() / 2;
        }
        return text;
    }

    TasksPanel& strip = *window.TasksPanel;
};

TEST(Strip, OrdersThatAreReadyStandFirstThenThoseOnSale) {
    Strip s;
    s.Run(3);
    // Order 3 is ready; the other two stay as they were given.
    EXPECT_EQ(s.Line(), "312");
    s.Sell("PAINT_1");
    s.strip.Tick();
    s.strip.Rebuild();
    s.Run(0.1);
    // The sale moves 2 ahead of 1, but not ahead of 3, which is ready.
    EXPECT_EQ(s.Line(), "321");
    s.Drag(1, 2);  // makes TOOLS_3
    s.Run(3);
    // Now 1 and 3 are both ready and stand as in the list; 2 follows, for a sale counts less than
    // being ready.
    EXPECT_EQ(s.Line(), "132") << "in the order of the orders";
    s.player.inbox.push_back(SampleBoard::Make("EXP_1"));
    s.strip.RebuildSlow();
    s.Run(3);
    EXPECT_EQ(s.Line(), "#132");
    // This takes away FLOWERS_1. Order 3 is then neither ready nor on sale and falls behind 2,
    // which still is on sale.
    s.player.mergeGrid[0] = nullptr;
    s.strip.UpdateTasks();
    s.Run(0.1);
    EXPECT_EQ(s.Line(), "#123") << "no longer ready";
}

TEST(Strip, ItShowsWhatHasJustBecomeReady) {
    Strip s;
    // Six orders make the strip longer than its view, so that there is a far end to scroll to.
    s.Ask({{1, "TOOLS_3"}, {2, "PAINT_1"}, {4, "HONEY_1"}, {5, "HONEY_2"}, {6, "HONEY_3"}, {7, "PAINT_2"}});
    s.Run(3);
    // Scrolls to the far end and makes sure of it before the change. The answer is true if the
    // strip is back at its beginning within 3 s, which is where the inbox and the ready orders
    // stand.
    const auto isSeenAfter = [&](const std::function<void()>& change) {
        s.strip.ScrollTo(1, 0);
        s.Run(0.1);
        EXPECT_GT(s.strip.scrollRect->Place().x, 0.9f);
        change();
        s.Run(3);
        return s.strip.scrollRect->Place().x < 0.01f;
    };
    EXPECT_FALSE(isSeenAfter([&] { s.strip.RebuildSlow(); })) << "nothing is new";
    EXPECT_TRUE(isSeenAfter([&] { s.Drag(1, 2); })) << "TOOLS_3";
    EXPECT_TRUE(isSeenAfter([&] {
        s.player.inbox.push_back(SampleBoard::Make("EXP_1"));
        s.strip.RebuildSlow();
    }));
    EXPECT_TRUE(isSeenAfter([&] {
        s.Drag(0, 3);
        s.Run(0.7);
        // Order 2 becomes ready while order 7 leaves the list, so the news arrives in the middle
        // of another change and must be shown all the same.
        s.player.mergeGrid[5] = SampleBoard::Make("PAINT_1");
        s.Ask({{1, "TOOLS_3"}, {2, "PAINT_1"}, {4, "HONEY_1"}, {5, "HONEY_2"}, {6, "HONEY_3"}});
        s.Run(0.2);
        s.strip.RebuildSlow();  // while the last one vanishes
    }));
}

TEST(Strip, ATapHandsInAsSoonAsAFingerHitsWhatItChose) {
    const struct {
        float step;  // of the finger, each 0.02 s
        double wait;
        bool handsIn;
    } cases[] = {{13, 0.2, true}, {40, 0.2, false}};
    for (const auto& [step, wait, handsIn] : cases) {
        SCOPED_TRACE(step);
        Strip s;
        std::vector<std::pair<int, std::string>> orders;
        // All fifteen want the item that is on the board, so whichever card the finger hits can be
        // handed in.
        for (int id = 1; id <= 15; ++id) orders.emplace_back(id, "FLOWERS_1");
        s.Ask(orders);
        s.Run(3);
        const auto button = [&](std::size_t card) {
            return s.strip.taskCells[card]->completeBtn->GetTransform().Position().Flat();
        };
        Vector2 finger = button(4);
        s.Press(finger);
        // Ten moves drag the strip 130 units with the small step and 400 with the large one. The
        // finger ends where it is released, and both later taps fall on that point.
        for (int i = 0; i < 10; ++i) s.Move(finger -= {step, 0});
        s.Release(finger);
        const float released = button(0).x;
        s.Run(wait);
        // The first card must have gone more than 50 units further left since the release;
        // otherwise the strip would be at rest and the tap would prove nothing.
        ASSERT_LT(button(0).x, released - 50) << "it rolls on";
        s.Tap(finger);
        // On the slow strip the first tap already hands in. On the fast one it doesn't, and it
        // takes the second tap.
        EXPECT_EQ(s.strip.IsTaskCompletion, handsIn);
        s.Tap(finger);
        EXPECT_TRUE(s.strip.IsTaskCompletion) << "it stands by now";
    }
}

// The last thing is taken out of the inbox, its place closes, and an order that is ready slides under the finger.
TEST(Strip, ATapTooManyOnTheInboxHandsNothingIn) {
    Strip s;
    s.player.inbox = {SampleBoard::Make("EXP_1")};
    s.window.UpdateRewardSlot();
    s.strip.Rebuild();
    s.Run(2);
    ASSERT_EQ(s.Line(), "#312");
    // Taken while the inbox is still in the strip and used again afterwards, when the same point
    // lies over a card.
    const Vector2 finger = s.window.RewardSlot->GetTransform().Position().Flat();
    s.Tap(finger);
    s.Run(0.75);  // by now it looks at rest
    s.Tap(finger);
    s.Run(0.1);
    EXPECT_TRUE(s.player.inbox.empty());
    EXPECT_FALSE(s.strip.IsTaskCompletion);
    EXPECT_EQ(s.Line(), "312");
    s.Run(1);
    EXPECT_FALSE(s.strip.screener->IsSelfActive());
}

TEST(Strip, ACardShowsEverythingThatItGives) {
    Strip s;
    const auto idOf = [](const char* key) { return GameRegister::Get<ResourceManager>().GetItemByKey(key)->id; };
    GameRegister::Get<TaskService>().UpdateActiveTasks(
        {.activeTasks = {{.id = 1,
                          .requiredItems = {idOf("TOOLS_1")},
                          .awards = {{.assetKind = AssetKind::STARS, .count = 2},
                                     {.assetKind = AssetKind::ITEM, .count = 1, .itemId = idOf("EXP_3")},
                                     {.assetKind = AssetKind::ITEM, .count = 1, .itemId = idOf("SACK_1")}}}}});
    s.strip.Rebuild();
    const TaskCell& card = *s.strip.taskCells.front();
    EXPECT_EQ(card.rewardStars->GetText(), "+2");
    // Of the two items the sack gets the chest's place, although it comes last in the list, and
    // the other one goes to the further rewards.
    EXPECT_EQ(card.rewardChest->GetSprite()->Name(), "sack_1");
    EXPECT_EQ(card.moreRewards.front()->GetSprite()->Name(), "exp_3");
}

TEST(Strip, WhatAnOrderAsksForAndGivesHasRoomOnItsCard) {
    Strip s;
    const auto idOf = [](const char* key) { return GameRegister::Get<ResourceManager>().GetItemByKey(key)->id; };
    std::vector<int> items;
    // The list grows from one item to four and the order is sent anew each time, so the card is
    // measured at each length. The three-digit number of stars makes the award's text wide as
    // well.
    for (const char* item : {"TOOLS_3", "PAINT_1", "HONEY_1", "FLOWERS_3"}) {
        items.push_back(idOf(item));
        GameRegister::Get<TaskService>().UpdateActiveTasks(
            {.activeTasks = {{.id = 1,
                              .requiredItems = items,
                              .awards = {{.assetKind = AssetKind::STARS, .count = 171},
                                         {.assetKind = AssetKind::ITEM, .count = 1, .itemId = idOf("EXP_3")},
                                         {.assetKind = AssetKind::ITEM, .count = 1, .itemId = idOf("SACK_1")}}}}});
        s.strip.Rebuild();
        s.Run(0.1);
        const Box card = HudVisibility::GetWorldRect(s.strip.taskCells.front()->Rect());
        for (const Ref<Graphic>& seen : s.strip.taskCells.front()->Object().GetAllBelow<Graphic>()) {
            const Box place = HudVisibility::GetWorldRect(seen->Rect());
            // Only left and right edges are compared, in world coordinates. A failure names the
            // number of items and the graphic that sticks out.
            EXPECT_TRUE(place.min.x >= card.min.x && place.Max().x <= card.Max().x) << items.size() << seen->Path();
        }
    }
}

TEST(Strip, ANewOrderComesWhereItStays) {
    Strip s;
    s.Run(3);
    s.Ask({{1, "TOOLS_3"}, {2, "PAINT_1"}, {3, "FLOWERS_1"}, {4, "HONEY_1"}});
    // Holds each rounded place at which the new card is seen. A card that slides in would leave
    // several and one that never comes none, so a size of 1 rules out both.
    std::set<long> places;
    for (double passed = 0; passed < 3; passed += 0.05) {
        s.Run(0.05);
        for (const Ref<TaskCell>& card : s.strip.taskCells)
            if (card->Task().id == 4) places.insert(std::lround(card->GetTransform().LocalPosition().x));
    }
    EXPECT_EQ(places.size(), 1u);
}

// Not from the strip's beginning, through all the others.
TEST(Strip, ACellThatAppearsComesWhereItStays) {
    Strip s;
    s.Run(3);
    s.player.piggyBank = MakeShared(PiggyBankStructure{.maxBorder = 9, .minBorder = 5});
    GameSettings::PiggyBankUnlockLevel = 1;
    s.strip.RebuildSlow();
    std::set<long> places;
    for (double passed = 0; passed < 3; passed += 0.05) {
        s.Run(0.05);
        const SceneObject& bank = s.strip.piggyBankTaskCell->Object();
        // Where the cell lies before it is switched on doesn't matter, so only its visible places
        // are collected.
        if (bank.IsActive()) places.insert(std::lround(bank.GetTransform().LocalPosition().x));
    }
    EXPECT_EQ(places.size(), 1u);
}

// However far the strip has come with one change when the next one arrives.
TEST(Strip, EveryOrderComesAndGoesOnce) {
    for (double moment = 0; moment < 2.2; moment += 0.1) {
        SCOPED_TRACE(moment);
        Strip s;
        s.Run(3);
        // The orders go from 1, 2, 3 to 3, 4, 5 and then to 5, 6, 7. Each time one stays, two
        // leave and two come, so a card may be on its way in when it is already told to go.
        s.Ask({{3, "FLOWERS_1"}, {4, "HONEY_1"}, {5, "HONEY_2"}});
        s.Run(moment);
        s.Ask({{5, "HONEY_2"}, {6, "HONEY_3"}, {7, "FLOWERS_1"}});
        // For the later moments the board is also closed and reopened right after the second
        // change, which cuts the running movement short.
        if (moment > 1) s.window.InstantHide(), s.window.Show(PopupAnimationKind::DownUpBounce, true);
        s.Run(3);
        // Order 7 asks for FLOWERS_1, which is on the board, so it stands before 5 and 6.
        EXPECT_EQ(s.Line(), "756");
        // A card that left but never went back to the pool would make this more than three.
        EXPECT_EQ(s.strip.cellsPool->ActiveObjects().size(), 3u);
        EXPECT_FALSE(s.strip.screener->IsSelfActive());
    }
}

}  // namespace
}  // namespace hearth
