#include <gtest/gtest.h>

#include "BoardShell.h"
#include "board/screen/InfoPanel.h"
#include "engine/base/Text.h"
#include "ui/widgets/CommonButton.h"

namespace hearth {
namespace {

struct InfoGame : BoardShell {
    using BoardShell::BoardShell;

    int Now() const { return static_cast<int>(GameRegister::Get<ServerClock>().Now()); }
    GridItem& Item(int cell) const { return *board.GetItem(cell, true); }
    // All buttons with their words and numbers, from left to right: "Sell 5".
    std::string Offers() const {
        InfoPanel& panel = *window.InfoPanel;
        std::string text = panel.BtnsHeader->IsEnabled() ? panel.BtnsHeader->GetText() + ":" : "";
        const auto add = [&](const Ref<Text>& words) {
            if (words->IsEnabled() && !words->GetText().empty()) text += " " + words->GetText();
        };
        for (const Ref<SceneObject>& container : {panel.SingleBtnContainer, panel.MultiBtnsContainer})
            for (const Ref<CommonButton>& button : container->GetAllBelow<CommonButton>()) {
                if (button == panel.AdsBtn) text += " video";
                add(button->label), add(button->value);
            }
        return std::string(Trim(text));
    }
    std::string OffersFor(int cell) {
        window.SelectSlot(cell);
        return Offers();
    }
};

TEST(InfoPanel, OffersWhatCanBeDone) {
    InfoGame game(
        "FLOWERS_5 #TOOLS_3 CHEST_1 TOOL_BOX_4 CHOICE_BOX_1 TIER_UP_BOOSTER_1 CHEST_1 STOVE_3 TOOL_BOX_1 PLANTER_5 "
        "PLANTER_3 TOOL_BOX_6 TOOL_BOX_4");
    game.Item(3).storedItems = game.Item(12).storedItems = 0;
    game.Item(3).onRechargeTill = game.Now() + 60;
    game.Item(12).onRechargeTill = game.Now() + 15;
    game.Item(6).onRechargeTill = game.Now() + 59;
    const std::pair<int, const char*> cases[] = {
        {0, "Sell 5"},
        {1, "Unlock 5"},
        {2, "Unlock 1 min Sell 4"},
        {3, "Hurry up: 6 video"},
        {12, "Hurry up: 2 video"},  // the end is near
        {4, "What is it?"},
        {5, "What is it?"},
        {6, "Unlock 1 min 3 Sell 4"},
        {7, "Sell 12"},
        {8, ""},
        {9, "Sell 50"},
        {11, "Sell 60"},
    };
    for (const auto& [cell, offers] : cases) EXPECT_EQ(game.OffersFor(cell), offers) << game.At(cell);

    game.player.mergeGrid[10] = nullptr;
    EXPECT_EQ(game.OffersFor(9), "") << "the last planter";
    game.player.inventory[0] = SampleBoard::Make("PLANTER_3");
    EXPECT_EQ(game.OffersFor(9), "Sell 50") << "not the last one after all";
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
    box.onRechargeTill = game.Now();
    game.TapOn("SpeedUp");
    EXPECT_EQ(game.player.Credits(), credits);

    box.storedItems = 0;
    box.onRechargeTill = game.Now() + 32;
    game.Run(2);
    game.TapOn("SpeedUp");
    game.Run(0.6);
    EXPECT_EQ(game.player.Credits(), credits - 3);
    EXPECT_GT(box.storedItems, 0);
}

TEST(InfoPanel, TellsAboutTheItemForAWhile) {
    InfoGame game("TOOL_BOX_3 SPLIT_BOOSTER_1");
    game.TapCell(0);
    game.Run(0.5);
    game.TapOn("Tell");
    game.Run(0.5);
    EXPECT_EQ(game.TextOf("TooltipText"), "Tap it, and something comes out.<br>Two of them make the next one.");
    game.Run(3.2);
    EXPECT_EQ(game.TextOf("TooltipText"), "(not there)");
    game.TapOn("Tell");
    game.Run(0.2);
    game.TapCell(1);
    game.Run(0.1);
    EXPECT_EQ(game.TextOf("TooltipText"), "(not there)") << "another item";
    game.TapOn("BigInfo");
    game.Run(0.2);
    EXPECT_EQ(game.TextOf("TooltipText").substr(0, 12), "Pull it onto");
}

// A bench takes two ingredients, gives one back, works, and is emptied from the panel.
TEST(InfoPanel, LeadsThroughTheWorkOfABench) {
    InfoGame game("STOVE_3 HARVEST_2 HONEY_1");
    game.Drag(1, 0);
    game.Run(0.5);
    EXPECT_EQ(game.TextOf("Words"), "Put in what the recipe asks for.");
    game.TapOn("First");
    game.Run(1);
    EXPECT_EQ(game.At(1), "HARVEST_2") << "taken out again";
    game.Drag(1, 0);
    game.Run(0.5);
    game.Drag(2, 0);
    game.Run(2);
    EXPECT_EQ(game.TextOf("Words"), "It smells good already.");
    EXPECT_EQ(game.Offers(), "Hurry up: 2 video");
    game.Run(21);
    game.TapOn("Take");
    game.Run(1);
    EXPECT_EQ(game.At(1), "BAKERY_1");
}

}  // namespace
}  // namespace hearth
