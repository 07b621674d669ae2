/*
 * Tells for each kind of award or price which pictures, flight, sound and hint it has, and whether
 * it is counted. The answer is built anew at each call, and fields that a case leaves out keep the
 * defaults of AssetKindInfo. An empty text therefore means that the kind has no such thing, which
 * callers have to check, as CurrencyItemResource::TooltipText does. The views point to literals
 * and stay valid for the whole run.
 */
#include "data/resources/AssetKinds.h"

namespace hearth {

// Without a default: a new kind doesn't compile until it stands here.
AssetKindInfo InfoOf(AssetKind kind) {
    using enum AssetKind;
    switch (kind) {
        // As an award this kind is drawn with "credit_icon_l", as a price with "Crystals1", which
        // therefore needs a greyed twin named "Crystals1_shaded".
        case CREDITS:
            return {.hasCounter = true,
                    .isCounted = true,
                    .icon = "credit_icon_l",
                    .priceIcon = "Crystals1",
                    .flight = "RubyRotating",
                    .landingSound = "CreditsDrop",
                    .itemHint = "TooltipResourceCrystalsGetInfo"};
        case STARS:
            return {.hasCounter = true,
                    .isCounted = true,
                    .icon = "star_icon_l",
                    .priceIcon = "Stars1",
                    .flight = "StarRotating",
                    .landingSound = "StarsDrop",
                    .itemHint = "TooltipResourceStarsGetInfo"};
        case ENERGY:
            return {.hasCounter = true,
                    .isCounted = true,
                    .icon = "bank_energy_icon_l",
                    .priceIcon = "Energy1",
                    .flight = "EnergyRotating",
                    .landingSound = "EnergyDrop",
                    .itemHint = "TooltipResourceEnergyGetInfo"};
        // Counted without a counter at the top, since the level's bar shows it. It has no
        // itemHint, so an item that holds it gets an empty tooltip.
        case EXPERIENCE:
            return {.isCounted = true,
                    .icon = "exp_standard",
                    .priceIcon = "exp_standard",
                    .flight = "XPRotating",
                    .landingSound = "EnergyDrop"};
        // Has pictures only: with no flight and no landing sound, nothing is named for a way to a
        // counter.
        case ADS_VIEWS:
            return {.icon = "ads_view", .priceIcon = "ads_view"};
        // Each item and each buff has a picture of its own.
        case ITEM:
        case ACTIVATE_BUFF:
        // These are never shown by themselves.
        case FREE:
        case GRID_ITEM:
        case ADVERTISING:
        case REFRESH_FLASH_SALE:
        case OFFERWALL_CREDITS:
        case FREE_FOR_DONATER:
        case BUBBLE_ITEM_REDEEM:
        case GENERATOR_SPEED_UP:
        case CASH:
        case GameBoardEvent_BpExperience:
        case GameBoardEvent_Level:
        case GameBoardEvent_BattlePass:
        case LOOT_BOX:
        case BENCH_SPEED_UP:
        case REFRESH_BOOSTERS_STORE_SECTION:
        case SKIN:
        case APPLY_SKIN:
        case EVENT_CURRENCY:
        case FACTORY_ENERGY_USE:
        case FACTORY_EXTRA_ITEMS:
        case FACTORY_TIER_OF_DROP:
        case UNLOCK_CHOICE_BOX:
        case PIGGY_BANK_CREDITS:
        case REDEEM_PIGGY_BANK:
        case STEP_UP_MARATHON:
            break;
    }
    // Also reached by a number that names no kind, which ParseAssetKind lets through. The icon is
    // empty then, but the price icon is still "unknownCurrency".
    return {};
}

}  // namespace hearth
