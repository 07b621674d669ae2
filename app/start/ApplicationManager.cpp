/*
 * Carries the start from a waking object to a playable game as a chain of callbacks. The cloud's
 * answer, its failure or a time limit leads to InitializeServices, which ends in StartAdvertising;
 * from there the way goes on to OnConsentHandled, which sends the first synchronisation, and its
 * success picks the first screen and lets go of the curtain. The flags hasServices_,
 * isInitialized_ and isPlaying_ mark how far the chain has come and are not set back.
 */
#include "app/start/ApplicationManager.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Wait.h"
#include "core/logging/AnalyticsService.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "data/platform/PlatformServices.h"
#include "data/sync/ConfigService.h"
#include "data/sync/GameServerClient.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/PlaylistController.h"
#include "engine/system/Application.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Input.h"
#include "hub/LinkedProfileHandler.h"
#include "hub/MainMenu.h"
#include "location/scene/SceneObjectsContainer.h"
#include "net/ServerStatus.h"
#include "notices/LoadingOverlay.h"
#include "protocol/message/SyncMessages.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"
#include "quests/rules/QuestManager.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "services/rules/ads/AdvertisingIdProvider.h"
#include "services/rules/ads/TrackingConsent.h"
#include "services/rules/analytics/AnrSupervisorBridge.h"
#include "story/tutorial/screen/Tutorial.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/curtain/IntroScreenLock.h"
#include "ui/popups/BackActionRegistry.h"
#include "ui/popups/GdprPopup.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/TestMarker.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ApplicationManager);

namespace {

constexpr double LongestCloudStart = 10;  // seconds

// Once for each installation. The curtain waits for the answer.
void AskForConsent(const Action& then) {
    // What counts is that there is an answer, not what it says: a refusal is not asked about
    // again.
    if (!GameSettings::IsGdprPopupEnabled || GameRegister::Get<TrackingConsent>().Answer()) return then();
    IntroScreenLock& lock = GameRegister::Get<IntroScreenLock>();
    lock.SetAwaitsPlayer(true);
    // The hold is taken while the callback is built, before the window shows, and lives inside it.
    // So the curtain stays held until the player has answered, even if other holds are released
    // meanwhile.
    Windows::Find<GdprPopup>()->Show([&lock, curtain = lock.Hold(), then] {
        lock.SetAwaitsPlayer(false);
        curtain->Release();
        then();
    });
}

void BeginAdvertising(const Action& onReady) {
    // Guarded so that a failure here still leads to the next line, which passes onReady on; at
    // most starts the first synchronisation hangs on that callback.
    Guard([] { GameRegister::Get<AdvertisingIdProvider>().Start(); },
          [] { return "the device's name for advertisers"; });
    GameRegister::Get<AdvertisingBehaviour>().InitAndShowGdprOverlays(onReady);
}

}  // namespace

void ApplicationManager::OnStart() {
    Application::Get().Quitting.Add(this, [] { GameRegister::Get<AnrSupervisorBridge>().StopWatchdog(); });
    // The game starts with or without the cloud.
    Wait::ForSeconds(LongestCloudStart, {this, [this] {
                                             // An answer doesn't cancel the timer, so it looks at
                                             // the flag: after an answer at 3 seconds it finds
                                             // true at 10 and does nothing.
                                             if (!hasServices_) OnCloudAnswer("no answer");
                                         }});
    try {
        OutsideServices::Get().cloud->Initialize("production", {this, &ApplicationManager::OnCloudAnswer});
    } catch (const std::exception& error) {
        // An exception counts as an answer, so the start goes on at once instead of waiting out
        // the ten seconds.
        OnCloudAnswer(error.what());
    }
}

// Can run twice: for the timer at 10 seconds and for a cloud that answers at 12. The second call
// still reports its error, but InitializeServices then returns at once.
void ApplicationManager::OnCloudAnswer(const std::string& error) {
    if (!error.empty()) {
        MobileLogger::Error("CLOUD SERVICES ERROR: " + OneLine(error), true);
        GameRegister::Get<AnalyticsService>().LogException("CLOUD SERVICES ERROR", Error(error));
    }
    InitializeServices();
}

// Whether to ask stands in the configuration. At the very first start that comes with the first synchronisation, and
// advertising waits for it.
void ApplicationManager::StartAdvertising() {
    if (GameRegister::Get<ConfigService>().IsLoaded())
        return AskForConsent({this, [this] { BeginAdvertising({this, &ApplicationManager::OnConsentHandled}); }});
    // Here the order is turned round: the configuration comes with the synchronisation that
    // OnConsentHandled sends, so waiting for consent first would never end. The later round gets
    // no callback, because OnConsentHandled has run by then and would send the first
    // synchronisation again.
    Wait::While([] { return !GameRegister::Get<ConfigService>().IsLoaded(); },
                {this, [] { AskForConsent([] { BeginAdvertising(nullptr); }); }});
    OnConsentHandled();
}

void ApplicationManager::OnConsentHandled() {
    // AssetLoader waits for this flag to release its own hold on the curtain; introHold_ keeps it
    // down until the synchronisation succeeds.
    isInitialized_ = true;
    GameRegister::Get<ConnectionStatusPresenter>().StartMonitoringInitialSyncOutcome(*this);
    GameRegister::Get<ProgressSyncService>().SendInitialSync({this, &ApplicationManager::OnInitialSyncSucceeded});
    sceneObjects->Activate();
    testMarker->TryShow();
    GameRegister::Get<LoadingOverlay>().Hide();
}

void ApplicationManager::OnInitialSyncSucceeded(const InitialSyncResponse& response) {
    // A refused synchronisation may come without a profile or an account.
    const ProfileStructure* profile = response.profileStructure.get();
    MobileLogger::Log(Format("Initial sync successfully authorized as profile #{0}", profile ? profile->id : 0));
    GameRegister::Get<QuestManager>().InvalidateAll(true, false);
    sceneObjects->ShowWhenDrawn();  // as the player has restored it
    GameRegister::Get<GameServerClient>().LogFailures = true;

    Session& session = GameRegister::Get<Session>();
    session.OnProfileUpdated(true, true);
    GameRegister::Get<LoadingOverlay>().Hide();
    GameRegister::Get<PlatformServices>().RegisterForNotifications();
    GameRegister::Get<ProgressSyncService>().SendProfileName();
    if (response.enterAccount) session.OnLoginResponse(*response.enterAccount);
    // Has to stand before ShowFirstScreen, which chooses by this count. Without a profile in the
    // response the count stays as it was.
    if (profile) GameRegister::Get<PlayerProfile>().loginCount = profile->loginCount;
    testMarker->InitId(GameRegister::Get<PlayerProfile>().Id());

    // The volume is read first, because the fade begins by setting it to 0, which would otherwise
    // be kept as the theme's own.
    gamePlaceSwitch.CaptureThemeVolume();
    gamePlaceSwitch.FadeInTheme();
    // Chosen before introHold_ is released, so that the curtain rises over a screen that is
    // already there.
    ShowFirstScreen();
    if (introHold_) introHold_->Release();
    if (response.enterAccount && response.enterAccount->showTutorial)
        Windows::Find<Tutorial>()->Activate(response.enterAccount->tutorialStages);
    OfferAccountLink();
    isPlaying_ = true;
}

// The configuration says when.
void ApplicationManager::OfferAccountLink() {
    ConfigService& configs = GameRegister::Get<ConfigService>();
    const auto offer = [&configs] {
        MobileLogger::Warning(
            Format("::: Перед выводом привязки ConfigsSyncController.IsLoaded={0}", configs.IsConfigActual()));
        GameRegister::Get<LinkedProfileHandler>().OfferAccountLink();
    };
    if (configs.IsLoaded())
        offer();
    else
        configs.ConfigsReceived.Add([offer](const ConfigsPush&) { offer(); });
}

void ApplicationManager::ShowFirstScreen() {
    const int logins = GameRegister::Get<PlayerProfile>().loginCount;
    // With both settings on, a count of 1 or 5 opens the board and a count of 0 does not. A missed
    // quest completion keeps the player at home; the greetings after the log-in play it.
    const bool isWanted = !GameRegister::Get<ProgressSyncService>().HasSyncError() && !hasServerFailed_ &&
                          !GameRegister::Get<QuestManager>().GetMissedCompletion() &&
                          ((GameSettings::ShowMergeMenuFirstTime && logins == 1) ||
                           (GameSettings::ShowMergeMenuSubsequentTimes && logins > 1));
    // Without a home there is nothing else to show.
    if (isWanted || !GameSettings::IsVisibleMeta) return MergeMenu::Get().Show(PopupAnimationKind::DownUpBounce, true);
    MergeMenu::Get().DrawAhead();
    if (gamePlaceSwitch.mainThemeController) gamePlaceSwitch.mainThemeController->Start("MainTheme", "Home_music");
}

void ApplicationManager::OnServerStatus(const GameRequest&, ServerStatus status, int, int) {
    // One bad status before ShowFirstScreen is enough, and a later OK doesn't clear it: true
    // combined with false stays true.
    hasServerFailed_ |= status != ServerStatus::OK;
}

void ApplicationManager::OnFrame() {
    // Frames already come while the cloud is being waited for, and the services must not be asked
    // for before InitializeServices has begun to make them in their order.
    if (!hasServices_) return;
    // Guarded so that a failing report doesn't cost the player the back key in the same frame.
    Guard([] { GameRegister::Get<AnrSupervisorBridge>().SendReport(); }, [] { return "report of the watchdog"; });
    if (Input::Get().WasKeyPressed(Key::Back)) GameRegister::Get<BackActionRegistry>().RunBackAction();
}

}  // namespace hearth
