/*
 * Turns awards into sprites, count texts and icon names, and reads awards from text. Items and
 * buffs are looked up by itemId in ResourceManager, other kinds in the table behind InfoOf. An id
 * that isn't found gives no sprite or an empty name, so callers must expect both.
 */
#include "ui/widgets/RewardPresentation.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/resources/AssetKinds.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "ui/helpers/GuiConfigsInfo.h"

namespace hearth {

namespace {

ResourceManager& Resources() {
    return GameRegister::Get<ResourceManager>();
}

}  // namespace

Ref<Sprite> RewardPresentation::GetIcon(const GenericAwardStructure& award) {
    switch (award.assetKind) {
        case AssetKind::ITEM: {
            const Shared<const ItemResource>& item = Resources().GetItem(award.itemId);
            // The sprite belongs to the item, not to the kind; an unknown id shows nothing.
            return item ? item->IconSprite() : nullptr;
        }
        case AssetKind::ACTIVATE_BUFF: {
            const Shared<const BuffResource> buff = Resources().GetBuff(award.itemId);
            return buff ? buff->IconSprite() : nullptr;
        }
        default: {
            const std::string_view icon = InfoOf(award.assetKind).icon;
            return icon.empty() ? nullptr : SpriteStore::GetSprite(icon);
        }
    }
}

void RewardPresentation::ShowIcon(const GenericAwardStructure& award, Image& image) {
    const Shared<const ItemResource> item =
        award.assetKind == AssetKind::ITEM ? Resources().GetItem(award.itemId) : nullptr;
    GuiConfigsInfo::Instance().GridIconSettingsConfig.Show(item ? item->iconKey : "", image, GetIcon(award));
}

std::string RewardPresentation::GetCountText(const GenericAwardStructure& award) {
    // The count of a buff is its minutes, so it is written with a unit and without the "x".
    return award.assetKind == AssetKind::ACTIVATE_BUFF
               ? Format("{0} {1}", award.count, LocalizedText::Localize("MinutesShort"))
               : Format("x{0}", award.count);
}

std::string RewardPresentation::GetIconKey(int itemId, AssetKind kind) {
    // An id of 0 or less means that the kind alone names the picture. A positive id is looked up
    // as a buff or else as an item, whatever the kind, so a currency must come without one.
    if (itemId <= 0) return std::string(InfoOf(kind).priceIcon);
    if (kind == AssetKind::ACTIVATE_BUFF) {
        const Shared<const BuffResource> buff = Resources().GetBuff(itemId);
        return buff ? buff->name : "";
    }
    const Shared<const ItemResource>& item = Resources().GetItem(itemId);
    return item ? item->iconKey : "";
}

std::vector<GenericAwardStructure> RewardPresentation::ParseRewards(std::string_view text) {
    std::vector<GenericAwardStructure> awards;
    for (const std::string_view piece : Split(text, ',')) {
        const std::vector<std::string_view> parts = Split(piece, ':');
        const std::string_view name = Trim(parts[0]);
        // A count that is missing, unreadable or below 1 becomes 1: "mug_2", "mug_2:abc" and
        // "mug_2:-3" all give one.
        const int count = std::max(1, parts.size() > 1 ? ParseInt(parts[1]).value_or(1) : 1);
        // Skips the gap that a doubled or trailing comma leaves.
        if (name.empty()) continue;
        // FREE stands for "not a kind" here, and the name is then tried as an item key and last as
        // a buff name. The first match wins, so a kind hides an item of the same name.
        if (const AssetKind kind = ParseAssetKind(name); kind != AssetKind::FREE)
            awards.push_back({.assetKind = kind, .count = count});
        else if (const Shared<const ItemResource>& item = Resources().GetItemByKey(name))
            awards.push_back({.assetKind = AssetKind::ITEM, .count = count, .itemId = item->id});
        else if (const Shared<const BuffResource> buff = Resources().GetBuffByName(name))
            awards.push_back({.assetKind = AssetKind::ACTIVATE_BUFF, .count = count, .itemId = buff->id});
    }
    return awards;
}

}  // namespace hearth
