/*
 * Turns what the sync service, the session, the network monitor and the local store report into
 * popups, message boxes and the loading overlay. A connection lost during play goes through the
 * recovery states: waiting is shown, then a retry is offered, and success clears both away. The
 * first synchronisation has its own routine, which waits, looks for a reason and asks the player;
 * most answers start it again, so the loop runs through the boxes. Each of these boxes has a
 * topic, by which it is withdrawn when its cause is gone. Subscribe has to run before any of the
 * reports are heard.
 */
#include "ui/connection/ConnectionStatusPresenter.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/store/LocalStore.h"
#include "data/sync/GameServerClient.h"
#include "data/sync/Session.h"
#include "engine/base/Text.h"
#include "engine/scene/Component.h"
#include "net/MultiPing.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/PopupMessage.h"
#include "ui/settings/ProgressWipeService.h"

namespace hearth {

namespace {

// Public name servers, which always answer.
const std::vector<std::pair<std::string, std::string>> PingTargets{
    {"resolver-1", "1.1.1.1"}, {"resolver-2", "9.9.9.9"}, {"resolver-3", "8.8.8.8"}, {"resolver-4", "208.67.222.222"}};

// Topics for the boxes of this presenter: one for the first synchronisation, one for a connection
// lost later. They are kept apart so that the end of one trouble doesn't take away the question
// about the other.
constexpr const char* NoServer = "no server";
constexpr const char* StillLost = "still lost";

// The server that runs with the game keeps its files on the same disk: when that is full, it can't answer.
const char* Cause(const char* ofConnection) {
    // Gives a term to localize, not a text. A store that can't save wins over the given term, so
    // both the popup and the retry box name the disk in that case.
    return GameRegister::Get<LocalStore>().CanSave() ? ofConnection : "DiskFull";
}

}  // namespace

void ConnectionStatusPresenter::Subscribe() {
    // It may still come, late as it is.
    GameRegister::Get<Session>().ProfileUpdated.Add([](bool, bool) {
        // The event alone is not enough: the box goes only once the profile is really there.
        if (GameRegister::Get<Session>().IsProfileReady()) GameRegister::Get<MessageBoxService>().Withdraw(NoServer);
    });
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    sync.RecoverStatusChanged.AddOnce(this, &ConnectionStatusPresenter::OnRecoveryStatus);
    sync.PlayLost.AddOnce(this, &ConnectionStatusPresenter::OnPlayLost);
    sync.BegunAnew.AddOnce(this, &ConnectionStatusPresenter::OnBegunAnew);
    GameRegister::Get<NetworkMonitor>().StateChanged.AddOnce(this, &ConnectionStatusPresenter::OnNetworkStateChanged);
    GameRegister::Get<LocalStore>().CanSaveChanged.AddOnce(this, &ConnectionStatusPresenter::OnCanSaveChanged);
}

bool ConnectionStatusPresenter::IsOnline() const {
    return GameRegister::Get<Session>().IsProfileReady();
}

// With NotificationKind::None nothing is shown, yet `onOffline` is still called. Just one of the
// two actions is chosen, by the same check as IsOnline, so a connection lost after the profile
// came still leads to `onOnline`.
void ConnectionStatusPresenter::RunIfOnline(const Action& onOnline, NotificationKind kind,
                                            const Action& onOffline) const {
    if (IsOnline()) {
        onOnline.CallIfAlive();
    } else {
        Notify(kind, "InternetConnectionRequired", true);
        onOffline.CallIfAlive();
    }
}

// `isError` only picks the colour of the popup; a message box looks the same either way. Other
// kinds show nothing.
void ConnectionStatusPresenter::Notify(NotificationKind kind, std::string_view term, bool isError) const {
    const std::string text = LocalizedText::Localize(term);
    if (kind == NotificationKind::MessageBox)
        GameRegister::Get<MessageBoxService>().ShowMessage(LocalizedText::Localize("Attention"), text);
    if (kind == NotificationKind::PopupText)
        GameRegister::Get<PopupMessage>().Show(text, isError ? PopupTextColors::Red : PopupTextColors::Green);
}

// --- A lost connection ---

void ConnectionStatusPresenter::OnRecoveryStatus(SyncRecoveryStatus status) {
    LoadingOverlay& overlay = GameRegister::Get<LoadingOverlay>();
    // A reference, so the assignments below change the client's own setting.
    bool& showsWaiting = GameRegister::Get<GameServerClient>().AutoLoadingOverlay;
    switch (status) {
        case SyncRecoveryStatus::Started:
            // Kept in a member because the hold must outlast this call: it lasts until Succeeded
            // sets it to null.
            waiting_ = overlay.Hold();
            overlay.Show();
            Notify(NotificationKind::PopupText, Cause("ConnectionLost"), true);
            // Only the first Started remembers the setting. If it was true and Started came twice,
            // the second would read the false written below, and Succeeded would then restore
            // false for good.
            if (!showedWaiting_) showedWaiting_ = showsWaiting;
            showsWaiting = false;
            break;
        case SyncRecoveryStatus::StillFailed:
            OfferRetry();
            break;
        case SyncRecoveryStatus::Succeeded:
            GameRegister::Get<MessageBoxService>().Withdraw(StillLost);
            // Cleared here as well as in the answer to the box, so that the next lost connection
            // can offer a retry again.
            offersRetry_ = false;
            waiting_ = nullptr;
            overlay.Hide();
            // Without a Started before it, nothing was remembered and the setting stays as it is.
            showsWaiting = showedWaiting_.value_or(showsWaiting);
            showedWaiting_.reset();
            break;
    }
}

// Whatever the game asks of the server meanwhile fails too: that is no news.
void ConnectionStatusPresenter::OfferRetry() {
    // The exchange sets the flag and gives back its old value, so repeated failures open one box
    // until it is answered or the connection recovers.
    if (std::exchange(offersRetry_, true)) return;
    MessageBoxService& box = GameRegister::Get<MessageBoxService>();
    box.Withdraw(MessageBoxService::DiskFull);  // this says the same
    box.Show({.title = LocalizedText::Localize("Attention"),
              .text = LocalizedText::Localize(Cause("ConnectionLostRetry")),
              .onOk =
                  [this] {
                      // Cleared before the retry: should that fail too, OfferRetry must be free to
                      // open a new box.
                      offersRetry_ = false;
                      // The overlay comes back only if a retry was really begun.
                      if (GameRegister::Get<ProgressSyncService>().RetryRecovery())
                          GameRegister::Get<LoadingOverlay>().Show();
                  },
              .mustBeAnswered = true,
              .topic = StillLost});
}

// Nobody has to tap for what is back by itself.
void ConnectionStatusPresenter::OnNetworkStateChanged(NetworkStateEventArgs state) {
    // Reports of other stages, and those of a failed connection, start nothing. The retry box
    // stays until Succeeded withdraws it.
    if (state.stage == PingStage::Connect && state.reachable) GameRegister::Get<ProgressSyncService>().RetryRecovery();
}

void ConnectionStatusPresenter::OnPlayLost() {
    Notify(NotificationKind::MessageBox, "PlayLost", true);
}

void ConnectionStatusPresenter::OnBegunAnew() {
    GameRegister::Get<ProgressWipeService>().AskToRestart("BegunAnewRestartApplicationMessage");
}

void ConnectionStatusPresenter::OnCanSaveChanged(bool canSave) {
    MessageBoxService& box = GameRegister::Get<MessageBoxService>();
    if (canSave)
        box.Withdraw(MessageBoxService::DiskFull);
    else
        box.ShowDiskFull();
}

// --- The first synchronisation ---

void ConnectionStatusPresenter::StartMonitoringInitialSyncOutcome(Component& host) {
    host.StartRoutine(MonitorInitialSync(&host));
}

// Ends quietly as soon as the profile is there. Otherwise it finishes with one box, and the answer
// to that box starts a new run, so no two questions come from the same run.
Routine ConnectionStatusPresenter::MonitorInitialSync(Ref<Component> host) {
    if (IsOnline()) co_return;
    // Started before the wait, so that the pings run beside it and add no time of their own. With
    // a timeout of 6 the value passed is 4500.
    const MultiPing::PingTargets pings = MultiPing::StartPings(PingTargets, static_cast<int>(InitialSyncTimeout * 750));
    co_await Seconds(InitialSyncTimeout);
    // Whom the server doesn't know by the token signs in again with the next attempt, and hears more.
    const ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    // This doubles the wait, from 6 to 12 seconds by default. The error is asked for again below,
    // because the later attempt may have changed it.
    if (sync.SyncError() == ServerResultCode::UNAUTHORIZED) co_await Seconds(InitialSyncTimeout);
    // The profile may have come during either wait, and then there is nothing to ask.
    if (IsOnline()) co_return;
    // Here the server did answer, so the pings would explain nothing, and a plain retry box would
    // hide the choice of a new game.
    if (sync.SyncError() == ServerResultCode::ILLEGAL_STATE) co_return OfferNewGame(host);
    MultiPing::Run();

    // Others can be reached, so it is the server that can't.
    const std::string text = MultiPing::AnySuccess(pings)
                                 ? Replace(LocalizedText::Localize("ServerProblemTryAgainLater"), "({0})", "")
                                 : LocalizedText::Localize("NoNetworkInitialMessage");
    // The topic lets the handler in Subscribe withdraw this box when the profile comes after all.
    // On Retry the sync is started first, then a fresh run waits for it.
    GameRegister::Get<MessageBoxService>().Show(
        {.title = LocalizedText::Localize("Attention"),
         .text = text,
         .onOk = {host.Get(),
                  [this, host] {
                      GameRegister::Get<ProgressSyncService>().RetryInitialSyncNow();
                      StartMonitoringInitialSyncOutcome(*host);
                  }},
         .okText = LocalizedText::Localize("Retry"),
         .mustBeAnswered = true,
         .topic = NoServer});
}

// Asks in two steps. Retry only waits again; starting from scratch leads to a warning, and only a
// yes there wipes the device. A no changes nothing and leads back to waiting, after which the
// first question can come again.
void ConnectionStatusPresenter::OfferNewGame(Ref<Component> host) {
    // Fills in what both questions share. With the same topic, either of them is withdrawn when
    // the profile arrives late.
    const auto ask = [](std::string_view term, MessageBoxRequest request) {
        request.title = LocalizedText::Localize("Attention");
        request.text = LocalizedText::Localize(term);
        request.mustBeAnswered = true;
        request.topic = NoServer;
        GameRegister::Get<MessageBoxService>().Show(std::move(request));
    };
    const auto onSure = [this, host](bool isSure) {
        // The wipe comes before the new wait, so that the wait is for a device without the old
        // game.
        if (isSure) ProgressWipeService::WipeDevice();
        StartMonitoringInitialSyncOutcome(*host);
    };
    // Copies `ask` and `onSure`, which are locals of OfferNewGame and would be gone if the answer
    // comes after it has returned.
    const auto onChoice = [=, this](bool waits) {
        if (waits) return StartMonitoringInitialSyncOutcome(*host);
        ask("WipeWarning", {.onResult = {host.Get(), onSure}, .takesAway = true});
    };
    ask("GameUnknown", {.onResult = {host.Get(), onChoice},
                        .okText = LocalizedText::Localize("Retry"),
                        .cancelText = LocalizedText::Localize("StartFromScratch")});
}

}  // namespace hearth
