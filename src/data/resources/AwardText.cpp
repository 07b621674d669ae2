/*
 * Reads awards from texts, cutting them at commas and each piece at its colons. ParseAssetKind
 * tries the names of kinds, then a number, then two short names, and its FREE tells ParseAwardList
 * to take the piece for an item.
 */
#include "data/resources/AwardText.h"

#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"

namespace hearth {

AssetKind ParseAssetKind(std::string_view text) {
    text = Trim(text);
    if (const auto kind = ParseEnum<AssetKind>(text, Letters::AnyCase)) return *kind;
    // The number isn't compared with the known kinds, so the result may be a value without a name.
    if (const auto number = ParseInt(text)) return static_cast<AssetKind>(*number);
    if (EqualsIgnoreCase(text, "BP_EXP")) return AssetKind::GameBoardEvent_BpExperience;
    if (EqualsIgnoreCase(text, "SPEED_UP")) return AssetKind::GENERATOR_SPEED_UP;
    return AssetKind::FREE;
}

std::vector<QuestAward> ParseAwardList(std::string_view text) {
    std::vector<QuestAward> awards;
    if (text.empty()) return awards;
    for (const std::string_view piece : Split(text, ',')) {
        const std::vector<std::string_view> parts = Split(piece, ':');
        QuestAward award{.assetKind = ParseAssetKind(parts[0]), .count = 1};
        if (parts.size() > 1) {
            const auto count = ParseInt(parts[1]);
            if (!count) throw FormatError("no count in \"" + std::string(piece) + "\"");
            award.count = *count;
        }
        // "mug_1" becomes an ITEM with that key, a count of 1 and an itemId still 0. The word
        // "FREE" itself is read as a key too.
        if (award.assetKind == AssetKind::FREE) {
            award.assetKind = AssetKind::ITEM;
            award.itemKey = Trim(parts[0]);
        }
        awards.push_back(std::move(award));
    }
    return awards;
}

}  // namespace hearth
