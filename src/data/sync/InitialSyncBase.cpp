/*
 * Sends synchronisations, sorts their answers, and repeats the first one until it succeeds. The
 * first counts as running for as long as onInitialSuccess_ holds a callback. All requests leave
 * through SendSync; failures of the first lead by way of RetryLater and SendAgainLater back to it.
 * The derived class builds the request and applies the response.
 */
#include "data/sync/InitialSyncBase.h"

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "core/logging/MobileLogger.h"
#include "engine/record/Enum.h"
#include "net/NetworkMonitor.h"
#include "protocol/message/MessageTypes.h"
#include "protocol/message/SyncMessages.h"

namespace hearth {

InitialSyncBase::InitialSyncBase() : monitor_(GameRegister::Get<NetworkMonitor>()) {}

void InitialSyncBase::SendInitialSync(SuccessHandler onSuccess) {
    // The callback of the first call stays; that of the repeated one is dropped.
    if (IsInitialSyncRunning()) return MobileLogger::Warning("Repeated call of SendInitialSync", true);
    onInitialSuccess_ = std::move(onSuccess);
    SendSync({});
}

void InitialSyncBase::RetryInitialSyncNow() {
    if (IsInitialSyncRunning() && !client_.IsBusy()) SendSync({});
}

void InitialSyncBase::SendSync(SyncHandlers handlers, bool quiet) {
    // This request takes the place of a repeat that is still waiting.
    retry_.Stop();
    // Remembered as of the sending: an answer to a request from before SendInitialSync must not
    // complete the first synchronisation.
    const bool isInitial = IsInitialSyncRunning();
    const Shared<InitialSyncRequest> request = CreateSyncRequest(isInitial);
    request->quiet = quiet;
    client_.Send(
        request,
        [=, this](const NetMessage& message) {
            OnAnswer(static_cast<const GameResponse&>(message), isInitial, handlers);
        },
        ResponseFor<InitialSyncResponse, ErrorResponse>(request),
        [=, this](ServerResultCode code) { OnNetworkError(code, isInitial, handlers); });
}

void InitialSyncBase::OnAnswer(const GameResponse& response, bool isInitial, const SyncHandlers& handlers) {
    const auto* const sync = dynamic_cast<const InitialSyncResponse*>(&response);
    const auto* const request = dynamic_cast<const InitialSyncRequest*>(response.request.get());
    // This answer is neither applied nor told to the handlers; they go along with the new request.
    if (isInitial && sync && request && KnowsMoreThan(*request)) return SendSync(handlers);
    if (sync) ApplySyncResponse(*sync);
    const bool isOk = sync && sync->IsOk();
    if (!isOk) {
        LogErrorResponse(response);
        syncError_ = response.ResultCode();
    }
    // Asked again, for the first synchronisation may have ended since the request. The callback is
    // taken out before it is called, so it already sees IsInitialSyncRunning as false.
    if (isInitial && IsInitialSyncRunning()) {
        if (sync && IsAcceptableErrorCode(sync->ResultCode())) {
            if (!isOk)
                MobileLogger::Warning(
                    "Got acceptable error code at initial sync, so consider it completed: " + MessageText(response),
                    true);
            (*std::exchange(onInitialSuccess_, std::nullopt))(*sync);
        } else {
            RetryLater("Invalid initial sync response " + MessageText(response));
        }
    }
    // An acceptable error code completes the first synchronisation, yet these handlers still hear
    // it as a refusal.
    if (isOk)
        handlers.onSuccess(*sync);
    else
        handlers.onRefused(response);
}

void InitialSyncBase::OnNetworkError(ServerResultCode code, bool isInitial, const SyncHandlers& handlers) {
    if (isInitial && IsInitialSyncRunning()) RetryLater("Initial sync network error " + std::string(EnumName(code)));
    handlers.onNetworkError(code);
}

void InitialSyncBase::RetryLater(const std::string& reason) {
    if (client_.LogFailures) MobileLogger::Warning(reason, true);
    retry_.Stop();
    retry_ = CoroutineManager::Start(SendAgainLater());
}

Routine InitialSyncBase::SendAgainLater() {
    // Waits ten seconds at least once, then ten more each time the server is out of reach.
    do co_await Seconds(10);
    while (!monitor_.IsServerReachable());
    // From here on the same failures would only fill the log.
    if (client_.LogFailures) MobileLogger::Warning("Repeating initial sync", true);
    client_.LogFailures = false;
    SendSync({});
}

}  // namespace hearth
