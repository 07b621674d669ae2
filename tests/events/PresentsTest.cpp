/*
 * Checks how presents reach the player: in a letter, out of a chest, as single cells that explain
 * themselves, and in the place where they wait for the right board. PresentsShell gives most tests
 * a menu and a few items without a whole game, and its Shown turns the cells of a window into one
 * line of text to compare. The last test needs two boards and so starts an EventGame. Windows are
 * opened by direct calls, then tapped and given time to move before they are read.
 */
#include "board/screen/rewards/FlyRewards.h"
#include "core/LocalizedText.h"
#include "events/screen/ToggleBoardCell.h"
#include "events/screen/pass/BattlePassReward.h"
#include "events/screen/presents/CompensationPopup.h"
#include "events/screen/presents/RewardingPopupValentine.h"
#include "tests/data/SmallGame.h"
#include "tests/events/EventGame.h"
#include "tests/ui/TestShell.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/CommonRewardCell.h"
#include "ui/widgets/RewardCell.h"

namespace hearth {
namespace {

using Awards = std::vector<GenericAwardStructure>;

// The items are registered before the menu is set up, so that awards that name an item, such as
// 10001, can be shown.
struct PresentsShell : TestShell {
    PresentsShell() {
        GameRegister::Get<ResourceManager>().RegisterItems(SmallGame::Items());
        menu->Init();
    }
    // What the cells below this object show, "ITEM 1, CREDITS 12".
    template <class Cell, class Read>
    static std::string Shown(const Component& window, Read read) {
        // Cells are read in the order in which they are found, so comparing this text checks their
        // order too. A window without cells gives an empty text.
        std::string all;
        for (const Ref<Cell>& cell : window.Object().GetAllBelow<Cell>())
            all += (all.empty() ? "" : ", ") + read(*cell);
        return all;
    }
};

TEST(Letter, IsReadInTheLanguageOfThePlayer) {
    PresentsShell shell;
    CompensationPopup& letter = *Windows::Find<CompensationPopup>();
    LoginRewardStructure record{.messageRu = "Привет", .messageEn = "Hello {0} <b>you</b>"};
    record.reward = {{.assetKind = AssetKind::CREDITS, .count = 5},
                     {.assetKind = AssetKind::ITEM, .count = 1, .itemId = 10001},
                     {.assetKind = AssetKind::ENERGY, .count = 20}};
    // The words are read while the letter is open. The second tap comes right behind the first,
    // and the letter must still close as usual.
    const auto read = [&](const LoginRewardStructure& what) {
        letter.Show(what);
        shell.Run(2);
        const std::string words = letter.title->GetText() + ": " + letter.message->GetText();
        shell.TapOn("Letter/Panel/Thanks");
        shell.TapOn("Letter/Panel/Thanks");
        shell.Run(3);
        EXPECT_FALSE(letter.IsActiveAndEnabled());
        return words;
    };
    // The record lists credits, item and energy, but the letter shows item, energy and credits: it
    // has an order of its own.
    letter.Show(record);
    shell.Run(1);
    const auto kindOf = [](const RewardCell& cell) { return std::string(EnumName(cell.Award().assetKind)); };
    EXPECT_EQ(shell.Shown<RewardCell>(letter, kindOf), "ITEM, ENERGY, CREDITS");
    shell.Back();
    shell.Run(3);

    // The {0} and the tags come through as they are, since the words of a letter aren't filled in
    // like a template.
    EXPECT_EQ(read(record), LocalizedText::Localize("GiftPopupTitle") + ": Hello {0} <b>you</b>");
    Localization::Get().SetCurrent("Russian");
    EXPECT_EQ(read(record), LocalizedText::Localize("GiftPopupTitle") + ": Привет");
    // The key wins over the words in the record, which are still set in both languages. The type
    // changes the title.
    record.messageLocKey = "LetterThanks";
    record.type = LoginRewardType::Compensation;
    EXPECT_EQ(read(record),
              LocalizedText::Localize("CompensationPopupTitle") + ": " + LocalizedText::Localize("LetterThanks"));
}

TEST(Letter, ClosesThoughItsPresentsCantBeShown) {
    PresentsShell shell;
    CompensationPopup& letter = *Windows::Find<CompensationPopup>();
    letter.Show({.messageEn = "Hello", .reward = {{.assetKind = AssetKind::CREDITS, .count = 5}}});
    shell.Run(2);
    // Taken away after the letter was shown, so it is the closing that must manage without it.
    letter.rewardsPanel = nullptr;
    shell.TapOn("Letter/Panel/Thanks");
    shell.Run(2);
    EXPECT_FALSE(letter.IsActiveAndEnabled());
}

// Not only the small button on it.
TEST(Presents, TellWhatTheyAreWhenTheirPictureIsTapped) {
    PresentsShell shell;
    const GenericAwardStructure mug{.assetKind = AssetKind::ITEM, .count = 1, .itemId = 10001};
    for (const char* piece : {"letter_cell", "reward_cell", "common_reward_cell", "pass_reward"}) {
        SceneObject& cell = Instantiate(*Templates::Get().Find(piece), &shell.menu->Object());
        // A lookup finds nothing if the piece has no cell of that type, so one loop serves all
        // four pieces.
        if (const auto award = cell.Get<RewardCell>()) award->Init(mug);
        if (const auto award = cell.Get<CommonRewardCell>()) award->Init(mug);
        if (const auto award = cell.Get<BattlePassReward>()) award->Init(mug);
        shell.Tap(cell.GetTransform().Position().Flat());
        shell.Run(1);
        EXPECT_TRUE(Windows::IsOpen("FamilyBox")) << piece;
        // Removed in each round, since the next piece is put into the same parent and must get its
        // own tap.
        cell.Destroy();
        shell.Back();
        shell.Run(1);
    }
}

TEST(Presents, ComeOutOfAChestAndAreTakenOnce) {
    PresentsShell shell;
    RewardingPopupValentine& popup = *Windows::Find<RewardingPopupValentine>();
    const Awards awards{{.assetKind = AssetKind::CREDITS, .count = 5},
                        {.assetKind = AssetKind::ITEM, .count = 1, .itemId = 10001},
                        {.assetKind = AssetKind::CREDITS, .count = 7}};
    int taken = 0;
    // The outer callback fills the same popup with the awards once the chest is open, and the
    // inner one counts the closing. Both capture by reference, so the awards and the counter must
    // outlive the popup's use of them.
    popup.ShowChest({&popup, [&] {
                         popup.ShowAfterChestOpen(
                             awards, {.closeCallBack = [&] { ++taken; }, .showTweenBeforeClosePopup = true});
                     }});
    shell.Run(2);
    EXPECT_EQ(shell.TextOf("PresentsInChest/Panel/Words"), LocalizedText::Localize("TapToOpen"));
    shell.Tap({540, 400});
    shell.Run(1);
    shell.Tap({540, 400});
    EXPECT_EQ(popup.Object().GetAllBelow<CommonRewardCell>().size(), 0u) << "it is still opening";
    shell.Run(3);
    const auto count = [](const CommonRewardCell& cell) { return cell.Label->GetText(); };
    // The awards of 5 and 7 credits are joined into one cell of 12, which comes before the item.
    EXPECT_EQ(shell.Shown<CommonRewardCell>(popup, count), "x12, x1");
    EXPECT_EQ(shell.TextOf("PresentsInChest/Panel/Words"), LocalizedText::Localize("TapToCollectReward"));
    // Two taps in a row must run the closing callback once.
    shell.Tap({540, 400});
    shell.Tap({540, 400});
    shell.Run(3);
    EXPECT_FALSE(popup.IsActiveAndEnabled());
    EXPECT_EQ(taken, 1);
    // Once the popup is gone, the top menu must be back in its own container.
    EXPECT_EQ(shell.menu->topMenu->Object().Parent(), &*shell.menu->topMenuContainer);
}

// Whoever buys something at an event finds it on the main board.
TEST(Presents, WaitOnTheirBoardOrBehindTheCardThatLeadsThere) {
    // The game starts on the main board, and PlaceOfInbox without an argument asks for that one.
    // Presents for the board in view wait in its slot, those for the other behind the card, so a
    // change of boards swaps the two places.
    EventGame game(Fair);
    const SceneObject* const here = &game.window.RewardSlot->Object();
    const SceneObject* const there = &game.window.TasksPanel->toggleBoardCell->Object();
    EXPECT_EQ(&PlaceOfInbox(), here);
    EXPECT_EQ(&PlaceOfInbox(Fair), there);
    game.TapOn("ToggleBoard");
    game.Run(2);
    EXPECT_EQ(&PlaceOfInbox(), there);
    EXPECT_EQ(&PlaceOfInbox(Fair), here);
}

}  // namespace
}  // namespace hearth
