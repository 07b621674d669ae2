#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Ticker.h"
#include "data/sync/InitialSyncBase.h"

namespace hearth {

struct NetworkStateEventArgs;
class PlayerProfileRepository;
class ServerClock;
class Session;
class SyncRecordsTable;
struct MergeActionStructure;
struct ProfileStructure;
struct TrackingInfoStructure;

// A lost connection, as the player has to be told of it.
enum class SyncRecoveryStatus : std::int32_t { Started, StillFailed, Succeeded };
BOOST_DESCRIBE_ENUM(SyncRecoveryStatus, Started, StillFailed, Succeeded)

// Brings what the player does to the server, which holds the one true copy of the progress.
//
// Every action on a board is recorded on the device. Some of them together, with a picture of their board, make a
// state; it is stored, sent, and sent again with every later request until the server has confirmed it. So nothing is
// lost by a lost connection, a lost answer or a crash, and since a state keeps its number, nothing counts twice. The
// answer brings the server's profile. What the player did meanwhile goes on; only when the server refuses, its profile
// replaces all.
class ProgressSyncService : public InitialSyncBase, public ITickable {
public:
    ProgressSyncService();
    void Init();
    void Tick(float deltaTime) override;

    // Belongs to the operation that changed the board and is saved with it. Without a time it happened now.
    void RecordAction(MergeActionStructure action);
    Event<const MergeActionStructure&> ActionRecorded;
    // For changes that are no action, such as an item moved to another cell.
    void SetNeedsSync();
    bool HasPendingSync() const;

    // Sends what is pending, if the road is free.
    void SyncNow();
    // For the moments at which the player may turn to another device, or come from one: tells what was played here, and
    // hears what was played there. Nobody waits for it, so the connection only counts as lost when that fails twice.
    void AskForNews();
    // Before a request to the server that builds on the player's progress: calls `onSuccess` when the server has all of
    // it, at once if there is nothing to send.
    void SyncIfNeedAndThen(Action onSuccess, ServerCommandChannel::ErrorHandler onError = nullptr);
    // The server may know more than the game, as when it refuses what seemed possible: hears how things stand, while
    // the board rests. Calls back in any case.
    void CatchUp(Action onDone = nullptr);
    // For responses that carry a profile. In full it replaces all that the player has, and what was not sent yet is
    // dropped; the flags say which counters of the top bar may show it at once.
    void ApplyProfile(const ProfileStructure& record, bool full, bool showStars = true, bool showCredits = true);
    // Forgets everything that was not sent, and takes the server's state. For another profile.
    void Resync(SuccessHandler onSuccess);
    // Another log-in in this run, as the server counts them: with its profile comes what only a log-in brings. The
    // server first hears what was played. One of the two is called, and without an answer all is as before.
    void LogInAgain(SuccessHandler onSuccess, ServerCommandChannel::ErrorHandler onNoAnswer);

    // The connection is lost.
    bool IsRecovering() const { return isRecovering_; }
    // Tries again to reach the server. False when the connection isn't lost.
    bool RetryRecovery();

    void SendProfileName();

    // A request is being made: the last chance to record something for it.
    Event<> SyncStarting;
    // The answer of a synchronisation has brought the server's profile; and then, in any case, it is dealt with.
    Event<> ProfileReceived, Answered;
    // The server's profile has replaced what the player had done.
    Event<> ProgressReverted;
    // The server could not take over something that the player had done.
    Event<> PlayLost;
    // The game was begun from scratch, and this device hadn't heard of it.
    Event<> BegunAnew;
    // A response of another service has brought a profile.
    Event<> ProfileApplied;
    Event<SyncRecoveryStatus> RecoverStatusChanged;

    Shared<TrackingInfoStructure> DeviceIds;  // sent at log-in

private:
    Shared<InitialSyncRequest> CreateSyncRequest(bool isInitial) override;
    void ApplySyncResponse(const InitialSyncResponse& response) override;
    bool KnowsMoreThan(const InitialSyncRequest& request) const override;
    bool IsAcceptableErrorCode(ServerResultCode code) const override;
    void OnSyncSucceeded(const InitialSyncResponse& response);
    void SendQuestion();

    // What the game has is a true picture of the player's board, and may be sent.
    bool KnowsBoard() const;
    // Pending work belongs to one board.
    void TurnToCurrentBoard();
    void PackState();
    // What was played since the request was made.
    bool HasGoneOn(const InitialSyncRequest& request) const;
    void FinishSync(bool isReverted, bool showStars, bool showCredits);

    void OnExchangeCompleted(const GameRequest& request, ServerStatus status, int elapsed, int frames);
    void OnNetworkStateChanged(NetworkStateEventArgs state);
    void StartRecovery(const std::string& reason);
    void ScheduleRecovery();
    void RecoveryTick();
    void EndRecovery();

    PlayerProfileRepository& repository_;
    SyncRecordsTable& records_;
    ServerClock& clock_;
    Session& session_;
    bool needsSync_;
    float elapsed_ = 0;  // with something pending, since the last request
    bool isRecovering_ = false;
    std::optional<std::int64_t> recoveryTime_;  // since when an attempt is due
    int questionsLeft_ = 0;                     // to be asked for news: two for each wish, as one may be lost
    bool isAskedAgain_ = false;                 // the next request, when it gets lost

    struct Waiting {
        Action onSuccess;
        ServerCommandChannel::ErrorHandler onError;
    };
    std::vector<Waiting> waiting_;  // for the road to be free
};

}  // namespace hearth
