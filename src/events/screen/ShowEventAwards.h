#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

// What an event has just given flies to where it goes; `onClosed` is called when all of it is on its way.
void ShowEventAwards(const std::vector<GenericAwardStructure>& awards, bool liftsTopBar, Action onClosed);

}  // namespace hearth
