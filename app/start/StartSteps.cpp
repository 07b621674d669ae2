#include "app/start/ApplicationManager.h"
#include "app/start/LoginSteps.h"
#include "board/rules/RechargeService.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Ticker.h"
#include "core/logging/ErrorReporter.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/LoadLocalStore.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/EnergyService.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/PiggyBankController.h"
#include "engine/system/Device.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/OutsideServices.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/rules/GameEventService.h"
#include "events/screen/marathon/MarathonWays.h"
#include "location/scene/SceneObjectsContainer.h"
#include "net/GameServerClient.h"
#include "net/HandshakeService.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/PopupMessage.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/record/AccountRecords.h"
#include "quests/rules/BoardQuestService.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestWorldStateService.h"
#include "quests/rules/daily/DailyQuestService.h"
#include "quests/scene/SceneQuestManager.h"
#include "services/rules/AssetBundleService.h"
#include "services/rules/PlatformServices.h"
#include "services/rules/UserSettings.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "services/rules/analytics/AnalyticsService.h"
#include "services/rules/analytics/AnrSupervisorBridge.h"
#include "services/rules/analytics/InstallAttributionBehaviour.h"
#include "services/rules/analytics/RegistrationDayCounter.h"
#include "services/rules/analytics/SessionCounter.h"
#include "services/rules/analytics/StatsEventReporter.h"
#include "story/diary/rules/DiaryService.h"
#include "story/screenplay/rules/ScreenplayManager.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/curtain/IntroScreenLock.h"
#include "ui/helpers/CameraFocus.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"
#include "ui/hud/NarrativeUiHider.h"

// The start, step by step. Whoever builds a missing service gives its line an operation.
namespace hearth {

struct StartSteps {
    using Self = ApplicationManager;

    template <class Tickable>
    static void Tick() {
        GameRegister::Get<Ticker>().Add(GameRegister::Get<Tickable>());
    }

    static void Watchdog(Self&) {
        AnrSupervisorBridge& watchdog = GameRegister::Get<AnrSupervisorBridge>();
        watchdog.StartWatchdog();
        if (UserSettings::Get().isAnrSupervisorDebug) watchdog.GenerateTestAnr();
    }
    static void SocialNetwork(Self&) {
        hearth::SocialNetwork& network = *OutsideServices::Get().social;
        if (network.IsInitialized())
            network.ReportActivation();
        else
            network.Initialize([&network] { network.ReportActivation(); });
    }
    static void Platform(Self&) { GameSettings::PlatformId = UserSettings::Get().platformId; }
    static void Attribution(Self&) { GameRegister::Get<InstallAttributionBehaviour>().Start(); }
    static void ServerClient(Self&) { GameRegister::Get<GameServerClient>(); }
    static void ErrorReports(Self&) {
        ErrorReporter::Init(
            [] {
                PlatformServices& platform = GameRegister::Get<PlatformServices>();
                return ErrorReporter::Player{platform.Credentials().platformId, platform.ShownAccountId(),
                                             GameRegister::Get<PlayerProfile>().Id(), Device::Get().Model()};
            },
            [](std::string subject, std::string body) {
                auto report = MakeShared<ErrorReportRequest>();
                report->subject = std::move(subject);
                report->body = std::move(body);
                GameRegister::Get<GameServerClient>().Send(std::move(report));
            });
    }
    static void Content(Self&) { GameRegister::Get<AssetBundleService>().Init(); }
    static void Data(Self&) {
        GameRegister::Get<ResourceManager>();
        GameRegister::Get<PlayerProfile>();  // which the store then fills
        GameRegister::Get<Ticker>();
    }
    static void LocalStore(Self&) { LoadLocalStore(); }
    static void ServerChange(Self&) {
        if (GameRegister::Get<PlatformServices>().CheckServerChange()) Preferences::Get().Delete("auth.user.token");
    }
    static void Messages(Self& self) {
        GameRegister::Get<MessageBoxService>().Bind(self.msgBox);
        GameRegister::Get<LoadingOverlay>().Bind(self.loadingPopup);
        GameRegister::Get<PopupMessage>().Init(self.mainMenu->popupMessage);
    }
    static void Curtain(Self& self) { self.introHold_ = GameRegister::Get<IntroScreenLock>().Hold(); }
    static void Menu(Self& self) {
        GameRegister::Get<AppMenu>().MainMenu = self.mainMenu;
        GameRegister::Get<AppMenu>().SceneObjects = self.sceneObjects;
    }
    static void HomeCamera(Self& self) { GameRegister::Get<CameraFocus>().SetCamera(self.sceneObjects->SceneCamera()); }
    static void Sync(Self&) { GameRegister::Get<ProgressSyncService>(); }
    static void EveryFrame(Self&) {
        Tick<PopupMessage>();
        Tick<EnergyRegenService>();
        Tick<ProgressSyncService>();
        Tick<CatalogService>();
        Tick<OfferService>();
        Tick<GameEventService>();
    }
    static void ServerRoad(Self& self) {
        GameServerClient& client = GameRegister::Get<GameServerClient>();
        client.Init();
        client.ExchangeCompleted.Add(&self, &Self::OnServerStatus);
    }
    static void Network(Self&) {
        GameRegister::Get<NetworkMonitor>().Reset();
        Tick<NetworkMonitor>();
    }
    static void Quests(Self&) {
        GameRegister::Get<QuestManager>().Init(UserSettings::Get().isProductionQuests);
        GameRegister::Get<BoardQuestService>().Init();
        GameRegister::Get<QuestWorldStateService>().Init();
        GameRegister::Get<NarrativeUiHider>().Init();
    }
    static void DailyQuests(Self&) { GameRegister::Get<DailyQuestService>().Init(); }
    static void PiggyBank(Self&) { GameRegister::Get<PiggyBankController>().Init(); }
    static void GiftMarathon(Self&) {
        GameRegister::Get<MarathonWays>().Init();
        Tick<MarathonWays>();
    }
    static void QuestObjects(Self& self) { self.sceneObjects->Object().GetBelow<SceneQuestManager>()->Init(); }
    static void Collections(Self&) {
        GameRegister::Get<FamilyCollectionService>().Init();
        Tick<FamilyCollectionService>();
    }
    static void Handshake(Self&) { GameRegister::Get<HandshakeService>().Init(); }
    static void SyncInit(Self&) {
        ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
        sync.Init();
        sync.DeviceIds = MakeShared<TrackingInfoStructure>();
        sync.DeviceIds->appsFlyerId = GameRegister::Get<InstallAttributionBehaviour>().AttributionId;
    }
    static void Connection(Self&) { GameRegister::Get<ConnectionStatusPresenter>().Subscribe(); }
    static void RegistrationDay(Self&) { GameRegister::Get<RegistrationDayCounter>().Init(); }
    static void Recharge(Self&) { Tick<RechargeService>(); }
    static void Diary(Self&) { GameRegister::Get<DiaryService>(); }
    static void Screenplays(Self& self) { GameRegister::Get<ScreenplayManager>().Init(self, self.sceneObjects); }
    static void Effects(Self&) { GuiConfigsInfo::Instance().Vfx.Init(); }
    static void MainMenu(Self& self) { self.mainMenu->Init(); }
    static void LogIn(Self&) {
        Session& session = GameRegister::Get<Session>();
        session.ProfileUpdated.Add([](bool, bool) { ShowProfileId(); });
        session.LoggedIn.Add(RunLoginSteps);
    }
    static void ShowProfileId() {
        if (const int id = GameRegister::Get<PlayerProfile>().Id(); id > 0)
            GameRegister::Get<IntroScreenLock>().SetProfileId(std::to_string(id));
    }
    static void Profile(Self&) {
        try {
            Device& device = Device::Get();
            GameRegister::Get<StatsEventReporter>().SendEvent(StatsEventReporter::AppLaunch,
                                                              {{"deviceModel", device.Model()},
                                                               {"os", device.OperatingSystem()},
                                                               {"ver", GameSettings::AppVersion()}});
            ShowProfileId();
            SessionCounter& sessions = GameRegister::Get<SessionCounter>();
            sessions.Increment();
            sessions.ReportSession();
        } catch (const std::exception& error) {
            GameRegister::Get<AnalyticsService>().LogException("POST-INITIALIZE ERROR", error);
            MobileLogger::Error("POST-INITIALIZE ERROR", error, true);
        }
    }
    static void Advertising(Self& self) { self.StartAdvertising(); }
};

std::span<const ApplicationManager::Step> ApplicationManager::Steps() {
    static constexpr Step steps[] = {
        {"watchdog", StartSteps::Watchdog},
        {"social network", StartSteps::SocialNetwork},
        {"platform", StartSteps::Platform},
        {"install attribution", StartSteps::Attribution},
        {"server client", StartSteps::ServerClient},
        {"error reports", StartSteps::ErrorReports},
        {"content", StartSteps::Content},
        {"data", StartSteps::Data},
        {"local store", StartSteps::LocalStore},
        {"server change", StartSteps::ServerChange},
        {"messages to the player", StartSteps::Messages},
        {"curtain", StartSteps::Curtain},
        {"menu", StartSteps::Menu},
        {"the home's camera", StartSteps::HomeCamera},
        {"synchronisation", StartSteps::Sync},
        {"services of every frame", StartSteps::EveryFrame},
        {"road to the server", StartSteps::ServerRoad},
        {"network monitor", StartSteps::Network},
        {"quests", StartSteps::Quests},
        {"daily quests", StartSteps::DailyQuests},
        {"piggy bank", StartSteps::PiggyBank},
        {"gift marathon", StartSteps::GiftMarathon},
        {"the home's quest objects", StartSteps::QuestObjects},
        {"diary", StartSteps::Diary},
        {"collections", StartSteps::Collections},
        {"handshake", StartSteps::Handshake},
        {"synchronisation begins", StartSteps::SyncInit},
        {"connection messages", StartSteps::Connection},
        {"registration day", StartSteps::RegistrationDay},
        {"recharge", StartSteps::Recharge},
        {"screenplays", StartSteps::Screenplays},
        {"effects", StartSteps::Effects},
        {"main menu", StartSteps::MainMenu},
        {"log-in", StartSteps::LogIn},
        {"profile", StartSteps::Profile},
        {"advertising", StartSteps::Advertising},
    };
    return steps;
}

}  // namespace hearth
