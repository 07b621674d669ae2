#include <gtest/gtest.h>

#include <set>

#include "board/rules/daily/DailyQuestService.h"
#include "board/screen/choicebox/ChoiceBoxPopup.h"
#include "board/screen/daily/DailyQuestPopup.h"
#include "board/screen/info/RecipeInfoBox.h"
#include "board/screen/inventory/InventoryMenu.h"
#include "board/screen/level/LevelUpBox.h"
#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/EventBoardsConfig.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/screen/energy/EnergyPurchaseMenu.h"
#include "economy/screen/offers/InstantOfferPopup.h"
#include "economy/screen/piggybank/PiggyBankPopup.h"
#include "economy/screen/promotions/DiscountOfferPopup.h"
#include "economy/screen/promotions/HalloweenPopup.h"
#include "economy/screen/promotions/OneTimeOfferPopup.h"
#include "economy/screen/promotions/PersonalOfferPopup.h"
#include "economy/screen/promotions/PromotionPopup.h"
#include "engine/base/Text.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Interface.h"
#include "events/rules/GameEventService.h"
#include "events/screen/collections/FamilyCollectionPopup.h"
#include "events/screen/marathon/GiftMarathonPopup.h"
#include "events/screen/pass/BattlePassDialogs.h"
#include "events/screen/pass/BattlePassPopup.h"
#include "events/screen/presents/CompensationPopup.h"
#include "events/screen/presents/RewardingPopupValentine.h"
#include "events/screen/race/BoardLessEventPopup.h"
#include "events/screen/wheel/FortuneWheelPopup.h"
#include "hub/InformationPopup.h"
#include "hub/ShopWindows.h"
#include "protocol/record/ProfileRecords.h"
#include "quests/screen/list/QuestsBox.h"
#include "services/screen/TestSignInBox.h"
#include "story/dialog/screen/DialogBox.h"
#include "story/diary/screen/TasksBox.h"
#include "tests/ui/TestShell.h"
#include "ui/hud/Hud.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/hud/IQuestBox.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/AdvertisingRewardsPopup.h"
#include "ui/popups/CaptchaPopup.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/GdprPopup.h"
#include "ui/settings/SettingsMenu.h"

namespace hearth {
namespace {

struct Window {
    const char* name;
    void (*open)();
    const char* close;  // the button that always closes it; none: a tap beside it
};

MessageBoxService& Messages() {
    return GameRegister::Get<MessageBoxService>();
}

void Choose() {
    const auto kind = MakeShared<ItemResource>(ItemConfigRecord{.id = 4001, .dropsPerRecharge = 1});
    const auto box = MakeShared<GridItem>(kind, GridItemOptions());
    box->guaranteedItems = {{.assetKind = AssetKind::ITEM, .count = 1, .itemId = 1}};
    Windows::Find<ChoiceBoxPopup>()->Show(box);
}

Shared<QuestResource> SomeQuest() {
    return MakeShared<QuestResource>(QuestConfigRecord{{.id = 1001, .requiredStars = 5}});
}

void OpenToday() {
    const auto section = MakeShared(CatalogSectionStructure{.sectionId = CatalogSectionId::DailyQuests});
    section->expiryTime = static_cast<int>(GameRegister::Get<ServerClock>().Now()) + 9999;
    section->products = {MakeShared(ProductStructure{.productType = ProductType::DailyQuest_Main})};
    GameRegister::Get<PlayerProfile>().catalogSections = {section};
    GameRegister::Get<DailyQuestService>().Begin();
    Windows::Find<DailyQuestPopup>()->Show();
}

// For which nothing was done yet.
Shared<GameBoardParams> BeginEvent(GameBoardType type) {
    const int now = static_cast<int>(GameRegister::Get<ServerClock>().Now());
    const auto board = MakeShared<GameBoardParams>();
    board->boardId = static_cast<int>(type);
    board->type = type;
    board->finish = now + 999;
    GameRegister::Get<EventBoardsConfig>().Register(
        {{.boardId = board->boardId, .levels = {{1, 10, "CREDITS:5", "CREDITS:5"}, {-1, 10, "CREDITS:5"}}}});
    GameRegister::Get<PlayerProfile>().gameBoards = {board};
    GameRegister::Get<GameEventService>().RefreshEvents();
    return board;
}

const std::vector<GenericAwardStructure> Something{{.assetKind = AssetKind::ITEM, .count = 1, .itemId = 1}};

void OfferEnergy() {
    const auto section = MakeShared<CatalogSectionStructure>();
    section->products = {MakeShared(ProductStructure{.productType = ProductType::Offer, .meta = "{}"})};
    section->products[0]->purchaseMethodVariants = {
        MakeShared(PurchaseVariantStructure{.purchaseKey = "instant.energy", .expiryTime = 2'000'000'000})};
    GameRegister::Get<OfferService>().UpdateOffers(section);
    Windows::Find<InstantOfferPopup>()->Show();
}

// Whoever builds a window adds it here.
const Window AllWindows[] = {
    {"settings", [] { Windows::Find<SettingsMenu>()->Show(); }, "SettingsMenu/Panel/Close"},
    {"stars", [] { Windows::Find<InformationPopup>("StarInfo")->Show(); }, "StarInfo/Panel/Close"},
    {"a locked quest", [] { Hud::Get().ShowLevelNeeded(7); }, "LockQuest/Panel/Close"},
    {"a locked quest when the next level is ready",
     [] {
         TopMenu::Get().CanLevelUp = true;
         Hud::Get().ShowLevelNeeded(7);
     },
     "LockQuestLevel/Panel/Close"},
    {"confirmation", [] { Windows::Find<ConfirmationPopup>()->Show("", "", "", nullptr); }, "Accept"},
    {"captcha", [] { Windows::Find<CaptchaPopup>()->Show("", nullptr); }, "Cancel"},
    {"a test account", [] { Windows::Find<TestSignInBox>()->Show([](const std::string&) {}); }, "Cancel"},
    {"videos", [] { Windows::Find<AdvertisingRewardsPopup>()->Show({.productType = BankProductType::COINS_ADS}); },
     "Collect"},
    {"the level", [] { Windows::Find<LevelUpBox>()->Show(); }, "LevelUpBox/Panel/Close"},
    {"repairs", [] { Windows::Find<QuestsBox>()->Show(); }, "QuestsBox/Panel/Close"},
    {"today", OpenToday, "DailyQuestPopup/Panel/Close"},
    {"the diary", [] { Windows::Find<TasksBox>()->Show(); }, "TasksBox/Panel/Close"},
    {"a quest", [] { Windows::Find<IQuestBox>()->Show(SomeQuest(), true, nullptr, false); }, nullptr},
    {"a choice", Choose, "ChoiceBox/Panel/Close"},
    {"the album", [] { Windows::Find<FamilyCollectionPopup>()->Show(); }, "FamilyCollectionPopup/Panel/Close"},
    {"the bag", [] { Windows::Find<InventoryMenu>()->Show(); }, "InventoryMenu/Panel/Close"},
    {"a family",
     [] { Windows::Find<IFamilyInfoBox>()->Show(MakeShared<ItemResource>(ItemConfigRecord{.id = 10001, .level = 1})); },
     "FamilyBox/Panel/Close"},
    {"recipes", [] { Windows::Find<RecipeInfoBox>()->Show("", {}); }, "RecipeInfoBox/Panel/Close"},
    {"what was got", [] { Windows::Find<PurchaseRewardsPopup>()->Show(Something); }, "Rewards/Panel/Take"},
    {"an event without a board",
     [] {
         BeginEvent(GameBoardType::BoardLess);
         Windows::Find<BoardLessEventPopup>()->Show();
     },
     "Race/Panel/Close"},
    {"a gift marathon",
     [] {
         GameRegister::Get<PlayerProfile>().giftMarathon = MakeShared(
             GiftMarathonStructure{.id = 1, .expiryTime = 2'000'000'000, .visibleSteps = {{.step = 1}, {.step = 2}}});
         Windows::Find<GiftMarathonPopup>()->Show();
     },
     "MarathonPopup/Panel/Steps/Porch/Close"},
    {"the fortune wheel",
     [] {
         ResourceManager& resources = GameRegister::Get<ResourceManager>();
         resources.RegisterWheelSectors({{.sector = 1, .reward = "STARS:5"}});
         resources.RegisterPayments({{.paymentTypeKey = "FORTUNE_WHEEL", .isActive = true}});
         Windows::Find<FortuneWheelPopup>()->Show();
     },
     "WheelPopup/Panel/Close"},
    {"the piggy bank",
     [] {
         GameSettings::PiggyBankUnlockLevel = 1;
         GameRegister::Get<PlayerProfile>().piggyBank = MakeShared(PiggyBankStructure{.maxBorder = 9, .minBorder = 5});
         Windows::Find<PiggyBankPopup>()->Show();
     },
     "PiggyBankPopup/Panel/Close"},
    {"a rating", [] { Windows::Find<PromotionPopup>("RateApplicationPopup")->Show(); },
     "RateApplicationPopup/Panel/Close"},
    {"a small rating", [] { Windows::Find<PromotionPopup>("RateAppMiniPopup")->Show(); },
     "RateAppMiniPopup/Panel/Close"},
    {"another game", [] { Windows::Find<PromotionPopup>("CrossPromoPopup")->Show(); }, "CrossPromoPopup/Panel/Close"},
    {"a season",
     [] {
         GameRegister::Get<ServerClock>().SetServerTime(1'600'000'000);
         GameSettings::IsHalloweenPopupEnabled = true;
         Windows::Find<HalloweenPopup>()->Show();
     },
     "HalloweenPopup/Panel/Close"},
    {"a discount",
     [] {
         GameRegister::Get<ResourceManager>().RegisterPayments({{.namePayment = "x", .codePayment = "1"}});
         GameRegister::Get<DiscountOfferService>().SetDiscountOffer({"x.1", 2'000'000'000});
         Windows::Find<DiscountOfferPopup>()->Show();
     },
     "DiscountOfferPopup/Panel/Close"},
    {"the offer of the week",
     [] {
         Preferences::Get().Delete("ShowCoinsOfferTime");
         GameRegister::Get<ResourceManager>().RegisterPayments(
             {{.namePayment = "hearthfold.one.time.offer.coins", .codePayment = "1"}});
         Windows::Find<OneTimeOfferPopup>()->ShowCoinsOffer();
     },
     "OneTimeOfferPopup/Panel/Close"},
    {"a personal offer",
     [] {
         GameRegister::Get<ResourceManager>().RegisterPayments(
             {{.namePayment = "hearthfold.one.time.offer.coins", .codePayment = "1"}});
         Windows::Find<PersonalOfferPopup>()->ShowCoinsOffer(true);
     },
     "PersonalOfferPopup/Panel/Close"},
    {"an offer of energy", OfferEnergy, "InstantOfferPopup/Panel/Close"},
    {"a letter", [] { Windows::Find<CompensationPopup>()->Show({.reward = Something}); }, "Letter/Panel/Thanks"},
    {"presents", [] { Windows::Find<RewardingPopup>("Presents")->Show(Something, {}); }, nullptr},
    {"presents in a chest",
     [] {
         const auto chest = Windows::Find<RewardingPopupValentine>();
         chest->ShowChest([chest] { chest->ShowAfterChestOpen(Something, {}); });
     },
     nullptr},
    {"the pass of an event",
     [] {
         GameRegister::Get<CurrentBoardContext>().BoardId = BeginEvent(GameBoardType::Generic)->boardId;
         Windows::Find<BattlePassPopup>()->Show();
     },
     "ToBoard"},
    {"a bought pass", [] { Windows::Find<BattlePassPurchasePopup>()->Show(nullptr, nullptr); },
     "PassBought/Panel/Close"},
    {"a pass that was not bought", [] { Windows::Find<BattlePassFailPopup>()->Show("", ""); },
     "PassNotBought/Panel/Close"},
    {"people who talk",
     [] { Windows::Find<DialogBox>()->Show(nullptr, MakeShared<DialogResource>(DialogConfigRecord{.nextId = 1})); },
     "DialogBox/All/Cloud/Skip"},
    {"energy", [] { Windows::Find<EnergyPurchaseMenu>()->Show(); }, "EnergyPurchaseMenu/Panel/Close"},
    {"the shop", [] { Hud::Get().OpenBank(); }, "Awning/Close"},
    {"consent", [] { Windows::Find<GdprPopup>()->Show(nullptr); }, "Decline"},
    {"message", [] { Messages().ShowMessage("", ""); }, "Ok"},
    {"short message", [] { Messages().ShowMessage("", "", true); }, "CloseCollider"},
    {"question", [] { Messages().ShowChoice("", "", [](bool) {}); }, "Cancel"},
    {"must be answered", [] { Messages().Show({.title = "", .text = "", .mustBeAnswered = true}); }, "Ok"},
};

struct EveryWindowTest : testing::TestWithParam<Window> {
    TestShell shell{{540, 960}};
    const Window& window = GetParam();

    void TapBeside() { shell.Tap({270, 955}); }
    void CloseIfOpen() {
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
        ASSERT_TRUE(hit && &hit->Object() == &button) << after;
        window.open();
        shell.Run(0.5);
        ASSERT_TRUE(!window.close || TestShell::Find(window.close)) << after;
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
            for (const double moment : {0.0, 0.1, 0.2, 0.3, 0.5}) {
                window.open();
                shell.Run(moment);
                doFirst();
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
                if (HasFatalFailure()) return;
            }
        }
    }
}

TEST_P(EveryWindowTest, KeepsTheShopFromOpeningByItself) {
    window.open();
    EXPECT_TRUE(ShopWindows().IsBusy());
}

TEST(EveryWindow, IsInTheList) {
    TestShell shell;
    std::set<std::string> listed, missing;
    for (const Window& window : AllWindows) {
        window.open();
        for (const Ref<PopupWindow>& open : shell.root->GetAllBelow<PopupWindow>())
            listed.insert(open->Object().Name());
    }
    for (const Ref<PopupWindow>& any : shell.root->GetAllBelow<PopupWindow>(true))
        if (!listed.contains(any->Object().Name())) missing.insert(any->Object().Name());
    EXPECT_EQ(missing, std::set<std::string>());
}

INSTANTIATE_TEST_SUITE_P(All, EveryWindowTest, testing::ValuesIn(AllWindows), [](const auto& info) {
    std::string name = info.param.name;
    std::erase(name, ' ');
    return name;
});

}  // namespace
}  // namespace hearth
