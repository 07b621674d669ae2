#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// While a gift marathon runs, its next step is taken by buying this.
void AddMarathonProduct(Session& session, CatalogSectionStructure& section);

// Gives the awards of the step that comes next, and moves on.
std::vector<GenericAwardStructure> TakeMarathonStep(Session& session);

// Whether buying this payment takes the next step.
bool IsMarathonPayment(Session& session, std::string_view paymentKey);

}  // namespace hearth::server
