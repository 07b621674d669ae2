/*
 * Shows rewards in a fixed row of cells and switches off those left over; rewards beyond the last
 * cell aren't shown. Count styles must be set before Init, because the cells read them there.
 */
#include "ui/widgets/RewardsPanel.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(RewardsPanel);

void RewardsPanel::Init(const std::vector<GenericAwardStructure>& rewards) {
    EnableLayoutGroup(true);
    // With fullSizeUpTo_ at 4, four rewards keep scale 1 and five take scaleOfMore_.
    GetTransform().SetLocalScale(std::ssize(rewards) > fullSizeUpTo_ ? scaleOfMore_ : 1);
    for (std::size_t i = 0; i < cells_.size(); ++i) {
        if (!cells_[i]) continue;
        RewardCell& cell = *cells_[i];
        cell.Object().SetActive(i < rewards.size());
        if (i >= rewards.size()) continue;
        // Comes after the switching on, since it hides the cell again for a FREE award.
        cell.Init(rewards[i]);
        if (!cell.Shine()) continue;
        // Follows the cell's Init, which would set the scale back to 0.9.
        cell.Shine()->SetLocalScale(1);
        cell.Shine()->Object().SetActive(false);
    }
}

std::vector<Ref<RewardCell>> RewardsPanel::ShownCells() const {
    std::vector<Ref<RewardCell>> shown = cells_;
    // Leaves out empty references and cells that Init switched off.
    std::erase_if(shown, [](const Ref<RewardCell>& cell) { return !cell || !cell->Object().IsSelfActive(); });
    return shown;
}

void RewardsPanel::EnableLayoutGroup(bool on) {
    if (layoutGroup_) layoutGroup_->SetEnabled(on);
}

void RewardsPanel::SetCommonCountMaterialOverride(const std::string& style) {
    for (const Ref<RewardCell>& cell : cells_)
        if (cell) cell->SetCommonMaterialOverride(style);
}

}  // namespace hearth
