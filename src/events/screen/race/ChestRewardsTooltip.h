#pragma once

#include "ui/widgets/BaseChestRewardsTooltip.h"

namespace hearth {

// Tells what the next level of an event gives; for an item there is a button that tells more about it.
class ChestRewardsTooltip : public BaseChestRewardsTooltip {
    BOOST_DESCRIBE_CLASS(ChestRewardsTooltip, (BaseChestRewardsTooltip), (), (), ())

public:
    void AddRewardCell(const GenericAwardStructure& reward) override;
};

}  // namespace hearth
