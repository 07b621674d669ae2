/*
 * Takes the completion of a quest to the server and reports the outcome through onComplete. The
 * request is built only if the quest can still be completed at that moment. A good answer isn't
 * enough for success: its profile is applied first, and then the quest itself must prove to be
 * completed. A refusal is shown to the player before the caller hears of it.
 */
#include "quests/rules/QuestRequest.h"

#include "core/GameRegister.h"
#include "core/logging/MobileLogger.h"
#include "data/sync/AskServer.h"
#include "data/sync/ProgressSyncService.h"
#include "notices/MessageBoxService.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

namespace {

bool IsConfirmed(const QuestRequest& asked, const CompleteQuestResponse& response) {
    // What is no whole profile would take the player's quests away.
    if (response.profile && response.profile->completedQuestIds) {
        GameRegister::Get<ProgressSyncService>().ApplyProfile(*response.profile, true);
        // Has to come after ApplyProfile, so that the question is put to what the server has just
        // sent.
        if (asked.isCompleted()) return true;
    }
    MobileLogger::Error(Format("Quest is not finised {0}", asked.quest->id), true);
    return false;
}

}  // namespace

void QuestRequest::Send(Callback<void(bool)> onComplete) const {
    const ServerCommandChannel::ErrorHandler refuse = [onComplete](ServerResultCode code) {
        GameRegister::Get<MessageBoxService>().ShowServerProblem(code);
        onComplete(false);
    };
    // The lambdas hold a copy of the request, so the caller's own may be gone when they run.
    const auto ask = [asked = *this, onComplete]() -> Shared<GameRequest> {
        if (!asked.canComplete()) {
            onComplete(false);
            return nullptr;
        }
        const auto request = MakeShared<CompleteQuestRequest>();
        request->boardId = asked.boardId;
        request->questId = asked.quest->id;
        return request;
    };
    const auto take = [asked = *this, onComplete, refuse](const CompleteQuestResponse& response) {
        if (response.IsOk())
            onComplete(IsConfirmed(asked, response));
        else
            refuse(response.ResultCode());
    };
    AskServer<CompleteQuestResponse>(ask, take, refuse);
}

}  // namespace hearth
