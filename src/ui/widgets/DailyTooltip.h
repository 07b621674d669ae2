#pragma once

#include "ui/widgets/BaseChestRewardsTooltip.h"

namespace hearth {

class TooltipItem;

// Lists awards one after the other, each as a small picture with its count.
class DailyTooltip : public BaseChestRewardsTooltip {
    BOOST_DESCRIBE_CLASS(DailyTooltip, (BaseChestRewardsTooltip), (), (), ())

public:
    void AddRewardCell(const GenericAwardStructure& reward) override { AddCell(reward); }

protected:
    TooltipItem& AddCell(const GenericAwardStructure& reward);
};

}  // namespace hearth
