/*
 * Checks what the game makes of the server's answer to a login and of later news about the account
 * and the shop. LoginTest puts ScriptedWindows in the place of the real shop screens and hangs
 * RunLoginSteps into the session's LoggedIn. OnLoginResponse then sets off the steps, the windows
 * write down when they open, and three seconds later they let PopupQueue go on. Catalog builds the
 * smallest shop that the tests need, with times reckoned from a fixed Now.
 */
#include <gtest/gtest.h>

#include "app/start/LoginSteps.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/sync/Session.h"
#include "data/sync/TaskService.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/PopupQueue.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/record/Json.h"
#include "notices/ShopScreens.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/record/AccountRecords.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/net/ScriptedServer.h"

namespace hearth {
namespace {

// Windows that stay open for three seconds.
struct ScriptedWindows : ShopScreens {
    bool ShowLoginReward(const LoginRewardStructure& gift) override {
        const std::vector<GenericAwardStructure>& awards = gift.reward;
        // A broken gift throws out of the middle of a step, and the windows after it must still
        // come.
        if (awards.empty()) throw Error("a gift without a gift");
        // False says that no window was opened: for anything but an item, Open isn't even called,
        // so nothing is written down and no timer starts.
        return awards.front().assetKind == AssetKind::ITEM && Open("gift " + std::to_string(awards.front().count));
    }
    bool ShowOffer(const std::string& key) override { return Open("offer"); }
    bool Open(const std::string& what) {
        told.push_back(Format("{0} at {1:0.0}", what, Clock::Get().Time() - start));
        // This plays the player who closes the window: the queue is asked for its next step when
        // the three seconds are over.
        Wait::ForSeconds(3, [] { GameRegister::Get<PopupQueue>().ScheduleNext(); });
        return true;
    }
    double start = 0;
    std::vector<std::string> told;
};

// Base classes are built in the order given here and taken down in reverse, so the folder is there
// before the scripted server and goes after it.
struct LoginTest : TestFolder, ScriptedServerTest {
    LoginTest() {
        // The register doesn't own the windows; they belong to the fixture, where a test can read
        // what they told.
        GameRegister::SetUnowned<ShopScreens>(windows);
        GameRegister::Get<Session>().LoggedIn.Add(RunLoginSteps);
        GameRegister::Get<ServerClock>().SetServerTime(Now);
    }
    // Only the section's own end can be chosen. The variant always ends at Now + 1000, so it is
    // still for sale even when its section is over.
    static Shared<ProductsCatalogStructure> Catalog(CatalogSectionId id, int expiryTime) {
        auto section = MakeShared<CatalogSectionStructure>();
        section->sectionId = id;
        section->expiryTime = expiryTime;
        auto product = MakeShared<ProductStructure>();
        product->meta = R"({"showOnLogin": true})";
        product->purchaseMethodVariants = {
            MakeShared(PurchaseVariantStructure{.purchaseKey = "x", .expiryTime = Now + 1000, .productName = "x"})};
        section->products = {product};
        auto catalog = MakeShared<ProductsCatalogStructure>();
        catalog->catalogSections = {section};
        return catalog;
    }

    // Times are added to it as int: Now + 100'000 is 1'800'100'000, still below the limit of
    // 2'147'483'647.
    static constexpr int Now = 1'800'000'000;
    ScriptedWindows windows;
};

// Only a list that is there and empty says that there is nothing.
TEST_F(LoginTest, WhatTheServerDoesNotSayStaysAsItIs) {
    TaskService& orders = GameRegister::Get<TaskService>();
    for (const auto& [account, left] :
         {std::pair{"{}", 1u}, {R"({"questTasks": null})", 1u}, {R"({"questTasks": {"activeTasks": []}})", 0u}}) {
        // The order is put back before each answer, so a count of 1 means that it was left alone
        // and 0 that the answer removed it.
        orders.UpdateActiveTasks({.activeTasks = {{.id = 7}}});
        GameRegister::Get<Session>().OnLoginResponse(FromJson<EnterAccountStructure>(account));
        EXPECT_EQ(orders.ActiveTasks().size(), left) << account;
    }
}

TEST_F(LoginTest, TheWindowsAfterTheLoginComeOneByOneToTheLast) {
    const auto gift = [](AssetKind kind, int count) {
        return LoginRewardStructure{.reward = {{.assetKind = kind, .count = count}}};
    };
    EnterAccountStructure account{
        .productsCatalog = Catalog(CatalogSectionId::Offers, 0),
        // One to look at, one that only fills a counter, one that is broken, one more.
        .onLoginRewards = {gift(AssetKind::ITEM, 1), gift(AssetKind::CREDITS, 2), {}, gift(AssetKind::ITEM, 3)}};
    PopupQueue& queue = GameRegister::Get<PopupQueue>();
    for (const bool hasOffer : {true, false}) {
        // The second round has nothing to look at, neither an item nor an offer. The queue must
        // run empty all the same, and the list of what was told must not grow.
        if (!hasOffer) {
            account.productsCatalog = Catalog(CatalogSectionId::Energy, 0);
            account.onLoginRewards = {gift(AssetKind::CREDITS, 1)};
        }
        windows.start = Clock::Get().Time();
        GameRegister::Get<Session>().OnLoginResponse(account);
        // Gift 1 opens at 1.0 and closes at 4.0; the credits, the broken gift and gift 3 take half
        // a second each, which makes 5.5. Gift 3 closes at 8.5, and two more half seconds lead to
        // the offer at 9.5. That closes at 12.5, well within the twenty.
        game.engine.RunFor(20);
        EXPECT_EQ(queue.Count(), 0u);
    }
    // Three seconds of looking, and half a second before each step, also one that shows nothing.
    EXPECT_EQ(windows.told, (std::vector<std::string>{"gift 1 at 1.0", "gift 3 at 5.5", "offer at 9.5"}));
}

// Nobody may pay for it once more, not even who has bought nothing yet on this one.
TEST_F(LoginTest, WhatAnotherDeviceBuysAfterItIsKnown) {
    Session& session = GameRegister::Get<Session>();
    session.OnLoginResponse({});
    EnterAccountStructure news{.productsCatalog = Catalog(CatalogSectionId::Energy, 0)};
    // No product of this catalogue has that key, so the payment can reach the profile only through
    // the list of payments itself.
    news.productsCatalog->offerPayments["offer"] = Now;
    session.AccountRenewed.Raise(news);
    EXPECT_TRUE(GameRegister::Get<PlayerProfile>().offerPayments.contains("offer"));
}

TEST_F(LoginTest, ASaleThatIsOverIsAskedForOnceAMinute) {
    CatalogService& service = GameRegister::Get<CatalogService>();
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    // The reply below holds it by reference, so setting it later changes the answers of the
    // handler already in place.
    bool isSilent = false;
    Reply([&](const GameRequest& request) {
        if (isSilent) return Answer();
        auto response = ResponseTo<ProductsCatalogResponse>(request);
        // The server's answer is over as well, so the sale stays over and the asking has to go on.
        response->productsCatalog = Catalog(CatalogSectionId::FlashSale, Now - 5);
        return Answer{response};
    });
    client.Init();
    service.EnablePolling();
    const auto requestsIn = [&](int expiryTime, double seconds) {
        profile.ApplyProductsCatalog(*Catalog(CatalogSectionId::FlashSale, expiryTime));
        // Requests from the case before are dropped, so that each count stands for its own time.
        received.clear();
        // One tick for each second, with the answers settled in between: 120 seconds at one
        // request a minute give the 2 expected below.
        for (double passed = 0; passed < seconds; ++passed) {
            service.Tick(1);
            Settle();
        }
        return received.size();
    };
    EXPECT_EQ(requestsIn(CatalogSectionStructure::never, 120), 0u);
    EXPECT_EQ(requestsIn(Now + 100'000, 120), 0u);
    EXPECT_EQ(requestsIn(Now - 10, 120), 2u);
    isSilent = true;  // a failure doesn't end the asking
    EXPECT_EQ(requestsIn(Now - 10, 120), 2u);
}

}  // namespace
}  // namespace hearth
