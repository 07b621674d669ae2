#pragma once

#include <optional>

#include "story/tutorial/screen/commands/TutorialCommand.h"

// Waiting for the ways between the home and the board, and for the orders at the board's edge.
namespace hearth {

// Until the main board is open. With a quest only after that one was completed in this run, and before any that it
// unlocks.
class PlayClickCommand final : public TutorialCommand {
public:
    PlayClickCommand(BaseTutorial& owner, std::optional<int> questId) : TutorialCommand(owner), questId_(questId) {}

    bool CanStart() override;
    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    std::optional<int> questId_;
};

// Until an order that could be handed in has been.
class TaskCommand final : public TutorialCommand {
public:
    TaskCommand(BaseTutorial& owner, int taskId) : TutorialCommand(owner), taskId_(taskId) {}

    bool CanStart() override;
    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    int taskId_;
    bool wasReady_ = false;
};

// Until the player has left the board for a quest that can be completed.
class MetaCellCommand final : public TutorialCommand {
public:
    MetaCellCommand(BaseTutorial& owner, int questId) : TutorialCommand(owner), questId_(questId) {}

    bool CanStart() override { return CheckReady(); }
    void Begin() override { wasShown_ = true; }
    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    int questId_;
    bool wasShown_ = false;
};

}  // namespace hearth
