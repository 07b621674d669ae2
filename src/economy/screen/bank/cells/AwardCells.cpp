/*
 * Fills the parts that the cards share, and switches off those with nothing to show, so that a
 * card used again keeps no leftovers.
 */
#include "economy/screen/bank/cells/AwardCells.h"

#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

void ShowAwards(const std::vector<Ref<CommonRewardCell>>& cells, const std::vector<GenericAwardStructure>& awards) {
    for (std::size_t i = 0; i < cells.size(); ++i) {
        // With four cells and two awards, cells 0 and 1 are filled and 2 and 3 switched off.
        cells[i]->Object().SetActive(i < awards.size());
        if (i < awards.size()) cells[i]->Init(awards[i]);
    }
}

void ShowDiscount(int discount, const std::string& before, Text& percent, Text& oldPrice) {
    percent.Object().Parent()->SetActive(!before.empty());
    percent.SetText(Format("{0}%", discount));
    oldPrice.Object().Parent()->SetActive(!before.empty());
    oldPrice.SetText(before);
}

}  // namespace hearth
