#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Vector.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class SceneObject;

// Shows that the player got a buff, a help that lasts for a while. It has no counter of its own: the player reads what
// it is and for how long, and then sees it fly to what it helps.
namespace BuffFlight {

// The energy, or the way to the event.
SceneObject& TargetOf(int buffId);
// From a place on the screen. For an award of the kind ACTIVATE_BUFF; most callers want TopMenu::DropAward.
void Start(const GenericAwardStructure& award, Vector3 start, Action onFinish = nullptr);

}  // namespace BuffFlight

}  // namespace hearth
