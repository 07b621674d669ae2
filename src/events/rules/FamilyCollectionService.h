#pragma once

#include <string>
#include <vector>

#include "core/Ticker.h"
#include "data/sync/ServerService.h"
#include "engine/base/Event.h"
#include "events/rules/FamilyCollectionsModel.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

struct FamilyAwardResponse;
struct ItemResource;

// Families of items that the player collects: each item that is there for the first time has an award, and so has the
// whole family. The server knows what was discovered and gives the awards.
class FamilyCollectionService : public ServerService, public ITickable {
public:
    void Init();
    void Tick(float deltaTime) override;

    const FamilyCollectionsModel& Model() const { return model_; }
    // Those of the log-in, which are all that this player has.
    void SetCollectionStates(const std::vector<FamilyAwardStateStructure>& states);
    // The server shall soon hear what was discovered: it answers with the award.
    void RequestSync() { isSyncWanted_ = true; }

    // One of both is called. When it went wrong the player has been told. By then the player has the awards, but the
    // top bar still waits for them to be shown.
    using OnGiven = Callback<void(const std::vector<GenericAwardStructure>&)>;
    void RequestItemAward(const ItemResource& item, OnGiven onGiven, Action onFailed);
    void RequestCollectionAward(const std::string& family, OnGiven onGiven, Action onFailed);

    // Something can be taken that couldn't before, or was taken.
    Event<> AwardsChanged;

private:
    void OnCollectionPush(const FamilyAwardPush& push);
    void RequestAward(int itemId, bool isForFamily, const OnGiven& onGiven, const Action& onFailed);
    void OnAwardResponse(const FamilyAwardRequest& request, const FamilyAwardResponse& response);

    FamilyCollectionsModel model_;
    bool isSyncWanted_ = false;
};

}  // namespace hearth
