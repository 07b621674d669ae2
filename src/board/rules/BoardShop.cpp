/*
 * Passes the board's payments, offers and videos on to the services that handle them. Each service
 * is looked up in the register at the moment of the call, so none is held here. BuyForVideo does
 * more: it builds a purchase with advertising as its price and brings both outcomes into one
 * callback.
 */
#include "board/rules/BoardShop.h"

#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/PaymentController.h"
#include "engine/record/Enum.h"
#include "services/rules/ads/AdvertisingBehaviour.h"

namespace hearth {

bool BoardShop::SpendCredits(int amount) {
    return GameRegister::Get<PaymentController>().SpendCredits(amount);
}

void BoardShop::ShowNotEnough(AssetKind kind) {
    GameRegister::Get<PaymentController>().ShowNotEnough(kind);
}

bool BoardShop::TryShowEnergyOffer() {
    return GameRegister::Get<OfferService>().TryShowEnergyOffer();
}

bool BoardShop::IsVideoAvailable() const {
    return GameRegister::Get<AdvertisingBehaviour>().IsRewardedVideoAvailable();
}

void BoardShop::ShowVideo(AdPlacementKind placement, Callback<void(bool)> onEnd) {
    GameRegister::Get<AdvertisingBehaviour>().ShowRewardedVideo(placement, std::move(onEnd));
}

void BoardShop::BuyForVideo(const std::string& paymentKey, AdPlacementKind placement, int itemUid,
                            Callback<void(ServerResultCode)> onEnd) {
    const auto payment = GameRegister::Get<ResourceManager>().GetPayment(paymentKey);
    // An unknown key is answered before this method returns, so the caller must be ready for onEnd
    // at once.
    if (!payment) return onEnd(ServerResultCode::ITEM_NOT_FOUND);
    // Both handlers get a copy of onEnd: success arrives as OK, a failure with its own code.
    GameRegister::Get<PaymentController>().PurchaseResource(
        {.resource = payment,
         .priceKind = AssetKind::ADVERTISING,
         .placement = placement,
         .boardId = GameRegister::Get<CurrentBoardContext>().BoardId,
         .parameters = {{std::string(EnumName(PurchaseParamKey::itemUid)), std::to_string(itemUid)}},
         .onSuccess = [onEnd](const PurchaseResponse&) { onEnd(ServerResultCode::OK); },
         .onError = onEnd});
}

}  // namespace hearth
