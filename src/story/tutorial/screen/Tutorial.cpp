#include "story/tutorial/screen/Tutorial.h"

#include <algorithm>

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(Tutorial);

bool Tutorial::StageForEnergyIsSkipped() const {
    return stageController_ && std::ranges::any_of(stageController_->Script()->Stages(), [](const auto& stage) {
               return stage.condition.IsEnergyStage && stage.Skipped && !stage.Completed;
           });
}

}  // namespace hearth
