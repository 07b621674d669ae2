#pragma once

#include <functional>

#include "story/tutorial/screen/commands/TutorialCommand.h"

// Waiting for the player's next level.
namespace hearth {

// Until the player of this level has found the way to the next one: the gift in the top bar.
class ClickLevelCommand final : public TutorialCommand {
public:
    ClickLevelCommand(BaseTutorial& owner, int level) : TutorialCommand(owner), level_(level) {}

    bool CanStart() override;
    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    int level_;
};

// Follows the player to a new level: ready over the board or the home, if it is told so, and then in the level's own
// window. With a condition it only helps another command; else it is done when the level is taken.
class LevelUpCommand final : public TutorialCommand {
public:
    using Condition = std::function<bool()>;
    LevelUpCommand(BaseTutorial& owner, Condition condition, bool allowOnMainScreen)
        : TutorialCommand(owner), condition_(std::move(condition)), allowOnMainScreen_(allowOnMainScreen) {}

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    Condition condition_;
    bool allowOnMainScreen_;
    int startLevel_ = -1;  // when the window was first seen
};

}  // namespace hearth
