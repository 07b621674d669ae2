#pragma once

#include <optional>

#include "data/sync/ServerService.h"

namespace hearth {

class NetworkMonitor;
struct InitialSyncRequest;
struct InitialSyncResponse;

// Synchronises the game with the server. The first time after the start is stubborn: it is tried again every ten
// seconds, for as long as the server can be reached, until it succeeds. Whatever is synchronised meanwhile counts as
// the next try.
class InitialSyncBase : public ServerService {
public:
    using SuccessHandler = Callback<void(const InitialSyncResponse&)>;

    // Calls back once, with the response that brought the player's state.
    void SendInitialSync(SuccessHandler onSuccess);
    bool IsInitialSyncRunning() const { return onInitialSuccess_.has_value(); }
    // For a player who asks for it: doesn't wait until it is tried again.
    void RetryInitialSyncNow();
    // Why the server refused a synchronisation of this run, the last one that it refused; OK when there was none.
    ServerResultCode SyncError() const { return syncError_; }
    bool HasSyncError() const { return syncError_ != ServerResultCode::OK; }

protected:
    struct SyncHandlers {
        SuccessHandler onSuccess;
        Callback<void(const GameResponse&)> onRefused;
        ServerCommandChannel::ErrorHandler onNetworkError;
    };

    InitialSyncBase();

    // One of the handlers is called, after the response was applied.
    void SendSync(SyncHandlers handlers, bool quiet = true);

    virtual Shared<InitialSyncRequest> CreateSyncRequest(bool isInitial) = 0;
    // Every response, also one that refuses.
    virtual void ApplySyncResponse(const InitialSyncResponse& response) = 0;
    // What came with the answer lets the game tell what it could not in its first request. Then it asks again, and only
    // the next answer counts.
    virtual bool KnowsMoreThan(const InitialSyncRequest& request) const = 0;
    // With these the first synchronisation counts as done.
    virtual bool IsAcceptableErrorCode(ServerResultCode code) const { return code == ServerResultCode::OK; }

    NetworkMonitor& monitor_;

private:
    void OnAnswer(const GameResponse& response, bool isInitial, const SyncHandlers& handlers);
    void OnNetworkError(ServerResultCode code, bool isInitial, const SyncHandlers& handlers);
    void RetryLater(const std::string& reason);
    Routine SendAgainLater();

    std::optional<SuccessHandler> onInitialSuccess_;  // until the first synchronisation is done
    RoutineHandle retry_;
    ServerResultCode syncError_ = ServerResultCode::OK;
};

}  // namespace hearth
