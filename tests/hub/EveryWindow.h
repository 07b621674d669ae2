/*
 * Lists the game's windows, each with a way to open it and the button that closes it, so that one
 * test can be run over all of them. The helpers before the list supply what the windows show:
 * items, awards, a day on the server's clock and a running event. An opening takes everything from
 * Windows and GameRegister when it is called, so the tables must be loaded and a player begun by
 * then. Some openings also change the clock, the settings or the player, and those changes stay
 * for whatever is opened next in the same game.
 */
#pragma once

#include "board/screen/choicebox/ChoiceBoxPopup.h"
#include "board/screen/daily/DailyQuestPopup.h"
#include "board/screen/info/RecipeInfoBox.h"
#include "board/screen/inventory/InventoryMenu.h"
#include "board/screen/level/LevelUpBox.h"
#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/screen/energy/EnergyPurchaseMenu.h"
#include "economy/screen/offers/InstantOfferPopup.h"
#include "economy/screen/piggybank/PiggyBankPopup.h"
#include "economy/screen/promotions/DiscountOfferPopup.h"
#include "economy/screen/promotions/HalloweenPopup.h"
#include "economy/screen/promotions/OneTimeOfferPopup.h"
#include "economy/screen/promotions/PersonalOfferPopup.h"
#include "economy/screen/promotions/PromotionPopup.h"
#include "engine/system/Localization.h"
#include "engine/system/Preferences.h"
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
#include "notices/MessageBoxService.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/list/QuestsBox.h"
#include "services/screen/TestSignInBox.h"
#include "story/dialog/screen/DialogBox.h"
#include "story/diary/screen/TasksBox.h"
#include "ui/hud/Hud.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/hud/IQuestBox.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/AdvertisingRewardsPopup.h"
#include "ui/popups/CaptchaPopup.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/GdprPopup.h"
#include "ui/popups/Windows.h"
#include "ui/settings/SettingsMenu.h"

namespace hearth {

// --- What they show ---

inline Shared<const ItemResource> ItemOf(std::string_view family, int level) {
    // Looked up on every call in the tables that are loaded at that moment. Callers here use the
    // result without a check, so the families and levels they name must exist in those tables.
    return GameRegister::Get<ResourceManager>().GetItemOfFamily(family, level);
}

// One award of each sort that looks different: a currency, energy and an item. It is a function
// and not a constant because the item's id is known only once the tables are loaded.
inline std::vector<GenericAwardStructure> SomeAwards() {
    return {{.assetKind = AssetKind::CREDITS, .count = 80},
            {.assetKind = AssetKind::ENERGY, .count = 100},
            {.assetKind = AssetKind::ITEM, .count = 2, .itemId = ItemOf("TOOLS", 5)->id}};
}

// Sets the server's clock to midnight UTC of that day, in seconds since 1970: 30 October 2021
// becomes 1635552000. The clock isn't set back afterwards.
inline void SetServerDay(std::chrono::year_month_day day) {
    const auto time = std::chrono::sys_days(day).time_since_epoch();
    GameRegister::Get<ServerClock>().SetServerTime(std::chrono::duration_cast<std::chrono::seconds>(time).count());
}

inline std::string Words(const char* term) {
    return LocalizedText::Localize(term);
}

inline MessageBoxService& Messages() {
    return GameRegister::Get<MessageBoxService>();
}

// An event of which nothing was played yet, if the player has none of this type.
inline int BeginEvent(GameBoardType type) {
    GameEventService& events = GameRegister::Get<GameEventService>();
    // Opening the same window again finds the event that is running and adds no second board.
    if (const auto running = events.GetActiveEventBoard(type)) return running->boardId;
    const auto board = MakeShared<GameBoardParams>();
    // The type's number serves as the id, so invented events of different types don't get in each
    // other's way.
    board->boardId = static_cast<int>(type);
    board->type = type;
    // A little over a quarter of an hour from the server's present time. If SetServerDay moves the
    // clock forward later, the event is left in the past.
    board->finish = static_cast<int>(GameRegister::Get<ServerClock>().Now()) + 999;
    board->titleKey = "event.1.title";
    board->skinName = "fair";
    GameRegister::Get<PlayerProfile>().gameBoards.push_back(board);
    // The service is told only after the board is in the profile, since that is where the new
    // event was put.
    events.RefreshEvents();
    return board->boardId;
}

// --- All of them ---

struct WindowOpening {
    // It also becomes part of a test's name, so it must be unlike all others in the list, even
    // without its spaces and commas.
    const char* name;
    // A plain function pointer, so a lambda in the list can't capture anything and has to find its
    // window anew. It is also called while its window is already open, and must bear that.
    void (*open)();
    const char* close;  // the button that always closes it; none: a tap beside it
};

// Whoever builds a window adds it here. It is opened and closed in every way then, and while the screen takes another
// shape, and pictures are taken of it. They open for a player who has something to see in each.
inline const WindowOpening EveryWindow[] = {
    {"energy", [] { Windows::Find<EnergyPurchaseMenu>()->Show(); }, "EnergyPurchaseMenu/Panel/Close"},
    {"settings", [] { Windows::Find<SettingsMenu>()->Show(); }, "SettingsMenu/Panel/Close"},
    {"skipping a lesson",
     [] { Windows::Find<ConfirmationPopup>()->Show("TutorialSkipTitle", "cancel", "TutorialSkipButton", nullptr); },
     "Accept"},
    {"diary", [] { Windows::Find<TasksBox>()->ShowDiary(); }, "TasksBox/Panel/Close"},
    {"list of repairs", [] { Windows::Find<QuestsBox>()->Show(); }, "QuestsBox/Panel/Close"},
    {"quest that can be done",
     [] {
         // Plenty of stars, so that the quest can really be paid for. front() needs at least one
         // active quest: the player must have one unlocked before this is called.
         GameRegister::Get<PlayerProfile>().AddStars(9000);
         const auto quest = GameRegister::Get<QuestManager>().ActiveQuests().front();
         Windows::Find<IQuestBox>()->Show(quest, true, nullptr, false);
     },
     nullptr},
    {"today", [] { Windows::Find<DailyQuestPopup>()->Show(); }, "DailyQuestPopup/Panel/Close"},
    {"level", [] { Windows::Find<LevelUpBox>()->Show(); }, "LevelUpBox/Panel/Close"},
    {"choice",
     [] {
         // The box is made by hand and lies on no board. Its five choices are set here, so the
         // window has the same content each time.
         const auto box = MakeShared<GridItem>(ItemOf("CHOICE_BOX", 1), GridItemOptions());
         for (const char* family : {"TOOL_BOX", "PLANTER", "ENERGY", "CRYSTALS", "CHEST"})
             box->guaranteedItems.push_back(
                 {.assetKind = AssetKind::ITEM, .count = 1, .itemId = ItemOf(family, 2)->id});
         Windows::Find<ChoiceBoxPopup>()->Show(box);
     },
     "ChoiceBox/Panel/Close"},
    {"album", [] { Windows::Find<FamilyCollectionPopup>()->Show(); }, "FamilyCollectionPopup/Panel/Close"},
    {"bag", [] { Windows::Find<InventoryMenu>()->Show(); }, "InventoryMenu/Panel/Close"},
    {"family", [] { Windows::Find<IFamilyInfoBox>()->Show(ItemOf("TOOLS", 3)); }, "FamilyBox/Panel/Close"},
    {"recipes",
     [] {
         Windows::Find<RecipeInfoBox>()->Show("item.STOVE_1.name",
                                              GameRegister::Get<ResourceManager>().AllBenchRecipes());
     },
     "RecipeInfoBox/Panel/Close"},
    {"bought", [] { Windows::Find<PurchaseRewardsPopup>()->Show(SomeAwards()); }, "Rewards/Panel/Take"},
    {"race",
     [] {
         // The window shows a running event, so one is begun first if there is none.
         BeginEvent(GameBoardType::BoardLess);
         Windows::Find<BoardLessEventPopup>()->Show();
     },
     "Race/Panel/Close"},
    {"marathon", [] { Windows::Find<GiftMarathonPopup>()->Show(); }, "MarathonPopup/Panel/Steps/Porch/Close"},
    {"wheel", [] { Windows::Find<FortuneWheelPopup>()->Show(); }, "WheelPopup/Panel/Close"},
    {"piggy bank", [] { Windows::Find<PiggyBankPopup>()->Show(); }, "PiggyBankPopup/Panel/Close"},
    {"letter",
     [] { Windows::Find<CompensationPopup>()->Show({.messageLocKey = "gift.houseWarming", .reward = SomeAwards()}); },
     "Letter/Panel/Thanks"},
    {"presents", [] { Windows::Find<RewardingPopup>("Presents")->Show(SomeAwards(), {}); }, nullptr},
    {"presents in a chest",
     [] {
         // The chest opens first, and the awards follow in the callback. It holds its own copy of
         // the reference, because the local one is gone if it is called after this function has
         // returned.
         const auto chest = Windows::Find<RewardingPopupValentine>();
         chest->ShowChest([chest] { chest->ShowAfterChestOpen(SomeAwards(), {}); });
     },
     nullptr},
    {"videos",
     [] {
         Windows::Find<AdvertisingRewardsPopup>()->Show({.productType = BankProductType::COINS_ADS, .collected = "+5"});
     },
     "Collect"},
    {"rating", [] { Windows::Find<PromotionPopup>("RateApplicationPopup")->Show(); },
     "RateApplicationPopup/Panel/Close"},
    {"small rating", [] { Windows::Find<PromotionPopup>("RateAppMiniPopup")->Show(); }, "RateAppMiniPopup/Panel/Close"},
    {"another game", [] { Windows::Find<PromotionPopup>("CrossPromoPopup")->Show(); }, "CrossPromoPopup/Panel/Close"},
    {"season",
     [] {
         SetServerDay(std::chrono::year(2021) / 10 / 30);  // it was then
         // The day and the switch both come before Show, and both stay as they are afterwards.
         GameSettings::IsHalloweenPopupEnabled = true;
         Windows::Find<HalloweenPopup>()->Show();
     },
     "HalloweenPopup/Panel/Close"},
    {"discount",
     [] {
         SetServerDay(std::chrono::year(2027) / 10 / 30);
         ResourceManager& resources = GameRegister::Get<ResourceManager>();
         // The key is the payment's name and code joined by a dot: "test.discount" and "1" give
         // "test.discount.1". The window is opened many times in one game, and the payment must be
         // added only once.
         if (!resources.GetPayment("test.discount.1"))
             resources.AddPayment(PaymentResource({.id = 901,
                                                   .namePayment = "test.discount",
                                                   .codePayment = "1",
                                                   .paymentTypeKey = "SPECIAL_PACK",
                                                   .iconName = "crystals_4",
                                                   .priceString = "CASH:0.99",
                                                   .paymentParams = "CREDITS:320, STARS:60, ENERGY:100, CHEST_2:1",
                                                   .isActive = true}));
         // 25 hours from the day set above, so the clock has to be set first. Counted from another
         // day, the offer might be over already.
         GameRegister::Get<DiscountOfferService>().SetDiscountOffer(
             {"test.discount.1", GameRegister::Get<ServerClock>().Now() + 90'000});
         Windows::Find<DiscountOfferPopup>()->Show();
     },
     "DiscountOfferPopup/Panel/Close"},
    {"offer of the week",
     [] {
         // Forgets when the offer was last shown; otherwise an earlier opening could keep it from
         // coming again.
         Preferences::Get().Delete("ShowCreditsOfferTime");
         Windows::Find<OneTimeOfferPopup>()->ShowCreditsOffer();
     },
     "OneTimeOfferPopup/Panel/Close"},
    {"personal offer", [] { Windows::Find<PersonalOfferPopup>()->ShowCreditsOffer(true); },
     "PersonalOfferPopup/Panel/Close"},
    {"energy offer", [] { Windows::Find<InstantOfferPopup>()->Show(); }, "InstantOfferPopup/Panel/Close"},
    {"stars", [] { Windows::Find<InformationPopup>("StarInfo")->Show(); }, "StarInfo/Panel/Close"},
    {"locked", [] { Hud::Get().ShowLevelNeeded(7); }, "LockQuest/Panel/Close"},
    {"locked, and the next level is ready",
     [] {
         // This alone decides between the two windows for a locked quest: the same call opens
         // LockQuest without it and LockQuestLevel with it. It isn't reset here, so in a run
         // through the whole list the plain one has to come first.
         TopMenu::Get().CanLevelUp = true;
         Hud::Get().ShowLevelNeeded(7);
     },
     "LockQuestLevel/Panel/Close"},
    {"captcha", [] { Windows::Find<CaptchaPopup>()->Show(Localization::Get().Translate("StartFromScratch"), nullptr); },
     "Cancel"},
    {"test account", [] { Windows::Find<TestSignInBox>()->Show([](const std::string&) {}); }, "Cancel"},
    {"shop", [] { Hud::Get().OpenBank(); }, "Awning/Close"},
    {"people who talk", [] { Windows::Find<DialogBox>()->ShowById(100200); }, "DialogBox/All/Cloud/Skip"},
    {"consent", [] { Windows::Find<GdprPopup>()->Show(nullptr); }, "Decline"},
    {"message", [] { Messages().ShowMessage(Words("Attention"), Words("ConnectionLostRetry")); }, "Ok"},
    {"short message", [] { Messages().ShowMessage(Words("Attention"), Words("ConnectionLostRetry"), true); },
     "CloseCollider"},
    {"question",
     [] { Messages().ShowChoice(Words("SpecialPack"), Words("OneTimeOfferRefuseDescription"), [](bool) {}); },
     "Cancel"},
    {"must be answered",
     [] {
         Messages().Show({.title = Words("Attention"), .text = Words("ConnectionLostRetry"), .mustBeAnswered = true});
     },
     "Ok"},
    {"pass bought", [] { Windows::Find<BattlePassPurchasePopup>()->Show(nullptr, nullptr); }, "PassBought/Panel/Close"},
    {"pass that was not bought",
     [] { Windows::Find<BattlePassFailPopup>()->Show(Words("BattlePassFailed"), Words("ConnectionLostRetry")); },
     "PassNotBought/Panel/Close"},
    {"pass",
     [] {
         // The event's board is made the current one before the pass is shown, so that the window
         // has a board to belong to.
         GameRegister::Get<CurrentBoardContext>().BoardId = BeginEvent(GameBoardType::Generic);
         Windows::Find<BattlePassPopup>()->Show();
     },
     "ToBoard"},
};

}  // namespace hearth
