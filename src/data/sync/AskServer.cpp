#include "data/sync/AskServer.h"

#include "core/GameRegister.h"
#include "data/sync/ProgressSyncService.h"
#include "notices/LoadingOverlay.h"
#include "protocol/message/SyncMessages.h"

namespace hearth {

void AskServer(RequestMaker makeRequest, Callback<void(const NetMessage&)> onAnswer,
               ServerCommandChannel::Matcher isAnswer, ServerCommandChannel::ErrorHandler onNoAnswer) {
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    const auto waiting = std::make_shared<Holds::Hold>(GameRegister::Get<LoadingOverlay>().Hold());
    const auto take = [=, &sync](const NetMessage& answer) {
        *waiting = nullptr;
        onAnswer(answer);
        // The game thought it possible, so it doesn't know how things stand: another device may have been faster.
        const auto* const response = dynamic_cast<const GameResponse*>(&answer);
        if (response && !response->IsOk() && !dynamic_cast<const InitialSyncResponse*>(response)) sync.CatchUp();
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
    sync.SyncStarting.Raise();  // also when there seems to be nothing to tell
    sync.SyncIfNeedAndThen(send, fail);
}

}  // namespace hearth
