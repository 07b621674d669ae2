/*
 * Sorts the stages of a tutorial into rows by subgroup and searches these for the one to teach
 * now. The constructor builds the index, FindStage walks it, and ApplyProgress and SkipSubgroup
 * set the flags that close stages for the next search. The index points into `stages_`, so that
 * list must not grow or shrink afterwards, and a copied script would still point into the old one.
 */
#include "story/tutorial/rules/TutorialScript.h"

#include <algorithm>

namespace hearth {

TutorialScript::TutorialScript(std::vector<TutorialStage> stages, Conditions conditions)
    : stages_(std::move(stages)), conditions_(std::move(conditions)) {
    const auto groupOf = [](const auto& row) { return row.front()->group; };
    for (TutorialStage& stage : stages_) {
        const auto row = std::ranges::find_if(index_, [&](const auto& any) {
            return groupOf(any) == stage.group && any.front()->subgroup == stage.subgroup;
        });
        // Groups ascend, and a new subgroup goes behind those of its group, so subgroups keep the
        // order in which they first appear. A row is created with its first stage, so front()
        // always exists.
        if (row == index_.end())
            index_.insert(std::ranges::upper_bound(index_, stage.group, {}, groupOf), {&stage});
        else if (std::ranges::find(*row, stage.order, &TutorialStage::order) == row->end())
            row->insert(std::ranges::upper_bound(*row, stage.order, std::greater(), &TutorialStage::order), &stage);
    }
}

bool TutorialScript::IsConditionFailing(int subgroup) const {
    const auto condition = conditions_.find(subgroup);
    return condition != conditions_.end() && !condition->second();
}

TutorialRunnerState TutorialScript::FindStage(TutorialStage*& stage) {
    stage = nullptr;
    // A failing condition closes a stage too, so NotExist is not final: it can turn into Ready
    // once the condition holds. An empty script gives NotExist as well.
    if (std::ranges::all_of(stages_, [&](const TutorialStage& any) { return IsClosed(any); }))
        return TutorialRunnerState::NotExist;
    for (const auto& row : index_) {
        // With orders 3, 2, 1, where 3 can't start and 2 is completed, 1 is not tried any more and
        // the search moves on to the next row.
        for (TutorialStage* const candidate : row) {
            if (IsClosed(*candidate)) break;  // with all that lead up to it
            if (!candidate->Main().CanStart()) continue;
            stage = candidate;
            return TutorialRunnerState::Ready;
        }
    }
    return TutorialRunnerState::Waiting;
}

// Unlike FindStage this goes on past closed stages and past the first match, so "Ready" on a line
// only means that the stage could start. Entry 0 names the first one that no closed stage in its
// row precedes.
std::map<int, std::string> TutorialScript::SearchReport() {
    if (stages_.empty()) return {{0, "NotExist"}};
    std::map<int, std::string> report{{0, "Waiting"}};
    bool isFound = false;
    for (const auto& row : index_) {
        bool hasStopped = false;
        for (const TutorialStage* const stage : row) {
            std::string& line = report[stage->id] = std::to_string(stage->id);
            if (IsClosed(*stage)) {
                if (!std::exchange(hasStopped, true)) line += "-stop search-";
                if (stage->Completed) line += " completed";
                if (stage->Skipped) line += " skipped";
                if (IsConditionFailing(stage->subgroup)) line += " required_condition_fail";
            } else if (stage->Main().CanStart()) {
                line += " Ready";
                if (!hasStopped && !std::exchange(isFound, true)) report[0] = "Ready " + std::to_string(stage->id);
            }
        }
    }
    return report;
}

// Flags are only set here, never cleared, and records of stages that the script doesn't have are
// ignored.
void TutorialScript::ApplyProgress(const std::vector<TutorialStageStructure>& records) {
    for (TutorialStage& stage : stages_) {
        const auto record = std::ranges::find(records, stage.id, &TutorialStageStructure::stage);
        if (record == records.end()) continue;
        (record->outcomes.contains(StageOutcome::Skip) ? stage.Skipped : stage.Completed) = true;
    }
}

// Stages closed earlier are left out of the answer, so the caller reports only the new ones. The
// pointers lead into `stages_` and live as long as the script.
std::vector<TutorialStage*> TutorialScript::SkipSubgroup(const TutorialStage& stage) {
    std::vector<TutorialStage*> skipped;
    for (TutorialStage& mate : stages_) {
        if (mate.group != stage.group || mate.subgroup != stage.subgroup || !mate.IsOpen()) continue;
        mate.Skipped = true;
        skipped.push_back(&mate);
    }
    return skipped;
}

}  // namespace hearth
