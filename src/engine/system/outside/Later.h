#pragma once

#include "engine/base/Callback.h"

namespace hearth {

// For back ends that must not answer from inside the call: does it after so many seconds of unscaled time, in the next
// frame at the earliest, and not at all once the action's owner is gone.
void Later(double seconds, Action action);

}  // namespace hearth
