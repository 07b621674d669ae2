#pragma once

#include "engine/frame/Routine.h"

namespace hearth {

// Counts the seconds that the player has played in all, and tells the marketing services once of the first half hour,
// hour and two hours.
class SpentTimeTracker {
public:
    // Goes on from what the server has counted before.
    void StartCounting(int seconds);

private:
    Routine Count();
    void CheckMilestones() const;

    RoutineHandle counting_;
    int seconds_ = 0;
};

}  // namespace hearth
