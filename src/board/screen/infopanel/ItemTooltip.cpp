/*
 * Chooses the words, and for some items a picture, that explain an item in the panel's tooltip.
 * For goes from the special to the general, and the first match decides: a locked item, a chest, a
 * choice box, a booster, and last whatever else there is. Lines joins the two halves of a text
 * with a break tag.
 */
#include "board/screen/infopanel/ItemTooltip.h"

#include "board/rules/RechargeService.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "engine/record/Enum.h"

namespace hearth {

namespace {

std::string Say(std::string_view term, const std::string& value = {}) {
    return LocalizedText::Localize(term, value);
}

// An empty first half brings no leading break, as when AboutUse has nothing to tell about a kind.
std::string Lines(const std::string& first, const std::string& second) {
    return first.empty() ? second : first + "<br>" + second;
}

std::string AboutChest(const GridItem& chest, bool hasNext, const std::string& merging) {
    // Items inside go before the unlock state. After that the chest is either opening or closed,
    // with other words when another one holds the unlock.
    if (chest.storedItems > 0) return Say("TooltipInfoChestOpen");
    const RechargeService& recharge = GameRegister::Get<RechargeService>();
    if (!recharge.IsUnlocking(chest.uid))
        return Lines(Say(recharge.IsUnlockRunning() ? "ChestCantUnlockDescription" : "TooltipInfoChestClosed"),
                     merging);
    const std::string opening = Say("TooltipInfoChestOpenProcess");
    return hasNext ? Lines(opening, Say("TooltipInfoChestOpenProcessPlus")) : opening;
}

std::string AboutUse(const ItemResource& kind) {
    if (const auto* currency = dynamic_cast<const CurrencyItemResource*>(&kind)) return currency->TooltipText();
    if (kind.isAutoDrop) return Say("TooltipInfoAutoDrop");
    return kind.IsGenerator() ? Say("TooltipInfoGenerator") : "";
}

}  // namespace

ItemTooltip ItemTooltip::For(const GridItem& item) {
    const ItemResource& kind = *item.ItemRes;
    const bool hasNext = bool(GameRegister::Get<ResourceManager>().GetItemAbove(kind, 1));
    const std::string merging = Say(hasNext ? "TooltipInfoNextLevel" : "TooltipInfoMaxLevel");
    if (item.isLocked) return {Lines(Say("TooltipInfoWeb"), Say("TooltipInfoNextLevel")), nullptr};
    if (kind.needUnlock) return {AboutChest(item, hasNext, merging), nullptr};
    if (kind.Is<ChoiceRewardBoxResource>())
        return {Lines(Say("ChoiceBoxInfoDescription"),
                      Say("ChoiceBoxInfoItemsCount", std::to_string(kind.dropsPerRecharge))),
                item.ItemRes};
    if (const auto* booster = dynamic_cast<const BoosterItemResource*>(&kind)) {
        // The booster's type is part of the term: Split asks for TooltipSplitBoosterInfo, and for
        // the same with Plus as the second line.
        const std::string term = "Tooltip" + std::string(EnumName(booster->type)) + "BoosterInfo";
        return {Lines(Say(term), Say(term + "Plus", std::to_string(booster->effect))), item.ItemRes};
    }
    return {Lines(AboutUse(kind), merging), nullptr};
}

}  // namespace hearth
