#pragma once

#include <vector>

#include "protocol/record/AwardRecords.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class CommonRewardCell;

// A window that shows what the player gets, one award in each of the cells that the layout has for it. What doesn't fit
// is not shown.
class AbstractAwardPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(AbstractAwardPopup, (PopupWindow), (), (rewardCells_), ())

public:
    // Fills the cells, and switches the window on if it is closed.
    void ShowRewards(const std::vector<GenericAwardStructure>& rewards);

protected:
    // Empties all cells and tells how many of so many awards there is room for.
    std::size_t PrepareRewardCells(std::size_t awardCount);
    // Into the next free cell; without one nothing happens.
    void FillNextRewardCell(const GenericAwardStructure& award);

    std::vector<Ref<CommonRewardCell>> rewardCells_;
};

}  // namespace hearth
