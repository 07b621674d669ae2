/*
 * Makes the services and connects them, in one pass without waiting, once the cloud has answered
 * or its time is up. The platform and error reports come first, then the local store, the parts of
 * the screen, the ticking services, the rules of quests and events, and finally the listeners for
 * profile and log-in. The last call, StartAdvertising, leads on to the first synchronisation, so
 * whatever must hear of that has to be connected before it. The helpers above the method hold the
 * steps that need more than one line, and guards keep outside services from stopping the start.
 */
#include "app/start/ApplicationManager.h"
#include "app/start/LaterLogin.h"
#include "app/start/LoginSteps.h"
#include "app/start/TurningAway.h"
#include "board/rules/RechargeService.h"
#include "board/rules/daily/DailyQuestService.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Ticker.h"
#include "core/logging/AnalyticsService.h"
#include "core/logging/ErrorReporter.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/platform/PlatformServices.h"
#include "data/platform/UserSettings.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/GameServerClient.h"
#include "data/sync/HandshakeService.h"
#include "data/sync/LoadLocalStore.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/EnergyService.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/PiggyBankController.h"
#include "engine/base/Guard.h"
#include "engine/system/Application.h"
#include "engine/system/Device.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/OutsideServices.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/rules/GameEventService.h"
#include "events/screen/marathon/MarathonWays.h"
#include "hub/MainMenu.h"
#include "location/scene/SceneObjectsContainer.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/PopupMessage.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/record/AccountRecords.h"
#include "quests/rules/BoardQuestService.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestWorldStateService.h"
#include "quests/scene/SceneQuestManager.h"
#include "services/rules/AssetBundleService.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "services/rules/ads/TrackingConsent.h"
#include "services/rules/analytics/AnrSupervisorBridge.h"
#include "services/rules/analytics/InstallAttributionBehaviour.h"
#include "services/rules/analytics/RegistrationDayCounter.h"
#include "services/rules/analytics/SessionCounter.h"
#include "services/rules/analytics/StatsEventReporter.h"
#include "story/diary/rules/DiaryService.h"
#include "story/screenplay/ScreenplayManager.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/curtain/IntroScreenLock.h"
#include "ui/helpers/CameraFocus.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/NarrativeUiHider.h"

namespace hearth {

namespace {

template <class Service>
Service& Get() {
    return GameRegister::Get<Service>();
}
// Asking for the service makes it part of the start order, and adding it gives it a place in the
// order of each frame.
template <class Tickable>
void Tick() {
    Get<Ticker>().Add(Get<Tickable>());
}

// One that belongs to others may be out of order: the game starts without it.
template <class Start>
void TryToStart(const char* service, Start start) {
    Guard(start, [service] { return std::string("start of ") + service; });
}

void StartWatchdog() {
    AnrSupervisorBridge& watchdog = Get<AnrSupervisorBridge>();
    watchdog.StartWatchdog();
    // Only after the watchdog has started, as it is the one to be tested.
    if (UserSettings::Get().isAnrSupervisorDebug) watchdog.GenerateTestAnr();
}

// Without an answer about tracking the network's setting is left alone, but the activation is
// reported all the same.
void ReportActivation() {
    SocialNetwork& network = *OutsideServices::Get().social;
    const auto report = [&network] {
        if (const auto consent = Get<TrackingConsent>().Answer()) network.SetTrackingAllowed(*consent);
        network.ReportActivation();
    };
    if (network.IsInitialized())
        report();
    else
        network.Initialize(report);
}

// At the very first start the server names them.
void NamePlayerInCrashReports() {
    // An id of 0 means that no server has named the player yet, so nothing is set.
    if (const int id = Get<PlayerProfile>().Id(); id > 0) OutsideServices::Get().crashes->SetUserId(std::to_string(id));
}

void ReportErrors() {
    Get<AnalyticsService>().WhenReady([] {
        NamePlayerInCrashReports();
        // At a first start the call above finds 0 and does nothing; once a profile update brings,
        // say, 57, this one sets "57".
        Get<Session>().ProfileUpdated.Add([](bool, bool) { NamePlayerInCrashReports(); });
    });
    // Both functions run when an error is reported, not now, so a report carries the player's id
    // of that moment and not the one known at the start.
    ErrorReporter::Init(
        [] {
            PlatformServices& platform = Get<PlatformServices>();
            return ErrorReporter::Player{platform.Credentials().platformId, platform.ShownAccountId(),
                                         Get<PlayerProfile>().Id(), Device::Get().Model()};
        },
        [](std::string subject, std::string body) {
            auto report = MakeShared<ErrorReportRequest>();
            report->subject = std::move(subject);
            report->body = std::move(body);
            report->quiet = true;  // it is no business of the player's
            Get<GameServerClient>().Send(std::move(report));
        });
}

// Comes after install attribution has been started, whose id it copies. The device ids have to be
// in place before OnConsentHandled sends the first synchronisation.
void BeginToSynchronise() {
    ProgressSyncService& sync = Get<ProgressSyncService>();
    sync.Init();
    sync.DeviceIds = MakeShared<TrackingInfoStructure>();
    sync.DeviceIds->appsFlyerId = Get<InstallAttributionBehaviour>().AttributionId;
}

// Called with the stored profile in BeginSession and again after each profile update, which covers
// a first start without an id.
void ShowProfileId() {
    if (const int id = Get<PlayerProfile>().Id(); id > 0) Get<IntroScreenLock>().SetProfileId(std::to_string(id));
}

// The start goes on without it.
void BeginSession() {
    // An exception must not leave this function, because StartAdvertising comes after it and the
    // game would stay behind the curtain.
    try {
        Device& device = Device::Get();
        Get<StatsEventReporter>().SendEvent(
            StatsEventReporter::AppLaunch,
            {{"deviceModel", device.Model()}, {"os", device.OperatingSystem()}, {"ver", GameSettings::AppVersion()}});
        ShowProfileId();
        SessionCounter& sessions = Get<SessionCounter>();
        // Incremented before the report, so that this session is already counted in it.
        sessions.Increment();
        sessions.ReportSession();
    } catch (const std::exception& error) {
        Get<AnalyticsService>().LogException("POST-INITIALIZE ERROR", error);
        MobileLogger::Error("POST-INITIALIZE ERROR", error, true);
    }
}

}  // namespace

// Services make those that they need, and some listen to others: the order is part of how the game behaves.
void ApplicationManager::InitializeServices() {
    // The flag is set before any work is done. If the timer starts the services at 10 seconds and
    // the cloud answers at 12, the second call finds true and leaves.
    if (std::exchange(hasServices_, true)) return;
    TryToStart("the watchdog", StartWatchdog);
    Application::Get().SetRunsInBackground(true);
    Device::Get().UseServer(GameSettings::MainServerUrl());
    TryToStart("the social network", ReportActivation);
    // Registered before the first use below, since the error reports, the check for a changed
    // server and the notifications all ask the register for it.
    GameRegister::Set(PlatformServices::MakeFromSettings());
    TryToStart("install attribution", [] { Get<InstallAttributionBehaviour>().Start(); });
    Get<GameServerClient>();
    ReportErrors();
    Get<AssetBundleService>().Init();

    // The store is loaded only when the resources and the profile exist, because it fills them.
    Get<ResourceManager>();
    Get<PlayerProfile>();  // which the store then fills
    LoadLocalStore();
    // Follows the loading of the store; a token kept from the former server is dropped when the
    // server has changed.
    if (Get<PlatformServices>().CheckServerChange()) Preferences::Get().Delete("auth.user.token");

    // From here on the references that AssetLoader filled in are used; a null among them would end
    // the start.
    Get<MessageBoxService>().Bind(msgBox);
    Get<LoadingOverlay>().Bind(loadingPopup);
    Get<PopupMessage>().Init(mainMenu->popupMessage);
    // Taken while AssetLoader still has its own hold, and released in OnInitialSyncSucceeded.
    introHold_ = Get<IntroScreenLock>().Hold();
    Get<AppMenu>().Hud = mainMenu;
    Get<AppMenu>().Home = sceneObjects->RootSceneObject();
    Get<CameraFocus>().SetCamera(sceneObjects->SceneCamera());

    Get<ProgressSyncService>();
    // Those that have something to do in each frame do it in this order.
    Tick<PopupMessage>();
    Tick<EnergyRegenService>();
    Tick<ProgressSyncService>();
    Tick<CatalogService>();
    Tick<GameEventService>();
    Tick<FamilyCollectionService>();
    Tick<OfferService>();
    Get<GameServerClient>().Init();
    // Connected before anything is synchronised, so that a failure in the first exchanges already
    // counts when ShowFirstScreen chooses.
    Get<GameServerClient>().ExchangeCompleted.Add(this, &ApplicationManager::OnServerStatus);
    Get<NetworkMonitor>().Reset();
    Tick<NetworkMonitor>();

    Get<QuestManager>().Init(UserSettings::Get().isProductionQuests);
    Get<BoardQuestService>().Init();
    Get<QuestWorldStateService>().Init();
    Get<NarrativeUiHider>().Init();
    Get<DailyQuestService>().Init();
    Get<PiggyBankController>().Init();
    Get<MarathonWays>().Init();
    Tick<MarathonWays>();
    sceneObjects->Object().GetBelow<SceneQuestManager>()->Init();
    Get<DiaryService>();
    // Already in the ticker, but no frame can come between, as this method runs through without a
    // pause.
    Get<FamilyCollectionService>().Init();

    Get<HandshakeService>().Init();
    BeginToSynchronise();
    Get<ConnectionStatusPresenter>().Subscribe();
    Get<RegistrationDayCounter>().Init();
    Tick<RechargeService>();
    Get<ScreenplayManager>().Init(*this, sceneObjects);
    GuiConfigsInfo::Instance().Vfx.Init();
    mainMenu->Init();

    Get<Session>().ProfileUpdated.Add([](bool, bool) { ShowProfileId(); });
    // Has to be connected before StartAdvertising, or the first log-in could pass without its
    // steps.
    Get<Session>().LoggedIn.Add(RunLoginSteps);
    Tick<TurningAway>();
    // Added last, so it looks at a frame after the other services have had their turn.
    Tick<LaterLogin>();
    BeginSession();
    // Must stay last: with a loaded configuration and nothing to ask, it may reach
    // OnConsentHandled, and with it the first synchronisation, before it returns.
    StartAdvertising();
}

}  // namespace hearth
