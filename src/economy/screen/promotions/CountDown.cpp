#include "economy/screen/promotions/CountDown.h"

#include "core/time/DurationFormatter.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "engine/ui/Text.h"

namespace hearth {

Routine CountDown(Ref<Text> label, const LimitedOffer& offer, Action onOver, int countedOneByOne) {
    while (offer.IsRunning()) {
        const std::int64_t left = offer.GetRemaining();
        label->SetText(DurationFormatter::FormatUnits(left, {.showSeconds = left < countedOneByOne}));
        co_await Seconds(1);
    }
    onOver.CallIfAlive();
}

}  // namespace hearth
