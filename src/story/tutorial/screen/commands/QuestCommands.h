#pragma once

#include <optional>
#include <vector>

#include "engine/base/Vector.h"
#include "story/tutorial/screen/commands/TutorialCommand.h"

// Waiting for what the player repairs in the home.
namespace hearth {

// Where on the screen the marker of this quest is, in pixels; none while the quest can't be completed.
std::optional<Vector2> GetMarkerPoint(int questId);
// The lower ends of all markers, in pixels.
std::vector<Vector2> GetMarkerTips();

// Until the quest is completed: first its marker is to be tapped, then the button in its window.
class CompleteQuestCommand final : public TutorialCommand {
public:
    CompleteQuestCommand(BaseTutorial& owner, int questId) : TutorialCommand(owner), questId_(questId) {}

    bool CanStart() override;
    Targets GetTargets() const override;  // the button

protected:
    // Between the two it says no just once, so that the hints of its stage go from one to the other.
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    int questId_;
    bool isInQuestBox_ = false;
};

// Leads the view back to the quest's marker, when the player has moved it away and then let it be for a while.
class FocusQuestCommand final : public TutorialCommand {
public:
    FocusQuestCommand(BaseTutorial& owner, int questId) : TutorialCommand(owner), questId_(questId) {}

    void Begin() override;

protected:
    bool CheckReady() override;

private:
    int questId_;
};

}  // namespace hearth
