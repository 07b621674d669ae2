/*
 * Shows an award as its icon with a count, which is hidden when it is 1 or less.
 */
#include "quests/screen/TooltipItem.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TooltipItem);

void TooltipItem::Set(const GenericAwardStructure& award) {
    icon->SetSprite(RewardPresentation::GetIcon(award));
    // Energy and credits stand as a bare number, like "50"; other kinds get an "x", like "x3".
    const bool isPlain = award.assetKind == AssetKind::ENERGY || award.assetKind == AssetKind::CREDITS;
    UiUtils::SetLabelText(countText, (isPlain ? "" : "x") + std::to_string(award.count));
    if (countText) countText->Object().SetActive(award.count > 1);
}

}  // namespace hearth
