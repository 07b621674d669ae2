/*
 * Takes purchases of every kind of payment through a running game and a server, while connections
 * fail, the game is killed or the store speaks late. A test first calls Begin, which makes a new
 * player and sets the pointers that Buy and Watch need. It then plans a fault, calls Buy and lets
 * Settle run the clock until the game has caught up. The outcome is read in three places: the
 * words collected in told, the profile in the game and the profile on the server. The tests of
 * late payments replace the local store with one whose unfinished payments live in the fixture, so
 * that they outlast each game.
 */
#include <sys/resource.h>

#include <algorithm>
#include <csignal>

#include "data/model/GameBoardParams.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "data/store/LocalStore.h"
#include "data/store/PaidPurchasesTable.h"
#include "data/sync/Session.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/PaymentController.h"
#include "economy/rules/PaymentKeys.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/CanvasGroup.h"
#include "notices/LoadingOverlay.h"
#include "notices/ShopScreens.h"
#include "protocol/record/AccountRecords.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "tests/data/sync/SyncGame.h"

namespace hearth {
namespace {

using Kind = Fault::Kind;
using GameBoards = std::vector<Shared<GameBoardParams>>;

// Buys from the real server.
struct PurchaseTest : SyncTest {
    PurchaseTest() {
        // The server works on a copy in the test's own folder, so tests can change a table there
        // and call OpenServer again.
        const std::filesystem::path tables = CopyTables(folder.path / "tables");
        SellForTests(tables);
        OpenServer(tables);
    }
    // A new player who has played until there are so many crystals and stars.
    void Begin(int credits, int stars) {
        // The old game has to be gone before its data folder is deleted and the next one starts
        // from nothing.
        game.reset();
        std::filesystem::remove_all(DataFolder());
        // The counter gives each call another player, so a test can call Begin in a loop without
        // meeting the balances or receipts of the round before.
        GameSettings::PlatformId = "player " + std::to_string(++players);
        Start();
        // The inbox may hold items already, so Balances counts only what is added from here on.
        itemsAtFirst = std::ssize(game->profile.inbox);
        GameRegister::Get<Session>().OnLoginResponse(*game->login->enterAccount);
        payments = &GameRegister::Get<PaymentController>();
        ads = &GameRegister::Get<AdvertisingBehaviour>();
        ads->InitAndShowGdprOverlays(nullptr);
        game->profile.SetCredits(credits);
        game->profile.SetStars(stars);
        // The balances were set directly in the profile. The recorded action gives the game
        // something to send, so the exchange before a purchase carries this state to the server.
        game->sync.RecordAction({.action = MergeActionType::Sell});
        game->engine.RunFor(1);
        told.clear();
    }

    // Searches all catalogue sections and gives null for an unknown key, which Buy uses to
    // recognise goods that aren't on sale.
    Shared<const ProductStructure> Product(const std::string& key) const {
        for (const auto& section : game->profile.catalogSections)
            for (const auto& product : section->products)
                if (product->PurchaseKey() == key) return product;
        return nullptr;
    }
    // Leaves the video open for the given time and then closes it, returning whether it counted as
    // watched. The tests rely on 6 seconds being enough and 2 being too few.
    bool Watch(double seconds) {
        LocalAdMediation& mediation = OutsideServices::Local<LocalAdMediation>();
        mediation.Opened.Add([](const LocalAdMediation::ShownAd&) {});  // the player closes it
        bool isWatched = false;
        ads->ShowRewardedVideo(AdPlacementKind::EnergyAds, [&](bool isRewarded) { isWatched = isRewarded; });
        game->engine.RunFor(seconds);
        mediation.Close();
        // The reward callback gets a moment to arrive after the closing, before its result is
        // returned.
        game->engine.RunFor(0.1);
        return isWatched;
    }
    // Fills an order as a shop window would and notes how it ends. Money goes by payment resource
    // through BuyForMoney, and everything else by catalogue product through PurchaseProduct.
    void Buy(const std::string& key, AssetKind kind) {
        PurchaseOrder order{.product = Product(key), .priceKind = kind};
        if (kind == AssetKind::CASH) {
            order.resource = GameRegister::Get<ResourceManager>().GetPayment(key);
        } else if (!order.product) {  // one that only the game believes in
            // A real product carries the unknown key, so the order passes in the game and it is
            // the server that answers ITEM_NOT_FOUND.
            order.product = Product("test.energy");
            order.key = key;
        }
        if (kind == AssetKind::ADVERTISING) order.placement = AdPlacementKind::EnergyAds;
        order.showsAwards = showsAwards;
        order.boardId = boardId;
        order.onSuccess = [this](const PurchaseResponse&) {
            told += "bought ";
            onBought();
        };
        order.onError = [this](ServerResultCode code) {
            told += std::string(EnumName(code)) + " ";
            onFailed();
        };
        if (kind == AssetKind::CASH)
            payments->BuyForMoney(std::move(order), "Crystals");
        else
            payments->PurchaseProduct(std::move(order));
    }

    // One string for either side's profile, in the order crystals, stars, energy, new items. From
    // "40 30 100 0", buying test.energy for 10 crystals gives "30 30 200 0".
    std::string Balances(const ProfileStructure& profile) const {
        const auto items = std::ssize(profile.inbox) - itemsAtFirst;
        return Format("{0} {1} {2} {3}", profile.credits, profile.stars, profile.energy, items);
    }
    void GoOffline() {
        // What was played is sent first, so that the purchase is all that can get stuck when the
        // connection goes.
        game->sync.SyncNow();
        game->Settle();
        dynamic_cast<ScriptedDevice&>(Device::Get()).isOnline = false;
    }
    // Until the game has come to rest again, also after a lost connection.
    void Settle() {
        // One second passes before the connection returns, so an offline purchase really fails
        // first. After that, three rounds of 10 seconds, each with a retry, leave time for lost
        // requests to be sent again.
        game->engine.RunFor(1);
        dynamic_cast<ScriptedDevice&>(Device::Get()).isOnline = true;
        for (int i = 0; i < 3; ++i) {
            game->engine.RunFor(10, 0.1);
            game->sync.RetryRecovery();
        }
        game->sync.SyncNow();
        game->Settle();
    }

    // The id is static and would otherwise stay set for whatever test runs next in this process.
    ~PurchaseTest() override { GameSettings::PlatformId.clear(); }

    int players = 0;
    std::ptrdiff_t itemsAtFirst = 0;
    // Belongs to the running game. A test that starts another game has to fetch it again before it
    // calls Buy.
    PaymentController* payments = nullptr;
    AdvertisingBehaviour* ads = nullptr;
    // Each ending adds its word and a space, so an ending that is missing, doubled or out of order
    // changes the string.
    std::string told;
    // Called after the word was added to told, so a callback that throws still leaves its trace
    // there.
    Action onBought, onFailed;
    bool showsAwards = false;
    int boardId = 0;  // of an event, if it is bought there
};

TEST_F(PurchaseTest, EveryWayOfPayingEndsOnceAndBothSidesAgree) {
    // What the buyer was told, and what the player has afterwards: crystals, stars, energy, new items.
    using End = std::pair<std::string, std::string>;
    // The balances Begin(40, 30) leads to, with the 100 energy a new player has.
    const std::string before = "40 30 100 0";
    const End notHappened{"NET_CONNECT_ERROR ", before}, notThere{"ITEM_NOT_FOUND ", before};
    const struct {
        std::string what, key;
        AssetKind kind;
        // From the circumstance to what is told and what is owned. The two can differ: with
        // "answer lost" the buyer hears NET_CONNECT_ERROR, yet the server has sold, and after
        // Settle both sides show the goods and the price paid.
        std::map<std::string, End> ends;
    } rows[] = {
        {"crystals",
         "test.energy",
         AssetKind::CREDITS,
         {{"enough", {"bought ", "30 30 200 0"}},
          {"short", {"NET_CANCELED ", "9 24 100 0"}},
          {"offline", notHappened},
          {"refused", notThere},
          {"request lost", notHappened},
          {"answer lost", {"NET_CONNECT_ERROR ", "30 30 200 0"}},
          {"answer repeated", {"bought ", "30 30 200 0"}}}},
        {"stars",
         "test.box",
         AssetKind::STARS,
         {{"enough", {"bought ", "40 5 100 1"}},
          {"short", {"NET_CANCELED ", "9 24 100 0"}},
          {"offline", notHappened},
          {"refused", notThere},
          {"request lost", notHappened},
          {"answer lost", {"NET_CONNECT_ERROR ", "40 5 100 1"}},
          {"answer repeated", {"bought ", "40 5 100 1"}}}},
        {"free",
         "daily.deal.gift",
         AssetKind::FREE,
         {{"enough", {"bought ", "40 30 100 1"}},
          {"refused", notThere},
          {"request lost", notHappened},
          {"answer lost", {"NET_CONNECT_ERROR ", "40 30 100 1"}},
          {"answer repeated", {"bought ", "40 30 100 1"}}}},
        // What was watched for is given in any case, and then once.
        {"video",
         "daily.energy.ads",
         AssetKind::ADVERTISING,
         {{"enough", {"bought ", "40 30 120 0"}},
          {"offline", {"bought ", "40 30 120 0"}},
          {"refused", notThere},
          {"request lost", {"NET_CONNECT_ERROR ", "40 30 120 0"}},
          {"answer lost", {"NET_CONNECT_ERROR ", "40 30 120 0"}},
          {"answer repeated", {"bought ", "40 30 120 0"}},
          {"closed early", {"NET_CANCELED ", before}}}},
        // The same with what was paid for.
        {"money",
         "hearthfold.currency.credits.1",
         AssetKind::CASH,
         {{"enough", {"bought ", "120 30 100 0"}},
          {"offline", notHappened},
          {"offline when paid", {"bought ", "120 30 100 0"}},
          {"request lost", {"NET_CONNECT_ERROR ", "120 30 100 0"}},
          {"answer lost", {"NET_CONNECT_ERROR ", "120 30 100 0"}},
          {"answer repeated", {"bought ", "120 30 100 0"}},
          {"closed early", {"PURCHASE_CANCELED ", before}}}},
    };
    // The faults that the server plays out by itself. The loop below brings about the other
    // circumstances, such as "short" or "offline", with balances, the device or the store.
    const std::map<std::string, Kind> faults{
        {"request lost", Kind::Drop}, {"answer lost", Kind::LoseAnswer}, {"answer repeated", Kind::Repeat}};
    for (const auto& row : rows)
        for (const auto& [how, end] : row.ends) {
            SCOPED_TRACE(row.what + ", " + how);
            // One less than the price in each currency: test.energy costs 10 crystals and test.box
            // 25 stars.
            Begin(how == "short" ? 9 : 40, how == "short" ? 24 : 30);
            if (row.kind == AssetKind::ADVERTISING) {
                const bool isClosedEarly = how == "closed early";
                // The video is watched before any fault is planned or the connection cut, so only
                // the purchase that follows it is disturbed.
                EXPECT_EQ(Watch(isClosedEarly ? 2 : 6), !isClosedEarly);
            }
            // The first exchange tells the server what was played.
            if (faults.contains(how)) server->Plan({.kind = faults.at(how), .exchange = 2});
            if (how == "offline") GoOffline();
            // Decides in the player's place when the local store asks for money. With "offline
            // when paid" the connection goes just before the consent, so the payment succeeds but
            // can't be reported until Settle brings the connection back.
            OutsideServices::Local<LocalStoreGateway>().ask = [&](auto&, auto&, const Callback<void(bool)>& decide) {
                if (how == "offline when paid") dynamic_cast<ScriptedDevice&>(Device::Get()).isOnline = false;
                decide(how != "closed early");
            };
            int errors = 0;
            // Counts the error lines logged from here to the end of the round. Closing the store's
            // window is a choice and must not be logged as an error.
            const LogListener listener([&](const LogLine& line) { errors += line.kind == LogKind::Error; });
            Buy(how == "refused" ? "nonsense" : row.key, row.kind);
            Settle();
            if (how == "closed early" && row.kind == AssetKind::CASH) EXPECT_EQ(errors, 0) << "the player wished it";
            EXPECT_EQ(told, end.first);
            // Both sides are held against the same string, so they must agree with each other as
            // well as with the table.
            EXPECT_EQ(Balances(game->profile.ToStructure()), end.second);
            EXPECT_EQ(Balances(ServersProfile()), end.second);
        }
}

// Whenever the game ends between the tap and the answer.
TEST_F(PurchaseTest, RealMoneyOutlivesTheGame) {
    for (const auto& [how, fault] :
         {std::pair("all goes well", std::optional<Kind>()), std::pair("request lost", std::optional(Kind::Drop)),
          std::pair("answer lost", std::optional(Kind::LoseAnswer))}) {
        bool isOver = false;
        // Each round takes a new player and ends the game 0.1 seconds later than the last,
        // starting right at the tap. The rounds stop once the buyer was told something in time, so
        // the whole wait is covered in steps of that length.
        for (int steps = 0; !isOver; ++steps) {
            SCOPED_TRACE(Format("{0}, killed after {1} steps", how, steps));
            Begin(40, 30);
            if (fault) server->Plan({.kind = *fault, .exchange = 2});
            const std::vector<std::string>& receipts = OutsideServices::Local<LocalStoreGateway>().receipts;
            // The list of receipts may hold those of earlier rounds, so only the growth counts.
            const auto before = std::ssize(receipts);
            Buy("hearthfold.currency.credits.1", AssetKind::CASH);
            game->engine.RunFor(steps * 0.1, 0.05);
            isOver = !told.empty();
            // A game that ended before the payment leaves no new receipt and 40 crystals. One that
            // ended after it leaves one receipt, and 40 + 80 = 120 must arrive.
            const auto credits = 40 + 80 * (std::ssize(receipts) - before);
            // The first new run has to bring what was paid for, and the second must not bring it
            // again.
            for (int run = 0; run < 2; ++run) {
                Start();
                GameRegister::Get<PaymentController>().ReplayAll();
                game->sync.SetNeedsSync();  // meets the fault, if it hasn't come yet
                Settle();
                EXPECT_EQ(game->profile.Credits(), credits);
                EXPECT_EQ(ServersProfile().credits, credits);
            }
            // Nothing may be left here once it was given, or a later run would ask for it again.
            EXPECT_TRUE(GameRegister::Get<PaidPurchasesTable>().All().empty());
        }
    }
}

// A store that others run. It knows what was paid until the game has kept its receipt, and tells that at each start.
struct RealStore : LocalStoreGateway {
    using Receipts = std::multimap<std::string, std::string>;  // with their products

    explicit RealStore(Receipts& open) : open(open) {}
    void Start() override {
        // Raised later and from copies, not within this loop: a listener may lead to MarkKept,
        // which erases from the very map that is being walked.
        for (const auto& [receipt, product] : open) Later(0, [=, this] { PaidLate.Raise(product, receipt); });
    }
    void Buy(const std::string& product, const std::string&, Callback<void(const Result&)> answer) override {
        // Without onAsked the store is out of order, and the game has to cope with an exception
        // instead of an answer.
        if (!onAsked) throw Error("no store today");
        Later(0.5, [=, this] { onAsked(product, answer); });
    }
    // Erases every entry with this receipt, so one that was both answered and told late is settled
    // by a single call.
    void MarkKept(const std::string& receipt) override { open.erase(receipt); }
    void TellLate(const std::string& receipt, const std::string& product) {
        // Noted as open before anyone hears of it, so a MarkKept that comes during the call finds
        // the entry. Answer keeps the same order.
        open.emplace(receipt, product);
        PaidLate.Raise(product, receipt);
    }
    void Answer(const std::string& receipt, const std::string& product, const Callback<void(const Result&)>& answer) {
        open.emplace(receipt, product);
        answer({Outcome::Paid, receipt, ""});
    }

    // A reference to the fixture's map: the store is replaced with every run, but what it still
    // owes has to last.
    Receipts& open;
    std::function<void(const std::string& product, const Callback<void(const Result&)>& answer)> onAsked;
};

// The game was killed while the player paid, or a parent allowed it later.
// What was done today would be done less.
TEST_F(PurchaseTest, ACatalogueFromBeforeTheLastMovesIsNotTaken) {
    Begin(100, 100);
    game->sync.RecordAction({.action = MergeActionType::Merge});
    // This catalogue is empty. If it were taken while the merge above is still unsent, test.energy
    // would be missing afterwards.
    EnterAccountStructure news{.productsCatalog = MakeShared<ProductsCatalogStructure>()};
    GameRegister::Get<Session>().AccountRenewed.Raise(news);
    EXPECT_TRUE(Product("test.energy"));
}

struct LatePurchase : PurchaseTest {
    static constexpr const char* Pack = "hearthfold.currency.credits.1";  // of 80

    // The next run, until the player could begin.
    RealStore& StartWithStore() {
        // Without this the new game would be built while the old one still exists, since the
        // assignment destroys the old one last.
        game.reset();
        game = std::make_unique<SyncGame>();
        RealStore& store = *new RealStore(open);
        // The services own the store from here on. The reference that is returned holds until the
        // next store takes its place.
        OutsideServices::Get().store.reset(&store);
        payments = &GameRegister::Get<PaymentController>();
        return store;
    }
    void PlayOn() {
        game->LogIn();
        GameRegister::Get<Session>().OnProfileUpdated(true, true);
        Settle();
    }
    // Beyond the balances on both sides, neither the game's table nor the store may still hold a
    // payment: it was given, and nobody will bring it up again.
    void ExpectCredits(int count) {
        EXPECT_EQ(game->profile.Credits(), count);
        EXPECT_EQ(ServersProfile().credits, count);
        EXPECT_TRUE(GameRegister::Get<PaidPurchasesTable>().All().empty());
        EXPECT_TRUE(open.empty()) << "the store may forget it now";
    }

    // Payments the store hasn't been told to forget. A test can fill it before StartWithStore to
    // begin a run with one that is waiting.
    RealStore::Receipts open;
};

TEST_F(LatePurchase, IsGivenOnceWheneverTheGameIsKilled) {
    for (int steps = 0; steps < 12; ++steps) {
        SCOPED_TRACE(steps);
        Begin(40, 30);
        // Each round needs a receipt of its own, because one that another player has already used
        // brings nothing.
        open = {{"late " + std::to_string(steps), Pack}};
        StartWithStore();
        game->engine.RunFor(steps * 0.02, 0.02);
        // The end of the game falls before the login in rounds 0 to 3, between login and profile
        // in rounds 4 to 6, and after both from round 7 on.
        if (steps > 3) game->LogIn();
        if (steps > 6) GameRegister::Get<Session>().OnProfileUpdated(true, true);
        game->engine.RunFor(steps * 0.02, 0.02);
        // The waiting pack of 80 makes 40 into 120 in the first run, and the second must leave it
        // at that.
        for (int run = 0; run < 2; ++run) {
            StartWithStore();
            PlayOn();
            ExpectCredits(120);
        }
    }
}

// While the player buys, or just before or after.
TEST_F(LatePurchase, BringsWhatWasPaidForAndNoMore) {
    // Records the way in which awards are shown as well as their number, because a purchase the
    // buyer is waiting for and one that comes later use different calls.
    struct Screens : ShopScreens {
        void ShowAtOnce(const std::vector<GenericAwardStructure>& awards) override { Add("at once", awards); }
        void ShowBought(const std::vector<GenericAwardStructure>& awards) override { Add("late", awards); }
        void Add(const char* how, const std::vector<GenericAwardStructure>& awards) {
            for (const GenericAwardStructure& award : awards) shown += Format("{0} {1} ", award.count, how);
        }
        std::string shown;
    };
    using Outcome = StoreGateway::Outcome;
    using Answer = Callback<void(const StoreGateway::Result&)>;
    const struct {
        const char* what;
        std::function<void(RealStore&, const Answer&)> onAsked;
        const char *told, *shown;
        // The crystals at the end and the number of purchase requests sent. More requests than
        // gifts are fine as long as the balance is right.
        int credits, requests;
    } cases[] = {
        {"a parent allows it a minute later",
         [](RealStore& store, const Answer& answer) {
             answer({Outcome::Cancelled, "", ""});
             Later(60, [&store] { store.TellLate("1", Pack); });
         },
         "PURCHASE_CANCELED ", "80 late ", 120, 1},
        {"told as late right before the answer",
         [](RealStore& store, const Answer& answer) {
             // Both messages carry the same receipt, so they are one payment: one request, 80
             // crystals, and shown as the answer to the buyer.
             store.TellLate("2", Pack);
             store.Answer("2", Pack, answer);
         },
         "bought ", "80 at once ", 120, 1},
        {"right after it",
         [](RealStore& store, const Answer& answer) {
             store.Answer("3", Pack, answer);
             store.TellLate("3", Pack);
         },
         "bought ", "80 at once ", 120, 1},
        {"twice, and again when it was given",
         [](RealStore& store, const Answer& answer) {
             answer({Outcome::Failed, "", "already paid"});
             // The store names one receipt three times. The two immediate messages and the one
             // after 20 seconds lead to two requests in all, but to a single gift of 80.
             for (const double seconds : {0.0, 0.0, 20.0}) Later(seconds, [&store] { store.TellLate("4", Pack); });
         },
         "PURCHASE_ERROR ", "80 late ", 120, 2},
        {"an earlier one of the same kind",
         [](RealStore& store, const Answer& answer) {
             // Two receipts are two payments, even for the same pack: 40 + 80 + 80 = 200. Only the
             // one that was answered is shown at once.
             store.TellLate("5", Pack);
             store.Answer("6", Pack, answer);
         },
         "bought ", "80 at once 80 late ", 200, 2},
        {"what another player got",
         [](RealStore& store, const Answer& answer) {
             answer({Outcome::Cancelled, "", ""});
             // Receipt "1" was used up by the player of the first case. It is still asked for
             // once, brings nothing, and then has to vanish from the table and the store like the
             // others.
             store.TellLate("1", Pack);
         },
         "PURCHASE_CANCELED ", "", 40, 1},
        {"a store that is out of order", nullptr, "PURCHASE_ERROR ", "", 40, 0},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        Begin(40, 30);
        RealStore& store = StartWithStore();
        PlayOn();
        const auto screens = std::make_shared<Screens>();
        GameRegister::Set<ShopScreens>(screens);
        // Counts purchase requests only, since ordinary synchronisation goes through the same
        // event.
        int requests = 0;
        game->client.ExchangeCompleted.Add([&](const GameRequest& request, ServerStatus, int, int) {
            requests += dynamic_cast<const PurchaseRequest*>(&request) != nullptr;
        });
        told.clear();
        if (each.onAsked) store.onAsked = [&](auto&, const Answer& answer) { each.onAsked(store, answer); };
        Buy(Pack, AssetKind::CASH);
        // Long enough for the parent's consent, which comes 60 seconds after the refusal.
        game->engine.RunFor(70, 0.1);
        Settle();
        EXPECT_EQ(told, each.told);
        EXPECT_EQ(screens->shown, each.shown);
        EXPECT_EQ(requests, each.requests);
        ExpectCredits(each.credits);
    }
}

// Then it is the store's alone to remember.
TEST_F(LatePurchase, StaysOpenWhileTheDeviceIsFull) {
    Begin(40, 30);
    open = {{"1", Pack}};
    StartWithStore();
    // By default this signal ends the process when a file grows past the limit. Ignored, it lets
    // the write fail with an error, as on a full device.
    signal(SIGXFSZ, SIG_IGN);
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Only the soft limit is lowered to 100 bytes. The hard limit stays, because an ordinary
    // process couldn't raise it again afterwards.
    const rlimit full{100, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    game->engine.RunFor(0.1);
    // The game couldn't keep the receipt, so it must not have told the store to forget it.
    EXPECT_EQ(open.size(), 1u);
    // The game ends while the limit still holds, so it can't save the receipt on its way out
    // either.
    game.reset();
    setrlimit(RLIMIT_FSIZE, &usual);
    StartWithStore();
    PlayOn();
    ExpectCredits(120);
}

// It may have been refused, or the server was away for the whole run.
TEST_F(PurchaseTest, WhatWasPaidForIsNotPaidForAgain) {
    Begin(40, 30);
    // Two payments for the same pack, with different receipts, so that one can serve the new
    // purchase while the other is delivered without it.
    GameRegister::Get<PaidPurchasesTable>().Add({.key = "hearthfold.currency.credits.1", .receipt = "1"});
    GameRegister::Get<PaidPurchasesTable>().Add({.key = "hearthfold.currency.credits.1", .receipt = "2"});
    const std::string pass = "hearthfold.battle.pass.activate.expensive.rewards.1";
    GameRegister::Get<PaidPurchasesTable>().Add({.key = pass, .receipt = "3"});  // there is no event
    // Has to be written before Start, as the next run knows only what was stored.
    GameRegister::Get<LocalStore>().Commit();
    Start();
    payments = &GameRegister::Get<PaymentController>();
    std::vector<std::string>& receipts = OutsideServices::Local<LocalStoreGateway>().receipts;
    // Emptied so that any receipt found at the end would mean the store had taken money again.
    receipts.clear();
    Buy("hearthfold.currency.credits.1", AssetKind::CASH);
    Settle();
    Buy(pass, AssetKind::CASH);
    Settle();
    EXPECT_EQ(told, "bought GAME_EVENT_VALIDATION_ERROR ");
    EXPECT_TRUE(receipts.empty());
    // Both noted packs arrive, though only one was tapped for: 40 + 80 + 80 = 200.
    EXPECT_EQ(ServersProfile().credits, 200) << "the other one came by itself";
}

// The server would refuse it, and the money would be gone.
TEST_F(PurchaseTest, NobodyPaysForWhatCantBeBoughtNow) {
    const std::filesystem::path tables = folder.path / "tables";
    // The new row goes in right after the opening bracket, and its last comma joins it to the rows
    // that follow. The key to buy it by is name and code together: test.palace.1.
    ChangeTable(tables, "configs/payments.json", "[", R"([{"id": 999, "namePayment": "test.palace", "codePayment": "1",
        "paymentTypeKey": "BUNDLE", "priceString": "CASH:1", "paymentParams": "CREDITS:1", "isActive": true,
        "requiredLevel": 50},)");
    OpenServer(tables);
    Begin(40, 30);
    std::vector<std::string>& receipts = OutsideServices::Local<LocalStoreGateway>().receipts;
    receipts.clear();
    for (const char* key : {"test.palace.1", "hearthfold.offer.starter", "hearthfold.offer.starter"}) {
        Buy(key, AssetKind::CASH);
        Settle();
    }
    EXPECT_EQ(told, "NOT_ENOUGH_LEVEL bought ALREADY_PURCHASED ");
    // Three taps, one payment: the palace and the second starter offer were refused before the
    // store was asked for money.
    EXPECT_EQ(receipts.size(), 1u);

    // The event has just ended: its board may still be there, or the server has taken it away already.
    boardId = 7;
    const int now = static_cast<int>(GameRegister::Get<ServerClock>().Now());
    // First with a board that finishes at this very second, then with no board at all. In both
    // cases the count of receipts has to stay at 1.
    for (const GameBoards& boards : {GameBoards{MakeShared(GameBoardParams{.boardId = boardId, .finish = now})}, {}}) {
        game->profile.gameBoards = boards;
        Buy("hearthfold.battle.pass.activate.expensive.rewards.1", AssetKind::CASH);
        Settle();
        EXPECT_EQ(receipts.size(), 1u);
    }
}

TEST_F(PurchaseTest, SeveralPurchasesKeepTheirOwnPrices) {
    struct Counters : ShopScreens {
        void AwaitAwards(const std::vector<GenericAwardStructure>&) override { ++waiting; }
        void ShowAtOnce(const std::vector<GenericAwardStructure>&) override { --waiting; }
        void ShowBought(const std::vector<GenericAwardStructure>&) override { --waiting; }
        // Rises when awards are announced and falls when they are shown, by whichever call.
        // Anything but 0 at the end means a window that waits in vain or awards shown twice.
        int waiting = 0;
    };
    Begin(40, 30);
    const auto counters = std::make_shared<Counters>();
    GameRegister::Set<ShopScreens>(counters);
    Watch(6);
    showsAwards = true;
    // The request for the video's reward is lost, so it is still outstanding while the next two
    // purchases are made. Each must be charged its own price all the same.
    server->Plan({.kind = Kind::Drop, .exchange = 2});
    Buy("daily.energy.ads", AssetKind::ADVERTISING);  // comes again when the connection does
    showsAwards = false;
    game->Settle();
    Buy("test.box", AssetKind::STARS);
    Buy("test.energy", AssetKind::CREDITS);
    Settle();
    EXPECT_EQ(told, "NET_CONNECT_ERROR bought bought ");
    EXPECT_EQ(counters->waiting, 0) << "whoever wanted to show it has given up";
    // 40 - 10 crystals, 30 - 25 stars, 100 + 20 + 100 energy and one box. The video's reward came
    // later without a second word to the buyer.
    EXPECT_EQ(Balances(game->profile.ToStructure()), "30 5 220 1");
    EXPECT_EQ(Balances(ServersProfile()), "30 5 220 1");

    showsAwards = true;
    // The buyer's callback throws before it could show anything, and the announced awards must
    // still be accounted for.
    onBought = [] { throw Error("the window that was to show it"); };
    Buy("test.energy", AssetKind::CREDITS);
    Settle();
    EXPECT_EQ(counters->waiting, 0);
}

// The answer comes between two taps of an unsteady finger. What the player truly means is sold.
TEST_F(PurchaseTest, TheSameAgainAtOnceIsTheSameTap) {
    struct Shortages : ShopScreens {
        void ShowNotEnough(AssetKind) override { ++count; }
        int count = 0;
    };
    Begin(25, 30);
    const auto shortages = std::make_shared<Shortages>();
    GameRegister::Set<ShopScreens>(shortages);
    const struct {
        // Seconds between the end of the last purchase and this tap. The same goods after 0.2
        // seconds count as a slip, after 0.4 as meant, and other goods are sold without any pause.
        double pause;
        const char* key;
        AssetKind kind;
        const char* end;
    } taps[] = {{0, "test.energy", AssetKind::CREDITS, "bought "},
                {0.2, "test.energy", AssetKind::CREDITS, "NET_CANCELED "},
                {0.4, "test.energy", AssetKind::CREDITS, "bought "},
                {0.2, "test.energy", AssetKind::CREDITS, "NET_CANCELED "},
                {0, "test.box", AssetKind::STARS, "bought "}};
    for (const auto& tap : taps) {
        game->engine.RunFor(tap.pause);
        Buy(tap.key, tap.kind);
        while (told.empty()) game->engine.RunFor(0.02, 0.02);
        // Empties told as well, so that the wait for the next tap doesn't end on an old word.
        EXPECT_EQ(std::exchange(told, {}), tap.end);
    }
    // At the fourth tap only 5 crystals are left for a price of 10. It is dropped as a repetition,
    // so no shortage may be shown.
    EXPECT_EQ(shortages->count, 0) << "nobody asked for more than there was";
    EXPECT_EQ(Balances(ServersProfile()), "5 5 300 1");

    // Nobody watches a video by mistake, even if it ends just when the last one is paid for.
    EXPECT_TRUE(Watch(6));
    // The answer takes 9 seconds, while the second video ends after about 8. The next Buy
    // therefore follows the first one's answer at once, which for crystals would count as a slip.
    server->Plan({.kind = Kind::Delay, .exchange = 1, .seconds = 9});
    Buy("daily.energy.ads", AssetKind::ADVERTISING);
    game->engine.RunFor(2);
    EXPECT_TRUE(Watch(6));
    while (told.empty()) game->engine.RunFor(0.02, 0.02);
    Buy("daily.energy.ads", AssetKind::ADVERTISING);
    Settle();
    EXPECT_EQ(told, "bought bought ");
}

// The player was told that it failed, and can't have seen yet that it didn't. What is bought later is another one.
TEST_F(PurchaseTest, WhoBuysAgainAfterALostAnswerPaysOnce) {
    for (const double delay : {0.0, 0.4}) {
        SCOPED_TRACE(Format("answers after {0} s", delay));
        Begin(40, 30);
        if (delay > 0) server->Plan({.kind = Kind::Delay, .exchange = 0, .seconds = delay});
        // The server sells, but its answer is lost, so the buyer believes the purchase failed.
        server->Plan({.kind = Kind::LoseAnswer, .exchange = 2});
        Buy("test.energy", AssetKind::CREDITS);
        while (told.empty()) game->engine.RunFor(0.02, 0.02);
        game->engine.RunFor(0.6, 0.02);
        Buy("test.energy", AssetKind::CREDITS);
        Settle();
        // The second tap was taken for the first purchase: 10 crystals are gone and not 20.
        EXPECT_EQ(Balances(game->profile.ToStructure()), "30 30 200 0") << told;
        Buy("test.energy", AssetKind::CREDITS);
        Settle();
        // By now the player has seen the energy arrive, so the same tap is a new purchase and
        // costs another 10.
        EXPECT_EQ(Balances(game->profile.ToStructure()), "20 30 300 0") << told;
    }
}

// Else it would be offered, and refused, for ever.
TEST_F(PurchaseTest, AfterALostAnswerTheShopKnowsWhatWasGiven) {
    Begin(40, 30);
    server->Plan({.kind = Kind::LoseAnswer, .exchange = 2});
    Buy("daily.deal.gift", AssetKind::FREE);
    Settle();
    EXPECT_EQ(told, "NET_CONNECT_ERROR ");
    // The gift did arrive despite the error, and the game's catalogue has to mark it as used up.
    EXPECT_TRUE(Product("daily.deal.gift")->IsSoldOut());
}

// A slip in the tables: both take the one with the lower number.
TEST_F(PurchaseTest, OfTwoPaymentsWithOneNameThePriceThatIsShownIsTaken) {
    const std::filesystem::path tables = folder.path / "tables";
    // The higher number comes first in the file, so simply taking the first or the last row
    // wouldn't be the same rule as taking the lower number.
    ChangeTable(tables, "configs/payments.json", "[", R"([
        {"id": 999, "namePayment": "test.help", "codePayment": "1", "priceString": "CREDITS:20", "isActive": true},
        {"id": 998, "namePayment": "test.help", "codePayment": "1", "priceString": "CREDITS:10", "isActive": true},)");
    OpenServer(tables);
    Begin(40, 30);
    const auto help = GameRegister::Get<ResourceManager>().GetPayment("test.help.1");
    const int price = payments->GetPrice(help, AssetKind::CREDITS);
    payments->PurchaseResource({.resource = help, .priceKind = AssetKind::CREDITS});
    Settle();
    // Compares what the server took with the price the game shows. With the row of 10 crystals, 30
    // are left.
    EXPECT_EQ(ServersProfile().credits, 40 - price);
}

// Whoever listens may fail: the purchase counts once all the same, and what was paid for comes.
TEST_F(PurchaseTest, AListenerThatFailsCostsThePlayerNothing) {
    const auto fail = [] { throw Error("a listener"); };
    const auto profile = [] { return &GameRegister::Get<PlayerProfile>(); };
    // Each entry attaches one failing listener. They are functions, called after Begin, because
    // every round has a new game with a new profile and services.
    const std::pair<const char*, std::function<void()>> listeners[] = {
        {"the counters", [&] { profile()->CreditsChanged.Add([=](int) { fail(); }); }},
        {"the catalogue", [&] { profile()->CatalogChanged.Add(fail); }},
        {"the offers", [&] { GameRegister::Get<OfferService>().OffersChanged.Add(fail); }},
        {"the profile", [&] { game->sync.ProfileApplied.Add(fail); }},
        {"the buyer", [&] { onBought = fail; }}};
    for (const auto& [who, listen] : listeners) {
        SCOPED_TRACE(who);
        Begin(40, 30);
        listen();
        Buy("test.energy", AssetKind::CREDITS);
        Settle();
        EXPECT_EQ(told, "bought ");
        EXPECT_EQ(Balances(game->profile.ToStructure()), "30 30 200 0");
        EXPECT_EQ(Balances(ServersProfile()), "30 30 200 0");
        // This one belongs to the fixture and would outlive the game it was meant for.
        onBought = nullptr;
    }
    Begin(40, 30);
    Watch(6);
    onFailed = fail;
    // The reward's request is lost and the buyer's error callback throws too. The 20 energy must
    // still come by the retry.
    server->Plan({.kind = Kind::Drop, .exchange = 2});
    Buy("daily.energy.ads", AssetKind::ADVERTISING);
    Settle();
    EXPECT_EQ(Balances(ServersProfile()), "40 30 120 0") << "the video was watched";
}

// What the player would do meanwhile, the answer would take back.
TEST_F(PurchaseTest, TheBoardCantBeTouchedUntilTheAnswerIsThere) {
    Begin(40, 30);
    SceneObject& cover = Scene::Get().MakeRect("Cover");
    cover.Add<CanvasGroup>();
    // Starts hidden, so that only the purchase can be what switches it on.
    cover.SetActive(false);
    GameRegister::Get<LoadingOverlay>().Bind(&cover);
    server->Plan({.kind = Kind::Delay, .exchange = 2, .seconds = 2});
    bool isDone = false;
    payments->BuyProduct({.product = Product("test.energy"), .priceKind = AssetKind::CREDITS},
                         [&](bool) { isDone = true; });
    // The cover is active from the start but still transparent: it blocks the board without
    // flickering when the answer is quick.
    EXPECT_EQ(cover.Get<CanvasGroup>()->Alpha(), 0) << "most answers are there before it is worth a look";
    while (!isDone) {
        // Checked in every frame, since a single gap in these 2 seconds would let a move through.
        ASSERT_TRUE(cover.IsActive());
        game->engine.RunFrame(0.02);
    }
    EXPECT_FALSE(cover.IsActive());
}

TEST_F(PurchaseTest, KnowsPricesAndBalances) {
    Begin(10, 30);
    const auto payment = MakeShared<const PaymentResource>(
        PaymentConfigRecord{.namePayment = "x", .codePayment = "1", .priceString = "CREDITS:25, STARS:3, ADVERTISING"});
    // A currency that isn't listed costs 0, and one listed without a number, like ADVERTISING,
    // counts as 1.
    const std::map<AssetKind, int> prices{
        {AssetKind::CREDITS, 25}, {AssetKind::STARS, 3}, {AssetKind::ENERGY, 0}, {AssetKind::ADVERTISING, 1}};
    for (const auto& [kind, price] : prices) EXPECT_EQ(PaymentController::GetPrice(payment, kind), price);
    EXPECT_EQ(PaymentController::GetPrice(nullptr, AssetKind::CREDITS), 0);
    EXPECT_FALSE(payments->CanAfford(payment, AssetKind::CREDITS));
    EXPECT_TRUE(payments->CanAfford(payment, AssetKind::STARS));
    // A balance equal to the price is enough. After one crystal is spent, 9 are left and it no
    // longer is.
    EXPECT_FALSE(payments->IsNotEnough(*Product("test.energy"), AssetKind::CREDITS));  // it costs 10
    EXPECT_TRUE(payments->SpendCredits(1));
    EXPECT_TRUE(payments->IsNotEnough(*Product("test.energy"), AssetKind::CREDITS));
    // Spending more than there is fails as a whole and leaves the 9 crystals untouched.
    EXPECT_FALSE(payments->SpendCredits(10));
    EXPECT_EQ(game->profile.Credits(), 9);
}

// The shipped tables name things so that the game takes them for what they are.
TEST_F(PurchaseTest, TheNamesOfTheSampleMeanWhatTheyShould) {
    OpenServer(ShippedTables());
    Begin(40, 30);
    for (const auto& payment : GameRegister::Get<ResourceManager>().AllPayments()) {
        if (PaymentKeys::IsCreditsPack(payment->paymentKey)) EXPECT_EQ(payment->paymentType, BankProductType::CREDITS);
        EXPECT_FALSE(PaymentKeys::IsInstantOffer(payment->paymentKey)) << payment->paymentKey;
        if (!payment->paymentKey.starts_with(PaymentKeys::FirstPurchase)) continue;
        // The shop says how much more the first purchase gives.
        const auto pack =
            GameRegister::Get<ResourceManager>().GetPayment("hearthfold.currency.credits." + payment->codePayment);
        // The discount is the extra share in percent: with a pack of 80 and a discount of 50, the
        // first purchase must give 120, as 120 * 100 = 80 * 150. Multiplying both sides avoids the
        // rounding of an integer division.
        EXPECT_EQ(PaymentResource::ParseIntAfterColon(payment->paymentParams) * 100,
                  PaymentResource::ParseIntAfterColon(pack->paymentParams) * (100 + std::stoi(payment->discount)));
    }
    GameRegister::Get<OfferService>().Init();
    GameRegister::Get<CatalogService>().RefreshCatalog(std::string(PaymentKeys::InstantEnergy), nullptr, nullptr);
    game->Settle();
    // The offer can only be found if the shipped names match the key by which the catalogue was
    // just refreshed.
    EXPECT_TRUE(GameRegister::Get<OfferService>().GetInstantEnergyOffer());
}

}  // namespace
}  // namespace hearth
