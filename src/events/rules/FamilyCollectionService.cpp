/*
 * Connects the model of the collected families with the server. Configuration, log-in, pushes and
 * answers to requests flow into the model, and AwardsChanged tells of changes to the awards.
 * Discoveries only set a flag, which the next tick turns into a sync.
 */
#include "events/rules/FamilyCollectionService.h"

#include "board/rules/ItemDiscoveryService.h"
#include "core/GameRegister.h"
#include "data/resources/ItemResource.h"
#include "data/sync/AskServer.h"
#include "data/sync/ConfigService.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "notices/MessageBoxService.h"
#include "notices/ShopScreens.h"
#include "protocol/message/ConfigsPush.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

void FamilyCollectionService::Init() {
    client_.Subscribe<FamilyAwardPush>({this, &FamilyCollectionService::OnCollectionPush});
    GameRegister::Get<ConfigService>().Follow([this](const ConfigsPush& config) {
        // A configuration without collections leaves the model as it is.
        if (config.familyCollections) model_.Build(*config.familyCollections);
    });
    GameRegister::Get<Session>().AccountRenewed.Add(
        [this](const EnterAccountStructure& account) { SetCollectionStates(account.familyAwards); });
    GameRegister::Get<ItemDiscoveryService>().Discovered.Add(this, &FamilyCollectionService::RequestSync);
}

void FamilyCollectionService::Tick(float) {
    // Several discoveries between two ticks lead to a single sync. The flag is cleared before the
    // call, so a wish that arises during it counts for the next tick.
    if (std::exchange(isSyncWanted_, false)) GameRegister::Get<ProgressSyncService>().SyncNow();
}

void FamilyCollectionService::SetCollectionStates(const std::vector<FamilyAwardStateStructure>& states) {
    // ApplyStates() leaves families alone that aren't named, so without this the awards of the
    // former account could remain.
    model_.Forget();
    model_.ApplyStates(states);
    AwardsChanged.Raise();
}

void FamilyCollectionService::OnCollectionPush(const FamilyAwardPush& push) {
    model_.ApplyItemUpdate(push);
    AwardsChanged.Raise();
}

void FamilyCollectionService::RequestItemAward(const ItemResource& item, OnGiven onGiven, Action onFailed) {
    RequestAward(item.id, false, onGiven, onFailed);
}

void FamilyCollectionService::RequestCollectionAward(const std::string& family, OnGiven onGiven, Action onFailed) {
    // The request names a family by its first item and a flag. A family that isn't known, or has
    // no items, gives -1.
    RequestAward(model_.GetFirstItemId(family), true, onGiven, onFailed);
}

void FamilyCollectionService::RequestAward(int itemId, bool isForFamily, const OnGiven& onGiven,
                                           const Action& onFailed) {
    // Serves both for a request that failed and for an answer that refuses, so the player is told
    // in either case before the caller hears of it.
    const auto fail = [=](ServerResultCode code) {
        GameRegister::Get<MessageBoxService>().ShowServerProblem(code);
        onFailed.CallIfAlive();
    };
    const auto request = MakeShared<FamilyAwardRequest>();
    request->itemId = itemId;
    request->collection = isForFamily;
    const auto take = [=, this](const FamilyAwardResponse& response) {
        // Its first answer was lost: what it gave came with the profile since.
        const bool isOld = response.ResultCode() == ServerResultCode::AWARD_ALREADY_RECEIVED;
        if (!response.IsOk() && !isOld) return fail(response.ResultCode());
        // An old award only loses its mark: there is no profile to apply and nothing for the top
        // bar to wait for. The caller still gets onGiven, not onFailed.
        if (isOld)
            model_.MarkTaken(*request);
        else
            OnAwardResponse(*request, response);
        AwardsChanged.Raise();
        onGiven.CallIfAlive(response.awards);
    };
    AskServer<FamilyAwardResponse>(request, take, fail);
}

void FamilyCollectionService::OnAwardResponse(const FamilyAwardRequest& request, const FamilyAwardResponse& response) {
    // The wait is announced before the profile brings the new amounts.
    GameRegister::Get<ShopScreens>().AwaitAwards(response.awards);
    if (response.profileStructure)
        GameRegister::Get<ProgressSyncService>().ApplyProfile(*response.profileStructure, true);
    // Comes after the profile. The request goes along so that its award also ends when the states
    // in the answer don't name its family.
    model_.ApplyStates(response.availableAwards, &request);
}

}  // namespace hearth
