#include "story/tutorial/screen/BaseTutorial.h"

#include <algorithm>

#include "ui/popups/Windows.h"

namespace hearth {

void BaseTutorial::OnBuilt() {
    Windows::Add(*this, false);
}

const StageCondition& BaseTutorial::Condition() const {
    static const StageCondition none;
    return stageController_ && stageController_->CurrentStage() ? stageController_->CurrentStage()->condition : none;
}

bool BaseTutorial::ContainsItemInIgnoreList(int uid, int itemId) const {
    return std::ranges::count(Condition().IgnoredUids, uid) > 0 ||
           std::ranges::count(Condition().IgnoredItemIds, itemId) > 0;
}

bool BaseTutorial::CanClickMarker(int questId) const {
    return std::ranges::count(Condition().BlockedMarkerIds, questId) == 0;
}

}  // namespace hearth
