#pragma once

#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "story/tutorial/rules/TutorialScript.h"

namespace hearth {

class TutorialProgressReporter;

// Leads the player through a script. In every frame it looks which stage suits the moment, lets that one's commands
// show or hide themselves, and notices when the player has done what it waits for.
class TutorialRunner {
public:
    // Board 0 is the main one. Without reports every stage begins open, and nobody hears what was done.
    explicit TutorialRunner(int boardId, bool reports = true);
    ~TutorialRunner();

    // With what the server knows of the player's progress.
    void StartScript(std::unique_ptr<TutorialScript> script, std::vector<TutorialStageStructure> records);
    // `reset` ends the current stage; the next step searches anew.
    void Step(bool reset = false);
    // The player knows this stage already, and the rest of its subgroup too. It need not be current any more: while the
    // player is asked, nothing is taught.
    void Skip(int stageId);

    int BoardId() const { return boardId_; }
    TutorialScript* Script() const { return script_.get(); }
    const TutorialStage* CurrentStage() const { return current_; }  // none while nothing is taught
    int LastStageId() const { return lastStageId_; }                // the last one completed or skipped here, else -1
    double LastCompletion() const { return lastCompletion_; }       // when the player did the last one, in game time
    bool IsFinished() const { return state_ == TutorialRunnerState::NotExist; }
    std::string DebugText() const;  // "1130: Ready"

private:
    void EndCurrent(bool force);
    bool TryCompleteCurrent();
    void Complete(TutorialStage& stage);
    void Report(const TutorialStage& stage);

    int boardId_;
    std::unique_ptr<TutorialProgressReporter> reporter_;
    std::unique_ptr<TutorialScript> script_;
    TutorialStage* current_ = nullptr;
    int lastStageId_ = -1;
    double lastCompletion_ = -std::numeric_limits<double>::infinity();
    TutorialRunnerState state_ = TutorialRunnerState::Ready;
};

}  // namespace hearth
