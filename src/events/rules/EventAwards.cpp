/*
 * Asks the server for one award at a time per place and hands the outcome to the caller. A place
 * stays in the list from the request until its outcome is known, which blocks a second request for
 * it.
 */
#include "events/rules/EventAwards.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/sync/AskServer.h"
#include "data/sync/ProgressSyncService.h"
#include "notices/ShopScreens.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

bool EventAwards::IsAnyOnItsWay(int boardId) const {
    return std::ranges::find(onTheirWay_, boardId, &Place::boardId) != onTheirWay_.end();
}

void EventAwards::Claim(const Place& place, Callback<void(const std::vector<GenericAwardStructure>&)> onGiven,
                        Callback<void(ServerResultCode)> onFailed) {
    // Neither callback is called for such a repeated claim.
    if (std::ranges::find(onTheirWay_, place) != onTheirWay_.end()) return;
    onTheirWay_.push_back(place);
    // The place is captured as a copy, so the caller's may be gone when the answer comes.
    const auto fail = [=, this](ServerResultCode code) {
        std::erase(onTheirWay_, place);
        onFailed.CallIfAlive(code);
    };
    // The server knows the event otherwise. First the game hears how, or it would ask for the same award for ever.
    const auto refuse = [=](ServerResultCode code) {
        // The place is freed only after catching up, so it can't be claimed again in between.
        GameRegister::Get<ProgressSyncService>().CatchUp([=] { fail(code); });
    };
    const auto take = [=, this](const BattlePassAwardResponse& response) {
        if (!response.IsOk() || !response.profileStructure) return refuse(response.ResultCode());
        // Freed before the callback, which may thus claim again.
        std::erase(onTheirWay_, place);
        // Must come before the profile, so that the wait is announced when the new amounts arrive.
        GameRegister::Get<ShopScreens>().AwaitAwards(response.awards);
        GameRegister::Get<ProgressSyncService>().ApplyProfile(*response.profileStructure, true);
        onGiven.CallIfAlive(response.awards);
    };
    const auto request = MakeShared<BattlePassAwardRequest>();
    request->boardId = place.boardId;
    request->level = place.level;
    request->expensive = place.isPaid;
    AskServer<BattlePassAwardResponse>(request, take, fail);
}

}  // namespace hearth
