#pragma once

#include <memory>
#include <set>
#include <vector>

#include "protocol/record/ProfileRecords.h"
#include "story/tutorial/rules/ITutorialCommand.h"

namespace hearth {

// What the player may not do while a stage is current.
struct StageCondition {
    std::vector<int> IgnoredUids, IgnoredItemIds;  // items that the board leaves alone
    std::vector<int> BlockedMarkerIds;             // quests whose markers can't be tapped
    bool IsEnergyStage = false;                    // it teaches where energy comes from
};

// A step of a lesson, such as "merge these two". Stages of a subgroup follow each other by their order; TutorialScript
// says which one comes next.
struct TutorialStage {
    int id = 0;  // known to the server, and the number of its text
    int group = 0, subgroup = 0, order = 0;
    std::vector<std::unique_ptr<ITutorialCommand>> commands;  // the main one first
    StageCondition condition = {};

    bool Completed = false, Skipped = false;

    bool IsOpen() const { return !Completed && !Skipped; }
    ITutorialCommand& Main() const { return *commands.front(); }
    std::set<StageOutcome> GetOutcomes() const {
        return Skipped ? std::set{StageOutcome::Skip} : std::set<StageOutcome>();
    }
};

}  // namespace hearth
