/*
 * Holds the configuration rows for items, bench recipes, bubbles, buffs and skins as plain data
 * with defaults. Each struct is followed by a description that lists its fields for the record
 * code. Lists of items stay unparsed texts here, and the one thing worked out is an item's class,
 * which comes from its id.
 */
#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "engine/record/Record.h"

// The configuration of all that can lie on a board. Its lists of items are texts, "mug_1:2,mug_2": keys, each with a
// count or a chance.
namespace hearth {

// The numbers are given by hand and skip 2, so a new value needs its own number and must not shift
// the others.
enum class BubbleContentType : std::int32_t { ITEMS = 0, CREDITS = 1, OFFERS = 3 };
BOOST_DESCRIBE_ENUM(BubbleContentType, ITEMS, CREDITS, OFFERS)

// What an item is follows from its id alone.
enum class ItemClass { Gift, ChoiceBox, Currency, Booster, Plain };

// One item's row. Every field has a default, so a value that is never filled in reads as zero,
// false or empty.
struct ItemConfigRecord {
    // Tests rising upper bounds, each exclusive, so the first match wins and the order of the
    // tests matters. 3999 is a Gift, 4000 a ChoiceBox, 6999 a Currency, 7000 a Booster and 10000
    // Plain. An id of 0, as in a record not yet filled, also comes out as a Gift.
    ItemClass Class() const {
        return id < 4000    ? ItemClass::Gift
               : id < 5000  ? ItemClass::ChoiceBox
               : id < 7000  ? ItemClass::Currency
               : id < 10000 ? ItemClass::Booster
                            : ItemClass::Plain;
    }

    int id = 0, level = 0;  // the item's key is its family, "_" and its level
    std::string family, iconKey, nameKey, descriptionKey;
    std::string generatedItemsStr;   // what a generator drops, with chances
    std::string guaranteedItemsStr;  // what it drops first, in order
    std::string dropOnMergedStr, dropOnDisposedStr, applicableBoostersStr;
    bool isLockedDrop = false;
    int firstStoredItems = 0, maxStoredItems = 0, dropsPerRecharge = 0;
    float rechargeTimeMin = 0;
    std::vector<int> rechargeTimeArray;
    int itemsByAdsCount = 0;
    bool disposable = false, useEnergy = false, needUnlock = false;
    int bubblePrice = 0, unlockPrice = 0, speedUpPrice = 0, sellPrice = 0;
    bool safeSell = false, isRandomOrder = false, isGlobalOrder = false, noRefillOnMerge = false, isAutoDrop = false;
    int effect = 0;
    bool isEmptyOnSpawn = false;
    int benchCapacity = 0;
    // A set, so duplicates collapse and the recipes run by rising id, not in the order they were
    // written.
    std::set<int> benchRecipes;
    // Stored apart from family and level; nothing in this struct keeps the three in step.
    std::string key;
    int storePrice = 0;
};
// A new field must be added here as well, or code that goes by the description won't see it.
// Class() is left out because it is computed.
BOOST_DESCRIBE_STRUCT(ItemConfigRecord, (),
                      (id, level, family, iconKey, nameKey, descriptionKey, generatedItemsStr, guaranteedItemsStr,
                       dropOnMergedStr, dropOnDisposedStr, applicableBoostersStr, isLockedDrop, firstStoredItems,
                       maxStoredItems, dropsPerRecharge, rechargeTimeMin, rechargeTimeArray, itemsByAdsCount,
                       disposable, useEnergy, needUnlock, bubblePrice, unlockPrice, speedUpPrice, sellPrice, safeSell,
                       isRandomOrder, isGlobalOrder, noRefillOnMerge, isAutoDrop, effect, isEmptyOnSpawn, benchCapacity,
                       benchRecipes, key, storePrice))

struct BenchRecipeConfigRecord {
    int id = 0;
    std::string requireItemsStr, resultItemsStr;
    int craftTimeSec = 0, speedUpPrice = 0;
    bool speedUpByAds = false;
};
BOOST_DESCRIBE_STRUCT(BenchRecipeConfigRecord, (),
                      (id, requireItemsStr, resultItemsStr, craftTimeSec, speedUpPrice, speedUpByAds))

struct BubbleConfigRecord {
    int id = 0;
    // Starts as ITEMS, the value numbered 0.
    BubbleContentType contentType{};
    int initialItemLevel = 0, concurrentLimit = 0, concurrentGroup = 0;
    double initialSpawnChance = 0, spawnChanceIncrease = 0;
    int expireSeconds = 0, cooldownSeconds = 0;
    std::string awardStr, burstAwardStr;
    double adsRedeemChance = 0;
    int maxAdsItemPrice = 0, minLevel = 0, minLevelForAds = 0, limitPerSession = 0, rollOrder = 0;
};
BOOST_DESCRIBE_STRUCT(BubbleConfigRecord, (),
                      (id, contentType, initialItemLevel, concurrentLimit, concurrentGroup, initialSpawnChance,
                       spawnChanceIncrease, expireSeconds, cooldownSeconds, awardStr, burstAwardStr, adsRedeemChance,
                       maxAdsItemPrice, minLevel, minLevelForAds, limitPerSession, rollOrder))

struct BuffConfigRecord {
    int id = 0, level = 0;
    std::string name, targetProperty;
    int defaultDurationSec = 0, dropsCount = 0;
};
BOOST_DESCRIBE_STRUCT(BuffConfigRecord, (), (id, level, name, targetProperty, defaultDurationSec, dropsCount))

struct SkinConfigRecord {
    int id = 0;
    std::string objectType;
    // Stays false unless it is set, so a skin doesn't count as ready by default.
    bool readyForProduction = false;
};
BOOST_DESCRIBE_STRUCT(SkinConfigRecord, (), (id, objectType, readyForProduction))

}  // namespace hearth
