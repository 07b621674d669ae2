#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class Transform;

// What an event has just given flies out of what it lay in (`origin`) to where it goes; `onClosed` is called when all
// of it is on its way.
void ShowEventAwards(const std::vector<GenericAwardStructure>& awards, Ref<Transform> origin, bool liftsTopBar,
                     Action onClosed);

}  // namespace hearth
