/*
 * Spreads the server's answers over the menus, the shop, the orders and the other services, with
 * PlayerProfile as the state they share. OnProfileInitialized does its work once per run, while
 * profile updates and log-ins may come repeatedly. A log-in first writes the account into the
 * profile, then refreshes what is built on it, and fills the popup queue along the way. Menus are
 * looked up at each use and skipped when they don't exist.
 */
#include "economy/ProfileInitController.h"

#include "board/rules/RechargeService.h"
#include "board/rules/TaskService.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/SessionCounter.h"
#include "data/sync/SpentTimeTracker.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/EnergyService.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/PaymentController.h"
#include "economy/rules/PopupQueue.h"
#include "economy/rules/ShopScreens.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/system/Device.h"
#include "notices/LoadingOverlay.h"
#include "protocol/message/ServerSettingsPush.h"
#include "protocol/record/AccountRecords.h"
#include "services/rules/PlatformServices.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "services/rules/analytics/StatsEventReporter.h"
#include "ui/curtain/IntroScreenLock.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"
#include "ui/popups/Windows.h"
#include "ui/settings/SettingsMenu.h"

namespace hearth {

namespace {

void UpdateMainMenu(bool updateStars, bool updateCredits) {
    if (const Ref<MainMenu> menu = GameRegister::Get<AppMenu>().MainMenu)
        menu->UpdateAllParameters(updateStars, updateCredits, true);
}

Ref<SettingsMenu> Settings() {
    return Windows::Find<SettingsMenu>();
}

}  // namespace

ProfileInitController::ProfileInitController() : profile_(GameRegister::Get<PlayerProfile>()) {}

void ProfileInitController::OnProfileInitialized() {
    // The exchange sets the flag and returns its old value in one step, so a second call ends here
    // and neither sends the launch event nor counts a session again.
    if (std::exchange(isInitialized_, true)) {
        MobileLogger::Error("OnProfileInitialized called multiple times, this is an error.\n" + Error("").Trace(),
                            true);
        return;
    }
    Device& device = Device::Get();
    GameRegister::Get<StatsEventReporter>().SendEvent(
        StatsEventReporter::AppLaunch,
        {{"deviceModel", device.Model()}, {"os", device.OperatingSystem()}, {"ver", GameSettings::AppVersion()}});
    // Without an id yet there is nothing to show; OnProfileUpdated shows it later.
    if (profile_.Id() > 0) ShowProfileId();
    SessionCounter& sessions = GameRegister::Get<SessionCounter>();
    // Counted before it is reported, so the report includes this session.
    sessions.Increment();
    sessions.ReportSession();
}

void ProfileInitController::ShowProfileId() {
    const std::string id = std::to_string(profile_.Id());
    GameRegister::Get<IntroScreenLock>().SetProfileId(id);
    const PlatformCredentials& credentials = GameRegister::Get<PlatformServices>().Credentials();
    // For a player known only by the device, the account id is left empty and the menu gets just
    // the profile id.
    if (const Ref<SettingsMenu> settings = Settings())
        settings->InitId(id, credentials.platformId == PlatformServices::DevicePlatformId ? "" : credentials.accountId);
}

void ProfileInitController::OnProfileUpdated(bool updateStars, bool updateCredits) {
    // Set before the menus and listeners are called, so they already find the profile marked as
    // ready.
    isProfileReady_ = true;
    UpdateMainMenu(updateStars, updateCredits);
    ShowProfileId();
    ParametersUpdated.RaiseGuarded("ParametersUpdated");
    NotYet("the button of the fortune wheel");
    // Comes last, when the profile is marked as ready and the listeners of ParametersUpdated have
    // been called.
    GameRegister::Get<PaymentController>().ReplayAll();
}

void ProfileInitController::OnSyncReady() {
    GameRegister::Get<LoadingOverlay>().Hide();
    GameRegister::Get<PlatformServices>().RegisterForNotifications();
    GameRegister::Get<ProgressSyncService>().SendProfileName();
}

void ProfileInitController::OnLoginResponse(const EnterAccountStructure& account) {
    // The catalog goes in first, because the offerwall below is looked up in the profile's
    // sections. An answer without one keeps the earlier catalog.
    if (account.productsCatalog) profile_.ApplyProductsCatalog(*account.productsCatalog);
    profile_.platformUserId = account.platformUserId;
    profile_.wipesRemaining = account.wipesRemaining;
    profile_.country = account.country;

    // Both the section and the product may be absent, and then no offerwall is requested.
    if (const auto section = profile_.GetCatalogSection(CatalogSectionId::Default))
        if (const auto offerwall = section->ProductOfType(ProductType::Offerwall))
            GameRegister::Get<PaymentController>().BuyOfferwall(offerwall);
    GameRegister::Get<AdvertisingBehaviour>().SetUserId(std::to_string(profile_.Id()));

    NotYet("the bank, the buttons of the promotions and of the fortune wheel");
    UpdateMainMenu(true, true);
    if (const Ref<SettingsMenu> settings = Settings()) settings->UpdateWipeLimit();
    GameRegister::Get<OfferService>().Init();
    NotYet("the events");

    QueueLoginPopups(account);
    GameRegister::Get<CatalogService>().EnablePolling();
    // An answer without orders leaves the known ones as they are, instead of clearing them.
    if (account.questTasks) GameRegister::Get<TaskService>().UpdateActiveTasks(*account.questTasks);
    GameRegister::Get<SpentTimeTracker>().StartCounting(account.ingameTime);
    NotYet("diary and collections, to take what the log-in brought");
    // A further log-in in the same run skips this, as the flag stays set after the first one.
    if (!std::exchange(isStarted_, true)) GameRegister::Get<RechargeService>().Init();
    NotYet("the daily quests, to begin");
}

// Lines up what the player gets to see after a log-in: the rewards in the server's order, then the
// offers. An entry that opens nothing has to call ScheduleNext itself, or those behind it would
// keep waiting.
void ProfileInitController::QueueLoginPopups(const EnterAccountStructure& account) {
    PopupQueue& queue = GameRegister::Get<PopupQueue>();
    // The reward is copied into the entry, since that may run long after the account record is
    // gone. The queue is captured by reference and belongs to GameRegister.
    for (const LoginRewardStructure& login : account.onLoginRewards)
        queue.Enqueue([&queue, reward = login.reward] {
            // False means that no window will move the queue on later, so the entry does it at
            // once.
            if (!GameRegister::Get<ShopScreens>().ShowLoginReward(reward)) queue.ScheduleNext();
        });
    queue.Enqueue([&queue] {
        NotYet("the event without a board, after the log-in");
        queue.ScheduleNext();
    });
    queue.Enqueue([] { GameRegister::Get<OfferService>().ShowLoginOffer(); });
    queue.Enqueue([&queue] {
        NotYet("the gift marathon, after the log-in");
        queue.ScheduleNext();
    });
    queue.Enqueue([] { NotYet("the full piggy bank, after the log-in"); });
    // Started only after the entries are in, so their order here is the order in which they come
    // up.
    queue.StartQueue();
}

void ProfileInitController::SetLoginCount(int count) {
    profile_.loginCount = count;
}

void ProfileInitController::OnServerSettings(const ServerSettingsPush& push) {
    // The clock is set first, so the energy service and the menu already work with the server's
    // time.
    GameRegister::Get<ServerClock>().SetServerTime(push.serverTime);
    GameRegister::Get<EnergyRegenService>().RestoreIfNotStarted();
    UpdateMainMenu(true, true);
    ParametersUpdated.RaiseGuarded("ParametersUpdated");
}

}  // namespace hearth
