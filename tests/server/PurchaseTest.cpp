/*
 * Plays a game client against a test server and checks what a purchase does to the profile: the
 * price taken, the award given, the stock left, and what is kept when a request is repeated or its
 * answer is lost. The fixture logs a player in, and a test then edits that player's copy of the
 * profile, sends it with Sync, buys, and compares the numbers before and after. The copy can lag
 * behind the server after a lost answer or a purchase by another device, so such tests sync or log
 * in again before they compare. The clock `now` is shared with the server and is moved by hand. A
 * fault is planned just before the call it is meant for.
 */
#include <algorithm>

#include "protocol/message/ShopMessages.h"
#include "protocol/record/ProfileRecords.h"
#include "server/core/Content.h"
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

class PurchaseTest : public ServerTest {
protected:
    // The base class is built before the members, so `server` already exists when `player` takes
    // it. Logging in here means a test body can use `player.profile` from its first line.
    PurchaseTest() : player(*server) { player.Login(); }

    PurchaseResponse Buy(const std::string& key, AssetKind kind, std::map<std::string, std::string> parameters = {}) {
        return player.Buy(key, kind, std::move(parameters));
    }

    // What the player has, through a state that only play can bring.
    void Own(int credits, int stars) {
        // Only credits and stars are set. Energy, inbox and the rest keep what earlier steps left,
        // so callers compare differences and not totals.
        player.profile->credits = credits;
        player.profile->stars = stars;
        player.Sync({player.State({MergeActionType::Sell})});
    }

    // Replaces whatever the cell held. The changed grid is sent to the server before returning, so
    // a purchase may name the item's uid straight away. Tests read the outcome from `mergeGrid`
    // again and not from the returned pointer.
    Shared<GridItemStructure> Put(std::size_t cell, int itemId, Shared<FactoryParamsStructure> factory = nullptr) {
        auto item = MakeShared<GridItemStructure>();
        // Incremented first, so the item gets a number the profile has not handed out, and the
        // sequence already covers it when the state is sent.
        item->uid = ++player.profile->gridItemUidSeq;
        item->itemId = itemId;
        item->factoryParams = std::move(factory);
        player.profile->mergeGrid[cell] = item;
        player.Sync({player.State({MergeActionType::TakeFromInbox})});
        return item;
    }

    // The pointer is into the catalog, which stays the owner: it must not be kept after the
    // catalog is gone. Null means that no product has a variant with this key, and several tests
    // use that to check that something is no longer offered.
    static const PurchaseVariantStructure* VariantIn(const ProductsCatalogStructure& catalog, const std::string& key) {
        for (const auto& section : catalog.catalogSections)
            for (const auto& product : section->products)
                for (const auto& variant : product->purchaseMethodVariants)
                    if (variant->purchaseKey == key) return variant.get();
        return nullptr;
    }

    // Asks the server each time, so after `now` has moved the result may be another sale than
    // before. The products are shared pointers and outlive the catalog they came in.
    std::vector<Shared<ProductStructure>> Sale() {
        const auto catalog = player.Ask<ProductsCatalogResponse>(ProductsCatalogRequest()).productsCatalog;
        // The result is used without a check against the end, so this needs a catalog that has a
        // flash sale section.
        const auto section = std::ranges::find(catalog->catalogSections, CatalogSectionId::FlashSale,
                                               [](const auto& s) { return s->sectionId; });
        EXPECT_GT((*section)->expiryTime, now);
        return (*section)->products;
    }

    // On the board and in the inbox.
    int Items() const {
        // Null entries are empty cells and are skipped. Adding both lists makes an award count
        // wherever it lands, and bubbles are left out, so a bubble that turns into an item raises
        // the number by one.
        int items = 0;
        for (const GridItems* list : {&player.profile->mergeGrid, &player.profile->inbox})
            items += static_cast<int>(std::ranges::count_if(*list, [](const auto& item) { return item != nullptr; }));
        return items;
    }

    TestPlayer player;
    // What a purchase by video has to carry: without it the server answers
    // ADVERTISING_VALIDATION_ERROR. It is const, so tests that need more parameters add them to a
    // copy.
    const std::map<std::string, std::string> video{{"adPlacementName", "EnergyAds"}};
};

// The rows share one profile and run in order, so the order matters. The chest is bought for 30
// stars in one row, and the next row has 30 stars again but is refused because the stock is used
// up.
TEST_F(PurchaseTest, EachWayOfPayingChecksWhatItCosts) {
    using Code = ServerResultCode;
    const struct {
        std::string key;
        AssetKind kind;
        bool hasVideo;
        int credits, stars;  // before
        Code code;
        // Paid amounts are before minus after, so a gain is negative: the cash row expects -80
        // because it adds 80 credits. Energy and new items are after minus before.
        int paidCredits, paidStars, energy, newItems;
    } cases[] = {
        {"test.energy", AssetKind::CREDITS, false, 10, 0, Code::OK, 10, 0, 100, 0},
        {"test.energy", AssetKind::CREDITS, false, 9, 0, Code::NOT_ENOUGH_CREDITS, 0, 0, 0, 0},
        {"test.energy", AssetKind::FREE, false, 10, 0, Code::INVALID_ARGUMENT, 0, 0, 0, 0},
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
        // A copy, because the purchase changes the profile behind `player`. The copied inbox
        // shares its items with the original, but only its length is used.
        const ProfileStructure before = *player.profile;
        const PurchaseResponse response = Buy(c.key, c.kind, c.hasVideo ? video : decltype(video)());
        EXPECT_EQ(response.ResultCode(), c.code) << response.errMessage;
        // Checked for refusals too: the game gets a catalog with each of these answers.
        EXPECT_TRUE(response.productsCatalog);
        EXPECT_EQ(before.credits - player.profile->credits, c.paidCredits);
        EXPECT_EQ(before.stars - player.profile->stars, c.paidStars);
        EXPECT_EQ(player.profile->energy - before.energy, c.energy);
        EXPECT_EQ(std::ssize(player.profile->inbox) - std::ssize(before.inbox), c.newItems);
        if (c.newItems) {
            // ASSERT and not EXPECT, since the next line would index an empty list if no award
            // came.
            ASSERT_EQ(response.awards.size(), 1u);
            EXPECT_EQ(response.awards[0].itemUid, player.profile->inbox.back()->uid);
        }
    }
}

// Two kinds of limit. The video energy can be had three times a day and then stays in the catalog
// as sold out, while the tutorial energy can be had once and disappears from it.
TEST_F(PurchaseTest, StockIsCountedForADayOrForEver) {
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(Buy("daily.energy.ads", AssetKind::ADVERTISING, video).IsOk());
    const PurchaseResponse fourth = Buy("daily.energy.ads", AssetKind::ADVERTISING, video);
    EXPECT_EQ(fourth.ResultCode(), ServerResultCode::PRODUCT_LIMIT_REACHED);
    EXPECT_TRUE(VariantIn(*fourth.productsCatalog, "daily.energy.ads")->IsSoldOut());
    // Three and not four: the refused purchase does not count as a view.
    EXPECT_EQ(fourth.productsCatalog->totalAdsViewsCount, 3);

    const PurchaseResponse once = Buy("tutorial.energy", AssetKind::FREE);
    EXPECT_TRUE(once.IsOk());
    EXPECT_FALSE(VariantIn(*once.productsCatalog, "tutorial.energy"));  // gone, not sold out
    // A day later the daily count starts afresh, but the tutorial energy stays gone and is
    // reported as not found, not as over its limit.
    now += 86400;
    EXPECT_TRUE(Buy("daily.energy.ads", AssetKind::ADVERTISING, video).IsOk());
    EXPECT_EQ(Buy("tutorial.energy", AssetKind::FREE).ResultCode(), ServerResultCode::ITEM_NOT_FOUND);
}

TEST_F(PurchaseTest, ARequestThatArrivesTwiceIsPaidOnce) {
    Own(30, 0);
    const int energy = player.profile->energy;
    for (int bought = 1; bought <= 2; ++bought) {
        // The one request reaches the server twice. Credits must go 30, 20, 10 and not 30, 10, and
        // energy must rise by 100 each time and not by 200. The second pass is a purchase of its
        // own and has to be paid.
        server->Plan({Fault::Kind::Repeat});
        EXPECT_TRUE(Buy("test.energy", AssetKind::CREDITS).IsOk());
        EXPECT_EQ(player.profile->credits, 30 - 10 * bought);
        EXPECT_EQ(player.profile->energy, energy + 100 * bought);
    }
    // The two purchases have spent 20 credits, and a repeated request must not have upset that
    // count.
    player.LevelUpTo(3);
    EXPECT_TRUE(Buy("daily.quest.credits", AssetKind::FREE).IsOk()) << "to spend crystals is a task of the day";
}

// The game counts what it has heard of, so without an answer it buys under the same number again. Whoever means one
// more has another number, another device or another day.
TEST_F(PurchaseTest, APurchaseWhoseAnswerWasLostIsPaidOnce) {
    // Both devices play the same profile: what the tablet buys is taken from the credits that
    // `player` sees after a sync.
    TestPlayer tablet(*server, "DESKTOP-1", "d2");
    tablet.Login();
    player.Login();
    Own(100, 0);
    // The purchases build on each other. Only the second costs nothing, as it has the same device,
    // day and number as the first. Number 2 is paid by both devices, and number 1 is paid again on
    // each new day. That makes six payments of 10 out of the 100 credits.
    const struct {
        const char* what;
        TestPlayer& buyer;
        int number, price;
        bool isLost = false;
    } purchases[] = {{"the answer is lost", player, 1, 10, true},
                     {"the same again", player, 1, 0},
                     {"one more", player, 2, 10},
                     {"by a device that hasn't heard of them", tablet, 2, 10},
                     {"by the first one, which hasn't heard of that", player, 3, 10},
                     {"on another day", player, 1, 10},
                     {"on yet another", player, 1, 10}};
    for (const auto& each : purchases) {
        SCOPED_TRACE(each.what);
        // The space in "on " matters: without it "one more" would match as well and move the clock
        // by a day.
        if (std::string_view(each.what).starts_with("on ")) now += 86400;
        const int before = player.profile->credits;
        if (each.isLost) server->Plan({Fault::Kind::LoseAnswer});
        const PurchaseResponse response =
            each.buyer.Buy("test.energy", AssetKind::CREDITS, {{"purchaseNum", std::to_string(each.number)}});
        // The repeated purchase costs nothing but still answers with the award of 100, so the game
        // can show what was bought.
        if (!each.isLost) EXPECT_EQ(response.awards.at(0).count, 100) << "the player is shown it";
        // Brings the player's copy up to date, which neither a lost answer nor a purchase by the
        // tablet does.
        player.Sync({});
        EXPECT_EQ(before - player.profile->credits, each.price);
    }
}

// `live` carries a number and stands for a video just watched, while plain `video` has none and
// stands for one asked for again. The expected gains are 20 after the lost answer, still 20 when
// it is asked for again, then 40 for a new video, although its number is 1 once more.
TEST_F(PurchaseTest, AVideoPaysOnceWhenItsAnswerWasLost) {
    auto live = video;
    live["purchaseNum"] = "1";
    const int energy = player.profile->energy;
    server->Plan({Fault::Kind::LoseAnswer});
    Buy("daily.energy.ads", AssetKind::ADVERTISING, live);
    // The player's copy has not changed yet because the answer was lost. The sync below shows that
    // the server did give the 20.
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

// It is asked for again until the game has an answer, and whatever else happens meanwhile.
TEST_F(PurchaseTest, EachVideoPaysOnceOnEachDevice) {
    TestPlayer tablet(*server, "DESKTOP-1", "tablet");
    tablet.Login();
    player.Login();
    // A first request, with a number. The sync afterwards lets the device learn what the server
    // gave even if the fault took the answer.
    const auto watch = [&](TestPlayer& device, std::optional<Fault::Kind> fault = {}) {
        auto live = video;
        live["purchaseNum"] = "1";
        if (fault) server->Plan({*fault});
        device.Buy("daily.energy.ads", AssetKind::ADVERTISING, live);
        device.Sync({});
    };
    // The same video without a number, which is how a request made again looks to the server.
    const auto askAgain = [&](TestPlayer& device, std::optional<Fault::Kind> fault = {}) {
        if (fault) server->Plan({*fault});
        device.Buy("daily.energy.ads", AssetKind::ADVERTISING, video);
        device.Sync({});
    };
    const struct {
        const char* what;
        std::function<void()> happens;
        // How many videos must be paid in total, at 20 energy each. In the second case it is two,
        // 40 energy: what the tablet watched must not be taken for the video that `player` still
        // waits for.
        int videos;
    } cases[] = {{"its answer is lost twice",
                  [&] {
                      watch(player, Fault::Kind::LoseAnswer);
                      askAgain(player, Fault::Kind::LoseAnswer);
                      askAgain(player);
                  },
                  1},
                 {"the other device has watched one since",
                  [&] {
                      watch(player, Fault::Kind::Drop);
                      watch(tablet);
                      player.Sync({});
                      askAgain(player);
                  },
                  2},
                 {"the other device is started",
                  [&] {
                      watch(player, Fault::Kind::LoseAnswer);
                      tablet.Login();
                      askAgain(player);
                  },
                  1}};
    for (const auto& [what, happens, videos] : cases) {
        SCOPED_TRACE(what);
        // A new day for each case, so the limit of three videos a day is not used up by the cases
        // before.
        now += 86400;
        player.Login();
        const int energy = player.profile->energy;
        happens();
        // Reads the result from the server, including what the tablet was given.
        player.Login();
        EXPECT_EQ(player.profile->energy, energy + 20 * videos);
    }
}

// What the game pays outside it sends again until it hears of it. Each was carried out, and then the game played on.
TEST_F(PurchaseTest, WhatWasPaidOutsideIsGivenOnce) {
    // Everything these products can add, taken together, so that an award given twice shows up
    // whichever kind it is.
    const auto has = [&] { return std::tuple(player.profile->adsViews, player.profile->credits, Items()); };
    Put(30, 10103, MakeShared(FactoryParamsStructure{.onRechargeTill = now + 60}));
    const struct {
        std::string key;
        AssetKind kind;
        int views, credits, items;
    } cases[] = {{"ads.view.1", AssetKind::ADVERTISING, 1, 0, 0},
                 {"hearthfold.currency.credits.1", AssetKind::CASH, 0, 80, 0},
                 {"hearthfold.bundle.1", AssetKind::CASH, 0, 200, 1},
                 {"BubbleItemRedeem.ads", AssetKind::ADVERTISING, 0, 0, 1}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.key);
        // Each pass loses an answer and sends the request again. The second pass has a new bubble
        // and a new receipt, so it is a new purchase and must be given in full.
        for (int time = 0; time < 2; ++time) {
            auto bubble = MakeShared<BubbleItemStructure>();
            bubble->uid = ++player.profile->gridItemUidSeq;
            bubble->itemId = 10204;
            // Replaces the list, so there is exactly one bubble before each purchase and the count
            // at the end can only be nought or one.
            player.profile->bubbles = {bubble};
            player.Sync({player.State({MergeActionType::Merge})});
            auto parameters = c.kind == AssetKind::CASH ? decltype(video)() : video;
            parameters["itemUid"] = std::to_string(bubble->uid);
            Maybe<std::string> receipt;
            if (c.kind == AssetKind::CASH) receipt = c.key + std::to_string(time);
            const auto [views, credits, items] = has();
            // The award is added once. For the bundle that is 200 credits and one item, both after
            // the lost answer and after the second request.
            const auto all = std::tuple(views + c.views, credits + c.credits, items + c.items);

            server->Plan({Fault::Kind::LoseAnswer});
            player.Buy(c.key, c.kind, parameters, 0, receipt);
            player.Sync({player.State({MergeActionType::Merge})});
            EXPECT_EQ(has(), all);
            // A new login comes between the two requests, so the receipt has to be recognised
            // across sessions.
            if (receipt) player.Login();  // the game had ended
            EXPECT_TRUE(player.Buy(c.key, c.kind, parameters, 0, receipt).IsOk());
            EXPECT_EQ(has(), all);
            // Redeeming uses the bubble up. The other products leave it alone, although its uid is
            // sent with them too.
            EXPECT_EQ(player.profile->bubbles.size(), c.key.starts_with("Bubble") ? 0u : 1u);
        }
    }
}

// The answer was lost, and the player went on with the game of another account.
TEST_F(PurchaseTest, AReceiptCountsForOneProfile) {
    TestPlayer other(*server, "DESKTOP-2", "d2");
    other.Login();
    // Also used for the other player below, which relies on both new profiles starting with the
    // same credits.
    const int credits = other.profile->credits;
    // The order decides who is paid: `player` brings the receipt first and gets the 80 credits.
    // The second profile is answered with OK too, but its credits stay as they were.
    for (TestPlayer* buyer : {&player, &other})
        EXPECT_TRUE(buyer->Buy("hearthfold.currency.credits.1", AssetKind::CASH, {}, 0, "receipt").IsOk());
    EXPECT_EQ(player.profile->credits, credits + 80);
    EXPECT_EQ(other.profile->credits, credits);
}

TEST_F(PurchaseTest, AVideoHelpsTheItemOnTheBoard) {
    const auto generator = Put(30, 10103, MakeShared(FactoryParamsStructure{.onRechargeTill = now + 60}));
    // Names the item to help by its uid, next to what a video purchase needs anyway.
    const auto at = [&](const auto& item) {
        auto parameters = video;
        parameters["itemUid"] = std::to_string(item->uid);
        return parameters;
    };
    EXPECT_TRUE(Buy("RechargeGenerator.ads", AssetKind::ADVERTISING, at(generator)).IsOk());
    EXPECT_EQ(player.profile->mergeGrid[30]->factoryParams->storedItems, 30);
    EXPECT_EQ(player.profile->mergeGrid[30]->factoryParams->onRechargeTill, 0);

    // The answer is lost, and the game plays on with the empty one.
    const auto empty = Put(30, 10103, MakeShared(FactoryParamsStructure{.onRechargeTill = now + 60}));
    server->Plan({Fault::Kind::LoseAnswer});
    Buy("RechargeGenerator.ads", AssetKind::ADVERTISING, at(empty));
    // The state sent here comes from a copy that never heard of the recharge, so it still shows
    // the generator as empty. The 30 items must survive it.
    player.Sync({player.State({MergeActionType::Merge})});
    EXPECT_EQ(player.profile->mergeGrid[30]->factoryParams->storedItems, 30);

    auto crafting = MakeShared(FactoryParamsStructure{.onRechargeTill = now + 60});
    crafting->benchParams = MakeShared(BenchParamsStructure{.recipeId = 1});
    const auto bench = Put(31, 10903, crafting);
    EXPECT_TRUE(Buy("RechargeBench.ads", AssetKind::ADVERTISING, at(bench)).IsOk());
    // The video ends the wait and the products lie ready, while the recipe stays set. A second
    // video then finds nothing to speed up and is refused.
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
    // The item keeps the uid it had as a bubble and loses the Bubble flag. It may land in any
    // cell, so the whole grid is searched.
    EXPECT_TRUE(std::ranges::any_of(player.profile->mergeGrid, [&](const auto& item) {
        return item && item->uid == bubble->uid && item->flags == 0;
    }));
    EXPECT_EQ(Buy("BubbleItemRedeem.ads", AssetKind::ADVERTISING, at(bubble)).ResultCode(),
              ServerResultCode::ITEM_NOT_FOUND);

    // The same object goes into each empty cell. That is enough to leave no room on the board, so
    // the next redeemed item has to go to the inbox.
    for (Shared<GridItemStructure>& cell : player.profile->mergeGrid)
        if (!cell) cell = generator;
    // A new uid makes this another bubble, as the old one has been redeemed and would not be
    // found.
    bubble->uid = ++player.profile->gridItemUidSeq;
    player.profile->bubbles = {bubble};
    player.Sync({player.State({MergeActionType::Merge})});
    Buy("BubbleItemRedeem.ads", AssetKind::ADVERTISING, at(bubble));
    ASSERT_FALSE(player.profile->inbox.empty()) << "the board is full";
    EXPECT_EQ(player.profile->inbox.back()->uid, bubble->uid);
}

TEST_F(PurchaseTest, WhoPaysForATurnOfTheWheelGetsMore) {
    ChangeTable("configs/parameters.json", "\"wheel.reward.multiplier\": \"1\"", "\"wheel.reward.multiplier\": \"3\"");
    player.LevelUpTo(4);
    // Loaded after the table was changed, so that the expected awards come from the same content
    // the server uses.
    const server::Content tables(content);
    const auto sumOf = [](const std::vector<GenericAwardStructure>& awards) {
        int sum = 0;
        for (const GenericAwardStructure& award : awards) sum += award.count;
        return sum;
    };
    // The multiplier of 3 applies to the turn paid with credits, and the free one gives the plain
    // reward. A row worth 7 in all must give 7 and 21.
    for (const auto& [key, kind, times] : {std::tuple("wheel.advertising.free", AssetKind::FREE, 1),
                                           std::tuple("wheel.advertising.credits", AssetKind::CREDITS, 3)}) {
        PurchaseResponse spun = Buy(key, kind);
        ASSERT_TRUE(spun.IsOk()) << spun.errMessage;
        const int sector = std::stoi(spun.purchaseParams["fortuneWheelSector"]);
        // Sectors are numbered from 1 and rows from 0. A sector of 0 would wrap to a huge index,
        // and `at` would throw instead of reading past the table.
        const auto& row = tables.Configs().fortuneWheelsConfig->at(static_cast<std::size_t>(sector - 1));
        EXPECT_EQ(sumOf(spun.awards), times * sumOf(tables.Awards(row.reward))) << row.reward;
    }
}

TEST_F(PurchaseTest, AWheelWithoutSectorsDoesNotTurn) {
    ReplaceFile(content / "configs/fortuneWheelsConfig.json", "[]");
    // The restart makes the server read the emptied table. The level is the one at which the wheel
    // turns in the test above, so the refusal comes from the missing sectors.
    Restart();
    player.LevelUpTo(4);
    EXPECT_EQ(Buy("wheel.advertising.free", AssetKind::FREE).ResultCode(), ServerResultCode::ILLEGAL_STATE);
}

TEST_F(PurchaseTest, OffersComeAndGo) {
    player.LevelUpTo(5);
    constexpr int day = 86400;
    // Seconds left for an offer, or 0 if the catalog does not have it.
    const auto until = [&](const char* key) {
        const auto catalog = player.Ask<ProductsCatalogResponse>(ProductsCatalogRequest()).productsCatalog;
        const PurchaseVariantStructure* const variant = VariantIn(*catalog, key);
        return variant ? variant->expiryTime - now : 0;
    };
    const char *const starter = "hearthfold.offer.starter", *const energy = "hearthfold.offer.energy";
    // Counted in days from here, the starter offer runs from 0 to 3 and again from 12 to 15. The
    // checks are made on days 0, 1, 3, 12 and 21.
    EXPECT_EQ(until(starter), 3 * day);
    now += day;
    EXPECT_EQ(until(starter), 2 * day);
    EXPECT_EQ(until(energy), day);
    EXPECT_TRUE(Buy(energy, AssetKind::CASH).IsOk());
    EXPECT_EQ(until(energy), 0) << "bought, and gone for this time";
    now += 2 * day;
    EXPECT_EQ(until(starter), 0);
    now += 9 * day;
    EXPECT_EQ(until(starter), 3 * day);
    // The energy offer was bought on day 1, yet it is back on day 12: a purchase uses up one round
    // of it and not the offer itself.
    EXPECT_EQ(until(energy), 2 * day);
    EXPECT_TRUE(Buy(starter, AssetKind::CASH).IsOk());
    now += 9 * day;
    EXPECT_EQ(until(starter), 0) << "it is sold once";
    EXPECT_EQ(until(energy), 2 * day);
}

// The game asks for the next sale up to a minute after the last one has ended.
TEST_F(PurchaseTest, OfASaleThatHasEndedOneGetsWhatOneSees) {
    Own(1000, 0);
    const std::vector<Shared<ProductStructure>> seen = Sale();
    // A sale lasts six hours, so this is half a minute after its end, and the products in `seen`
    // are from the sale that is over.
    now += 6 * 3600 + 30;
    int bought = 0;
    for (const auto& product : seen) {
        const int credits = player.profile->credits;
        const PurchaseResponse response = Buy(product->PurchaseKey(), AssetKind::CREDITS);
        if (!response.IsOk()) continue;  // with the first answer came the next sale
        ++bought;
        EXPECT_EQ(response.awards.at(0).itemId, product->content[0].itemId);
        EXPECT_EQ(credits - player.profile->credits, product->FirstVariant()->price->count);
    }
    // Only the first purchase is sure to succeed, because its answer already brings the next sale.
    // What was bought must match the item and the price that were seen.
    EXPECT_GE(bought, 1);

    now += 6 * 3600 + 30;
    const int credits = player.profile->credits;
    EXPECT_TRUE(Buy("flash.sale.refresh.CREDITS", AssetKind::CREDITS).IsOk());
    EXPECT_EQ(player.profile->credits, credits) << "the next one would have come by itself";
}

TEST_F(PurchaseTest, SalesAreRenewedInTimeAndForAPrice) {
    // Reduces a sale to its item ids, so that two sales can be compared as lists.
    const auto sale = [&] {
        std::vector<int> items;
        for (const auto& product : Sale()) items.push_back(product->content[0].itemId);
        return items;
    };
    const std::vector<int> first = sale();
    EXPECT_EQ(first.size(), 6u);
    // Asking again must not draw new products while the sale still runs.
    EXPECT_EQ(sale(), first);
    const std::string key = Sale()[0]->PurchaseKey();
    EXPECT_TRUE(Buy(key, AssetKind::CREDITS).IsOk());
    EXPECT_EQ(player.profile->inbox.back()->itemId, first[0]);
    EXPECT_EQ(Buy(key, AssetKind::CREDITS).ResultCode(), ServerResultCode::PRODUCT_LIMIT_REACHED);
    const auto restock = [&](const char* number) {
        return Buy("flash.sale.refresh.CREDITS", AssetKind::CREDITS, {{"purchaseNum", number}}).IsOk();
    };
    EXPECT_TRUE(restock("1"));
    const std::vector<int> second = sale();
    EXPECT_NE(second, first);
    // The same number again is answered with OK but changes nothing. Number 2 is a new order and
    // does renew the sale.
    EXPECT_TRUE(restock("1"));
    EXPECT_EQ(sale(), second) << "the game had heard no answer";
    EXPECT_TRUE(restock("2"));
    EXPECT_NE(sale(), second);
    // The first product was bought in the first sale, and that must not mark the first product of
    // a later one as sold.
    EXPECT_FALSE(Sale()[0]->IsSoldOut());
    EXPECT_TRUE(Buy("flash.sale.refresh.ADVERTISING", AssetKind::ADVERTISING, video).IsOk());
    now += 6 * 3600;
    EXPECT_NE(sale(), second);
}

TEST_F(PurchaseTest, EnergyIsOfferedWhenTheGameAsksAndUntilItIsBought) {
    Own(1000, 0);
    RefreshCatalogRequest refresh;
    refresh.reason = "instant.energy";
    // The second pass is a day later and shows that the offer can be made and bought anew.
    for (int time = 0; time < 2; ++time, now += 86400) {
        const RefreshCatalogResponse offered = player.Ask<RefreshCatalogResponse>(refresh);
        EXPECT_TRUE(offered.success);
        // The reason for the refresh is also the purchase key of the offer.
        EXPECT_TRUE(VariantIn(*offered.productsCatalogStructure, refresh.reason));
        // While the offer stands, asking for it again is refused.
        EXPECT_FALSE(player.Ask<RefreshCatalogResponse>(refresh).success);
        EXPECT_GT(player.Ask<GetInstantOfferInfoResponse>(GetInstantOfferInfoRequest()).availableDate, now);
        const PurchaseResponse bought = Buy(refresh.reason, AssetKind::CREDITS);
        EXPECT_TRUE(bought.IsOk());
        EXPECT_FALSE(VariantIn(*bought.productsCatalog, refresh.reason));
        EXPECT_EQ(Buy(refresh.reason, AssetKind::CREDITS).ResultCode(), ServerResultCode::ITEM_NOT_FOUND);
    }
}

// The answer promises nothing then, and the game asks once more.
TEST_F(PurchaseTest, WhatCouldNotBeSavedHasNotHappened) {
    Own(100, 0);
    // A directory with the name of the file the server writes when it saves this profile, so that
    // saving fails.
    const std::filesystem::path inTheWay = folder / "players" / (std::to_string(player.profile->id) + ".json.new");
    std::filesystem::create_directory(inTheWay);
    Buy("test.energy", AssetKind::CREDITS);
    EXPECT_EQ(player.status, 400);
    // Must go before the next purchase, or that would fail as well. The credits then end at 90:
    // had the failed attempt been kept, they would be 80.
    std::filesystem::remove(inTheWay);
    Buy("test.energy", AssetKind::CREDITS);
    EXPECT_EQ(player.profile->credits, 90);
}

}  // namespace
}  // namespace hearth
