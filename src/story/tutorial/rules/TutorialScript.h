#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "story/tutorial/rules/TutorialStage.h"

namespace hearth {

// Whether something can be taught now: a stage is ready, all that are left must wait for their moment, or none is left.
enum class TutorialRunnerState { Ready, Waiting, NotExist };
BOOST_DESCRIBE_ENUM(TutorialRunnerState, Ready, Waiting, NotExist)

// All stages of a tutorial, and which one of them suits what the player is doing. They are no row: in each subgroup the
// furthest stage that can start wins, so that whoever went ahead alone is not led back.
class TutorialScript {
public:
    // A subgroup may run only while its condition holds; those without one always may.
    using Conditions = std::map<int, std::function<bool()>>;

    TutorialScript(std::vector<TutorialStage> stages, Conditions conditions);

    const std::vector<TutorialStage>& Stages() const { return stages_; }

    TutorialRunnerState FindStage(TutorialStage*& stage);
    // What the search thinks of each stage, by its id, and under 0 what it found. For whoever wonders.
    std::map<int, std::string> SearchReport();

    // What was done earlier, here or on another device.
    void ApplyProgress(const std::vector<TutorialStageStructure>& records);
    // The stage and all of its subgroup that are still open. Answers which these were.
    std::vector<TutorialStage*> SkipSubgroup(const TutorialStage& stage);

private:
    bool IsConditionFailing(int subgroup) const;
    bool IsClosed(const TutorialStage& stage) const { return !stage.IsOpen() || IsConditionFailing(stage.subgroup); }

    std::vector<TutorialStage> stages_;
    Conditions conditions_;
    // Subgroups in the order of the search, and their stages, the furthest first. Of two as far only the first counts.
    std::vector<std::vector<TutorialStage*>> index_;
};

}  // namespace hearth
