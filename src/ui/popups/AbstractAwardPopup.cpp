/*
 * Spreads awards over the window's fixed cells, where a cell that is switched off counts as free.
 */
#include "ui/popups/AbstractAwardPopup.h"

#include <algorithm>

#include "ui/widgets/CommonRewardCell.h"

namespace hearth {

void AbstractAwardPopup::ShowRewards(const std::vector<GenericAwardStructure>& rewards) {
    // With three cells and five awards the room is three, so the last two are left out; with fewer
    // awards the spare cells stay hidden.
    const std::size_t room = PrepareRewardCells(rewards.size());
    for (std::size_t i = 0; i < room; ++i) FillNextRewardCell(rewards[i]);
}

std::size_t AbstractAwardPopup::PrepareRewardCells(std::size_t awardCount) {
    Object().SetActive(true);
    for (const Ref<CommonRewardCell>& cell : rewardCells_) cell->Object().SetActive(false);
    return std::min(rewardCells_.size(), awardCount);
}

void AbstractAwardPopup::FillNextRewardCell(const GenericAwardStructure& award) {
    const auto free = std::ranges::find_if(
        rewardCells_, [](const Ref<CommonRewardCell>& cell) { return !cell->IsActiveAndEnabled(); });
    if (free == rewardCells_.end()) return;
    (*free)->Init(award, false);
    (*free)->Object().SetActive(true);
}

}  // namespace hearth
