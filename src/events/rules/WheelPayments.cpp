/*
 * Picks the payments of the fortune wheel out of the whole configuration. The other lookups start
 * from All, which filters anew at each call, so a caller that needs several answers may want to
 * keep the list.
 */
#include "events/rules/WheelPayments.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "engine/record/Enum.h"

namespace hearth {

std::vector<WheelPayments::Payment> WheelPayments::All() {
    std::vector<Payment> payments = GameRegister::Get<ResourceManager>().AllPayments();
    std::erase_if(payments, [](const Payment& payment) {
        return !payment->isActive || payment->paymentType != BankProductType::FORTUNE_WHEEL;
    });
    return payments;
}

WheelPayments::Payment WheelPayments::For(AssetKind kind) {
    const std::vector<Payment> all = All();
    const auto found = std::ranges::find_if(all, [kind](const Payment& payment) {
        // The kind has no field of its own here; its name has to occur somewhere in the price
        // text.
        return payment->namePayment == "wheel.advertising" &&
               payment->priceString.find(EnumName(kind)) != std::string::npos;
    });
    return found == all.end() ? nullptr : *found;
}

int WheelPayments::RequiredLevel() {
    const std::vector<Payment> all = All();
    // The first payment speaks for all of them.
    return all.empty() ? -1 : all.front()->requiredLevel;
}

bool WheelPayments::IsRested(const Payment& payment) {
    const auto& paid = GameRegister::Get<PlayerProfile>().offerPayments;
    const auto last = paid.find(payment->paymentKey);
    // A payment never used is rested. Used at 1000 with a cooldown of 300, it is again from 1300
    // on.
    return last == paid.end() || GameRegister::Get<ServerClock>().Now() >= last->second + payment->CooldownSeconds();
}

}  // namespace hearth
