/*
 * Gives placements their names and finds the ad type that belongs to a name. Both directions use
 * the enumerator's own name, so renaming one changes what Name returns and what GetAdType
 * recognises.
 */
#include "services/rules/ads/AdPlacement.h"

#include "core/collections/CollectionUtils.h"

namespace hearth::AdPlacement {

std::string Name(AdPlacementKind placement) {
    return CollectionUtils::enumName(placement);
}

std::string_view GetAdType(std::string_view name) {
    using enum AdPlacementKind;
    // The types can't be derived from the names: FlashSaleItemAds has "flash_sale_ads", without
    // the item. A placement without an entry here is counted as "unknown".
    static constexpr std::pair<AdPlacementKind, std::string_view> types[] = {
        {Void, "none"},
        {EnergyAds, "energy_ads"},
        {DailyDealsAds, "daily_deals_ads"},
        {FlashSaleRefreshAds, "flash_sale_refresh_ads"},
        {EventFlashSaleRefreshAds, "event_flash_sale_refresh_ads"},
        {FlashSaleItemAds, "flash_sale_ads"},
        {BubbleItemRedeemAds, "bubble_item_redeem_ads"},
        {CoinsAds, "coins_ads"},
        {CreditsAds, "credits_ads"},
        {SpeedUpRechargeAds, "speed_up_recharge_ads"},
        {FortuneWheelAds, "fortune_wheel_ads"},
        {AdsViews, "ads_views"},
        {MarathonAds, "marathon_ads"},
        {QuestStageInterstitial, "quest_stage_interstitial"},
        {DailyQuestInterstitial, "daily_quest_interstitial"},
        {EventQuestInterstitial, "event_quest_interstitial"},
    };
    for (const auto& [placement, type] : types)
        if (EnumName(placement) == name) return type;
    return "unknown";
}

}  // namespace hearth::AdPlacement
