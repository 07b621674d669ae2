/*
 * Checks how the server takes in the boards that games send: repeated, late, impossible, from two
 * devices, or after an answer was lost. Most tests change a TestPlayer's own profile as the game
 * would, send a snapshot of it and compare the profile that comes back. An answer with a profile
 * replaces the player's, while a lost one leaves it old, and many tests rest on that difference.
 * Faults are planned before the exchange that they are to hit. Only the test of repeated requests
 * goes without HTTP and calls the game's handler itself.
 */
#include <algorithm>

#include "protocol/message/ProgressMessages.h"
#include "protocol/message/ServerSettingsPush.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/record/ProfileRecords.h"
#include "server/Game.h"
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

constexpr int ToolBox2 = 10102, Tools1 = 10201, Tools2 = 10202;

// Merges the two straps of the first board, as the game would.
void MergeStraps(TestPlayer& player) {
    // This needs the board of a new game, where exactly two items have flags 0. If there are more
    // or fewer, the ASSERT leaves this helper but not the test that called it. The merged item
    // goes to the second cell under a new uid, and the first cell becomes empty.
    GridItems& grid = player.profile->mergeGrid;
    std::vector<std::size_t> straps;
    for (std::size_t i = 0; i < grid.size(); ++i)
        if (grid[i] && grid[i]->flags == 0) straps.push_back(i);
    ASSERT_EQ(straps.size(), 2u);
    grid[straps[0]] = nullptr;
    grid[straps[1]] = MakeShared<GridItemStructure>();
    grid[straps[1]]->uid = ++player.profile->gridItemUidSeq;
    grid[straps[1]]->itemId = ToolBox2;
}

void Place(TestPlayer& player, std::size_t cell, int itemId) {
    // A new object is put into the cell instead of changing the old one, since a snapshot taken
    // earlier may still point to that.
    player.profile->mergeGrid[cell] = MakeShared<GridItemStructure>();
    player.profile->mergeGrid[cell]->uid = ++player.profile->gridItemUidSeq;
    player.profile->mergeGrid[cell]->itemId = itemId;
}

int Count(const ProfileStructure& profile, int itemId) {
    // Empty cells and items with other flags than 0 are left out, so an item that still lies
    // blocked on the board is not counted.
    return static_cast<int>(std::ranges::count_if(
        profile.mergeGrid, [&](const auto& item) { return item && item->flags == 0 && item->itemId == itemId; }));
}

TEST_F(ServerTest, ARepeatedStateIsAppliedOnce) {
    TestPlayer player(*server);
    player.Login();
    MergeStraps(player);
    const SyncStateStructure state = player.State({MergeActionType::Merge});
    const Shared<ProfileStructure> before = player.profile;

    // The server takes the state but its answer gets lost. The player sees status 0 and keeps the
    // very same profile object.
    server->Plan({Fault::Kind::LoseAnswer});
    player.Sync({state});
    EXPECT_EQ(player.status, 0);
    EXPECT_EQ(player.profile, before);

    // The game has gone on meanwhile. It sends the old state again, and the new one.
    Place(player, 30, Tools1);
    SyncStateStructure next = player.State({MergeActionType::DropFromFactory});
    // The first state has recordId 0, so another number lets the answer name both. Both are
    // reported as processed, {0, 5}, though the first had been applied before: there is one tool
    // box, not two.
    next.recordId = 5;
    const auto response = player.Sync({state, next});
    EXPECT_TRUE(response.IsOk());
    EXPECT_EQ(response.processedSynStateRecords, (std::vector<int>{0, 5}));
    EXPECT_EQ(Count(*response.profileStructure, ToolBox2), 1);
    EXPECT_EQ(Count(*response.profileStructure, Tools1), 1);

    // Sent twice by the network, or found in the store after a kill -9: the board stays as it is.
    player.profile->mergeGrid[30] = nullptr;
    // The new state has recordId 0 like the first one and is still applied, so that number alone
    // doesn't make a repeat. The old `next`, which comes after it and still holds the item in cell
    // 30, must not bring it back.
    server->Plan({Fault::Kind::Repeat});
    EXPECT_TRUE(player.Sync({player.State({MergeActionType::Dispose}), next}).IsOk());
    EXPECT_EQ(Count(*player.profile, Tools1), 0);
    Restart();
    TestPlayer again(*server);
    EXPECT_EQ(Count(*again.Login().profileStructure, Tools1), 0);
    EXPECT_EQ(Count(*again.profile, ToolBox2), 1);
}

// The answers of all who ever asked would fill the memory.
TEST_F(ServerTest, ARepeatedRequestIsKnownForSomeMinutes) {
    // The server is stopped first, because the game below works on the same folder of players.
    server.reset();
    server::Game game(content, folder / "players", 1);
    // The body is encoded once and sent several times, so that a repeat has the same bytes.
    // TestPlayer can't do this, as it gives every request a new id.
    const auto encode = [](const GameRequest& request) {
        HeapByteBuf buf(0);
        const Bytes body = CommandCodec::EncodeCommand(CommandEnvelope::Pack(request), buf);
        return std::string(body.begin(), body.end());
    };
    const auto ask = [&](const std::string& body, const std::string& who, const std::string& device = "phone") {
        const server::Headers headers{{"x-tarn-version", "65536"},
                                      {"x-tarn-device", device},
                                      {"x-tarn-platform", "10"},
                                      {"x-tarn-platform-user", who},
                                      {"x-tarn-platform-token", "key"}};
        return game.Handle(body, headers, now).body;
    };
    for (const char* const who : {"katy", "emmy"}) ask(encode(InitialSyncRequest()), who);
    const std::string request = encode(ProductsCatalogRequest()), answer = ask(request, "katy");
    // The same bytes from another device are a request of their own. From the same phone, 200
    // seconds after the first time, they bring the old answer.
    now += 200;
    EXPECT_NE(ask(request, "katy", "tablet"), answer) << "it asks for itself";
    EXPECT_EQ(ask(request, "katy"), answer);
    // Now 400 seconds have passed since the first answer, but only 200 since it was repeated. It
    // is forgotten all the same, so a repeat doesn't prolong its life.
    now += 200;
    ask(request, "emmy");
    EXPECT_NE(ask(request, "katy"), answer);
}

TEST_F(ServerTest, OnlyWhatCanComeFromPlayIsTaken) {
    TestPlayer player(*server);
    player.Login();
    // Sends one changed snapshot and tells whether it was accepted. Accepted or not, the answer
    // must hold a profile, and here it brings enterAccount exactly when the state was refused. The
    // player takes over that profile, so every check starts from what the server has.
    const auto isTaken = [&](auto change) {
        SyncStateStructure state = player.State();
        // A snapshot shares its items with the player's profile. Without copies, setting a uid
        // below would change the player's own board as well, and later checks would start from it.
        for (GridItems* items : {&state.mergeGrid, &*state.inventory}) {
            GridItems copies;
            for (const auto& item : *items) copies.push_back(item ? MakeShared<GridItemStructure>(*item) : nullptr);
            *items = copies;
        }
        change(state);
        const auto response = player.Sync({state});
        EXPECT_TRUE(response.profileStructure);
        EXPECT_EQ(response.enterAccount != nullptr, !response.IsOk());
        return response.IsOk();
    };
    // Moving items needs no action. Items that vanish or appear under an unknown uid do need one.
    EXPECT_TRUE(isTaken([](SyncStateStructure& state) { std::swap(state.mergeGrid[30], state.mergeGrid[0]); }));
    EXPECT_FALSE(isTaken([](SyncStateStructure& state) { state.mergeGrid[0] = nullptr; }));
    EXPECT_FALSE(isTaken([](SyncStateStructure& state) { state.mergeGrid[1]->uid = 999; }));
    EXPECT_FALSE(isTaken([](SyncStateStructure& state) { state.mergeGrid.clear(); }));
    EXPECT_FALSE(isTaken([](SyncStateStructure& state) { state.inventory.reset(); }));
    EXPECT_FALSE(isTaken([](SyncStateStructure& state) { state.inventory->resize(9); }));
    EXPECT_FALSE(isTaken([](SyncStateStructure& state) { state.boardId = 77; }));
    // The inventory may grow when the action that buys a slot comes along. Above, the same kind of
    // growth without the action was refused.
    EXPECT_TRUE(isTaken([](SyncStateStructure& state) {
        state.inventory->resize(6);
        state.mergeActions = {{.action = MergeActionType::BuyInventorySlot}};
    }));
    // Without an action no balance grows.
    const int credits = player.profile->credits;
    // The state is accepted, but its balance is not. The answer's profile has replaced the
    // player's, so the next line reads what the server kept.
    EXPECT_TRUE(isTaken([](SyncStateStructure& state) { state.credits += 1000; }));
    EXPECT_EQ(player.profile->credits, credits);
}

TEST_F(ServerTest, OfTwoDevicesTheOneThatPlayedWins) {
    TestPlayer phone(*server, "DESKTOP-1", "phone"), tablet(*server, "DESKTOP-1", "tablet");
    phone.Login();
    tablet.Login();
    MergeStraps(tablet);
    EXPECT_TRUE(tablet.Sync({tablet.State({MergeActionType::Merge})}).IsOk());
    Place(phone, 30, Tools1);
    // The phone still builds on the board from before the tablet's merge, so its state is refused
    // and it gets the board with the tool box.
    const auto refused = phone.Sync({phone.State({MergeActionType::DropFromFactory})});
    EXPECT_EQ(refused.ResultCode(), ServerResultCode::SYNC_ERROR);
    EXPECT_EQ(Count(*refused.profileStructure, ToolBox2), 1);
    // The refused answer has replaced the phone's profile, and the item placed before went with
    // it. So it is placed again, this time on the current board.
    Place(phone, 30, Tools1);
    EXPECT_TRUE(phone.Sync({phone.State({MergeActionType::DropFromFactory})}).IsOk());

    // The tablet only hears of a loss when it has one.
    const auto login = [&](std::vector<MergeActionType> actions) {
        InitialSyncRequest request;
        request.type = SyncType::Handshake;
        request.lastSynTime = tablet.profile->syncTime;
        request.syncStates = {tablet.State(actions)};
        return tablet.Ask<InitialSyncResponse>(request).ResultCode();
    };
    EXPECT_EQ(login({MergeActionType::Merge}), ServerResultCode::SYNC_ERROR);
    EXPECT_EQ(login({}), ServerResultCode::OK);
    const auto play = [](TestPlayer& device, std::vector<MergeActionType> actions) {
        const SyncStateStructure state = device.State(std::move(actions));
        return device.Sync({state}).processedSynStateRecords.size();
    };
    play(phone, {MergeActionType::Merge});
    EXPECT_EQ(play(tablet, {MergeActionType::RestoreEnergy}), 1u) << "that is no loss";

    // What was taken isn't lost either, when only its answer was.
    const SyncStateStructure state = tablet.State({MergeActionType::Merge});
    server->Plan({Fault::Kind::LoseAnswer});
    tablet.Sync({state});
    // The phone has to hear of the tablet's state first, or its own next one would be refused.
    phone.Login();
    Place(phone, 34, Tools1);
    play(phone, {MergeActionType::DropFromFactory});
    const auto repeated = tablet.Sync({state});
    EXPECT_FALSE(repeated.IsOk());
    EXPECT_EQ(repeated.processedSynStateRecords.size(), 1u);
}

// Each device counts for itself what time alone does, on for a whole day if it must.
TEST_F(ServerTest, ADeviceOnWhichNobodyPlaysTakesNothingAway) {
    constexpr int Hive = 10703, Honey = 10801;
    const auto swapCells = [](TestPlayer& tablet) {
        std::swap(tablet.profile->mergeGrid[30], tablet.profile->mergeGrid[31]);
    };
    // The rows with isPlay false are things a device does with nobody at it. They must not cost
    // the phone its next move. Moving an item counts as play even without an action.
    const struct {
        const char* what;
        void (*act)(TestPlayer&);
        std::vector<MergeActionType> actions;
        bool isPlay;
    } cases[] = {
        {"is started", [](TestPlayer& tablet) { tablet.Login(); }, {}, false},
        {"gets energy", [](TestPlayer& tablet) { ++tablet.profile->energy; }, {MergeActionType::RestoreEnergy}, false},
        {"gets honey", [](TestPlayer& tablet) { Place(tablet, 32, Honey); }, {MergeActionType::DropFromFactory}, false},
        {"buys", [](TestPlayer& tablet) { tablet.Buy("test.energy", AssetKind::CREDITS); }, {}, false},
        {"moves an item", swapCells, {}, true},
        {"merges", swapCells, {MergeActionType::Merge}, true}};
    for (const auto& [what, act, actions, isPlay] : cases) {
        SCOPED_TRACE(what);
        // The row's text is also the account's name, so each row has a game of its own that its
        // two devices share.
        TestPlayer phone(*server, what, "phone"), tablet(*server, what, "tablet");
        phone.Login();
        Place(phone, 30, Hive);
        const int hive = phone.profile->gridItemUidSeq;
        phone.Sync({phone.State({MergeActionType::Merge})});
        tablet.Login();
        phone.Sync({});
        for (int i = 0; i < 25; ++i) {
            act(tablet);
            SyncStateStructure state = tablet.State(actions);
            // The action names the hive as its source. That is how honey dropping by itself looks,
            // and it is expected not to count as play.
            if (!actions.empty()) state.mergeActions[0].sourceItemUids = {hive};
            state.recordId = i;
            tablet.Sync({state});
            // One real move is enough to put the phone behind. The idle rows go through all 25
            // rounds.
            if (isPlay) break;
        }
        Place(phone, 33, Tools1);
        const auto taken = phone.Sync({phone.State({MergeActionType::DropFromFactory})}).processedSynStateRecords;
        // The bool stands for a number here. After 25 rounds of honey the phone's one state is
        // taken and its item is there: 1 and 1. After a single merge by the tablet both are 0.
        EXPECT_EQ(taken.size(), !isPlay);
        EXPECT_EQ(Count(*phone.profile, Tools1), !isPlay);
    }
}

TEST_F(ServerTest, AGameWithoutAProfileOverwritesNothing) {
    TestPlayer player(*server);
    player.Login();
    MergeStraps(player);
    player.Sync({player.State({MergeActionType::Merge})});
    InitialSyncRequest request;
    request.type = SyncType::Handshake;
    // This is a board of 63 empty cells with an action, as a game without a profile might send it.
    // It is neither refused nor applied: the answer is OK and the tool box is still there.
    request.syncStates.resize(1);
    request.syncStates[0].mergeGrid.resize(63);
    request.syncStates[0].mergeActions = {{.action = MergeActionType::Merge}};
    const auto response = player.Ask<InitialSyncResponse>(request);
    EXPECT_TRUE(response.IsOk());
    EXPECT_EQ(Count(*response.profileStructure, ToolBox2), 1);
}

TEST_F(ServerTest, WhatALostAnswerChangedIsNotUndoneByPlayingOn) {
    TestPlayer player(*server);
    player.Login();
    Place(player, 30, Tools2);
    player.Sync({player.State({MergeActionType::Merge})});
    // This is a copy of the values, to which the sums below are compared after the player's
    // profile has been replaced.
    const ProfileStructure before = *player.profile;
    const auto awards = player.Login().enterAccount->questTasks->activeTasks.front().awards;
    const auto items = std::ranges::count(awards, AssetKind::ITEM, &GenericAwardStructure::assetKind);

    // The order is done, but the game hears nothing of it and goes on with the item still on its board.
    CompleteTaskRequest order;
    order.taskId = 1;
    order.gridItems = {player.profile->mergeGrid[30]->uid};
    // Each plan covers one exchange, so the order and the purchase both need their own. The server
    // carries out both, while the player keeps the old energy, credits and board.
    server->Plan({Fault::Kind::LoseAnswer});
    player.Send(order);
    PurchaseRequest purchase;
    purchase.purchaseKey = "test.energy";
    purchase.withdrawKind = AssetKind::CREDITS;
    server->Plan({Fault::Kind::LoseAnswer});
    player.Send(purchase);

    Place(player, 31, Tools1);
    SyncStateStructure state = player.State({MergeActionType::DropFromFactory});
    // The game spends one energy of the balance it knows. The server has to take that as a change,
    // not as the new total: with 50 before, the result is 50 - 1 + 100 = 149, not 49.
    state.energy -= 1;
    const auto response = player.Sync({state});
    EXPECT_EQ(response.ResultCode(), ServerResultCode::SYNC_ERROR);  // so that the game takes the profile as a whole
    const ProfileStructure& after = *response.profileStructure;
    // The player's board still holds the item that the order took, and sending it must not bring
    // it back. The new item in cell 31 stays.
    EXPECT_EQ(Count(after, Tools2), 0);
    EXPECT_EQ(Count(after, Tools1), 1);
    EXPECT_EQ(after.stars, before.stars + 2);
    EXPECT_EQ(after.credits, before.credits - 10);
    EXPECT_EQ(after.energy, before.energy - 1 + 100);
    // The order's awards of the kind ITEM come into the inbox, one entry for each.
    EXPECT_EQ(std::ssize(after.inbox), std::ssize(before.inbox) + items);

    // From there on all is as ever.
    Place(player, 32, Tools1);
    EXPECT_TRUE(player.Sync({player.State({MergeActionType::DropFromFactory})}).IsOk());
    EXPECT_EQ(player.profile->credits, before.credits - 10);
}

// The phone buys something before it says a word, and so gets the profile, but none of the rest.
TEST_F(ServerTest, WhatTheOtherDeviceDidIsToldWithTheNextExchange) {
    TestPlayer phone(*server, "DESKTOP-1", "phone"), tablet(*server, "DESKTOP-1", "tablet");
    phone.Login();
    tablet.Login();
    phone.Sync({});
    tablet.Buy("test.energy", AssetKind::CREDITS);
    // A purchase that fails must not count as having told the phone the news, and neither must the
    // one after it that succeeds.
    phone.Buy("nonsense", AssetKind::CREDITS);
    phone.Buy("test.energy", AssetKind::CREDITS);
    const auto told = phone.Sync({phone.State({MergeActionType::Merge})});
    EXPECT_TRUE(told.IsOk());
    // An accepted state otherwise comes without enterAccount. It is here because the tablet has
    // bought something, and the next exchange has none again.
    EXPECT_TRUE(told.enterAccount);
    EXPECT_FALSE(phone.Sync({phone.State({MergeActionType::Merge})}).enterAccount) << "once is enough";
}

// A present has come to the tablet, which looks on. The phone, which has lost an answer of its own, plays on.
TEST_F(ServerTest, WhatOneDeviceHasHeardOfIsNotUndoneByTheOther) {
    ReplaceFile(content / "rules/gifts.json", R"([{"awards": "CREDITS:5", "messageEn": "Hello"}])");
    TestPlayer phone(*server, "DESKTOP-1", "phone"), tablet(*server, "DESKTOP-1", "tablet");
    // The phone reads its credits before the restart, so it knows nothing of the five that the
    // letter brings.
    const int credits = phone.Login().profileStructure->credits;
    Restart();  // and the letter is written
    tablet.Login();
    server->Plan({Fault::Kind::LoseAnswer});
    phone.Buy("test.energy", AssetKind::CREDITS);
    tablet.Sync({tablet.State()});
    phone.Sync({phone.State({MergeActionType::Merge})});
    // The phone's snapshot holds neither change. With 100 credits at first, the gift and the
    // purchase must leave 95. If the snapshot's balance were taken as it is, both would be undone.
    EXPECT_EQ(phone.profile->credits, credits + 5 - 10);
}

TEST_F(ServerTest, FaultsHitTheExchangeThatTheyAreMeantFor) {
    TestPlayer player(*server);
    player.Login();
    // The number is the place of the exchange, counted from the plan: the second fails with 503
    // and the third gets no answer. Both plans count the same exchanges.
    server->Plan({Fault::Kind::Fail, 2});
    server->Plan({Fault::Kind::Drop, 3});
    std::vector<int> statuses;
    for (int i = 0; i < 4; ++i) {
        player.Login();
        statuses.push_back(player.status);
    }
    EXPECT_EQ(statuses, (std::vector<int>{200, 503, 0, 200}));

    // This refusal is used up by one sync, so the same kind of state is accepted right after it.
    server->RefuseNextSync();
    EXPECT_EQ(player.Sync({player.State()}).ResultCode(), ServerResultCode::SYNC_ERROR);
    EXPECT_TRUE(player.Sync({player.State()}).IsOk());

    server->PushConfigs(ConfigUpdateType::FORCED);
    server->PushVersion(70000);
    InitialSyncRequest request;
    request.lastSynTime = player.profile->syncTime;
    const Messages answer = player.Send(request);
    // The answer itself comes first, then the two pushes in the order they were made. The ASSERT
    // protects the indexes below.
    ASSERT_EQ(answer.size(), 3u);
    const auto& configs = dynamic_cast<const ConfigsPush&>(*answer[1]);
    EXPECT_EQ(configs.type, ConfigUpdateType::FORCED);
    EXPECT_EQ(dynamic_cast<const VersionPush&>(*answer[2]).version, 70000);
    // Send gives the same object a new id, so this is another request. A handshake brings the
    // configs again with the same version.
    request.type = SyncType::Handshake;
    EXPECT_EQ(dynamic_cast<const ConfigsPush&>(*player.Send(request)[1]).configVersion, configs.configVersion);
}

TEST_F(ServerTest, ADelayCountsInGameTimeAndEndsWithTheServer) {
    TestPlayer player(*server);
    player.Login();
    // With the clock held, game time moves only when the test moves it.
    Clock::Get().Hold(DateTime());
    server->Plan({Fault::Kind::Delay, 1, 30});
    // The login runs in a thread of its own, because it returns only after the delay, and this
    // thread has to move the clock meanwhile. The flag is atomic since both threads use it.
    std::atomic<bool> isAnswered = false;
    std::thread asking([&] {
        player.Login();
        isAnswered = true;
    });
    int passed = 0;
    for (; !isAnswered; ++passed) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        Clock::Get().Advance(1);
    }
    // A failed EXPECT goes on to the join. An ASSERT here would leave the test with the thread
    // still running, and destroying such a thread ends the program.
    EXPECT_GE(passed, 30);
    asking.join();
    EXPECT_EQ(player.status, 200);
    EXPECT_EQ(player.profile->loginCount, 2);

    server->Plan({Fault::Kind::Delay, 1, 3000});
    std::thread waiting([&] { player.Login(); });
    // This gives the request time to reach the server before the server is stopped.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    // Nobody moves the clock any more, so the delay can't run out. The server must let go of the
    // waiting request when it ends, and only then is the thread joined.
    server.reset();
    waiting.join();
    EXPECT_EQ(player.status, 0);
    // The clock doesn't belong to the fixture, whose teardown would leave it held for later tests.
    Clock::Get().Release();
}

}  // namespace
}  // namespace hearth
