#pragma once

#include <string>
#include <vector>

#include "engine/ui/LayoutGroup.h"
#include "ui/widgets/RewardCell.h"

namespace hearth {

// A row of award cells that the layout has laid out. Awards beyond their number are not shown.
class RewardsPanel : public Component {
    BOOST_DESCRIBE_CLASS(RewardsPanel, (Component), (), (), (cells_, layoutGroup_, fullSizeUpTo_, scaleOfMore_))

public:
    // Those that show something.
    std::vector<Ref<RewardCell>> ShownCells() const;

    void Init(const std::vector<GenericAwardStructure>& rewards);
    // Off while the cells fly.
    void EnableLayoutGroup(bool on);
    void SetCommonCountMaterialOverride(const std::string& style);

private:
    std::vector<Ref<RewardCell>> cells_;
    Ref<LayoutGroup> layoutGroup_;
    int fullSizeUpTo_ = 1;   // so many have room at full size
    float scaleOfMore_ = 1;  // more are so large
};

}  // namespace hearth
