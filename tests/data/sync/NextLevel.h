#pragma once

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/sync/AskServer.h"
#include "data/sync/ProgressSyncService.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

// As the window of the level does. The player has it some exchanges later.
inline void AskForNextLevel(Callback<void(const LevelUpResponse&)> onAnswer = nullptr) {
    const auto request = MakeShared<LevelUpRequest>();
    request->requestedLevel = GameRegister::Get<PlayerProfile>().Level() + 1;
    AskServer<LevelUpResponse>(
        request,
        [=](const LevelUpResponse& response) {
            if (response.profile) GameRegister::Get<ProgressSyncService>().ApplyProfile(*response.profile, true);
            onAnswer(response);
        },
        nullptr);
}

}  // namespace hearth
