/*
 * Runs the lessons of board 0 through the base class and tells whether the energy stage was passed
 * over.
 */
#include "story/tutorial/screen/Tutorial.h"

#include <algorithm>

#include "core/GameSettings.h"
#include "engine/content/ComponentType.h"
#include "story/tutorial/screen/view/TutorialView.h"

namespace hearth {

HEARTHFOLD_COMPONENT(Tutorial);

void Tutorial::Activate(std::vector<TutorialStageStructure> serverRecords) {
    if (!GameSettings::TutorialMainAvailable) return;
    // The runner is looked up when the callback is called, not here, where Start has yet to create
    // it.
    const Callback<void(int)> skip{this, [this](int stageId) { stageController_->Skip(stageId); }};
    Start(0, GameSettings::TutorialSkipAvailable ? skip : nullptr, std::move(serverRecords));
}

bool Tutorial::StageForEnergyIsSkipped() const {
    // Before a runner exists the answer is no.
    return stageController_ && std::ranges::any_of(stageController_->Script()->Stages(), [](const auto& stage) {
               return stage.condition.IsEnergyStage && stage.Skipped && !stage.Completed;
           });
}

}  // namespace hearth
