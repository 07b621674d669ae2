/*
 * Drives a tutorial script frame by frame. Step lets the script search for the fitting stage, ends
 * the old one when the answer changes, starts the commands of the new one, and then suspends or
 * resumes them as their readiness changes. Completed and skipped stages go through Report to the
 * reporter, if there is one. StartScript has to come before the first search or Skip, which use
 * the script unchecked.
 */
#include "story/tutorial/rules/TutorialRunner.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "story/tutorial/rules/TutorialProgressReporter.h"

namespace hearth {

// The reporter keeps a reference to this runner, so the runner must stay where it is in memory.
TutorialRunner::TutorialRunner(int boardId, bool reports) : boardId_(boardId) {
    if (reports) reporter_ = std::make_unique<TutorialProgressReporter>(*this);
}

// Defined here because the unique_ptr can only delete the reporter where its type is complete.
TutorialRunner::~TutorialRunner() = default;

void TutorialRunner::StartScript(std::unique_ptr<TutorialScript> script, std::vector<TutorialStageStructure> records) {
    script_ = std::move(script);
    if (!reporter_) return;
    reporter_->SetServerRecords(std::move(records));
    // This has to come before resending: merging deletes notes of other players, which
    // ResendPending doesn't check, and SendStage takes the outcomes from the stages, not from the
    // notes.
    script_->ApplyProgress(reporter_->MergedProgress());
    reporter_->ResendPending();
}

void TutorialRunner::Step(bool reset) {
    TutorialStage* found = nullptr;
    if (!reset) state_ = script_->FindStage(found);
    if (found != current_) {
        EndCurrent(!found);
        current_ = found;
        // A stage may be done before it is shown. Its commands then get Finish without Prepare or
        // Begin, and must bear that.
        if (!found || TryCompleteCurrent()) return;
        for (const auto& command : found->commands) {
            command->Prepare();
            if (command->IsReady()) command->Begin();
        }
    }
    if (!current_ || TryCompleteCurrent()) return;
    for (const auto& command : current_->commands) {
        // Asked first and both times: a command that says no just once begins anew.
        if (!command->IsReady() && !command->IsSuspended()) command->Suspend();
        if (command->IsReady() && command->IsSuspended()) command->Resume();
    }
}

// What the player has done may itself have ended the stage: an order that was handed in is no longer there.
void TutorialRunner::EndCurrent(bool force) {
    if (!current_) return;
    TutorialStage& stage = *current_;
    const bool isCompleted = stage.Main().IsCompleted();
    for (const auto& command : stage.commands) command->Finish(force);
    // A stage that Skip has closed meanwhile is no longer open, and so is not reported a second
    // time as completed.
    if (isCompleted && stage.IsOpen()) Complete(stage);
}

bool TutorialRunner::TryCompleteCurrent() {
    if (!current_->Main().IsCompleted()) return false;
    TutorialStage& stage = *std::exchange(current_, nullptr);
    for (const auto& command : stage.commands) command->Finish(true);
    Complete(stage);
    return true;
}

void TutorialRunner::Complete(TutorialStage& stage) {
    stage.Completed = true;
    lastStageId_ = stage.id;
    lastCompletion_ = Clock::Get().Time();
    Report(stage);
}

// A current stage stays current until the next Step, whose search passes over it. Its commands
// then get Finish once more. The time of the last completion is left as it was.
void TutorialRunner::Skip(int stageId) {
    const auto stage = std::ranges::find(script_->Stages(), stageId, &TutorialStage::id);
    if (stage == script_->Stages().end()) return;
    for (const auto& command : stage->commands) command->Finish(true);
    lastStageId_ = stageId;
    for (const TutorialStage* const skipped : script_->SkipSubgroup(*stage)) Report(*skipped);
}

void TutorialRunner::Report(const TutorialStage& stage) {
    if (reporter_) reporter_->Report(stage);
}

std::string TutorialRunner::DebugText() const {
    return Format("{0}: {1}", current_ ? std::to_string(current_->id) : "empty", EnumName(state_));
}

}  // namespace hearth
