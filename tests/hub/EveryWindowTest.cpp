/*
 * Runs each entry of EveryWindow through the same trials: closing it in every way and at awkward
 * moments, keeping the shop away, and holding back the back key. ReadyShell prepares a player for
 * whom each window has content, and EveryWindowTest knows how to get rid of whatever is open.
 * After each trial a tap must again reach the settings button on the home screen. A last test
 * compares the list with the windows that exist in the scene, so that a new one can't be
 * forgotten.
 */
#include <gtest/gtest.h>

#include <set>

#include "app/SampleBoard.h"
#include "board/rules/daily/DailyQuestService.h"
#include "economy/rules/OfferService.h"
#include "engine/base/Text.h"
#include "engine/ui/Interface.h"
#include "hub/ShopWindows.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/hub/EveryWindow.h"
#include "tests/server/TestTables.h"
#include "tests/ui/TestShell.h"
#include "ui/hud/ScreenStateQuery.h"

namespace hearth {
namespace {

// For a player who has something to see in every window.
struct ReadyShell : TestShell {
    // The order matters: tables, then the player, then what the player owns. The daily quests
    // begin only after their section is in the catalog.
    ReadyShell() : TestShell({540, 960}) {
        SampleBoard::LoadTables(TestTables());
        SampleBoard::BeginPlayer("");
        player.SetUnlockedQuestsParams({{.id = 1001}});
        GameSettings::IsVisibleMeta = true;
        GameSettings::PiggyBankUnlockLevel = 1;
        // In the year 2033, beyond both days to which openings in the list set the server's clock,
        // so nothing here runs out on the way.
        constexpr int Later = 2'000'000'000;
        player.piggyBank = MakeShared(PiggyBankStructure{.maxBorder = 9, .minBorder = 5});
        player.giftMarathon =
            MakeShared(GiftMarathonStructure{.id = 1, .expiryTime = Later, .visibleSteps = {{.step = 1}, {.step = 2}}});

        const auto today =
            MakeShared(CatalogSectionStructure{.sectionId = CatalogSectionId::DailyQuests, .expiryTime = Later});
        today->products = {MakeShared(ProductStructure{.productType = ProductType::DailyQuest_Main})};
        player.catalogSections = {today};
        GameRegister::Get<DailyQuestService>().Begin();

        const auto offers = MakeShared<CatalogSectionStructure>();
        offers->products = {MakeShared(ProductStructure{.productType = ProductType::Offer, .meta = "{}"})};
        offers->products[0]->purchaseMethodVariants = {
            MakeShared(PurchaseVariantStructure{.purchaseKey = "instant.energy", .expiryTime = Later})};
        GameRegister::Get<OfferService>().UpdateOffers(offers);
    }

    // Bound before the constructor's body, so BeginPlayer has to fill this same profile and not
    // register another one.
    PlayerProfile& player = GameRegister::Get<PlayerProfile>();
};

struct EveryWindowTest : testing::TestWithParam<WindowOpening> {
    ReadyShell shell;
    const WindowOpening& window = GetParam();

    // Close to the edge of the 540 by 960 screen, where no panel is expected.
    void TapBeside() { shell.Tap({270, 955}); }
    void CloseIfOpen() {
        // What may lie on top is asked about first: the shop, then the second question of the
        // offer. Only then comes the window's own button. If that isn't there, nothing happens, so
        // this may be called once too often.
        if (Windows::IsOpen("Bank"))  // it also comes after the videos
            shell.TapOn("Awning/Close");
        else if (Windows::IsOpen("OneTimeOfferPopup") && Messages().IsShown())
            shell.TapOn("Ok");  // it asks once more
        else if (!window.close)
            TapBeside();
        else if (TestShell::Find(window.close) && TestShell::Find(window.close)->IsActive())
            shell.TapOn(window.close);
    }
    // A tap on the button that opens the settings reaches it, and a window opens.
    void ExpectFreeScreen(const std::string& after) {
        ASSERT_TRUE(ScreenStateQuery().IsHomeFree()) << after;
        SceneObject& button = *Scene::Get().Find("Settings");
        const Ref<Graphic> hit = Interface::Get().GraphicAt(button.GetTransform().Position().Flat());
        // The topmost graphic at that place must be the button itself. An invisible cover left
        // behind by a window would be found instead.
        ASSERT_TRUE(hit && &hit->Object() == &button) << after;
        window.open();
        shell.Run(0.5);
        ASSERT_TRUE(!window.close || TestShell::Find(window.close)) << after;
        // Twice, because closing a window can bring up another one, such as the shop or a
        // question.
        for (int i = 0; i < 2; ++i) {
            CloseIfOpen();
            shell.Run(2);
        }
    }
};

TEST_P(EveryWindowTest, NeverLeavesTheScreenBlocked) {
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"back", [&] { shell.Back(); }},
        {"its button", [&] { CloseIfOpen(); }},
        {"a tap beside it", [&] { TapBeside(); }},
        {"opening it again", [&] { window.open(); }},
    };
    for (const auto& [first, doFirst] : deeds) {
        for (const auto& [second, doSecond] : deeds) {
            // 4 first deeds, 4 second ones and 5 moments make 80 rounds for each window. At 0.0
            // the first deed comes before the window has had a single frame.
            for (const double moment : {0.0, 0.1, 0.2, 0.3, 0.5}) {
                window.open();
                shell.Run(moment);
                doFirst();
                // Short, so that the second deed falls into the movement that the first one
                // started.
                shell.Run(0.15);
                doSecond();
                shell.Run(2);
                // What is still open has a way out; several messages may wait in a row.
                for (int i = 0; i < 4 && !ScreenStateQuery().IsHomeFree(); ++i) {
                    CloseIfOpen();
                    shell.Run(2);
                }
                CloseIfOpen();
                shell.Run(2);
                ExpectFreeScreen(Format("{0} after {1} s, then {2}", first, moment, second));
                // A failed ASSERT leaves only ExpectFreeScreen. Without this line the remaining
                // rounds would go on with a blocked screen.
                if (HasFatalFailure()) return;
            }
        }
    }
}

TEST_P(EveryWindowTest, KeepsTheShopFromOpeningByItself) {
    window.open();
    // Asked without running a frame: the window counts from the moment it is opened.
    EXPECT_TRUE(ShopWindows().IsBusy());
}

// The board lies below many of them.
TEST_P(EveryWindowTest, KeepsTheBackKeyFromWhatLiesBelow) {
    int reached = 0;
    GameRegister::Get<BackActionRegistry>().RegisterBehindAll([&] { ++reached; });
    window.open();
    shell.Run(1);
    shell.Back();
    EXPECT_EQ(reached, 0);
}

TEST(EveryWindow, IsInTheList) {
    ReadyShell shell;
    std::set<std::string> listed, missing;
    for (const WindowOpening& window : EveryWindow) {
        // Nothing is closed in between, and the open windows are collected after each step, since
        // a later one may replace an earlier one.
        window.open();
        for (const Ref<PopupWindow>& open : shell.root->GetAllBelow<PopupWindow>())
            listed.insert(open->Object().Name());
    }
    for (const Ref<PopupWindow>& any : shell.root->GetAllBelow<PopupWindow>(true))
        if (!listed.contains(any->Object().Name())) missing.insert(any->Object().Name());
    EXPECT_EQ(missing, std::set<std::string>()) << "EveryWindow.h says how each is opened";
}

INSTANTIATE_TEST_SUITE_P(All, EveryWindowTest, testing::ValuesIn(EveryWindow), [](const auto& info) {
    std::string name = info.param.name;
    // Google Test allows only letters, digits and underscores here: "locked, and the next level is
    // ready" becomes "lockedandthenextlevelisready".
    std::erase_if(name, [](char letter) { return letter == ' ' || letter == ','; });
    return name;
});

}  // namespace
}  // namespace hearth
