#pragma once

#include "story/tutorial/screen/commands/TutorialCommand.h"

namespace hearth {

// Until the player has taken the free energy, in the window that opens when there is none left.
class EnergyCommand final : public TutorialCommand {
public:
    using TutorialCommand::TutorialCommand;

    bool CanStart() override;
    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;
};

}  // namespace hearth
