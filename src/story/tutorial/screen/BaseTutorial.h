#pragma once

#include <memory>
#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "story/tutorial/rules/GeneratorTapRules.h"
#include "story/tutorial/rules/TutorialRunner.h"
#include "story/tutorial/screen/observers/BoardActivityMonitor.h"
#include "story/tutorial/screen/observers/TutorialCameraMove.h"
#include "story/tutorial/screen/observers/TutorialScreenRect.h"
#include "story/tutorial/screen/observers/TutorialTimers.h"

namespace hearth {

class TutorialView;

// Teaches on one board, step by step, as its script says. It is switched off until somebody starts it, and again when
// nothing is left to teach: Windows::IsOpen<Tutorial>() tells whether it runs.
class BaseTutorial : public Component {
    BOOST_DESCRIBE_CLASS(BaseTutorial, (Component), (tutorialView), (), ())

public:
    Ref<TutorialView> tutorialView;

    // None while it teaches nothing.
    const TutorialStage* CurrentStage() const { return stageController_ ? stageController_->CurrentStage() : nullptr; }
    TutorialScript* Script() const { return stageController_ ? stageController_->Script() : nullptr; }
    // The current stage ends, and the one that suits the moment begins anew.
    void ResetStage() { stageController_->Step(true); }

    // What the player may do meanwhile.
    bool ContainsItemInIgnoreList(int uid, int itemId) const;
    bool CanClickMarker(int questId) const;
    GeneratorTapRules ItemBlocker;

    // What the commands of its stages look at.
    std::unique_ptr<BoardActivityMonitor> GridObserver;
    TutorialScreenRect CanvasObserver;
    TutorialCameraMove CameraObserver;
    TutorialTimers MainMenuShowed, MergeMenuShowed, CameraNotChanged;  // free of windows; at rest
    bool IsTasksChanged() const;                                       // the strip of orders is moving
    // A moment of light and silence: after each stage, since what was just earned shall be seen, and under the curtain.
    bool IsAdmired() const;

protected:
    BaseTutorial();

    void OnBuilt() override;
    void OnFrame() override;

    // What the server knows of the player's progress comes with it. Without a script it stays switched off.
    void Start(int boardId, Callback<void(int)> onSkip, std::vector<TutorialStageStructure> records);

    std::unique_ptr<TutorialRunner> stageController_;

private:
    const StageCondition& Condition() const;
    void LightUp();
    void End();

    double admiredUntil_ = 0;  // at least: the strip of orders has moved since the last stage
};

}  // namespace hearth
