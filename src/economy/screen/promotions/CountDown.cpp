/*
 * Rewrites a label each second while an offer runs; one already over calls back without writing.
 */
#include "economy/screen/promotions/CountDown.h"

#include "core/time/DurationFormatter.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "engine/ui/Text.h"

namespace hearth {

Routine CountDown(Ref<Text> label, const LimitedOffer& offer, Action onOver) {
    // The offer is held by reference across the waits and must outlive the routine.
    while (offer.IsRunning()) {
        label->SetText(DurationFormatter::FormatCountdown(offer.GetRemaining()));
        co_await Seconds(1);
    }
    onOver.CallIfAlive();
}

}  // namespace hearth
