/*
 * Turns the texts of a currency item into awards and drops, and words its tooltip. Initialise has
 * to run before TooltipText, which reads the guaranteed items, and useDoubleTap must be filled
 * before Initialise, which looks at it just once.
 */
#include "data/resources/CurrencyItemResource.h"

#include <algorithm>

#include "core/LocalizedText.h"
#include "core/NumberUtils.h"
#include "data/resources/AssetKinds.h"
#include "data/resources/ItemTable.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "protocol/record/TableTexts.h"

namespace hearth {

void CurrencyItemResource::Initialise(const ItemTable& items) {
    rechargeTimeSec = NumberUtils::wholeProduct(rechargeTimeMin, 60);
    // "CREDITS:5" gives five CREDITS. Unlike in ParseAwardList, a missing count is an error.
    // Entries are appended, so a second call would double them.
    for (const auto& [name, number] : SplitEntries(guaranteedItemsStr)) {
        const auto count = number ? ParseInt(*number) : std::nullopt;
        if (!count) throw FormatError(key + ": no count in \"" + guaranteedItemsStr + "\"");
        guaranteedItems.push_back({.assetKind = ParseAssetKind(name), .count = *count});
    }
    dropOnMerged = items.ParseItemList(dropOnMergedStr);
    dropOnDisposed = items.ParseItemList(dropOnDisposedStr);
    UseOnDoubleTap = std::ranges::any_of(guaranteedItems, [&](const GenericAwardStructure& award) {
        return std::ranges::find(useDoubleTap, award.assetKind) != useDoubleTap.end();
    });
}

// Speaks of the first guaranteed item only, even when there are more.
std::string CurrencyItemResource::TooltipText() const {
    if (guaranteedItems.empty()) return {};
    const GenericAwardStructure& award = guaranteedItems.front();
    const std::string_view term = InfoOf(award.assetKind).itemHint;
    return term.empty() ? std::string() : LocalizedText::Localize(term, std::to_string(award.count));
}

}  // namespace hearth
