#include "data/sync/AskServer.h"

#include "core/GameRegister.h"
#include "data/sync/ProgressSyncService.h"
#include "notices/LoadingOverlay.h"

namespace hearth {

void AskServer(RequestMaker makeRequest, Callback<void(const NetMessage&)> onAnswer,
               ServerCommandChannel::Matcher isAnswer, ServerCommandChannel::ErrorHandler onNoAnswer) {
    const auto waiting = std::make_shared<Holds::Hold>(GameRegister::Get<LoadingOverlay>().Hold());
    const auto take = [=](const NetMessage& answer) {
        *waiting = nullptr;
        onAnswer(answer);
    };
    const auto fail = [=](ServerResultCode code) {
        *waiting = nullptr;
        onNoAnswer(code);
    };
    const auto send = [=] {
        if (const Shared<GameRequest> request = makeRequest())
            GameRegister::Get<GameServerClient>().Send(request, take, isAnswer, fail);
        else
            *waiting = nullptr;
    };
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    // Nobody knows yet what became of the last request, and this answer would hide that.
    if (sync.IsRecovering()) return fail(ServerResultCode::NET_CONNECT_ERROR);
    sync.SyncStarting.Raise();  // also when there seems to be nothing to tell
    sync.SyncIfNeedAndThen(send, fail);
}

}  // namespace hearth
