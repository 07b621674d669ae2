#pragma once

#include <vector>

#include "data/resources/CharacterWalkingRange.h"
#include "engine/frame/Routine.h"

namespace hearth {

class CharacterBehaviour;
class IScreenplayContext;

// Leads the view to the middle of these people: where they are, or with `useSpawn` where the quest wants them. Ends
// when it is there. `above` is how far over the middle of the screen they are seen then, 1 at its upper edge.
Routine FocusBetween(IScreenplayContext& context, std::vector<CharacterId> characters, bool useSpawn, float above = 0);

// Lets the view follow somebody, as long as it lives.
class ScreenplayCameraTracker {
public:
    ScreenplayCameraTracker() = default;
    ScreenplayCameraTracker(const ScreenplayCameraTracker&) = delete;
    ~ScreenplayCameraTracker() { follow_.Stop(); }
    void Track(CharacterBehaviour& character);

private:
    RoutineHandle follow_;  // the character's own: it ends when they leave
};

}  // namespace hearth
