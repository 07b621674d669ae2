/*
 * Puts a rewarded video in front of a purchase: the order is marked as paid by advertising, and
 * the payment starts only from the video's callback.
 */
#include "economy/rules/BuyAfterVideo.h"

#include "core/GameRegister.h"
#include "economy/rules/PaymentController.h"
#include "services/rules/ads/AdvertisingBehaviour.h"

namespace hearth {

void BuyAfterVideo(PurchaseOrder order, Callback<void(bool)> onDone, bool showsAward) {
    order.priceKind = AssetKind::ADVERTISING;
    const AdPlacementKind placement = order.placement;
    // Holds copies, since it may run after this function has returned.
    const auto buy = [=](bool isWatched) {
        if (!isWatched) return onDone(false);
        GameRegister::Get<PaymentController>().BuyProduct(order, onDone, showsAward);
    };
    GameRegister::Get<AdvertisingBehaviour>().ShowRewardedVideo(placement, buy);
}

}  // namespace hearth
