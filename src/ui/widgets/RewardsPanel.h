#pragma once

#include <string>
#include <vector>

#include "engine/ui/LayoutGroup.h"
#include "ui/widgets/RewardCell.h"

namespace hearth {

// A row of award cells that the layout has laid out. Awards beyond their number are not shown.
class RewardsPanel : public Component {
    BOOST_DESCRIBE_CLASS(RewardsPanel, (Component), (), (), (cells_, layoutGroup_, scaleOfSeveral_))

public:
    const std::vector<Ref<RewardCell>>& Cells() const { return cells_; }

    void Init(const std::vector<GenericAwardStructure>& rewards);
    // Off while the cells fly.
    void EnableLayoutGroup(bool on);
    void SetCommonCountMaterialOverride(const std::string& style);

private:
    std::vector<Ref<RewardCell>> cells_;
    Ref<LayoutGroup> layoutGroup_;
    float scaleOfSeveral_ = 1;  // where there is only room for one at full size
};

}  // namespace hearth
