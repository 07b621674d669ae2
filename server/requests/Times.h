#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// The clock was ahead and was put right. What was to end a while after a moment that has not come yet ends that while
// after now, or the player would wait for months.
void PutTimesRight(Session& session);

}  // namespace hearth::server
