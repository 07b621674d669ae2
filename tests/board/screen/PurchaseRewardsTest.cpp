/*
 * Checks how bought rewards reach the player: in a window with one cell for a reward, or straight
 * in flight when there is nothing that needs a window. The fixture counts how often the closing
 * callback ran and whether the next queued window got its turn. It also watches the flag that
 * keeps the reward slot of the board from updating until things have landed. Most of the cases are
 * about timing, with a second Show, Hide or tap arriving while the window opens, fades or sends
 * things off.
 */
#include "board/screen/rewards/PurchaseRewardsPopup.h"

#include "board/screen/tasks/TasksPanel.h"
#include "core/LocalizedText.h"
#include "economy/rules/PopupQueue.h"
#include "tests/board/screen/BoardShell.h"
#include "ui/hud/HudVisibility.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/RewardCell.h"

namespace hearth {
namespace {

struct Rewards : BoardShell {
    Rewards() : BoardShell("TOOLS_1") {
        // Waits in the queue from the start, so the tests can see that the rewards let the next
        // window through, and do so once. The callbacks hold a pointer to this fixture, so it must
        // not be copied or moved.
        GameRegister::Get<PopupQueue>().Enqueue([this] { ++windowsAfter; });
    }
    void Show(std::vector<GenericAwardStructure> awards) {
        popup->Show(awards, [this] { ++closings; });
    }
    bool IsRewardSlotHeld() const { return window.TasksPanel->IsRewardSlotStopUpdate; }

    Ref<PurchaseRewardsPopup> popup = Windows::Find<PurchaseRewardsPopup>();
    // Reads the item in cell 0, which the base class has already put there. A board without an
    // item in its first cell would break this.
    const GenericAwardStructure Item{
        .assetKind = AssetKind::ITEM, .count = 1, .itemId = player.mergeGrid[0]->ItemRes->id};
    int closings = 0, windowsAfter = 0;
};

const GenericAwardStructure Crystals{.assetKind = AssetKind::CREDITS, .count = 5};

TEST(PurchaseRewardsTest, CurrenciesAloneFlyWithoutAWindow) {
    Rewards game;
    // The flag is already set when the rewards arrive. Although no window opens here, it has to be
    // cleared once the currencies have landed.
    game.window.TasksPanel->IsRewardSlotStopUpdate = true;  // by the shop
    game.Show({Crystals, {.assetKind = AssetKind::ENERGY, .count = 2}});
    // Checked before any time has passed, so the window does not open even for a moment.
    EXPECT_FALSE(Windows::IsOpen(game.popup));
    game.Run(2);
    EXPECT_EQ(game.closings, 1);
    EXPECT_EQ(game.windowsAfter, 1);
    EXPECT_FALSE(game.IsRewardSlotHeld());
}

// There is no counter that could tell of it.
TEST(PurchaseRewardsTest, AHelpForAWhileIsReadBeforeItFlies) {
    Rewards game;
    const GenericAwardStructure help{.assetKind = AssetKind::ACTIVATE_BUFF, .count = 15, .itemId = 6003};
    game.Show({help});
    game.Run(0.5);
    EXPECT_EQ(game.TextOf("BuffFlying"), "15 " + LocalizedText::Localize("MinutesShort"));
    EXPECT_TRUE(TestShell::Find("BuffFlying")->GetBelow<Image>()->GetSprite());
    game.Run(2);
    EXPECT_FALSE(TestShell::Find("BuffFlying"));

    // Together with an item the buff gets a cell in the window instead of flying at once, hence
    // two cells. It takes off when the window is hidden.
    game.Show({help, game.Item});
    game.Run(3);
    EXPECT_EQ(game.popup->rewardsPool->ActiveObjects().size(), 2u);
    game.popup->Hide();
    game.Run(1);
    EXPECT_TRUE(TestShell::Find("BuffFlying"));
    game.Run(3);
}

TEST(PurchaseRewardsTest, ItemsAreTakenOnceHoweverOftenTheButtonIsPressed) {
    Rewards game;
    // Two items and the crystals get cells, the experience does not, which makes the three cells
    // counted below.
    game.Show({game.Item, Crystals, game.Item, {.assetKind = AssetKind::EXPERIENCE, .count = 1}});
    EXPECT_TRUE(game.IsRewardSlotHeld());
    // Filled while the slot is held: the update must leave the slot empty until the window has
    // been dealt with.
    game.player.inbox = {SampleBoard::Make("TOOLS_1")};
    game.window.UpdateRewardSlot();
    EXPECT_TRUE(game.window.RewardSlot->IsEmpty()) << "it has yet to fly there";
    // A request to hide that comes during the opening is ignored, so the rewards are still there
    // to be read 3 s later.
    game.popup->Hide();  // while it opens
    game.Run(3);
    EXPECT_TRUE(Windows::IsOpen(game.popup));
    EXPECT_EQ(game.popup->rewardsPool->ActiveObjects().size(), 3u);
    // No time passes between the two taps, so the second one meets a window that has just begun to
    // close. The callback must still run once.
    game.TapOn("Rewards/Panel/Take");
    game.TapOn("Rewards/Panel/Take");
    game.Run(3);
    EXPECT_FALSE(Windows::IsOpen(game.popup));
    // Both have to be false: the slot is released, and it shows what lies in the inbox.
    EXPECT_FALSE(game.IsRewardSlotHeld() || game.window.RewardSlot->IsEmpty());
    EXPECT_EQ(game.closings, 1);
    EXPECT_EQ(game.windowsAfter, 1);
}

TEST(PurchaseRewardsTest, TheInboxIsSeenWhenEnergyIsBoughtWhileItemsFly) {
    // The second Show comes once while the window fades and once while the item flies. It brings a
    // currency alone and so opens no window, yet the slot must not stay held by the first one.
    for (const double later : {0.2, 0.8}) {
        SCOPED_TRACE(later);
        Rewards game;
        game.player.inbox = {SampleBoard::Make("TOOLS_1")};
        game.Show({game.Item});
        game.Run(2);
        game.popup->Hide();
        game.Run(later);
        game.Show({{.assetKind = AssetKind::ENERGY, .count = 2}});
        game.Run(3);
        EXPECT_FALSE(Windows::IsOpen(game.popup));
        EXPECT_FALSE(game.IsRewardSlotHeld() || game.window.RewardSlot->IsEmpty());
    }
}

TEST(PurchaseRewardsTest, AThingTellsWhatItIs) {
    Rewards game;
    game.Show({game.Item, Crystals});
    game.Run(3);
    // The cells come in the order of the awards: the item first, then the crystals.
    const auto cells = game.popup->rewardsPool->ActiveObjects();
    EXPECT_TRUE(cells[0]->Find("Info")->IsActive());
    EXPECT_FALSE(cells[1]->Find("Info")->IsActive()) << "a currency";
    game.Tap(cells[0]->Find("Info")->GetTransform().Position().Flat());
    game.Run(1);
    EXPECT_TRUE(Windows::IsOpen<IFamilyInfoBox>());
}

TEST(PurchaseRewardsTest, ManyLieBetweenTheRibbonAndTheButton) {
    Rewards game;
    // Fourteen items and one currency make fifteen cells, enough to need several rows or a smaller
    // size.
    std::vector<GenericAwardStructure> awards(14, game.Item);
    awards.push_back(Crystals);
    game.Show(awards);
    game.Run(8);
    const auto place = [](const SceneObject& object) { return HudVisibility::GetWorldRect(object.Rect()); };
    const Box ribbon = place(*TestShell::Find("Rewards/Header/Ribbon")), button = place(game.popup->takeBtn->Object());
    for (const Ref<SceneObject>& cell : game.popup->rewardsPool->ActiveObjects()) {
        // World coordinates grow upwards: the top of a cell may touch the lower edge of the
        // ribbon, and its bottom may touch the upper edge of the button.
        EXPECT_LE(place(*cell).Max().y, ribbon.min.y);
        EXPECT_GE(place(*cell).min.y, button.Max().y);
    }
}

// Two purchases that were held up arrive together.
TEST(PurchaseRewardsTest, WhatWasNotTakenStaysWhenMoreComes) {
    Rewards game;
    game.Show({game.Item, Crystals});
    game.Run(2);
    // The window is still open, so the new item joins the two cells already there and makes three,
    // without waiting for a frame.
    game.Show({game.Item});
    EXPECT_EQ(game.popup->rewardsPool->ActiveObjects().size(), 3u);
    game.Run(3);
    game.popup->Hide();
    game.Run(3);
    // After a finished closing the count starts afresh: one cell, not four.
    game.Show({game.Item});
    EXPECT_EQ(game.popup->rewardsPool->ActiveObjects().size(), 1u);
}

TEST(PurchaseRewardsTest, WhatComesWhileItClosesIsShownToo) {
    for (const double later : {0.2, 0.8}) {  // while it fades, and while things fly
        SCOPED_TRACE(later);
        Rewards game;
        game.Show({game.Item, game.Item});
        game.Run(2);
        game.popup->Hide();
        game.Run(later);
        game.Show({game.Item, game.Item});
        game.Run(3);
        EXPECT_TRUE(Windows::IsOpen(game.popup));
        // The closing that was under way counts for the first Show. The callback of the second one
        // runs when the new window is hidden, which makes two.
        EXPECT_EQ(game.closings, 1);
        // The first closing has shrunk cells and moved icons away. Cells that are used again must
        // be back at full size with the icon in its middle.
        for (const Ref<SceneObject>& cell : game.popup->rewardsPool->ActiveObjects()) {
            EXPECT_EQ(cell->GetTransform().LocalScale().x, 1);
            EXPECT_EQ(cell->Get<RewardCell>()->Icon().GetTransform().LocalPosition().Flat(), Vector2());
        }
        game.popup->Hide();
        game.Run(3);
        EXPECT_FALSE(Windows::IsOpen(game.popup));
        EXPECT_EQ(game.closings, 2);
    }
}

}  // namespace
}  // namespace hearth
