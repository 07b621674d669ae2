#pragma once

#include <functional>

#include "story/tutorial/screen/commands/TutorialCommand.h"

// Waiting for time to pass, or for a sign that the player has read something.
namespace hearth {

// So long, or until the condition holds.
class DelayCommand final : public TutorialCommand {
public:
    DelayCommand(BaseTutorial& owner, double seconds, std::function<bool()> condition = nullptr)
        : TutorialCommand(owner), seconds_(seconds), condition_(std::move(condition)) {}

    void Begin() override;

protected:
    bool CheckReady() override { return true; }
    bool CheckCompleted() override { return hasElapsed_ || (condition_ && condition_()); }

private:
    double seconds_;
    std::function<bool()> condition_;
    bool hasElapsed_ = false;
};

// For a tap anywhere, or until the condition holds.
class EventWaitCommand final : public TutorialCommand {
public:
    using Condition = std::function<bool()>;
    EventWaitCommand(BaseTutorial& owner, Condition readyCondition = nullptr, Condition doneCondition = nullptr)
        : TutorialCommand(owner),
          readyCondition_(std::move(readyCondition)),
          doneCondition_(std::move(doneCondition)) {}

    void Begin() override;
    void Finish(bool force) override;

protected:
    bool CheckReady() override { return !readyCondition_ || readyCondition_(); }
    bool CheckCompleted() override { return wasTapped_ || (doneCondition_ && doneCondition_()); }

private:
    Condition readyCondition_, doneCondition_;
    bool wasTapped_ = false;
};

}  // namespace hearth
