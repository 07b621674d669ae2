/*
 * Collects what the player does, packs it into numbered states, and keeps these until the server
 * has answered for them. RecordAction and SetNeedsSync mark work as pending; Tick sends it after
 * an interval or when many actions have gathered; CreateSyncRequest packs it, and
 * ApplySyncResponse removes what was confirmed or puts the server's profile in place of the
 * game's. A lost connection switches Tick to recovery until an answer has been applied. The order
 * matters throughout: pending work belongs to the board in records_, so it must be packed before
 * that board changes.
 */
#include "data/sync/ProgressSyncService.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/logging/MobileLogger.h"
#include "core/time/TimeUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/store/LocalStore.h"
#include "data/store/PlayerProfileRepository.h"
#include "data/store/SyncRecordsTable.h"
#include "data/sync/AskServer.h"
#include "data/sync/ConfigService.h"
#include "data/sync/Session.h"
#include "data/sync/TaskService.h"
#include "engine/base/Guard.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/system/Localization.h"
#include "engine/system/Preferences.h"
#include "net/NetworkMonitor.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/message/MessageTypes.h"
#include "protocol/message/SyncMessages.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

namespace {

// In seconds of Tick, counted only while something is pending and no recovery runs.
constexpr float SyncInterval = 60;
// So many actions go out without waiting for the interval.
constexpr int MostPendingActions = 50;

// Whether the player will miss something when the server's state replaces the game's.
bool LosesPlay(const InitialSyncRequest& request, const InitialSyncResponse& response) {
    // With states 5 and 6 sent, a refusal that names only 5 loses play, while one that names both
    // loses none. A request without states loses nothing in either case.
    const std::vector<int>& taken = response.processedSynStateRecords;
    return std::ranges::any_of(request.syncStates, [&](const SyncStateStructure& state) {
        // Without its profile a game can't tell what its actions built on, and they count for nothing.
        if (response.IsOk()) return request.lastSynTime == 0 && !state.mergeActions.empty();
        // A refusal that names all states only brings what an answer that was lost had changed.
        return std::ranges::find(taken, state.recordId) == taken.end();
    });
}

}  // namespace

ProgressSyncService::ProgressSyncService()
    : repository_(GameRegister::Get<PlayerProfileRepository>()),
      records_(GameRegister::Get<SyncRecordsTable>()),
      clock_(GameRegister::Get<ServerClock>()),
      session_(GameRegister::Get<Session>()),
      // The last run may have moved items after it had packed these.
      needsSync_(records_.HasSyncStates()) {}

void ProgressSyncService::Init() {
    client_.ExchangeCompleted.Add(this, &ProgressSyncService::OnExchangeCompleted);
    monitor_.StateChanged.Add(this, &ProgressSyncService::OnNetworkStateChanged);
}

void ProgressSyncService::Tick(float deltaTime) {
    // The list is emptied before the loop, because SyncIfNeedAndThen may add to it again: once the
    // first has started an exchange, the others wait for the next free moment.
    if (!waiting_.empty() && !client_.IsBusy())
        for (const Waiting& each : std::exchange(waiting_, {}))
            Guard([&] { SyncIfNeedAndThen(each.onSuccess, each.onError); },
                  [] { return "one who waited for the server"; });
    // During a recovery neither questions nor the regular interval go on.
    if (isRecovering_) return RecoveryTick();
    if (questionsLeft_ > 0) SendQuestion();
    if (!HasPendingSync()) return;
    elapsed_ += deltaTime;
    if (elapsed_ >= SyncInterval || records_.PendingActionCount() >= MostPendingActions) SyncNow();
}

// --- What the player does ---

void ProgressSyncService::RecordAction(MergeActionStructure action) {
    // An action without a time gets that of the server's clock, not of the device.
    if (action.serverTime <= 0) action.serverTime = static_cast<int>(clock_.Now());
    // Must precede AddAction, or the action would be filed under the board that the player has
    // left.
    TurnToCurrentBoard();
    records_.AddAction(action, records_.BoardId());
    repository_.Save();
    ActionRecorded.Raise(action);
}

// For changes that no action describes: the next state carries them in its snapshot.
void ProgressSyncService::SetNeedsSync() {
    TurnToCurrentBoard();
    needsSync_ = true;
    repository_.Save();
}

bool ProgressSyncService::HasPendingSync() const {
    return records_.PendingActionCount() > 0 || needsSync_;
}

// A state belongs to one board. What is pending is therefore packed under the old id before the
// new one is set, as PackState reads the id from records_.
void ProgressSyncService::TurnToCurrentBoard() {
    const int board = GameRegister::Get<CurrentBoardContext>().BoardId;
    if (board == records_.BoardId()) return;
    if (HasPendingSync()) PackState();
    records_.SetBoardId(board);
}

// Takes a snapshot of the whole profile but sends only the grid of the board in records_, together
// with the actions that led to it.
void ProgressSyncService::PackState() {
    const ProfileStructure profile = repository_.CreateSnapshot();
    const std::vector<SyncStateStructure>& states = records_.SyncStates();

    SyncStateStructure state;
    state.boardId = records_.BoardId();
    // Ids count the seconds since the last server snapshot but must rise. With the time at 1000,
    // the snapshot at 940 and a last id of 60, the larger of 60 and 61 gives 61. So two states
    // packed within one second, or after the clock was set back, still differ.
    if (!states.empty())
        state.recordId = std::max(static_cast<int>(clock_.Now() - repository_.ServerSnapshot().syncTime),
                                  states.back().recordId + 1);
    state.gridItemUidSeq = profile.gridItemUidSeq;
    state.experience = profile.exp;
    state.stars = profile.stars;
    state.credits = profile.credits;
    state.energy = profile.energy;
    state.energyUpdateTime = profile.energyUpdateTime;
    if (profile.obtainedGenerators) state.obtainedGenerators = *profile.obtainedGenerators;
    // The main board lies in the profile itself, the others in gameBoards below.
    if (state.boardId == CurrentBoardContext::MainBoardId) {
        state.mergeGrid = profile.mergeGrid;
        state.inventory = *profile.inventory;
        state.inbox = profile.inbox;
        state.bubbles = profile.bubbles;
    }
    for (const GameBoardStructure& board : profile.gameBoards) {
        if (board.boardId == state.boardId) {
            state.mergeGrid = board.mergeGrid;
            state.inbox = board.inbox;
            if (board.bubbles) state.bubbles = *board.bubbles;
            state.bpExperience = board.bpExperience;
        }
        // Taken along whichever board the state is for; only the first such event counts.
        if (board.type == GameBoardType::BoardLess && !state.boardLessEventRecord)
            state.boardLessEventRecord =
                MakeShared<BoardLessEventRecord>(board.boardId, board.level, board.bpExperience);
    }
    // From here on the actions belong to the state and go out with it, again if need be, under the
    // same id.
    state.mergeActions = records_.TakeActions();
    needsSync_ = false;
    records_.Add(std::move(state));
}

// --- The road to the server ---

void ProgressSyncService::SyncNow() {
    // Nothing is lost by returning: elapsed_ is set back only when a request is built, so Tick
    // tries again in the next frame.
    if (!HasPendingSync() || client_.IsBusy() || !KnowsBoard()) return;
    SendSync({.onSuccess = {this, &ProgressSyncService::OnSyncSucceeded}});
}

void ProgressSyncService::AskForNews() {
    // Two tries, as the first may meet a connection that died unnoticed.
    questionsLeft_ = 2;
    SendQuestion();  // there may be no next frame when the window was put away
}

void ProgressSyncService::SendQuestion() {
    if (isRecovering_ || IsInitialSyncRunning() || client_.IsBusy() || !KnowsBoard()) return;
    // On the first try the count falls from 2 to 1 and the request is marked as one that may be
    // lost. If it fails, Tick sends the second, which takes the count to 0 and whose failure
    // counts. If it succeeds, OnExchangeCompleted cancels the second.
    isAskedAgain_ = --questionsLeft_ > 0;
    SendSync({.onSuccess = {this, &ProgressSyncService::OnSyncSucceeded}});
}

// Calls onSuccess at once when there is nothing to tell the server, onError at once when no
// attempt can be made now, and otherwise after an exchange. A caller may thus be called back
// before this returns.
void ProgressSyncService::SyncIfNeedAndThen(Action onSuccess, ServerCommandChannel::ErrorHandler onError) {
    if (!HasPendingSync() && !records_.HasSyncStates()) return onSuccess();
    // A recovery is worth waiting for while an attempt is scheduled or under way. After a failed
    // one nothing happens until RetryRecovery, and the caller is refused.
    const bool isTriedAgain = isRecovering_ && (recoveryTime_ || client_.IsBusy());
    if ((isRecovering_ && !isTriedAgain) || IsInitialSyncRunning() || !KnowsBoard()) {
        MobileLogger::Warning(
            "SyncIfNeedAndThen invoked during initial sync or recovery, which is usually because of server timeout, "
            "returning error status!",
            true);
        return onError(ServerResultCode::NET_CONNECT_ERROR);
    }
    // The answer that is on its way may confirm all this, or change what is to be sent.
    if (client_.IsBusy() || isTriedAgain) return waiting_.push_back({std::move(onSuccess), std::move(onError)});
    const auto refuse = [=, this](const GameResponse& response) {
        // When the refusal brought a profile and cost no play, the game has taken over what it
        // lacked, so the same question is put once more. Often nothing is left to send by then,
        // and onSuccess follows directly.
        const auto* const sync = dynamic_cast<const InitialSyncResponse*>(&response);
        const auto* const request = dynamic_cast<const InitialSyncRequest*>(response.request.get());
        // The game only had to hear of something.
        if (sync && request && sync->profileStructure && !LosesPlay(*request, *sync))
            return SyncIfNeedAndThen(onSuccess, onError);
        onError(response.ResultCode());
    };
    // Not quiet, since somebody waits for it: a long exchange may show the overlay, and a failure
    // the message.
    SendSync({.onSuccess = [onSuccess](const InitialSyncResponse&) { onSuccess(); },
              .onRefused = refuse,
              .onNetworkError = onError},
             false);
}

void ProgressSyncService::CatchUp(Action onDone) {
    // Marked as pending so that there is something to synchronise even if no action was recorded.
    SetNeedsSync();
    const auto done = [onDone](ServerResultCode) { onDone(); };
    AskServer<InitialSyncResponse>(
        [onDone] {
            // The synchronisation is all that is wanted, so no request of its own follows. A
            // failure leads to onDone as well.
            onDone();
            return Shared<GameRequest>();
        },
        nullptr, done);
}

Shared<InitialSyncRequest> ProgressSyncService::CreateSyncRequest(bool isInitial) {
    // Raised before pending work is looked at, so what listeners still record goes out with this
    // request.
    SyncStarting.Raise();
    elapsed_ = 0;
    const ConfigService& configs = GameRegister::Get<ConfigService>();
    const auto request = MakeShared<InitialSyncRequest>();
    // The mark holds for this one request; the next starts without it.
    request->mayBeLost = std::exchange(isAskedAgain_, false);
    request->lastSynTime = repository_.ServerSnapshot().syncTime;
    const bool hasAnything = HasPendingSync() || records_.HasSyncStates();
    // A first request is a Handshake when the board is known and the device has a profile or
    // records to tell of, else Initial. Later ones are Regular, but Recovery when the board is
    // unknown or a recovery has nothing to send. Only Handshake and Regular carry states.
    if (isInitial)
        request->type = KnowsBoard() && (request->lastSynTime != 0 || !records_.IsEmpty()) ? SyncType::Handshake
                                                                                           : SyncType::Initial;
    else
        request->type = KnowsBoard() && (hasAnything || !isRecovering_) ? SyncType::Regular : SyncType::Recovery;

    if (request->type == SyncType::Regular || request->type == SyncType::Handshake) {
        // With nothing new but unanswered states, those go out again unchanged. With neither, a
        // state is packed all the same, so the list is not empty.
        if (HasPendingSync() || !records_.HasSyncStates()) PackState();
        request->syncStates = records_.SyncStates();
    }
    // A state that went out must be known after a crash, or its actions would go out once more in another one.
    GameRegister::Get<LocalStore>().Commit();

    request->configVersion = configs.AppliedConfigVersion();
    request->clientLocalTime = TimeUtils::NowText();
    // The link is removed from the request's copy; DeviceIds keeps its own.
    if (isInitial && DeviceIds) {
        request->trackingInfo = MakeShared<TrackingInfoStructure>(*DeviceIds);
        request->trackingInfo->referenceLink.reset();
    }
    if (isRecovering_) MobileLogger::Log("SYNC_RECOVERY: >> $" + MessageText(*request));
    return request;
}

void ProgressSyncService::ApplySyncResponse(const InitialSyncResponse& response) {
    // Taken from refusals too, before anything below reads the clock.
    clock_.SetServerTime(response.serverTime);
    // The states stay in records_ and go out with the next request.
    if (!response.IsOk() && !response.profileStructure) return;  // refused, and nothing to go on with

    // An answer to a game that went on meanwhile must not undo what was done since the request.
    const auto* const request = dynamic_cast<const InitialSyncRequest*>(response.request.get());
    // Without a known request the answer is treated as a log-in. Past this line, !isLogin
    // therefore implies that request is not null.
    const bool isLogin = !request || request->type == SyncType::Initial || request->type == SyncType::Handshake;
    const bool losesPlay = request && LosesPlay(*request, response);
    // A refusal that costs no play would still replace the profile and undo what was played since
    // the request. In that case the profile is left unapplied and another synchronisation is asked
    // for.
    if (!isLogin && !response.IsOk() && !losesPlay && HasGoneOn(*request)) {
        EndRecovery();
        // As if the answer had been lost: what was played since goes along with the next question.
        return CatchUp();
    }
    // Only the states that were sent are confirmed: if 5 and 6 went out and 7 was packed
    // meanwhile, 7 stays. After a log-in or a refusal the server's state replaces the game's, and
    // all states go.
    const bool goesOn = response.IsOk() && !isLogin;
    if (goesOn)
        records_.Remove(request->syncStates);
    else
        records_.ClearSyncStates();
    EndRecovery();

    if (response.profileStructure) {
        // Applied in full only if nothing was played since the request; otherwise the newer play
        // on the device has to survive.
        const bool isFull = !goesOn || (!HasPendingSync() && !records_.HasSyncStates());
        repository_.ApplyServerSnapshot(*response.profileStructure, isFull);
        ProfileReceived.Raise();
        if (response.enterAccount && response.enterAccount->questTasks)
            GameRegister::Get<TaskService>().UpdateActiveTasks(*response.enterAccount->questTasks);
        if (response.enterAccount && !isLogin) session_.AccountRenewed.Raise(*response.enterAccount);
    }
    Answered.Raise();
    // Wipes the remaining records, as they built on a profile that is no longer in force.
    if (!goesOn) FinishSync(!response.IsOk(), true, true);
    // Comes after the new profile is in place, so a listener sees what the player is left with.
    if (losesPlay) PlayLost.Raise();
    if (response.ResultCode() == ServerResultCode::ALREADY_WIPED) BegunAnew.Raise();
}

// Either something is not packed yet, or a state was packed after the request and made the list
// longer than the one that was sent.
bool ProgressSyncService::HasGoneOn(const InitialSyncRequest& request) const {
    return HasPendingSync() || records_.SyncStates().size() > request.syncStates.size();
}

void ProgressSyncService::OnSyncSucceeded(const InitialSyncResponse&) {
    MobileLogger::Log("Successfully synced progress", true);
    session_.OnProfileUpdated(true, true);
}

// While this is false no regular synchronisation starts, and CreateSyncRequest sends no states.
bool ProgressSyncService::KnowsBoard() const {
    return GameRegister::Get<ConfigService>().IsConfigActual() && repository_.IsLoaded();
}

bool ProgressSyncService::KnowsMoreThan(const InitialSyncRequest& request) const {
    // The case of a kept profile whose configuration was not yet actual: the first request could
    // only be Initial, and the configuration came with the answer. The next one becomes a
    // Handshake with the states, for which this is false, so it is not repeated endlessly.
    return request.type == SyncType::Initial && request.lastSynTime != 0 && KnowsBoard();
}

bool ProgressSyncService::IsAcceptableErrorCode(ServerResultCode code) const {
    // Two refusals also end the first synchronisation.
    return code == ServerResultCode::OK || code == ServerResultCode::SYNC_ERROR ||
           code == ServerResultCode::ALREADY_WIPED;
}

void ProgressSyncService::ApplyProfile(const ProfileStructure& record, bool full, bool showStars, bool showCredits) {
    repository_.ApplyServerSnapshot(record, full);
    // A partial record leaves pending actions and states alone; a full one discards them.
    if (full) FinishSync(false, showStars, showCredits);
    ProfileApplied.Raise();
}

void ProgressSyncService::FinishSync(bool isReverted, bool showStars, bool showCredits) {
    // Cleared before the listeners are called, so that what they record in response is kept.
    needsSync_ = false;
    records_.Wipe();
    if (isReverted) ProgressReverted.Raise();
    session_.OnProfileUpdated(showStars, showCredits);
}

void ProgressSyncService::Resync(SuccessHandler onSuccess) {
    // What was not yet sent is given up on purpose, before the request is built.
    needsSync_ = false;
    records_.Wipe();
    SendInitialSync({[=, this](const InitialSyncResponse& response) {
        onSuccess(response);
        ProgressReverted.Raise();
    }});
}

void ProgressSyncService::LogInAgain(SuccessHandler onSuccess, ServerCommandChannel::ErrorHandler onNoAnswer) {
    AskServer<InitialSyncResponse>(
        [this] {
            // Built as a first request, though it doesn't pass through SendSync. Hence the
            // response is applied and logged in the handler below.
            const Shared<InitialSyncRequest> request = CreateSyncRequest(true);
            request->quiet = true;
            return request;
        },
        [=, this](const InitialSyncResponse& response) {
            ApplySyncResponse(response);
            if (!response.IsOk()) LogErrorResponse(response);
            // A refusal that is not acceptable reaches onNoAnswer too, so that handler must not
            // assume a lost connection.
            if (!IsAcceptableErrorCode(response.ResultCode())) return onNoAnswer(response.ResultCode());
            onSuccess(response);
            ProgressReverted.Raise();  // the player may have gone on with another device
        },
        onNoAnswer);
}

// --- A lost connection ---

void ProgressSyncService::OnExchangeCompleted(const GameRequest& request, ServerStatus status, int elapsed, int) {
    // The failure of a first question starts no recovery, because the second follows.
    if (request.mayBeLost) {
        if (status != ServerStatus::OK) return;
        if (questionsLeft_ == 1) questionsLeft_ = 0;
    }
    if (status != ServerStatus::OK) {
        // The first synchronisation has its own repeats in InitialSyncBase.
        if (!IsInitialSyncRunning()) StartRecovery("Connection error");
    } else if (elapsed >= SyncInterval * 1000) {
        // The machine slept meanwhile, and the answer has brought the time of before: the next one follows at once.
        SetNeedsSync();
        // With this and the pending mark, the next Tick outside a recovery reaches the interval at
        // once.
        elapsed_ = SyncInterval;
    }
}

void ProgressSyncService::OnNetworkStateChanged(NetworkStateEventArgs state) {
    // External results come from the game's own exchanges, which OnExchangeCompleted judges
    // already.
    if (state.stage == PingStage::Connect && state.source != PingSource::External && !state.reachable && !isRecovering_)
        StartRecovery("NetworkMonitor ping fail");
}

// Only the first failure schedules an attempt. Later ones announce StillFailed and leave the next
// attempt to RetryRecovery.
void ProgressSyncService::StartRecovery(const std::string& reason) {
    const SyncRecoveryStatus status = isRecovering_ ? SyncRecoveryStatus::StillFailed : SyncRecoveryStatus::Started;
    MobileLogger::Warning(reason + " => SYNC_RECOVERY " + std::string(EnumName(status)) + "!", true);
    if (!isRecovering_) ScheduleRecovery();
    // Set before the event, so a listener can call RetryRecovery right away.
    isRecovering_ = true;
    RecoverStatusChanged.RaiseAs("RecoverStatusChanged", status);
}

void ProgressSyncService::ScheduleRecovery() {
    // The time is now, so the attempt goes out with the next Tick that finds the channel free.
    recoveryTime_ = clock_.Now();
    MobileLogger::Warning(Format("SYNC_RECOVERY: scheduling next attempt to {0}...", *recoveryTime_), true);
}

bool ProgressSyncService::RetryRecovery() {
    if (isRecovering_) ScheduleRecovery();
    return isRecovering_;
}

void ProgressSyncService::RecoveryTick() {
    if (!recoveryTime_ || client_.IsBusy()) return;
    MobileLogger::Warning(Format("SYNC_RECOVERY: ...attempting send again (was scheduled at {0}, i.e. {1} sec ago)",
                                 *recoveryTime_, clock_.Now() - *recoveryTime_),
                          true);
    // Reset before sending, or every free Tick would start another attempt.
    recoveryTime_.reset();
    // An exchange that fails altogether is noticed by OnExchangeCompleted.
    const auto goOn = [this] {
        // A refusal that brought a profile has already ended the recovery in ApplySyncResponse.
        if (isRecovering_) StartRecovery("Connection error");
    };
    SendSync({.onSuccess = {this, &ProgressSyncService::OnSyncSucceeded},
              .onRefused = [=](const GameResponse&) { goOn(); },
              .onNetworkError =
                  [=](ServerResultCode code) {
                      // Other errors arrive through OnExchangeCompleted; handling them here too
                      // would announce the same failure twice.
                      if (code == ServerResultCode::NET_NO_RESPONSE) goOn();
                  }});
}

void ProgressSyncService::EndRecovery() {
    recoveryTime_.reset();
    // Called for answers outside a recovery as well, which must raise no event.
    if (!std::exchange(isRecovering_, false)) return;
    RecoverStatusChanged.RaiseAs("RecoverStatusChanged", SyncRecoveryStatus::Succeeded);
    MobileLogger::Warning("SYNC_RECOVERY: successfully completed!", true);
}

// --- Who plays ---

void ProgressSyncService::SendProfileName() {
    const auto request = MakeShared<ProfileNameRequest>();
    request->lang = Localization::Get().Current();
    request->name = Preferences::Get().Text("LOCAL_NICKNAME");
    // Nobody waits for this one: its failure shows the player no message.
    request->quiet = true;
    client_.Send(request);
}

}  // namespace hearth
