#pragma once

#include "engine/base/Ref.h"

namespace hearth {

class QuestMarker;

struct QuestMarkerPicker {
    // The nearest one that is seen under the pointer; none when there is none.
    static Ref<QuestMarker> PickMarkerUnderPointer();
};

}  // namespace hearth
