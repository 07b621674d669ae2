#pragma once

#include <vector>

#include "data/resources/PaymentResource.h"

// The ways to pay for a turn of the fortune wheel, as the configuration has them.
namespace hearth::WheelPayments {

using Payment = Shared<const PaymentResource>;

std::vector<Payment> All();
// None when a turn isn't sold for this.
Payment For(AssetKind kind);
// From which level on there is a wheel; -1 when there is none.
int RequiredLevel();
// Some can be used again only after a while.
bool IsRested(const Payment& payment);

}  // namespace hearth::WheelPayments
