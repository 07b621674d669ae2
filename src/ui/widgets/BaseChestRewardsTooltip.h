#pragma once

#include <vector>

#include "core/pools/ObjectPool.h"
#include "protocol/record/AwardRecords.h"
#include "ui/widgets/BaseTooltip.h"

namespace hearth {

// Tells what is in a chest or what a quest will give.
class BaseChestRewardsTooltip : public BaseTooltip {
    BOOST_DESCRIBE_CLASS(BaseChestRewardsTooltip, (BaseTooltip), (cellsPool, cellsContainer), (), ())

public:
    Ref<ObjectPool> cellsPool;
    Ref<SceneObject> cellsContainer;

    using BaseTooltip::Show;
    virtual void Show(const std::vector<GenericAwardStructure>& rewards) {
        cellsPool->ReturnAll();
        for (const GenericAwardStructure& reward : rewards) AddRewardCell(reward);
        Show();
    }
    // Takes a cell from the pool into the container and fills it.
    virtual void AddRewardCell(const GenericAwardStructure& reward) = 0;
};

}  // namespace hearth
