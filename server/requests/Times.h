#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// Whether the clock shows a time before there was this version of the game, as after an empty battery. What is begun by
// it would be over as soon as it is right.
bool IsSurelyWrong(int now);

// The clock was ahead and was put right. What was to end a while after a moment that has not come yet ends that while
// after now, or the player would wait for months. A clock that is surely wrong changes nothing.
void PutTimesRight(Session& session);

}  // namespace hearth::server
