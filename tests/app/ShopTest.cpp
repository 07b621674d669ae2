/*
 * Buys in the shop with taps on the screen and checks what it costs and brings. Each test opens a
 * whole game through Shopper, on tables made for a richer player, and most go on with EnterShop
 * and Buy. AnswerWindows then has to run before balances are compared, since it takes the rewards
 * and waits for videos and flying things. The result is the difference between two readings of the
 * counters, and in most tests the counters must also equal the account that the server has stored.
 */
#include <gtest/gtest.h>

#include "WholeGame.h"
#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "data/model/PlayerProfile.h"
#include "data/store/PaidPurchasesTable.h"
#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/bank/sections/CurrencyAdsSection.h"
#include "economy/screen/bank/sections/EventSection.h"
#include "economy/screen/bank/sections/SpecialSection.h"
#include "economy/screen/energy/EnergyPurchaseMenu.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "server/core/AccountStore.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/prices/PriceTag.h"

namespace hearth {
namespace {

// For a player who is some levels further and knows the game.
std::filesystem::path MakeTables(const std::filesystem::path& folder) {
    // A second Shopper in the same folder takes the tables as they are. The changes are made to
    // text, and some of them, such as the one for the stars, would match again.
    if (std::filesystem::exists(folder)) return folder;
    CopyTables(folder);
    SellForTests(folder);
    ChangeTable(folder, "rules/newPlayer.json", R"("level": 1)", R"("level": 5)");
    // The match ends before the number, so 20 is put in front of its digits: 5 would become 205.
    ChangeTable(folder, "rules/newPlayer.json", R"("stars": )", R"("stars": 20)");
    ChangeTable(folder, "configs/parameters.json", R"("tutorial.main.available": "1")",
                R"("tutorial.main.available": "0")");
    // The backslash is part of the text that is looked for: this setting stands in JSON which is
    // itself a string within the file. EnterShop counts on the shop opening unasked.
    ChangeTable(folder, "rules/shop.json", R"(showOnLogin\": false)", R"(showOnLogin\": true)");
    // Puts two entries behind the opening bracket, with a comma at the end for those that follow.
    // Their 5 and 10 stars make the 15 that the test of the chain expects.
    ChangeTable(folder, "configs/payments.json", "[", R"([
        {"id": 901, "namePayment": "ads.coins", "codePayment": "1", "paymentTypeKey": "COINS_ADS",
         "priceString": "ADVERTISING", "paymentParams": "STARS:5", "isActive": true, "cooldown": "DAILY"},
        {"id": 902, "namePayment": "ads.coins", "codePayment": "2", "paymentTypeKey": "COINS_ADS",
         "priceString": "ADVERTISING", "paymentParams": "STARS:10", "isActive": true, "cooldown": "DAILY"},)");
    return folder;
}

// Serves for a state and for the difference of two. Numbers left out in braces are zero, so {450,
// 0, 0} also says that no item came.
struct Balance {
    int credits, stars, energy, items;  // that wait in the inbox
    bool operator==(const Balance&) const = default;
    Balance operator-(const Balance& other) const {
        return {credits - other.credits, stars - other.stars, energy - other.energy, items - other.items};
    }
};
// GoogleTest finds this by its name and prints a failed comparison in words.
void PrintTo(const Balance& balance, std::ostream* out) {
    *out << balance.credits << " crystals, " << balance.stars << " stars, " << balance.energy << " energy, "
         << balance.items << " items";
}

// Somebody who buys with a finger, and answers whatever asks. The next one in the same folder is the same player.
struct Shopper {
    // The tables are made while the settings of the game are put together, so they are there
    // before it opens.
    explicit Shopper(double startsAt = 0)
        : game({.tables = MakeTables(DataFolder() / "tables"), .startsAt = startsAt}) {}

    // A finger that trembles taps at once again, and once more when the answer is there.
    void Tap(const SceneObject& target, bool trembles = false) {
        // Worked out once, before the first tap: the later ones hit the same place even if the
        // target has moved or gone by then.
        const Vector2 place = target.Rect().ToWorld(target.Rect().LocalBox().Center());
        game.Tap(place);
        if (!trembles) return;
        game.Tap(place);
        game.Run(0.2);
        game.Tap(place);
    }
    // Passes over a window or button that is missing or inactive, so a caller can try one window
    // after another.
    bool TapIfThere(const char* window, const char* button) {
        const Ref<SceneObject> first = Scene::Get().Find(window);
        const Ref<SceneObject> target = first && first->IsActive() ? first->Find(button) : nullptr;
        if (target && target->IsActive()) Tap(*target);
        return target && target->IsActive();
    }
    // Until nothing asks, flies or plays any more.
    void AnswerWindows() {
        LocalAdMediation& ads = OutsideServices::Local<LocalAdMediation>();
        // `rest` counts quiet seconds in steps of a half. With nothing going on there are eight
        // steps, four seconds; whatever happens sets it back to 0, and seven quiet steps must
        // follow.
        for (double rest = 0; rest < 4; rest += 0.5) {
            game.Run(0.5);
            // The chain stops at the first window that took a tap, so one step answers no more
            // than one of them.
            const bool isAsked = TapIfThere("MessageBox", "Panel/Buttons/Ok") || TapIfThere("Rewards", "Panel/Take") ||
                                 TapIfThere("Letter", "Panel/Thanks");
            if (isAsked || ads.Shown() || ScreenStateQuery().IsBlockingOverlayShown()) rest = 0;
            // A video is closed only when its time is over. Until then it keeps `rest` at 0, and
            // the loop goes on.
            if (ads.Shown() && ads.SecondsLeft() <= 0) TapIfThere("AdScreen", "Ad/CloseAd");
        }
    }
    // It opens by itself: after a present there is an offer.
    void EnterShop() {
        // The ASSERT macros leave only the function they stand in, and need one that returns void.
        ASSERT_TRUE(game.WaitUntilPlaying());
        // Other windows may come before the shop, so they are answered in up to ten rounds until
        // it is open.
        for (int i = 0; i < 10 && !Windows::IsOpen<BankMenu>(); ++i) AnswerWindows();
        ASSERT_TRUE(Windows::IsOpen<BankMenu>());
        game.Run(2);
    }
    template <class Section>
    static Section& AddSection(const char* layout) {
        // Adds a section to the column of the shop from its template. It belongs to the scene; the
        // caller gets a reference, to set fields such as `payment`.
        SceneObject& column = Windows::Find<BankMenu>()->content->Object();
        return *Instantiate(*Templates::Get().Find(layout), &column).template Get<Section>();
    }
    // What has the price of that number in this section.
    void Buy(const std::string& name, int index, bool trembles = false) {
        // `index` counts the price tags within the section from 0, and `at` throws if there are
        // too few. The section is scrolled into view first, because a tap goes to a place on the
        // screen. If no section has the name, nothing is tapped and only the balance will tell.
        BankMenu& bank = *Windows::Find<BankMenu>();
        for (const auto& section : bank.content->Object().GetAllBelow<BaseBankSection>()) {
            if (section->Object().Name() != name) continue;
            bank.ScrollToSection(*section);
            game.Run(0.3);
            Tap(section->Object().GetAllBelow<PriceTag>().at(static_cast<std::size_t>(index))->Object(), trembles);
        }
        game.Run(0.7);
    }

    // Crystals, stars and energy are read from the labels, so a label that lags behind the profile
    // fails the test. The inbox is counted in the profile.
    static Balance OnTheCounters() {
        const TopMenu& top = TopMenu::Get();
        return {std::stoi(top.credits->GetText()), std::stoi(top.stars->GetText()),
                std::stoi(top.currentEnergyText->GetText()),
                static_cast<int>(GameRegister::Get<PlayerProfile>().inbox.size())};
    }
    // Opens the folder of the accounts with a store of its own instead of asking the running
    // server. The player must have an account there, since the result of Find is used at once.
    Balance AtTheServer() const {
        server::AccountStore accounts(DataFolder() / "server" / "players");
        const ProfileStructure& theirs = *accounts.Find(GameRegister::Get<PlayerProfile>().Id())->profile;
        return {theirs.credits, theirs.stars, theirs.energy, static_cast<int>(theirs.inbox.size())};
    }

    WholeGame game;
};

TEST(Shop, AFingerBesideTheGoodsMovesThemToo) {
    const TestFolder folder;
    Shopper player;
    player.EnterShop();
    const RectTransform& goods = *Windows::Find<BankMenu>()->content;
    const float before = goods.Position().y;
    // The finger moves by 500 beside the goods; more than 300 of it must reach them.
    player.game.Drag({1070, 500}, {1070, 1000});
    EXPECT_GT(goods.Position().y, before + 300);
}

TEST(Shop, AFingerBuysInEveryWay) {
    const TestFolder folder;
    Shopper player;
    player.EnterShop();
    player.AddSection<SpecialSection>("special_section").payment = "hearthfold.offer.starter";
    player.AddSection<EventSection>("event_section");
    // All rows are played in one game, one after the other, and each is measured from the balance
    // just before it. What is bought for money changes no counter by its price: 450 crystals come
    // and nothing goes.
    const struct {
        const char *what, *section;
        int product;
        Balance change;
    } rows[] = {
        {"money", "Crystals", 1, {450, 0, 0}},
        {"crystals", "Energy", 0, {-10, 0, 100}},
        {"stars", "Energy", 2, {0, -25, 0, 1}},
        {"video", "Energy", 1, {0, 0, 20}},
        {"free", "DailyDeals", 0, {0, 0, 0, 1}},
        {"an offer", "special_section", 0, {150, 0, 100, 1}},
        {"a sale in an event", "event_section", 2, {-8, 0, 0, 1}},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.what);
        const Balance before = player.OnTheCounters();
        player.Buy(row.section, row.product);
        player.game.TakePicture(std::string("buying for ") + row.what);
        player.AnswerWindows();
        player.game.TakePicture(std::string("bought for ") + row.what);
        EXPECT_EQ(player.OnTheCounters() - before, row.change);
        // Equal counters show that the game has not just reckoned for itself: the server has
        // booked the same.
        EXPECT_EQ(player.OnTheCounters(), player.AtTheServer());
    }
    EXPECT_FALSE(Scene::Get().Find("special_section")) << "it is sold once";

    // The other offer is a card, which takes the player out of the shop.
    const Balance before = player.OnTheCounters();
    player.Buy("Offers", 0);
    player.AnswerWindows();
    EXPECT_FALSE(Windows::IsOpen<BankMenu>());
    EXPECT_EQ(player.OnTheCounters() - before, (Balance{0, 0, 200, 2}));
    EXPECT_EQ(player.OnTheCounters(), player.AtTheServer());
}

// Two videos, each for more; then the chain rests.
TEST(Shop, AChainOfVideosIsTakenAllTogether) {
    const TestFolder folder;
    Shopper player;
    player.EnterShop();
    BankMenu& bank = *Windows::Find<BankMenu>();
    CurrencyAdsSection& section = player.AddSection<CurrencyAdsSection>("currency_ads_section");
    // The section was added to a shop already open, so the shop is refreshed before the labels are
    // read.
    bank.Refresh();
    bank.ScrollToSection(section);
    player.game.Run(0.5);
    const Balance before = player.OnTheCounters();
    player.game.TakePicture("chain");
    // The second number is the sum so far, 5 + 10, not the 10 of its own video.
    EXPECT_EQ(section.numbersCurrency.at(1)->GetText(), "15");
    player.Tap(section.btnWatch->Object());
    player.AnswerWindows();
    player.game.TakePicture("chain, one watched");
    EXPECT_EQ(player.OnTheCounters(), before) << "it still waits in the window";
    player.game.Run(3);
    const SceneObject& panel = *Scene::Get().Find("AdvertisingRewardsPopup")->Find("Panel");
    EXPECT_EQ(panel.Find("Coins/Count")->Get<Text>()->GetText(), "+5");
    EXPECT_EQ(panel.Find("Next/Added")->Get<Text>()->GetText(), "+10");
    // The second video is watched from the window of the first, and only Collect pays for both: 0
    // stars until then, 15 after it.
    EXPECT_TRUE(player.TapIfThere("AdvertisingRewardsPopup", "Panel/Buttons/Watch"));
    player.AnswerWindows();
    EXPECT_TRUE(player.TapIfThere("AdvertisingRewardsPopup", "Panel/Buttons/Collect"));
    player.AnswerWindows();
    player.game.TakePicture("chain, at rest");
    EXPECT_EQ(player.OnTheCounters() - before, (Balance{0, 15, 0, 0}));
    EXPECT_EQ(player.OnTheCounters(), player.AtTheServer());
    EXPECT_TRUE(bank.IsOpen());
    // Both videos are used up for now, so the section no longer offers one.
    EXPECT_FALSE(section.available->IsActive());
}

TEST(Shop, TheEnergyWindowSellsOnceWhileItCloses) {
    const TestFolder folder;
    Shopper player;
    player.EnterShop();
    const Balance before = player.OnTheCounters();
    Windows::Find<EnergyPurchaseMenu>()->Show();
    player.game.Run(0.5);
    // Taps go on for as long as the cell is active, also while the window closes. However many
    // there are, the balance may show one sale: 10 crystals for 100 energy.
    const Ref<SceneObject> cell = Scene::Get().Find("energy_purchase_cell");
    while (cell->IsActive()) player.Tap(*cell);
    player.AnswerWindows();
    EXPECT_EQ(player.OnTheCounters() - before, (Balance{-10, 0, 100, 0}));
}

// A tap too many, and whatever may happen to the one request.
TEST(Shop, NothingIsPaidOrGivenTwice) {
    using Kind = Fault::Kind;
    const TestFolder folder;
    Shopper player;
    player.EnterShop();
    const auto sale = GameRegister::Get<PlayerProfile>().GetCatalogSection(CatalogSectionId::FlashSale);
    // The price is taken from the catalogue of the running game, so the expected change follows
    // the tables. The row for FlashSale expects these crystals to go and no item to come, as new
    // stock is all that is bought.
    const int restocking = sale->forcedRefreshProduct->PriceFor(AssetKind::CREDITS)->count;
    // `isGivenInAnyCase` marks what is paid for with money: it must arrive even if the request for
    // it is refused or lost.
    const struct {
        const char* section;
        int product;
        Balance change;
        bool isGivenInAnyCase;
    } products[] = {{"Energy", 0, {-10, 0, 100}, false},
                    {"Crystals", 1, {450, 0, 0}, true},
                    {"FlashSale", 0, {-restocking, 0, 0}, false}};
    // An empty fault leaves the server as it is. Three products with five ways each make fifteen
    // purchases in one game.
    const std::pair<const char*, std::optional<Kind>> faults[] = {{"all goes well", {}},
                                                                  {"refused", Kind::Fail},
                                                                  {"request lost", Kind::Drop},
                                                                  {"answer lost", Kind::LoseAnswer},
                                                                  {"request repeated", Kind::Repeat}};
    for (const auto& product : products) {
        for (const auto& [how, fault] : faults) {
            SCOPED_TRACE(Format("{0}, {1}", product.section, how));
            // Earlier requests have to be through first, or the planned fault could hit one of
            // them instead of the purchase.
            player.game.WaitUntilServerKnowsAll();
            const Balance before = player.OnTheCounters();
            if (fault) Engine::Part<WholeGame::OwnServer>().server->Plan({.kind = *fault});
            // Trembling makes three taps of one purchase, and a single change is expected.
            player.Buy(product.section, product.product, true);
            // All that the player has heard is that the connection was lost.
            if (fault == Kind::LoseAnswer && !product.isGivenInAnyCase) player.Buy(product.section, product.product);
            player.AnswerWindows();
            const bool isLost = fault == Kind::Fail || fault == Kind::Drop;
            // Energy that is refused leaves everything as it was. If only the answer is lost, the
            // server has sold already, and buying again must still end at -10 crystals and +100
            // energy, not at twice that. Crystals bring 450 under each fault.
            EXPECT_EQ(player.OnTheCounters() - before,
                      isLost && !product.isGivenInAnyCase ? Balance{} : product.change);
            EXPECT_EQ(player.OnTheCounters(), player.AtTheServer());
            // After a fault, too, nothing may go on blocking the screen, and the shop stays open
            // for the next purchase.
            EXPECT_FALSE(ScreenStateQuery().IsBlockingOverlayShown());
            EXPECT_TRUE(Windows::Find<BankMenu>()->IsOpen());
        }
    }
}

// The game ended before the server could give it, or while the store still asked: then that tells it now.
TEST(Shop, WhatWasPaidForGreetsThePlayer) {
    // Stands for a store that reports an old payment at a new start. Later puts the report off, so
    // that it does not come from within Start itself.
    struct Store : LocalStoreGateway {
        void Start() override {
            Later(0, [this] { PaidLate.Raise("hearthfold.bundle.1", "2"); });
        }
    };
    for (const bool isToldByStore : {false, true}) {
        const TestFolder folder;
        // Declared outside the block, because the first game has to be closed before the second
        // opens on the same folder, and the balance must outlive it.
        Balance before{};
        {
            Shopper player;
            ASSERT_TRUE(player.game.WaitUntilPlaying());
            player.AnswerWindows();
            before = player.OnTheCounters();
            // Here the first session leaves the payment in the table of what is paid for and not
            // yet given. In the other round nothing is noted, and only the store of the second
            // session knows of it.
            if (!isToldByStore)
                GameRegister::Get<PaidPurchasesTable>().Add({.key = "hearthfold.bundle.1", .receipt = "1"});
            player.game.Run(1);
        }
        Shopper player(60);
        // Replaced before the game runs on, so that its start meets this store.
        if (isToldByStore) OutsideServices::Get().store = std::make_unique<Store>();
        ASSERT_TRUE(player.game.WaitUntilPlaying());
        player.game.Run(2);
        player.game.TakePicture(isToldByStore ? "paid for late" : "paid for earlier");
        EXPECT_TRUE(Windows::IsOpen<PurchaseRewardsPopup>());
        player.AnswerWindows();
        // Either way the bundle comes once and whole: 200 crystals, 100 energy and one item.
        EXPECT_EQ(player.OnTheCounters() - before, (Balance{200, 0, 100, 1}));
        EXPECT_EQ(player.OnTheCounters(), player.AtTheServer());
    }
}

}  // namespace
}  // namespace hearth
