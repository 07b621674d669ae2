/*
 * Feeds hand-made catalogues to the offer service and checks which offers it lists, which it opens
 * by itself and which views it reports to the server. Send writes a catalogue straight into the
 * player's profile, and time passes only while the engine runs, so a test sends first and then
 * lets seconds go by. When the service wants a window it calls the registered screens, which write
 * down the offer's name and report back to the service. That record and the list of received
 * requests are shared state: OpenedAfter empties the first as it reads it, and tests that count
 * requests clear the second beforehand.
 */
#include "economy/rules/OfferService.h"

#include "core/Ticker.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/PopupQueue.h"
#include "engine/ui/Input.h"
#include "notices/ShopScreens.h"
#include "protocol/message/ShopMessages.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/net/ScriptedServer.h"

namespace hearth {
namespace {

// Server times in seconds. Later lies 100'000 seconds ahead, far more than a test here lets pass,
// so an offer that ends then stays open throughout.
constexpr int Start = 1'800'000'000, Later = Start + 100'000;

struct OfferServiceTest : TestFolder, ScriptedServerTest {
    struct Screens : ShopScreens {
        // Keys have the form name_purchaseKey, so "a_a.key" is written down as "a ". Without a
        // bank it returns false before it records or reports anything, which is how a test plays a
        // window that could not open.
        bool ShowOffer(const std::string& key) override {
            if (!hasBank) return false;
            opened += key.substr(0, key.find('_')) + " ";
            offers->AddShownOffer(key);
            offers->ReportOfferView(key, ProductReferer::ShopFocused);
            return true;
        }
        bool IsBankOpen() const override { return isBankOpen; }
        bool IsBusy() const override { return isBusy; }

        OfferService* offers = nullptr;
        bool hasBank = true, isBankOpen = false, isBusy = false;
        std::string opened;
    };

    // The server time is set before the service starts, since the ends of the offers are measured
    // against it. The screens need their pointer to the service before the first tick, because
    // ShowOffer calls back through it.
    OfferServiceTest() {
        Reply([](const GameRequest&) { return Answer(); });
        client.Init();
        GameRegister::SetUnowned<ShopScreens>(screens);
        GameRegister::Get<ServerClock>().SetServerTime(Start);
        screens.offers = &offers;
        offers.Init();
        GameRegister::Get<Ticker>().Add(offers);
    }

    // "a" is an offer whose meta says so; it ends at this time.
    static Shared<ProductStructure> Offer(const std::string& name, int ends, const std::string& meta = {},
                                          AssetKind gives = AssetKind::CREDITS) {
        auto product = MakeShared<ProductStructure>();
        product->productType = ProductType::Offer;
        product->meta = meta;
        // The kind of the one asset is what sets an energy offer apart from the others; credits
        // are the default.
        product->content = {{.assetKind = gives, .count = 1}};
        product->purchaseMethodVariants = {MakeShared(
            PurchaseVariantStructure{.purchaseKey = name + ".key", .expiryTime = ends, .productName = name})};
        return product;
    }
    // Wraps the products in a single section marked as Offers and keeps their order, which the
    // first test relies on.
    static Shared<ProductsCatalogStructure> Catalog(std::vector<Shared<ProductStructure>> products) {
        auto catalog = MakeShared<ProductsCatalogStructure>();
        auto section = MakeShared<CatalogSectionStructure>();
        section->sectionId = CatalogSectionId::Offers;
        section->products = std::move(products);
        catalog->catalogSections = {section};
        return catalog;
    }
    void Send(std::vector<Shared<ProductStructure>> products) {
        GameRegister::Get<PlayerProfile>().ApplyProductsCatalog(*Catalog(std::move(products)));
    }
    // Takes the record and leaves it empty, so each call tells only what opened in its own stretch
    // of time.
    std::string OpenedAfter(double seconds) {
        game.engine.RunFor(seconds, 0.5);
        return std::exchange(screens.opened, {});
    }
    // Joins the names in list order with a space after each, so a comparison checks the order too,
    // and an empty list gives an empty string.
    std::string Names(const std::vector<OfferData>& list) const {
        std::string names;
        for (const OfferData& offer : list) names += offer.productName + " ";
        return names;
    }

    Screens screens;
    OfferService& offers = GameRegister::Get<OfferService>();
};

TEST_F(OfferServiceTest, TheCatalogueSaysWhatIsOffered) {
    // Offers() keeps the catalogue's order and also an offer that is over, but leaves out the one
    // with unreadable meta and the instant one. ActiveOffers() drops "old", which ended a second
    // before Start, and puts "a" before "b", which ends one second later.
    Send({Offer("b", Later + 1), Offer("instant.energy", Later), Offer("broken", Later, "no json"),
          Offer("old", Start - 1), Offer("a", Later)});
    EXPECT_EQ(Names(offers.Offers()), "b old a ");
    EXPECT_EQ(Names(offers.ActiveOffers()), "a b ");
    EXPECT_EQ(Names(offers.InstantOffers()), "instant.energy ");
    EXPECT_TRUE(offers.GetInstantEnergyOffer());
    // An empty catalogue replaces the former one, so the earlier offers must not linger.
    Send({});
    EXPECT_FALSE(offers.HasOffers());
    EXPECT_FALSE(offers.GetInstantEnergyOffer());
}

TEST_F(OfferServiceTest, WhoIsAwayFindsOneOfferAfterTheOther) {
    Send({Offer("a", Later), Offer("gone", Start), Offer("b", Later)});
    // After so long the game begins to watch; how long this program runs already is not known.
    const double quiet = std::max(0.0, 300 - Clock::Get().RealTime());
    OpenedAfter(quiet);
    // The key press starts the idle time anew, so the length of the quiet before it does not
    // matter. Nothing after 239 seconds and "a" within the next 2 puts the reminder at about 240.
    Input::Get().PressKey(Key::Back);
    EXPECT_EQ(OpenedAfter(239), "");
    EXPECT_EQ(OpenedAfter(2), "a ");
    EXPECT_EQ(OpenedAfter(240), "b ");
    // The turn goes back to "a" after "b"; "gone" ended at Start and is passed over.
    EXPECT_EQ(OpenedAfter(240), "a ");
    OpenedAfter(200);
    // By the next check 400 seconds have passed since the last offer but only 200 since the
    // pointer moved, which is too few.
    Input::Get().MovePointer(0, {5, 5});
    EXPECT_EQ(OpenedAfter(200), "");
    screens.isBankOpen = true;
    EXPECT_EQ(OpenedAfter(300), "");
    screens.isBankOpen = false;
    screens.isBusy = true;
    EXPECT_EQ(OpenedAfter(300), "");
    screens.isBusy = false;
    // One second is enough here: the idle time ran on while the bank was open or the screens were
    // busy. The blocked attempts did not use up a turn either, so "b" still follows "a".
    EXPECT_EQ(OpenedAfter(1), "b ");
    GameSettings::OfferReminderIdleDuration = 0;
    EXPECT_EQ(OpenedAfter(300), "") << "0 is never";
}

TEST_F(OfferServiceTest, ANewOfferOpensOnceAndMinutesApart) {
    const std::string fresh = R"({"fresh": true})";
    OpenedAfter(60);
    Send({Offer("a", Later, fresh), Offer("b", Later, fresh), Offer("c", Later)});
    received.clear();
    PopupQueue& greetings = GameRegister::Get<PopupQueue>();
    // This entry shows nothing itself but keeps the queue occupied until ScheduleNext, and a new
    // offer has to wait for that.
    greetings.Enqueue([] {});
    EXPECT_EQ(OpenedAfter(2), "") << "the player is still being greeted";
    greetings.ScheduleNext();
    EXPECT_EQ(OpenedAfter(2), "a ");
    Settle();
    ASSERT_EQ(received.size(), 1u);
    // The screens report the same view as ShopFocused, yet one request arrives and it carries
    // Meta.
    EXPECT_EQ(dynamic_cast<const ProductShownRequest&>(*received[0]).referer, ProductReferer::Meta);
    EXPECT_EQ(OpenedAfter(57), "");
    // Each purchase brings the catalogue again.
    Send({Offer("a", Later, fresh), Offer("b", Later, fresh), Offer("c", Later)});
    // "a" opened within the first 2 seconds, nothing came in the next 57, and "b" comes within 3
    // more, so about a minute lies between them. The repeated catalogue does not make "a" new
    // again, and "c", without the mark in its meta, does not open.
    EXPECT_EQ(OpenedAfter(3), "b ");
    EXPECT_EQ(OpenedAfter(100), "");
}

TEST_F(OfferServiceTest, EveryFifthTapWithoutEnergyOpensAnOfferOfIt) {
    Send({Offer("a", Later), Offer("e", Later, {}, AssetKind::ENERGY)});
    std::string answers;
    for (int tap = 1; tap <= 10; ++tap) {
        // The fifth tap has opened "e" by now. The tenth would be the next to open it, but
        // ShowOffer then returns false, and TryShowEnergyOffer must pass that on as a no.
        if (tap == 6) screens.hasBank = false;
        answers += offers.TryShowEnergyOffer() ? "offer " : "no ";
    }
    EXPECT_EQ(answers, "no no no no offer no no no no no ");
    EXPECT_EQ(screens.opened, "e ");
}

TEST_F(OfferServiceTest, WhatTheServerRefusesIsNoCatalogue) {
    struct Row {
        ServerResultCode code;
        bool success;
        std::string end;
    };
    // Both the code and the flag must be good. The good row has to stay last: the profile is kept
    // between rows, so after it a refused answer would read "a failed " instead of "failed ".
    for (const auto& [code, success, end] :
         {Row{ServerResultCode::OK, false, "failed "}, Row{ServerResultCode::ILLEGAL_STATE, true, "failed "},
          Row{ServerResultCode::OK, true, "a taken "}}) {
        Reply([&](const GameRequest& request) {
            auto response = ResponseTo<RefreshCatalogResponse>(request, code);
            response->success = success;
            response->productsCatalogStructure = Catalog({Offer("a", Later)});
            return Answer{response};
        });
        std::string told;
        // The names are read inside the callbacks, so "a taken " also proves that the offers are
        // in place before success is told.
        GameRegister::Get<CatalogService>().RefreshCatalog(
            "any", [&] { told += Names(offers.Offers()) + "taken "; },
            [&] { told += Names(offers.Offers()) + "failed "; });
        // The answer must arrive within this pass, because the handler and the callbacks refer to
        // its local variables.
        Settle();
        EXPECT_EQ(told, end);
    }
}

TEST_F(OfferServiceTest, TheServerHearsOfAViewEveryFiveSeconds) {
    Send({Offer("a", Later)});
    Settle();
    received.clear();
    // The reports fall at 0, 4 and 6 seconds. The one at 4 is too early, and the one at 6 goes out
    // because the five seconds count from the last view sent, not from the last attempt. The key
    // "unknown" matches no offer and sends nothing, so 2 of 6 reports arrive.
    for (const double pause : {0.0, 4.0, 2.0}) {
        game.engine.RunFor(pause);
        offers.ReportOfferView("a_a.key", ProductReferer::ShopFlip);
        offers.ReportOfferView("unknown", ProductReferer::ShopFlip);
    }
    Settle();
    EXPECT_EQ(received.size(), 2u);
    const auto& view = dynamic_cast<const ProductShownRequest&>(*received.at(0));
    EXPECT_EQ(view.purchaseKey + " " + view.productName, "a.key a");
    EXPECT_EQ(view.referer, ProductReferer::ShopFlip);
}

}  // namespace
}  // namespace hearth
