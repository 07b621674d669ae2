/*
 * Plays single boards and reads the panel that explains the selected item: which buttons it
 * offers, what a tap on them costs, and what its tooltip and bench view say. The tests change an
 * item's stock and the end of its wait directly, select or tap its cell, let time run and then
 * read the texts from the scene. Where prices matter, made-up kinds are registered before the
 * board is filled with their keys. Expected words go through the same localization as the shown
 * ones, so they depend on no language.
 */
#include <gtest/gtest.h>

#include "BoardShell.h"
#include "board/screen/infopanel/InfoPanel.h"
#include "core/LocalizedText.h"
#include "engine/base/Text.h"
#include "ui/widgets/CommonButton.h"

namespace hearth {
namespace {

std::string Say(const char* term) {
    return LocalizedText::Localize(term);
}

struct InfoGame : BoardShell {
    using BoardShell::BoardShell;

    int Now() const { return static_cast<int>(GameRegister::Get<ServerClock>().Now()); }
    // The item is dereferenced at once, so the cell must hold one. The reference lets a test
    // change the item in place.
    GridItem& Item(int cell) const { return *board.GetItem(cell, true); }
    // All buttons with their words and numbers, from left to right: "Sell 5".
    std::string Offers() const {
        // The header, if it is shown, comes first with a colon, so that "SpeedUp: 6 video" stands
        // for a header, a price and the video button.
        InfoPanel& panel = *window.InfoPanel;
        std::string text = panel.BtnsHeader->IsEnabled() ? panel.BtnsHeader->GetText() + ":" : "";
        // Disabled and empty texts leave no trace, otherwise old words on an unused button would
        // count as an offer.
        const auto add = [&](const Ref<Text>& words) {
            if (words->IsEnabled() && !words->GetText().empty()) text += " " + words->GetText();
        };
        for (const Ref<SceneObject>& container : {panel.SingleBtnContainer, panel.MultiBtnsContainer})
            for (const Ref<CommonButton>& button : container->GetAllBelow<CommonButton>()) {
                if (button == panel.AdsBtn) text += " video";
                add(button->label), add(button->value);
            }
        // Each piece brings a space in front, which is too much where no header precedes it.
        return std::string(Trim(text));
    }
    std::string OffersFor(int cell) {
        window.SelectSlot(cell);
        return Offers();
    }
};

// Kinds with prices of their own: those of the game may change.
std::vector<ItemConfigRecord> Kinds() {
    // Has neither id nor level, as two rows are made from it; they get theirs further down.
    const ItemConfigRecord oven{.family = "OVEN",
                                .generatedItemsStr = "VASE_1",
                                .dropsPerRecharge = 4,
                                .rechargeTimeArray = {60},
                                .itemsByAdsCount = 4,
                                .speedUpPrice = 6,
                                .safeSell = true};
    std::vector<ItemConfigRecord> rows{{.id = 10001, .level = 1, .family = "VASE", .unlockPrice = 7, .sellPrice = 5},
                                       {.id = 10002, .level = 2, .family = "VASE"},
                                       {.id = 10101,
                                        .level = 1,
                                        .family = "CHEST",
                                        .guaranteedItemsStr = "VASE_1",
                                        .dropsPerRecharge = 1,
                                        .rechargeTimeMin = 2,
                                        .needUnlock = true,
                                        .speedUpPrice = 3},
                                       oven,
                                       oven,
                                       {.id = 4001, .level = 1, .family = "CHOICE"},
                                       {.id = 7001, .level = 1, .family = "TIER_UP_BOOSTER"}};
    // The indices count on the order above: 3 and 4 are the ovens, and other tests reach the chest
    // as 2. A row put in before them shifts them all. Of the ovens only the second gets a price
    // for selling.
    rows[3].id = 10201, rows[3].level = 1;
    rows[4].id = 10202, rows[4].level = 2, rows[4].sellPrice = 50;
    for (ItemConfigRecord& row : rows) row.iconKey = "tools_1";
    return rows;
}

TEST(InfoPanel, OffersWhatCanBeDone) {
    InfoGame game("TOOLS_1");
    GameRegister::Get<ResourceManager>().RegisterItems(Kinds());
    SampleBoard::Fill(game.player.mergeGrid,
                      "VASE_1 #VASE_1 VASE_2 CHEST_1 CHEST_1 OVEN_1 OVEN_1 OVEN_2 CHOICE_1 TIER_UP_BOOSTER_1");
    // This chest is already being unlocked. Its 61 seconds are shown as 2 minutes, and of the
    // price of 3 for 120 seconds 3 * 61 / 120 = 1.525 is left, which fits the 2 at the end.
    game.Item(4).onRechargeTill = game.Now() + 61;
    // Both ovens are empty and wait. The whole 60 seconds cost the full 6; with 15 seconds left, 6
    // * 15 / 60 = 1.5 is shown as 2.
    for (const int cell : {5, 6}) game.Item(cell).storedItems = 0;
    game.Item(5).onRechargeTill = game.Now() + 60;
    game.Item(6).onRechargeTill = game.Now() + 15;
    const std::string sell = Say("Sell"), unlock = Say("Unlock"), minutes = Say("MinutesShort");
    const std::pair<int, std::string> cases[] = {
        {0, sell + " 5"},
        {1, unlock + " 7"},
        {2, ""},
        {3, unlock + " 2 " + minutes},
        {4, unlock + " 2 " + minutes + " 2"},
        {5, Say("SpeedUp") + ": 6 video"},
        {6, Say("SpeedUp") + ": 2 video"},  // the end is near
        {7, sell + " 50"},
        {8, Say("WhatIsIt")},
        {9, Say("WhatIsIt")},
    };
    for (const auto& [cell, offers] : cases) EXPECT_EQ(game.OffersFor(cell), offers) << game.At(cell);

    // With these two gone, OVEN_2 is the only oven left, and its kind is marked safeSell, so the
    // offer of 50 disappears.
    game.player.mergeGrid[5] = game.player.mergeGrid[6] = nullptr;
    EXPECT_EQ(game.OffersFor(7), "") << "the last oven";
    // An oven in the inventory counts as well, even one of a lower level.
    game.player.inventory[0] = SampleBoard::Make("OVEN_1");
    EXPECT_EQ(game.OffersFor(7), sell + " 50") << "not the last one after all";
    // The same vase was offered for 5 above; only the player's level has changed, and the board
    // still has empty cells.
    game.player.SetLevel(1);
    EXPECT_EQ(game.OffersFor(0), "") << "beginners sell only when there is no room";
}

// What the button says is for the moment in which it was drawn.
TEST(InfoPanel, NobodyPaysForWhatIsOverAlready) {
    InfoGame game("TOOL_BOX_4");
    GridItem& box = game.Item(0);
    box.storedItems = 0;
    box.onRechargeTill = game.Now() + 60;
    game.TapCell(0);
    game.Run(0.5);
    const int credits = game.player.Credits();
    // The wait ends without a frame in between, so the panel still shows the button for hurrying
    // it up.
    box.onRechargeTill = game.Now();
    game.TapOn("SpeedUp");
    EXPECT_EQ(game.player.Credits(), credits);

    // The counterpart: with about 30 seconds left the same button does take credits and fills the
    // box. Without this the first half would also pass if the tap hit nothing.
    box.storedItems = 0;
    box.onRechargeTill = game.Now() + 32;
    game.Run(2);
    game.TapOn("SpeedUp");
    game.Run(0.6);
    EXPECT_LT(game.player.Credits(), credits);
    EXPECT_GT(box.storedItems, 0);
}

// The wait ends as the finger comes down to hurry it up, and where the price stood the thing can be sold.
TEST(InfoPanel, NobodySellsWhatTheyWantedToHurryUp) {
    // Seconds between the end of the wait and the tap, from the very frame of the change to well
    // after it.
    for (const double after : {0.0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6}) {
        InfoGame game("TOOLS_1");
        std::vector<ItemConfigRecord> kinds = Kinds();
        // With a price the chest can be sold once it is open; without one there would be no sale
        // to hit by mistake.
        kinds[2].sellPrice = 9;  // the chest
        GameRegister::Get<ResourceManager>().RegisterItems(kinds);
        SampleBoard::Fill(game.player.mergeGrid, "CHEST_1");
        game.recharge.StartUnlock(game.Item(0).uid);
        game.TapCell(0);
        game.Run(1);
        const RectTransform& button = game.Find("SpeedUp")->Rect();
        // Taken in world coordinates while the button is still there, 5 units inside its right
        // edge, because the tap has to hit this spot after the buttons have changed.
        const Vector2 rightEnd = button.ToWorld({button.LocalBox().Max().x - 5, 0});
        // Small frames follow until the chest has its stock, so that the delay is counted from the
        // change itself and is off by a frame at most.
        game.Item(0).onRechargeTill = game.Now();
        while (game.Item(0).storedItems == 0) game.engine.RunFrame(0.02);
        game.engine.RunFor(after, 0.02);
        game.Tap(rightEnd);
        // -1 means that no sale is waiting to be confirmed.
        EXPECT_EQ(game.window.PendingSellIx(), -1) << after;
    }
}

// "Unlock" gives way to a price, and that, once it is paid, to a sale.
TEST(InfoPanel, WhoeverGoesOnTappingNeitherPaysNorSells) {
    // Once for each of the two changes: from "Unlock" to the price, and from the price to the
    // sale.
    for (const bool isBeingUnlocked : {false, true}) {
        InfoGame game("TOOLS_1");
        std::vector<ItemConfigRecord> kinds = Kinds();
        kinds[2].sellPrice = isBeingUnlocked ? 9 : 0;
        GameRegister::Get<ResourceManager>().RegisterItems(kinds);
        SampleBoard::Fill(game.player.mergeGrid, "CHEST_1");
        if (isBeingUnlocked) game.recharge.StartUnlock(game.Item(0).uid);
        game.TapCell(0);
        game.Run(1);
        const RectTransform& button = game.Find(isBeingUnlocked ? "SpeedUp" : "Unlock")->Rect();
        const Vector2 place = button.ToWorld({button.LocalBox().Max().x - 5, 0});
        const int credits = game.player.Credits();
        // Three taps on one spot, about a quarter of a second apart. The first does what the
        // button says, and the others meet whatever has taken its place.
        for (int taps = 0; taps < 3; ++taps) {
            game.Tap(place);
            game.engine.RunFor(0.26, 0.02);
        }
        // Unlocking costs nothing here, and hurrying up is paid once. A second after the start 3 *
        // 119 / 120 = 2.975 is left of the price, which still comes to the full 3.
        EXPECT_EQ(credits - game.player.Credits(), isBeingUnlocked ? kinds[2].speedUpPrice : 0);
        EXPECT_EQ(game.window.PendingSellIx(), -1);
    }
}

// Whoever has just taken the last thing out knows what comes now.
TEST(InfoPanel, AnEmptyGeneratorCanBeHurriedUpAtOnce) {
    InfoGame game("TOOL_BOX_4");
    game.TapCell(0);
    game.Run(1);
    // The first tap has only selected the box, so the next one takes out this last item.
    game.Item(0).storedItems = 1;
    game.TapCell(0);
    ASSERT_EQ(game.Item(0).storedItems, 0);
    // Shorter than the pauses after which a repeated tap must do nothing in the test above: here
    // the new button has to answer at once.
    game.Run(0.1);
    const int credits = game.player.Credits();
    game.TapOn("SpeedUp");
    EXPECT_LT(game.player.Credits(), credits);
}

TEST(InfoPanel, SaysWhatASecondTapTakes) {
    InfoGame game("COINS_2 #COINS_2 TOOLS_1");
    std::string said;
    // One tap on each. Only the free coins promise something for a second tap; coins in a web and
    // ordinary tools show no hint.
    for (const int cell : {0, 1, 2}) {
        game.TapCell(cell);
        game.Run(0.5);
        said += game.TextOf("TapHint") + "; ";
    }
    EXPECT_EQ(said, Say("TapAgain") + "; (not there); (not there); ");
}

TEST(InfoPanel, TellsAboutTheItemForAWhile) {
    InfoGame game("TOOL_BOX_3 SPLIT_BOOSTER_1");
    game.TapCell(0);
    game.Run(0.5);
    game.TapOn("Tell");
    game.Run(0.5);
    EXPECT_EQ(game.TextOf("TooltipText"), Say("TooltipInfoGenerator") + "<br>" + Say("TooltipInfoNextLevel"));
    // The tooltip has been up for half a second, so it closes by itself within 3.7 seconds.
    game.Run(3.2);
    EXPECT_EQ(game.TextOf("TooltipText"), "(not there)");
    game.TapOn("Tell");
    game.Run(0.2);
    // Far too early for it to close by itself, so it must be the other selection that takes it
    // away.
    game.TapCell(1);
    game.Run(0.1);
    EXPECT_EQ(game.TextOf("TooltipText"), "(not there)") << "another item";
    game.TapOn("BigInfo");
    game.Run(0.2);
    EXPECT_TRUE(game.TextOf("TooltipText").starts_with(Say("TooltipSplitBoosterInfo")));
}

// The buttons for it are small.
TEST(InfoPanel, ThePictureAndTheNameAnswerToo) {
    InfoGame game("TOOL_BOX_3");
    game.TapCell(0);
    game.Run(0.5);
    game.TapOn("InfoPanel/Text/Title");
    game.Run(0.5);
    EXPECT_EQ(game.TextOf("TooltipText"), Say("TooltipInfoGenerator") + "<br>" + Say("TooltipInfoNextLevel"));
    // The name opens the tooltip, but the picture opens the window of the whole family.
    game.TapOn("InfoPanel/ItemPlace");
    game.Run(1);
    EXPECT_EQ(game.TextOf("FamilyBox/Panel/Header/Title"), Say("itemfamily.TOOL_BOX.name"));
}

// A bench takes two ingredients, gives one back, works, and is emptied from the panel.
TEST(InfoPanel, LeadsThroughTheWorkOfABench) {
    InfoGame game("STOVE_3 HARVEST_2 HONEY_1");
    game.Drag(1, 0);
    game.Run(0.5);
    EXPECT_EQ(game.TextOf("Words"), Say("BenchIdleDescription"));
    EXPECT_EQ(game.Find("Second/Family")->Get<Image>()->GetSprite()->Name(), "honey_1") << "nothing else fits now";
    game.TapOn("First/Info");
    game.Run(1);
    EXPECT_EQ(game.TextOf("FamilyBox/Panel/Header/Title"), Say("itemfamily.HARVEST.name"));
    game.Back();
    game.Run(1);
    // The first ingredient has left its cell and lies in the bench, from where a tap on its place
    // brings it back.
    EXPECT_EQ(game.At(1), "-");
    game.TapOn("First");
    game.Run(1);
    EXPECT_EQ(game.At(1), "HARVEST_2") << "taken out again";
    game.Drag(1, 0);
    game.Run(0.5);
    game.Drag(2, 0);
    game.Run(2);
    EXPECT_EQ(game.TextOf("Words"), Say("BenchCraftingDescription"));
    // Two seconds have passed since the second ingredient went in; the tolerance of 1 covers where
    // the seconds are cut.
    EXPECT_NEAR(std::stoi(game.TextOf("TimeLeft")), 19, 1);
    // Shortens the work to one second instead of waiting for the rest.
    game.Item(0).onRechargeTill = game.Now() + 1;
    game.Run(3);
    game.TapOn("Take");
    game.Run(1);
    // Both ingredients are used up, so cell 1 is the first free one and takes the product.
    EXPECT_EQ(game.At(1), "BAKERY_1");
}

}  // namespace
}  // namespace hearth
