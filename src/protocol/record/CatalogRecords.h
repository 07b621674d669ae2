/*
 * Describes the shop from the top down: a catalogue has sections, a section has products, and a
 * product has its content and one or more ways to buy it, each with its own price and limit.
 * Sections, products, variants and prices are held through Shared, so several holders can see the
 * same object, and any of these pointers can be null. The order of products and variants has
 * meaning, because the lookups take the first that fits.
 */
#pragma once

#include <cstdint>
#include <limits>
#include <map>
#include <string>
#include <vector>

#include "engine/record/Maybe.h"
#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "protocol/record/AwardRecords.h"

// What the shop sells. Its products and variants are shared: cells go on showing theirs when a new catalogue has come.
namespace hearth {

// The values run from 0 without gaps, so inserting a section in the middle would renumber those
// after it.
enum class CatalogSectionId : std::int32_t { Default, Energy, DailyDeals, Core, FlashSale, DailyQuests, Offers };
BOOST_DESCRIBE_ENUM(CatalogSectionId, Default, Energy, DailyDeals, Core, FlashSale, DailyQuests, Offers)

enum class ProductType : std::int32_t {
    // Being 0, this is what an unset productType holds.
    Void = 0,
    TutorialEnergy = 1,
    RateAppReward = 2,
    Offerwall = 3,
    CrossPromoReward = 4,
    DailyEnergyCredits = 11,
    DailyEnergyAds = 12,
    DailyEnergyAdsLess = 13,
    DailyPiggyBank = 21,
    DailyEnergyBox = 22,
    BubbleItemRedeem = 31,
    RechargeGenerator = 32,
    FlashSaleItem = 41,
    FlashSaleRefresh = 42,
    DailyQuest_CompleteTasks = 51,
    DailyQuest_MergeItems = 52,
    DailyQuest_SpentCredits = 53,
    DailyQuest_Main = 54,
    Offer = 55,
    Marathon = 56
};
// Holds the names only; the numbers come from the enum. A type added above has to be added here as
// well.
BOOST_DESCRIBE_ENUM(ProductType, Void, TutorialEnergy, RateAppReward, Offerwall, CrossPromoReward, DailyEnergyCredits,
                    DailyEnergyAds, DailyEnergyAdsLess, DailyPiggyBank, DailyEnergyBox, BubbleItemRedeem,
                    RechargeGenerator, FlashSaleItem, FlashSaleRefresh, DailyQuest_CompleteTasks, DailyQuest_MergeItems,
                    DailyQuest_SpentCredits, DailyQuest_Main, Offer, Marathon)

enum class AdPlacementKind : std::int32_t {
    // The default of an adPlacement that was not set.
    Void = 0,
    DefaultRewardedVideo = 1,
    FlashSaleRefreshAds = 2,
    FlashSaleItemAds = 3,
    EnergyAds = 4,
    SpeedUpRechargeAds = 5,
    DailyDealsAds = 6,
    CoinsAds = 7,
    BubbleItemRedeemAds = 8,
    CreditsAds = 9,
    EventFlashSaleRefreshAds = 10,
    AdsViews = 11,
    FortuneWheelAds = 12,
    MarathonAds = 13,
    DefaultOfferWall = 101,
    DefaultBanner = 102,
    QuestStageInterstitial = 1001,
    DailyQuestInterstitial = 1002,
    EventQuestInterstitial = 1003
};
BOOST_DESCRIBE_ENUM(AdPlacementKind, Void, DefaultRewardedVideo, FlashSaleRefreshAds, FlashSaleItemAds, EnergyAds,
                    SpeedUpRechargeAds, DailyDealsAds, CoinsAds, BubbleItemRedeemAds, CreditsAds,
                    EventFlashSaleRefreshAds, AdsViews, FortuneWheelAds, MarathonAds, DefaultOfferWall, DefaultBanner,
                    QuestStageInterstitial, DailyQuestInterstitial, EventQuestInterstitial)

enum class ProductRequirementType : std::int32_t { Void, Quantity };
BOOST_DESCRIBE_ENUM(ProductRequirementType, Void, Quantity)

// Where a product was shown.
enum class ProductReferer : std::int32_t { Shop, ShopFocused, ShopFlip, Grid, Meta };
// Shop is 0, so an unset referer cannot be told from a real showing in the shop.
BOOST_DESCRIBE_ENUM(ProductReferer, Shop, ShopFocused, ShopFlip, Grid, Meta)

// Its names are the keys of the parameters that travel with a purchase.
enum class PurchaseParamKey : std::int32_t {
    // No key has the value 0, so a value-initialized PurchaseParamKey is none of these.
    onSuccessCallback = 1,
    purchaseKey = 2,
    itemUid = 11,
    clientLocalTime = 12,
    adPlacementName = 13,
    boardId = 14,
    purchaseNum = 15,
    flashSaleCellIndex = 16,
    storeCellIndex = 17,
    triggerPlace = 18,
    fortuneWheelSector = 101
};
// Since the names serve as keys, renaming an enumerator changes what travels: itemUid goes as
// "itemUid", not as 11.
BOOST_DESCRIBE_ENUM(PurchaseParamKey, onSuccessCallback, purchaseKey, itemUid, clientLocalTime, adPlacementName,
                    boardId, purchaseNum, flashSaleCellIndex, storeCellIndex, triggerPlace, fortuneWheelSector)

struct PriceStructure {
    // Starts as FREE with a count of 0.
    AssetKind assetKind{};
    int count = 0;
};
BOOST_DESCRIBE_STRUCT(PriceStructure, (), (assetKind, count))

// One way to buy a product.
struct PurchaseVariantStructure {
    std::string purchaseKey;
    AdPlacementKind adPlacement{};
    // Can be null; ProductStructure::VariantFor tests for it before looking at the kind.
    Shared<PriceStructure> price;
    int quantity = 0;  // bought so far
    int limit = 0;
    int expiryTime = 0;
    int nextPurchaseTime = 0;
    std::string productName;

    // With a limit of 3, a variant is sold out at 3 bought but not at 2. A limit of 0 means sold
    // out from the start, not unlimited, and that is also how an unfilled variant looks.
    bool IsSoldOut() const { return quantity >= limit; }
};
BOOST_DESCRIBE_STRUCT(PurchaseVariantStructure, (),
                      (purchaseKey, adPlacement, price, quantity, limit, expiryTime, nextPurchaseTime, productName))

struct ProductRequirementStructure {
    ProductRequirementType type{};
    int required = 0, current = 0;
};
BOOST_DESCRIBE_STRUCT(ProductRequirementStructure, (), (type, required, current))

// The questions without a kind of price are about the first variant.
struct ProductStructure {
    ProductType productType{};
    // May be empty; FirstAward then gives nothing.
    std::vector<GenericAwardStructure> content;
    // Copy shares this object with the original, as it does the variants.
    Shared<ProductRequirementStructure> productRequirement;
    // The first entry answers for the product in IsSoldOut, Remaining, Price and PurchaseKey, so
    // reordering the list changes their results.
    std::vector<Shared<PurchaseVariantStructure>> purchaseMethodVariants;
    std::string meta;

    Shared<PurchaseVariantStructure> FirstVariant() const;
    bool IsSoldOut() const;  // a product without variants is not
    // Gives 0 when there is no variant, although IsSoldOut is false then, so 0 alone does not mean
    // sold out.
    int Remaining() const;
    Shared<PriceStructure> Price() const;
    // Empty when there is no first variant.
    std::string PurchaseKey() const;
    // Chooses by price instead of position. With variants for CREDITS and then ADVERTISING, asking
    // for ADVERTISING gives the second, while Price() still gives the one in CREDITS.
    Shared<PurchaseVariantStructure> VariantFor(AssetKind kind) const;
    Shared<PriceStructure> PriceFor(AssetKind kind) const;
    // The award is returned by value, so changing it leaves content as it was.
    Maybe<GenericAwardStructure> FirstAward() const;
    // A product with lists of its own that hold the same variants. It has no meta.
    static Shared<ProductStructure> Copy(const ProductStructure& product);
};
BOOST_DESCRIBE_STRUCT(ProductStructure, (), (productType, content, productRequirement, purchaseMethodVariants, meta))

struct CatalogSectionStructure {
    // The smallest int lies before every other time, so test for it first: a plain expiryTime <
    // now would take such a section for long expired.
    static constexpr int never = std::numeric_limits<std::int32_t>::min();

    // Starts as 0, like the boardId of an award.
    int boardId = 0;
    CatalogSectionId sectionId{};
    int expiryTime = 0;  // may be `never`
    std::vector<Shared<ProductStructure>> products;
    // Stands outside the products list, so ProductOfType does not find it there.
    Shared<ProductStructure> forcedRefreshProduct;

    // Null when the section has no product of that type.
    Shared<ProductStructure> ProductOfType(ProductType type) const;
};
BOOST_DESCRIBE_STRUCT(CatalogSectionStructure, (), (boardId, sectionId, expiryTime, products, forcedRefreshProduct))

struct AdPlacementStatusStructure {
    AdPlacementKind adPlacement{};
    std::string extraParam;
    // False by default, so a placement counts as enabled unless this is set.
    bool disabled = false;
};
BOOST_DESCRIBE_STRUCT(AdPlacementStatusStructure, (), (adPlacement, extraParam, disabled))

struct ProductsCatalogStructure {
    int serverTime = 0;
    // Holds sections of different boards side by side, so both boardId and sectionId are needed to
    // pick one.
    std::vector<Shared<CatalogSectionStructure>> catalogSections;
    // Looking up with operator[] would add a missing key with 0; use find to ask without changing
    // the map.
    std::map<std::string, int> offerPayments;
    int donationCategory = 0;
    int totalAdsViewsCount = 0;
    std::vector<AdPlacementStatusStructure> adsPlacementStatus;
};
// The sections are listed as one field; their own fields come from the description of
// CatalogSectionStructure.
BOOST_DESCRIBE_STRUCT(ProductsCatalogStructure, (),
                      (serverTime, catalogSections, offerPayments, donationCategory, totalAdsViewsCount,
                       adsPlacementStatus))

}  // namespace hearth
