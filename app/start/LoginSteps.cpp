/*
 * Brings the features up to date with the account that the server sends at a log-in. Each feature
 * has a small function of the same signature, the table Steps fixes their order, and RunLoginSteps
 * goes through it with a guard around each. Greetings differs from the rest: it fills the popup
 * queue with callbacks that run later, one after another. As LaterLogin logs in again within the
 * same run, the steps have to bear being repeated.
 */
#include "app/start/LoginSteps.h"

#include "board/rules/BubbleService.h"
#include "board/rules/RechargeService.h"
#include "board/rules/daily/DailyQuestService.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "data/store/PaidPurchasesTable.h"
#include "data/sync/TaskService.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/PaymentController.h"
#include "economy/rules/PopupQueue.h"
#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/piggybank/PiggyBankPopup.h"
#include "economy/screen/promotions/PromotionButton.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/screen/EventWays.h"
#include "events/screen/marathon/MarathonWays.h"
#include "events/screen/wheel/FortuneWheelButton.h"
#include "hub/MainMenu.h"
#include "notices/ShopScreens.h"
#include "protocol/record/AccountRecords.h"
#include "quests/rules/QuestManager.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "services/rules/analytics/SpentTimeTracker.h"
#include "story/diary/rules/DiaryService.h"
#include "ui/hud/AppMenu.h"
#include "ui/popups/Windows.h"
#include "ui/settings/SettingsMenu.h"

// What happens after the log-in, step by step: an operation for each feature, and below them their order.
namespace hearth {

namespace {

using Account = EnterAccountStructure;

// Without a default section, or without such a product in it, nothing happens.
void Offerwall(const Account&) {
    if (const auto section = GameRegister::Get<PlayerProfile>().GetCatalogSection(CatalogSectionId::Default))
        if (const auto offerwall = section->ProductOfType(ProductType::Offerwall))
            GameRegister::Get<PaymentController>().BuyOfferwall(offerwall);
}
void Advertising(const Account&) {
    GameRegister::Get<AdvertisingBehaviour>().SetUserId(std::to_string(GameRegister::Get<PlayerProfile>().Id()));
}
void Shop(const Account&) {
    Windows::Find<BankMenu>()->ForgetThatItWasShowed();
    GameRegister::Get<ShopScreens>().RefreshShop();
}
// The hud is set in InitializeServices; the test covers a menu that has none.
void TopBar(const Account&) {
    if (const Ref<Hud> hud = GameRegister::Get<AppMenu>().Hud) hud->UpdateAllParameters(true, true, true);
}
void Settings(const Account&) {
    if (const auto settings = Windows::Find<SettingsMenu>()) settings->UpdateWipeLimit();
}
// One guard surrounds the whole step, so if the first Init throws, the other three buttons are
// left out at this log-in.
void Promotions(const Account&) {
    const MainMenu& menu = MainMenu::Get();
    menu.rateAppRewardButton->Init();
    menu.crossPromoRewardButton->Init();
    menu.halloweenPopupButton->Init();
    menu.discountPopupButton->Init();
}
void FortuneWheel(const Account&) {
    MainMenu::Get().fortuneWheelButton->Init();
}
void Offers(const Account&) {
    GameRegister::Get<OfferService>().Init();
}
void Events(const Account&) {
    GameRegister::Get<EventWays>().Init();
}
// The service has been in the ticker since InitializeServices; its polling is switched on only
// here, after a log-in.
void Catalog(const Account&) {
    GameRegister::Get<CatalogService>().EnablePolling();
}
// Without orders in the answer the active tasks stay as they are.
void Orders(const Account& account) {
    if (account.questTasks) GameRegister::Get<TaskService>().UpdateActiveTasks(*account.questTasks);
}
void SpentTime(const Account& account) {
    GameRegister::Get<SpentTimeTracker>().StartCounting(account.ingameTime);
}
void Collections(const Account& account) {
    GameRegister::Get<FamilyCollectionService>().SetCollectionStates(account.familyAwards);
}
void Diary(const Account& account) {
    GameRegister::Get<DiaryService>().SetDiary(account.diary);
}
// The service is in the ticker from the start, so it may see frames before its first Init here.
void Recharge(const Account&) {
    GameRegister::Get<RechargeService>().Init();
}
void Bubbles(const Account&) {
    GameRegister::Get<BubbleService>().CountAnew();
}
// The second half of its start: InitializeServices has called Init, and Begin waits for the
// log-in.
void DailyQuests(const Account&) {
    GameRegister::Get<DailyQuestService>().Begin();
}

// The windows that greet the player, one after another. Each step shows one, which lets the queue go on when it closes,
// or lets it go on itself.
void Greetings(const Account& account) {
    // The queue moves on only through ScheduleNext, so an entry that neither shows a window nor
    // calls it would hold up all those behind it. The callbacks run after this function may have
    // returned, and therefore keep copies of what they need from the account.
    PopupQueue& queue = GameRegister::Get<PopupQueue>();
    ShopScreens& screens = GameRegister::Get<ShopScreens>();
    if (const Shared<QuestResource> missed = GameRegister::Get<QuestManager>().GetMissedCompletion())
        queue.Enqueue([&queue, missed] {
            GameRegister::Get<QuestManager>().PlayCompletion(missed);
            // PlayCompletion has no callback here, so the end is found by watching the flag; only
            // then may the next greeting come.
            Wait::While([] { return GameRegister::Get<QuestManager>().IsCompletingQuest; },
                        [&queue] { queue.ScheduleNext(); });
        });
    // What was paid for in an earlier run and didn't arrive.
    if (!GameRegister::Get<PaidPurchasesTable>().All().empty())
        queue.Enqueue([&queue] {
            // Nothing is shown by this entry itself, so it passes the turn on at once.
            GameRegister::Get<PaymentController>().ReplayAll();
            queue.ScheduleNext();
        });
    else
        GameRegister::Get<PaymentController>();  // hears from now on what another device buys, and what was paid late
    for (const LoginRewardStructure& login : account.onLoginRewards) {
        // Announced now, for each reward, though its window may come much later. Two rewards give
        // two announcements here and two entries in the queue.
        screens.ExpectLoginReward(login.reward);
        queue.Enqueue([&queue, login] {
            // False means that no window was opened which could pass the turn on when it closes.
            if (!GameRegister::Get<ShopScreens>().ShowLoginReward(login)) queue.ScheduleNext();
        });
    }
    // This entry and the next two don't touch the queue here; the services they call have to let
    // it go on.
    queue.Enqueue([] { GameRegister::Get<EventWays>().ShowBoardLessPopupOrNext(); });
    queue.Enqueue([] { GameRegister::Get<OfferService>().ShowLoginOffer(); });
    queue.Enqueue([] { GameRegister::Get<MarathonWays>().ShowMarathonPopupOrNext(); });
    queue.Enqueue([&queue] {
        if (!PiggyBankPopup::ShowIfFull()) queue.ScheduleNext();
    });
    // Started last, so that the greetings are all in line, in the order above, before the first
    // one is asked for.
    queue.StartQueue();
}

// The name serves only to say in a report which step failed.
struct Step {
    std::string_view name;
    void (*run)(const Account& account);
};

// The order matters: offers and events are initialised before the windows that greet, whose
// entries call the same services.
constexpr Step Steps[] = {
    {"offerwall", Offerwall},
    {"advertising", Advertising},
    {"bank", Shop},
    {"buttons of the promotions", Promotions},
    {"top bar", TopBar},
    {"settings", Settings},
    {"fortune wheel", FortuneWheel},
    {"offers", Offers},
    {"events", Events},
    {"windows that greet", Greetings},
    {"catalogue", Catalog},
    {"orders", Orders},
    {"time played", SpentTime},
    {"diary", Diary},
    {"collections", Collections},
    {"recharge", Recharge},
    {"bubbles", Bubbles},
    {"daily quests", DailyQuests},
};

}  // namespace

// Subscribed to the session's LoggedIn in InitializeServices. If the step "bank" throws, it is
// reported as "the log-in's step bank" and the promotions follow as usual.
void RunLoginSteps(const Account& account) {
    for (const Step& step : Steps)
        Guard([&] { step.run(account); }, [&] { return "the log-in's step " + std::string(step.name); });
}

}  // namespace hearth
