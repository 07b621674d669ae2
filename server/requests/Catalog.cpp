/*
 * Builds the shop's catalog for one player from the product rules and the account's shop state,
 * and keeps the counters by which products sell out and come back. Purchases are counted by
 * product name, together with the period they belong to, so a daily limit starts afresh once the
 * day's number no longer matches. The counts for daily quests turn over in the same way, at the
 * first use on a new day. Building a catalog therefore changes the account too: it can start an
 * offer's time window or begin a new day.
 */
#include "server/requests/Catalog.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "protocol/message/ShopMessages.h"
#include "server/core/Awards.h"
#include "server/requests/Marathon.h"
#include "server/requests/Requests.h"
#include "server/requests/Times.h"

namespace hearth::server {

namespace {

constexpr int Never = CatalogSectionStructure::never;
constexpr int AtLast = std::numeric_limits<int>::max();  // as late as can be told

// What can be bought once is gone then; of the rest the game shows that it is sold out.
bool LeavesWhenBought(CatalogSectionId section) {
    return section == CatalogSectionId::Default || section == CatalogSectionId::Offers;
}

Shared<PurchaseVariantStructure> Variant(std::string key, std::string productName, AssetKind kind, int price,
                                         int bought, int limit, int expiryTime) {
    return MakeShared(PurchaseVariantStructure{.purchaseKey = std::move(key),
                                               .price = MakeShared(PriceStructure{kind, price}),
                                               .quantity = bought,
                                               .limit = limit,
                                               .expiryTime = expiryTime,
                                               .productName = std::move(productName)});
}

// A count is good only for the period stored beside it. Sections whose products leave when bought
// use period 0, so their counts outlast the day; the others use the day's number. Two purchases on
// day 20000 are still stored on day 20001, but the periods differ and the result is 0.
int BoughtToday(Session& session, const ShopProduct& product) {
    ShopState& shop = session.account.shop;
    const int period = LeavesWhenBought(product.section) ? 0 : session.Day();
    const auto counted = shop.boughtPeriod.find(product.name);
    if (counted == shop.boughtPeriod.end() || counted->second != period) return 0;
    return shop.bought[product.name];
}

// Counted from the moment at which the player could have it, so that nobody finds it half gone. Not later than now
// while it is away.
int OfferedUntil(Session& session, const ShopProduct& product) {
    if (product.days == 0) return AtLast;
    ShopState& shop = session.account.shop;
    const PaymentConfigRecord* const payment = session.content.Payment(product.name);
    // With a negative cooldown the offer ends for good once it is paid: 0 lies in the past, so
    // LastCatalogOf leaves the product out.
    if (payment && payment->CooldownSeconds() < 0 && shop.offerPayments.contains(product.name)) return 0;
    int& since = shop.offeredSince[product.name];
    // The window and its pause form one cycle. With 3 days and a pause of 4, the product is
    // offered until since + 259200, stays away until since + 604800, and then starts again at the
    // present moment with its purchases forgotten.
    if (since == 0 || session.now >= since + (product.days + product.pauseDays) * 86400) {
        since = session.now;
        shop.bought.erase(product.name);
    }
    return since + product.days * 86400;
}

Shared<ProductRequirementStructure> RequirementOf(Session& session, const ShopProduct& product) {
    if (product.required == 0) return nullptr;
    // This call may begin a new day, so the progress shown is that of today and not what was left
    // from yesterday.
    const int current = DailyCountsOf(session).done[product.type];
    return MakeShared(ProductRequirementStructure{ProductRequirementType::Quantity, product.required, current});
}

bool IsDailyQuestOf(Session& session, const ShopProduct& product) {
    return product.section == CatalogSectionId::DailyQuests && session.Profile().level >= product.fromLevel;
}

// The first of the player's daily quests that is not done; none when all are.
const ShopProduct* FindUndone(Session& session, DailyCounts daily) {
    // The counts come in as a parameter, so the same search serves today and, in KeepPrizes, the
    // day that is over. The result points into the rules and isn't owned by the caller.
    const std::vector<ShopProduct>& products = session.content.Rules().shop.products;
    const auto undone = std::ranges::find_if(products, [&](const ShopProduct& product) {
        return IsDailyQuestOf(session, product) && daily.done[product.type] < product.required;
    });
    return undone == products.end() ? nullptr : &*undone;
}

// What was earned on the day that is over, and not taken, comes with the next log-in.
void KeepPrizes(Session& session) {
    // The counts are read directly and not through DailyCountsOf: that function calls this one
    // while the old day is still stored, and would call it again without end.
    DailyCounts daily = session.account.daily;
    ShopState& shop = session.account.shop;
    for (const ShopProduct& quest : session.content.Rules().shop.products) {
        if (!IsDailyQuestOf(session, quest)) continue;
        // BoughtToday can't be used here, because it compares with the new day. The purchase must
        // belong to the day of the old counts.
        const bool isTaken = shop.boughtPeriod[quest.name] == daily.day && shop.bought[quest.name] >= quest.limit;
        // The main quest is judged by the whole list, as in CheckDailyQuests, while the others are
        // judged by their own count.
        const bool isDone = quest.type == ProductType::DailyQuest_Main ? !FindUndone(session, daily)
                                                                       : daily.done[quest.type] >= quest.required;
        if (isTaken || !isDone) continue;
        std::ranges::copy(session.content.Awards(quest.content), std::back_inserter(session.account.gifts.prizes));
    }
}

Shared<ProductStructure> ProductFrom(Session& session, const ShopProduct& product, int expiryTime) {
    auto result = MakeShared<ProductStructure>();
    result->productType = product.type;
    result->content = session.content.Awards(product.content);
    result->productRequirement = RequirementOf(session, product);
    result->meta = product.meta;
    const int bought = BoughtToday(session, product);
    const std::vector<GenericAwardStructure> prices = session.content.Prices(product.prices);
    for (const GenericAwardStructure& price : prices) {
        std::string key = product.name;
        // Only a product with several prices needs the currency in its key: "x" for credits or
        // advertising becomes "x.CREDITS" and "x.ADVERTISING". The product name stays "x" in both,
        // so they share one count and one limit.
        if (prices.size() > 1) key += "." + std::string(EnumName(price.assetKind));
        result->purchaseMethodVariants.push_back(
            Variant(std::move(key), product.name, price.assetKind, price.count, bought, product.limit, expiryTime));
        if (price.assetKind == AssetKind::ADVERTISING)
            result->purchaseMethodVariants.back()->adPlacement = product.adPlacement;
    }
    return result;
}

void AddFlashSale(Session& session, CatalogSectionStructure& section) {
    ShopState& shop = session.account.shop;
    const FlashSale& rules = session.content.Rules().shop.flashSale;
    section.expiryTime = shop.flashSaleEnds;
    for (std::size_t i = 0; i < shop.flashSale.size(); ++i) {
        const ItemConfigRecord* item = session.content.Item(shop.flashSale[i]);
        // An item that is no longer in the tables leaves its cell out. The number in the name
        // comes from the position and not from the products added, so the other cells keep their
        // names and counts.
        if (!item) continue;
        const std::string name = "flash.sale." + std::to_string(i + 1);
        // Whoever still sees another sale gets nothing else in its place.
        const std::string key = name + "." + item->key;
        auto product = MakeShared<ProductStructure>();
        product->productType = ProductType::FlashSaleItem;
        product->content = {{.assetKind = AssetKind::ITEM, .count = 1, .itemId = item->id}};
        product->purchaseMethodVariants = {
            Variant(key, name, AssetKind::CREDITS, item->storePrice, shop.bought[name], 1, shop.flashSaleEnds)};
        section.products.push_back(std::move(product));
    }
    // The two ways to refresh have separate counts. Refreshes for credits are counted like other
    // daily purchases, under a product made up just for the question; those for advertising come
    // from flashSaleRefreshes, which counts only while flashSaleDay is today.
    auto refresh = MakeShared<ProductStructure>();
    refresh->productType = ProductType::FlashSaleRefresh;
    refresh->purchaseMethodVariants = {
        Variant("flash.sale.refresh.CREDITS", "flash.sale.refresh", AssetKind::CREDITS, rules.refreshPrice,
                BoughtToday(session, {.section = section.sectionId, .name = "flash.sale.refresh"}), 1000, AtLast),
        Variant("flash.sale.refresh.ADVERTISING", "flash.sale.refresh.ads", AssetKind::ADVERTISING, 1,
                shop.flashSaleDay == session.Day() ? shop.flashSaleRefreshes : 0, rules.adRefreshes, AtLast)};
    refresh->purchaseMethodVariants[1]->adPlacement = AdPlacementKind::FlashSaleRefreshAds;
    section.forcedRefreshProduct = std::move(refresh);
}

void AddInstantOffer(Session& session, CatalogSectionStructure& section) {
    const int until = session.account.shop.instantOfferEnds;
    const InstantOffer& rules = session.content.Rules().shop.instantOffer;
    // This product isn't in the rules' product list, so it is put together here in the form that
    // BoughtToday and ProductFrom expect. Being in the Offers section, it is counted under period
    // 0.
    const ShopProduct offer{.section = CatalogSectionId::Offers,
                            .type = ProductType::Offer,
                            .name = "instant.energy",
                            .content = rules.content,
                            .prices = rules.prices,
                            .limit = 1,
                            .meta = rules.meta};
    if (session.now < until && BoughtToday(session, offer) < offer.limit)
        section.products.push_back(ProductFrom(session, offer, until));
}

void SendCatalog(Session&, const ProductsCatalogRequest&, ProductsCatalogResponse&) {}

void RefreshCatalog(Session& session, const RefreshCatalogRequest& request, RefreshCatalogResponse& response) {
    ShopState& shop = session.account.shop;
    // The pause runs from the opening of the offer, not from its end. With 600 seconds and a pause
    // of 3600, the offer is open for ten minutes and can be opened again an hour after it began.
    if (request.reason != "instant.energy" || session.now < shop.instantOfferFrom) return;
    const InstantOffer& rules = session.content.Rules().shop.instantOffer;
    shop.instantOfferEnds = session.now + rules.seconds;
    shop.instantOfferFrom = session.now + rules.pauseSeconds;
    // Without its period the old count no longer matters: BoughtToday gives 0, and the new offer
    // can be bought although the last one was.
    shop.boughtPeriod.erase("instant.energy");
    response.success = true;
}

void TellInstantOffer(Session& session, const GetInstantOfferInfoRequest&, GetInstantOfferInfoResponse& response) {
    // A stored 0 is sent as 1.
    response.availableDate = std::max(1, session.account.shop.instantOfferFrom);
}

}  // namespace

DailyCounts& DailyCountsOf(Session& session) {
    DailyCounts& daily = session.account.daily;
    // The first call on a new day does the turnover. Prizes must be put aside before the counts
    // are replaced, since they are worked out from them. While the clock is surely wrong the old
    // day stays, so a false date can't wipe the counts.
    if (daily.day != session.Day() && !IsSurelyWrong(session.now)) {
        KeepPrizes(session);
        daily = {.day = session.Day()};
    }
    return daily;
}

void CheckDailyQuests(Session& session) {
    if (const ShopProduct* const undone = FindUndone(session, DailyCountsOf(session)))
        throw Refusal(ServerResultCode::VALIDATION_ERROR, undone->name + " is not done yet");
}

void RenewFlashSale(Session& session) {
    ShopState& shop = session.account.shop;
    const FlashSale& rules = session.content.Rules().shop.flashSale;
    std::vector<std::pair<int, float>> choice = session.content.WeightedItems(rules.items);
    shop.flashSale.clear();
    // Rows are drawn without being put back. When the table has fewer rows than there are cells,
    // the sale is just shorter.
    while (std::ssize(shop.flashSale) < rules.cells && !choice.empty()) {
        const std::size_t drawn = DrawWeighted(session.random, choice);
        shop.flashSale.push_back(choice[drawn].first);
        choice.erase(choice.begin() + static_cast<std::ptrdiff_t>(drawn));
        // After the push the size is the number of the new cell, counted from 1 as in
        // AddFlashSale. Clearing its count makes the new item buyable even if the last one in that
        // cell was bought.
        shop.bought.erase("flash.sale." + std::to_string(shop.flashSale.size()));
    }
    shop.flashSaleEnds = session.now + rules.seconds;
}

Shared<ProductsCatalogStructure> CatalogOf(Session& session) {
    if (session.now >= session.account.shop.flashSaleEnds) RenewFlashSale(session);
    return LastCatalogOf(session);
}

Shared<ProductsCatalogStructure> LastCatalogOf(Session& session) {
    const ShopState& shop = session.account.shop;
    auto catalog = MakeShared<ProductsCatalogStructure>();
    catalog->serverTime = session.now;
    catalog->offerPayments = shop.offerPayments;
    catalog->donationCategory = shop.moneyPurchases > 0;
    catalog->totalAdsViewsCount = shop.totalAdsViews;

    for (const CatalogSectionId id :
         {CatalogSectionId::Default, CatalogSectionId::Energy, CatalogSectionId::DailyDeals,
          CatalogSectionId::FlashSale, CatalogSectionId::DailyQuests, CatalogSectionId::Offers}) {
        auto section = MakeShared<CatalogSectionStructure>();
        section->sectionId = id;
        // The daily sections end when the next day's number begins: on day 20000 that is 20001 *
        // 86400 = 1728086400.
        section->expiryTime = LeavesWhenBought(id) ? Never : (session.Day() + 1) * 86400;
        for (const ShopProduct& product : session.content.Rules().shop.products) {
            // The level must be checked before OfferedUntil is asked, because that call starts the
            // time window. In the other order an offer could run out before the player reaches its
            // level.
            if (product.section != id || session.Profile().level < product.fromLevel) continue;
            const int until = LeavesWhenBought(id) ? OfferedUntil(session, product) : section->expiryTime;
            if (until <= session.now) continue;
            if (LeavesWhenBought(id) && BoughtToday(session, product) >= product.limit) continue;
            section->products.push_back(ProductFrom(session, product, until));
        }
        if (id == CatalogSectionId::FlashSale) AddFlashSale(session, *section);
        if (id == CatalogSectionId::Offers) AddInstantOffer(session, *section);
        if (id == CatalogSectionId::Default) AddMarathonProduct(session, *section);
        // Only products count here: a flash sale without items is left out even though it has its
        // refresh product.
        if (!section->products.empty()) catalog->catalogSections.push_back(std::move(section));
    }
    return catalog;
}

// The new count is built on the variant's quantity, so the variant must show the present state:
// quantity 2 becomes 3. On a new day the catalog shows 0, and the first purchase sets the count to
// 1 under the new period, with no need to clear the old one.
void CountPurchase(Session& session, CatalogSectionId section, const PurchaseVariantStructure& variant) {
    ShopState& shop = session.account.shop;
    shop.boughtPeriod[variant.productName] = LeavesWhenBought(section) ? 0 : session.Day();
    shop.bought[variant.productName] = variant.quantity + 1;
}

void AddCatalog(Requests& requests) {
    requests.On<ProductsCatalogRequest, ProductsCatalogResponse>(SendCatalog);
    requests.On<RefreshCatalogRequest, RefreshCatalogResponse>(RefreshCatalog);
    requests.On<GetInstantOfferInfoRequest, GetInstantOfferInfoResponse>(TellInstantOffer);
}

}  // namespace hearth::server
