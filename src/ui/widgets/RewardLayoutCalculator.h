#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Transform.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

// Makes the view of an award window as high as its rows of three cells, up to three rows; beyond that it scrolls.
class RewardLayoutCalculator {
public:
    float CellHeight = 0;

    // `onReward` puts each one in.
    void LayoutRewards(const std::vector<GenericAwardStructure>& rewards, RectTransform& viewport,
                       const std::function<void()>& onBegin,
                       const std::function<void(const GenericAwardStructure&)>& onReward) const {
        onBegin();
        viewport.SetSizeDelta({viewport.SizeDelta().x, 0});
        for (std::size_t i = 0; i < rewards.size(); ++i) {
            onReward(rewards[i]);
            if (i % 3 == 0) GrowViewport(viewport);
        }
    }
    void GrowViewport(RectTransform& viewport) const {
        const float row = CellHeight + 55, height = viewport.SizeDelta().y + row;
        if (height <= 3 * row) viewport.SetSizeDelta({viewport.SizeDelta().x, height});
    }
};

}  // namespace hearth
