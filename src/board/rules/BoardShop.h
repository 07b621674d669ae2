#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "protocol/ServerResultCode.h"
#include "protocol/record/AwardRecords.h"
#include "protocol/record/CatalogRecords.h"

namespace hearth {

// How things on the board are paid for, with crystals or by watching a video.
class BoardShop {
public:
    virtual ~BoardShop() = default;

    // False when the player has fewer crystals; then none are taken.
    virtual bool SpendCredits(int amount);
    // Leads the player to where there is more of it.
    virtual void ShowNotEnough(AssetKind kind);
    // Now and then there is an offer to show in place of that. Answers whether it was shown.
    virtual bool TryShowEnergyOffer();

    virtual bool IsVideoAvailable() const;
    // Calls back once, with whether the video was watched to its end.
    virtual void ShowVideo(AdPlacementKind placement, Callback<void(bool)> onEnd);
    // Has the server give what the key stands for to this item, for the video that was just watched. Calls back once,
    // after the answer was applied to the player's profile.
    virtual void BuyForVideo(const std::string& paymentKey, AdPlacementKind placement, int itemUid,
                             Callback<void(ServerResultCode)> onEnd);
};

}  // namespace hearth
