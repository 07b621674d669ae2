/*
 * Shows an award as its icon and, where there is a text for it, its count in the colour of its
 * kind.
 */
#include "ui/widgets/TooltipItem.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TooltipItem);

void TooltipItem::Set(const GenericAwardStructure& award) {
    icon->SetSprite(RewardPresentation::GetIcon(award));
    if (!countText) return;
    const bool isEnergy = award.assetKind == AssetKind::ENERGY, isCrystals = award.assetKind == AssetKind::CREDITS;
    // Five of energy or crystals read "5", five of anything else "x5".
    countText->SetText((isEnergy || isCrystals ? "" : "x") + std::to_string(award.count));
    countText->SetColor(isEnergy ? energyColor : isCrystals ? crystalColor : defaultColor);
    // A single one needs no number.
    countText->Object().SetActive(award.count > 1);
}

}  // namespace hearth
