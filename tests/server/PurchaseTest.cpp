#include <algorithm>

#include "protocol/message/ShopMessages.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

class PurchaseTest : public ServerTest {
protected:
    PurchaseTest() : player(server->Port()) { player.Login(); }

    PurchaseResponse Buy(const std::string& key, AssetKind kind, std::map<std::string, std::string> parameters = {}) {
        PurchaseRequest request;
        request.purchaseKey = key;
        request.withdrawKind = kind;
        request.amount = 0;  // the server doesn't ask what the game thinks of the price
        if (!parameters.empty()) request.purchaseParams = parameters;
        const auto response = player.Ask<PurchaseResponse>(request);
        if (response.profileStructure) player.profile = response.profileStructure;
        return response;
    }

    // What the player has, through a state that only play can bring.
    void Own(int credits, int stars) {
        player.profile->credits = credits;
        player.profile->stars = stars;
        player.Sync({player.State({MergeActionType::Sell})});
    }

    Shared<GridItemStructure> Put(std::size_t cell, int itemId, Shared<FactoryParamsStructure> factory = nullptr) {
        auto item = MakeShared<GridItemStructure>();
        item->uid = ++player.profile->gridItemUidSeq;
        item->itemId = itemId;
        item->factoryParams = std::move(factory);
        player.profile->mergeGrid[cell] = item;
        player.Sync({player.State({MergeActionType::TakeFromInbox})});
        return item;
    }

    static const PurchaseVariantStructure* VariantIn(const ProductsCatalogStructure& catalog, const std::string& key) {
        for (const auto& section : catalog.catalogSections)
            for (const auto& product : section->products)
                for (const auto& variant : product->purchaseMethodVariants)
                    if (variant->purchaseKey == key) return variant.get();
        return nullptr;
    }

    TestPlayer player;
    const std::map<std::string, std::string> video{{"adPlacementName", "EnergyAds"}};
};

TEST_F(PurchaseTest, EachWayOfPayingChecksWhatItCosts) {
    using Code = ServerResultCode;
    const struct {
        std::string key;
        AssetKind kind;
        bool hasVideo;
        int credits, stars;  // before
        Code code;
        int paidCredits, paidStars, energy, newItems;
    } cases[] = {
        {"daily.energy.credits", AssetKind::CREDITS, false, 10, 0, Code::OK, 10, 0, 100, 0},
        {"daily.energy.credits", AssetKind::CREDITS, false, 9, 0, Code::NOT_ENOUGH_CREDITS, 0, 0, 0, 0},
        {"daily.energy.credits", AssetKind::FREE, false, 10, 0, Code::INVALID_ARGUMENT, 0, 0, 0, 0},
        {"daily.energy.ads", AssetKind::ADVERTISING, false, 0, 0, Code::ADVERTISING_VALIDATION_ERROR, 0, 0, 0, 0},
        {"daily.energy.ads", AssetKind::ADVERTISING, true, 0, 0, Code::OK, 0, 0, 20, 0},
        {"daily.deal.chest", AssetKind::STARS, false, 0, 29, Code::NOT_ENOUGH_STARS, 0, 0, 0, 0},
        {"daily.deal.chest", AssetKind::STARS, false, 0, 30, Code::OK, 0, 30, 0, 1},
        {"daily.deal.chest", AssetKind::STARS, false, 0, 30, Code::PRODUCT_LIMIT_REACHED, 0, 0, 0, 0},
        {"ads.credits.1", AssetKind::ADS_VIEWS, true, 0, 0, Code::ADVERTISING_VALIDATION_ERROR, 0, 0, 0, 0},
        {"hearthfold.currency.credits.1", AssetKind::CASH, false, 0, 0, Code::OK, -80, 0, 0, 0},
        {"nonsense", AssetKind::FREE, false, 0, 0, Code::ITEM_NOT_FOUND, 0, 0, 0, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.key + " for " + std::to_string(c.credits) + " credits, " + std::to_string(c.stars) + " stars");
        Own(c.credits, c.stars);
        const ProfileStructure before = *player.profile;
        const PurchaseResponse response = Buy(c.key, c.kind, c.hasVideo ? video : decltype(video)());
        EXPECT_EQ(response.ResultCode(), c.code) << response.errMessage;
        EXPECT_TRUE(response.productsCatalog);
        EXPECT_EQ(before.credits - player.profile->credits, c.paidCredits);
        EXPECT_EQ(before.stars - player.profile->stars, c.paidStars);
        EXPECT_EQ(player.profile->energy - before.energy, c.energy);
        EXPECT_EQ(std::ssize(player.profile->inbox) - std::ssize(before.inbox), c.newItems);
        if (c.newItems) {
            ASSERT_EQ(response.awards.size(), 1u);
            EXPECT_EQ(response.awards[0].itemUid, player.profile->inbox.back()->uid);
        }
    }
}

TEST_F(PurchaseTest, StockIsCountedForADayOrForEver) {
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(Buy("daily.energy.ads", AssetKind::ADVERTISING, video).IsOk());
    const PurchaseResponse fourth = Buy("daily.energy.ads", AssetKind::ADVERTISING, video);
    EXPECT_EQ(fourth.ResultCode(), ServerResultCode::PRODUCT_LIMIT_REACHED);
    EXPECT_TRUE(VariantIn(*fourth.productsCatalog, "daily.energy.ads")->IsSoldOut());
    EXPECT_EQ(fourth.productsCatalog->totalAdsViewsCount, 3);

    const PurchaseResponse once = Buy("tutorial.energy", AssetKind::FREE);
    EXPECT_TRUE(once.IsOk());
    EXPECT_FALSE(VariantIn(*once.productsCatalog, "tutorial.energy"));  // gone, not sold out
    now += 86400;
    EXPECT_TRUE(Buy("daily.energy.ads", AssetKind::ADVERTISING, video).IsOk());
    EXPECT_EQ(Buy("tutorial.energy", AssetKind::FREE).ResultCode(), ServerResultCode::ITEM_NOT_FOUND);
}

TEST_F(PurchaseTest, ARequestThatArrivesTwiceIsPaidOnce) {
    Own(30, 0);
    const int energy = player.profile->energy;
    for (int bought = 1; bought <= 2; ++bought) {
        server->Plan({Fault::Kind::Repeat});
        EXPECT_TRUE(Buy("daily.energy.credits", AssetKind::CREDITS).IsOk());
        EXPECT_EQ(player.profile->credits, 30 - 10 * bought);
        EXPECT_EQ(player.profile->energy, energy + 100 * bought);
    }
}

TEST_F(PurchaseTest, AVideoPaysOnceWhenItsAnswerWasLost) {
    auto live = video;
    live["purchaseNum"] = "1";
    const int energy = player.profile->energy;
    server->Plan({Fault::Kind::LoseAnswer});
    Buy("daily.energy.ads", AssetKind::ADVERTISING, live);
    EXPECT_EQ(player.profile->energy, energy);
    player.Sync({});
    EXPECT_EQ(player.profile->energy, energy + 20);
    EXPECT_TRUE(Buy("daily.energy.ads", AssetKind::ADVERTISING, video).IsOk());
    EXPECT_EQ(player.profile->energy, energy + 20);
    EXPECT_TRUE(Buy("daily.energy.ads", AssetKind::ADVERTISING, live).IsOk());
    EXPECT_EQ(player.profile->energy, energy + 40);
    // One that never reached the server is given when it comes again.
    EXPECT_TRUE(Buy("daily.energy.ads", AssetKind::ADVERTISING, video).IsOk());
    EXPECT_EQ(player.profile->energy, energy + 60);
}

TEST_F(PurchaseTest, AVideoHelpsTheItemOnTheBoard) {
    const auto generator = Put(30, 10103, MakeShared(FactoryParamsStructure{.onRechargeTill = now + 60}));
    const auto at = [&](const auto& item) {
        auto parameters = video;
        parameters["itemUid"] = std::to_string(item->uid);
        return parameters;
    };
    EXPECT_TRUE(Buy("RechargeGenerator.ads", AssetKind::ADVERTISING, at(generator)).IsOk());
    EXPECT_EQ(player.profile->mergeGrid[30]->factoryParams->storedItems, 30);
    EXPECT_EQ(player.profile->mergeGrid[30]->factoryParams->onRechargeTill, 0);

    auto crafting = MakeShared(FactoryParamsStructure{.onRechargeTill = now + 60});
    crafting->benchParams = MakeShared(BenchParamsStructure{.recipeId = 1});
    const auto bench = Put(31, 10903, crafting);
    EXPECT_TRUE(Buy("RechargeBench.ads", AssetKind::ADVERTISING, at(bench)).IsOk());
    EXPECT_EQ(player.profile->mergeGrid[31]->factoryParams->items, (std::vector<int>{11001, 11001}));
    EXPECT_EQ(player.profile->mergeGrid[31]->factoryParams->benchParams->recipeId, 1);
    EXPECT_EQ(Buy("RechargeBench.ads", AssetKind::ADVERTISING, at(bench)).ResultCode(),
              ServerResultCode::ILLEGAL_STATE);

    auto bubble = MakeShared<BubbleItemStructure>();
    bubble->uid = ++player.profile->gridItemUidSeq;
    bubble->itemId = 10204;
    bubble->flags = GridItemStructure::Bubble;
    player.profile->bubbles.push_back(bubble);
    player.Sync({player.State({MergeActionType::Merge})});
    EXPECT_TRUE(Buy("BubbleItemRedeem.ads", AssetKind::ADVERTISING, at(bubble)).IsOk());
    EXPECT_TRUE(player.profile->bubbles.empty());
    EXPECT_TRUE(std::ranges::any_of(player.profile->mergeGrid, [&](const auto& item) {
        return item && item->uid == bubble->uid && item->flags == 0;
    }));
    EXPECT_EQ(Buy("BubbleItemRedeem.ads", AssetKind::ADVERTISING, at(bubble)).ResultCode(),
              ServerResultCode::ITEM_NOT_FOUND);
}

TEST_F(PurchaseTest, SalesAreRenewedInTimeAndForAPrice) {
    const auto sale = [&] {
        const auto catalog = player.Ask<ProductsCatalogResponse>(ProductsCatalogRequest()).productsCatalog;
        const auto section = std::ranges::find(catalog->catalogSections, CatalogSectionId::FlashSale,
                                               [](const auto& s) { return s->sectionId; });
        EXPECT_GT((*section)->expiryTime, now);
        std::vector<int> items;
        for (const auto& product : (*section)->products) items.push_back(product->content[0].itemId);
        return items;
    };
    const std::vector<int> first = sale();
    EXPECT_EQ(first.size(), 6u);
    EXPECT_EQ(sale(), first);
    EXPECT_TRUE(Buy("flash.sale.1", AssetKind::CREDITS).IsOk());
    EXPECT_EQ(player.profile->inbox.back()->itemId, first[0]);
    EXPECT_EQ(Buy("flash.sale.1", AssetKind::CREDITS).ResultCode(), ServerResultCode::PRODUCT_LIMIT_REACHED);
    EXPECT_TRUE(Buy("flash.sale.refresh.CREDITS", AssetKind::CREDITS).IsOk());
    const std::vector<int> second = sale();
    EXPECT_NE(second, first);
    EXPECT_TRUE(Buy("flash.sale.refresh.ADVERTISING", AssetKind::ADVERTISING, video).IsOk());
    now += 6 * 3600;
    EXPECT_NE(sale(), second);

    RefreshCatalogRequest refresh;
    refresh.reason = "instant.energy";
    EXPECT_TRUE(player.Ask<RefreshCatalogResponse>(refresh).success);
    EXPECT_FALSE(player.Ask<RefreshCatalogResponse>(refresh).success);
    EXPECT_GT(player.Ask<GetInstantOfferInfoResponse>(GetInstantOfferInfoRequest()).availableDate, now);
    EXPECT_TRUE(Buy("instant.energy", AssetKind::CREDITS).IsOk());
    EXPECT_EQ(Buy("instant.energy", AssetKind::CREDITS).ResultCode(), ServerResultCode::PRODUCT_LIMIT_REACHED);
}

}  // namespace
}  // namespace hearth
