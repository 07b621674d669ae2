#include "board/rules/BoardShop.h"

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/Log.h"
#include "ui/prices/PurchaseErrorMessages.h"

namespace hearth {

bool BoardShop::SpendCredits(int amount) {
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    if (profile.Credits() < amount) return false;
    profile.AddCredits(-amount);
    return true;
}

void BoardShop::ShowNotEnough(AssetKind kind) {
    PurchaseErrorMessages::ShowNotEnough(kind);
    NotYet("the bank, to open when something is missing");
}

bool BoardShop::TryShowEnergyOffer() {
    NotYet("the offers of energy");
    return false;
}

bool BoardShop::IsVideoAvailable() const {
    return false;
}

void BoardShop::ShowVideo(AdPlacementKind, Callback<void(bool)> onEnd) {
    NotYet("rewarded videos");
    onEnd(false);
}

void BoardShop::BuyForVideo(const std::string&, AdPlacementKind, int, Callback<void(ServerResultCode)> onEnd) {
    NotYet("purchases for a video");
    onEnd(ServerResultCode::NET_CANCELED);
}

}  // namespace hearth
