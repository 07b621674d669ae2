/*
 * Picks the first product of a list whose price is of the wanted kind, with a further check for
 * those paid by video.
 */
#include "economy/rules/EnergyProducts.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"

namespace hearth {

namespace {

bool IsVideoOffered(const ProductStructure& product) {
    // With a minimum of 50, an energy of 50 already hides the video and 49 doesn't.
    const bool hasTooMuch = GameSettings::EnergyAdsButtonHidden &&
                            GameRegister::Get<PlayerProfile>().Energy() >= GameSettings::EnergyAdsButtonHideMinValue;
    return !hasTooMuch && !product.IsSoldOut();
}

}  // namespace

Shared<ProductStructure> EnergyProducts::FirstFor(const std::vector<Shared<ProductStructure>>& products,
                                                  AssetKind kind) {
    const auto found = std::ranges::find_if(products, [kind](const Shared<ProductStructure>& product) {
        // A product without a price counts as FREE.
        const Shared<PriceStructure> price = product->Price();
        return (price ? price->assetKind : AssetKind::FREE) == kind;
    });
    if (found == products.end() || (kind == AssetKind::ADVERTISING && !IsVideoOffered(**found))) return nullptr;
    return *found;
}

}  // namespace hearth
