/*
 * Scripts the server's answers and checks when the first sync is repeated, when it ends and what
 * it carries. Fail, Refuse and Reply set the answer for the requests that come after them, so a
 * test changes the script first and then lets the engine's time run on. What went out is gathered
 * in received, and what the game reported in game->heard, in order. The later tests go on to
 * recovery after a lost connection and to restarts with a missing file.
 */
#include "SyncGame.h"
#include "core/logging/MobileLogger.h"
#include "data/store/LocalStore.h"
#include "protocol/message/ConfigsPush.h"
#include "protocol/message/ServerSettingsPush.h"

namespace hearth {
namespace {

using enum ServerResultCode;
using Heard = std::vector<std::string>;

struct InitialSyncTest : ScriptedSyncTest {
    void LogIn(const char* name) {
        // The name is noted only when the sync has ended, so heard shows which of several logins
        // was carried through.
        game->sync.SendInitialSync({[=, this](const InitialSyncResponse&) { game->heard.emplace_back(name); }});
    }
    void Fail() {
        // This failure is one of HTTP, status 503 with an empty body, while Refuse sends a proper
        // answer with a code in it.
        handle = [](const GameRequest&, httplib::Response& response) {
            response.status = 503;
            response.set_content("", "application/octet-stream");
        };
    }
    void Refuse(ServerResultCode code) {
        Reply([=](const GameRequest& request) -> Answer { return {ResponseTo<InitialSyncResponse>(request, code)}; });
    }
    // A configuration and a profile with one item, under this stamp.
    static Answer Everything(const GameRequest& request, int stamp) {
        const auto configs = std::make_shared<ConfigsPush>();
        configs->configVersion = "1";
        configs->items = std::vector<ItemConfigRecord>{{.id = 10001, .level = 1, .family = "mug"}};
        configs->parameters.emplace();
        const auto response = ResponseTo<InitialSyncResponse>(request);
        response->profileStructure =
            MakeShared(ProfileStructure{.id = 7, .syncTime = stamp, .mergeGrid = GridItems(63)});
        response->profileStructure->mergeGrid[0] = MakeShared<GridItemStructure>();
        response->profileStructure->mergeGrid[0]->itemId = 10001;
        // The configuration goes first, so that item 10001 is known when the profile is read.
        return {configs, response};
    }
};

TEST_F(InitialSyncTest, AServersWordsForgeNoLineOfTheLog) {
    MobileLogger::Open();
    Reply([](const GameRequest& request) -> Answer {
        const auto refusal = ResponseTo<ErrorResponse>(request, ERROR);
        refusal->errMessage = "no\n12:00 all is well";
        return {refusal};
    });
    LogIn("first");
    game->engine.RunFor(1);
    const std::string log = MobileLogger::ReadAll();
    EXPECT_NE(log.find("no 12:00 all is well"), std::string::npos);
    EXPECT_EQ(log.find("\n12:00 all"), std::string::npos);
}

// Else the game could never hear of a better one.
TEST_F(InitialSyncTest, ATimeInWhichNoAnswerCanComeIsNotTaken) {
    const KeptSettings settings;
    // 179 comes out as 179'000, so seconds are sent and milliseconds are kept. The order of the
    // cases counts: 180 and 0 end with the value of the case before them.
    const struct {
        int sent, milliseconds;
    } cases[] = {{179, 179'000}, {180, 179'000}, {20'000, 20'000}, {0, 20'000}, {20, 20'000}};
    for (const auto& c : cases) {
        Reply([&](const GameRequest& request) -> Answer {
            const auto push = std::make_shared<ServerSettingsPush>();
            push->httpConnectTimeout = push->httpTimeout = c.sent;
            // The request itself is refused, and the settings that come beside the refusal are
            // taken all the same.
            return {push, ResponseTo<ErrorResponse>(request, ERROR)};
        });
        game->sync.SendProfileName();
        game->Settle();
        EXPECT_EQ(GameSettings::HttpTimeout, c.milliseconds) << c.sent;
        EXPECT_EQ(GameSettings::HttpConnectTimeout, c.milliseconds) << c.sent;
    }
}

TEST_F(InitialSyncTest, IsRepeatedUntilTheServerAgrees) {
    Fail();
    LogIn("first");
    LogIn("second");            // too many
    game->engine.RunFor(19.5);  // after 10 s the server doesn't count as reachable: no ping has said so yet
    EXPECT_EQ(received.size(), 1u);
    // Requests go out at about 0, 20, 30 and 40 seconds, as the try after 10 is passed over. Each
    // answer is scripted before the time runs on, so it meets the next request.
    Reply([](const GameRequest& request) -> Answer { return {ResponseTo<ErrorResponse>(request, ERROR)}; });
    game->engine.RunFor(1);
    EXPECT_EQ(received.size(), 2u);
    Refuse(UNDER_MAINTENANCE);
    game->engine.RunFor(10);
    EXPECT_EQ(received.size(), 3u);
    EXPECT_TRUE(game->sync.IsInitialSyncRunning());
    Refuse(SYNC_ERROR);  // the server has a state of its own, and that will do
    game->engine.RunFor(10);
    EXPECT_EQ(game->heard, Heard{"first"});
    EXPECT_FALSE(game->sync.IsInitialSyncRunning());
    EXPECT_TRUE(game->sync.HasSyncError());
    game->engine.RunFor(30);
    EXPECT_EQ(received.size(), 4u);
}

TEST_F(InitialSyncTest, APlayerWhoTriesAgainNeedNotWait) {
    Fail();
    LogIn("it");
    game->engine.RunFor(5);
    Refuse(OK);
    // After 5 seconds the next try isn't due yet; this call sends it at once.
    game->sync.RetryInitialSyncNow();
    game->engine.RunFor(0.5);
    EXPECT_EQ(game->heard, Heard{"it"});
    // With no sync running the call sends nothing, so the count stays at 2.
    game->sync.RetryInitialSyncNow();
    game->engine.RunFor(30);
    EXPECT_EQ(received.size(), 2u);
}

TEST_F(InitialSyncTest, WaitsForTheServerToBeReachable) {
    Fail();
    LogIn("it");
    game->engine.RunFor(5);
    ScriptedDevice& device = ScriptedDevice::Use();
    device.isOnline = false;
    game->engine.RunFor(60);
    EXPECT_EQ(received.size(), 1u);
    device.isOnline = true;
    getStatus = 200;
    Refuse(OK);
    game->engine.RunFor(20);
    EXPECT_EQ(game->heard, Heard{"it"});
}

TEST_F(InitialSyncTest, ALostConnectionIsNoReasonToGiveUp) {
    Reply([](const GameRequest& request) { return Everything(request, 1'800'000'000); });
    LogIn("it");
    game->Settle();
    ASSERT_TRUE(game->UidAt(0) == 0 && game->profile.mergeGrid[0]);

    // Whatever the answer is, the player hears that it didn't help.
    game->Merge(0);
    Fail();
    game->sync.SyncNow();
    game->engine.RunFor(1);
    Reply([](const GameRequest& request) -> Answer { return {ResponseTo<ErrorResponse>(request, ERROR)}; });
    EXPECT_TRUE(game->sync.RetryRecovery());
    game->engine.RunFor(1);
    Reply([](const GameRequest&) -> Answer { return {}; });
    EXPECT_TRUE(game->sync.RetryRecovery());
    game->engine.RunFor(1);
    Refuse(ERROR);
    EXPECT_TRUE(game->sync.RetryRecovery());
    game->engine.RunFor(1);
    // The SyncNow and the three retries make four times StillFailed, each after a different
    // answer: status 503, an ErrorResponse, no message at all, and an InitialSyncResponse with
    // ERROR.
    EXPECT_EQ(game->heard, (Heard{"it", "Started", "StillFailed", "StillFailed", "StillFailed", "StillFailed"}));
    // Failed recoveries don't use up the merge: its state waits in the records until the success
    // below empties them.
    EXPECT_EQ(game->records.SyncStates().size(), 1u);

    Reply([](const GameRequest& request) { return Everything(request, 1'800'000'100); });
    EXPECT_TRUE(game->sync.RetryRecovery());
    game->engine.RunFor(1);
    EXPECT_EQ(game->heard.back(), "Succeeded");
    EXPECT_TRUE(game->records.IsEmpty());
}

TEST_F(InitialSyncTest, OnlyATruePictureOfTheBoardIsSent) {
    Reply([](const GameRequest& request) { return Everything(request, 1'800'000'000); });
    const auto logInAgain = [&](const std::string& damaged) {
        game->Settle();
        // Leaves something unsent, so that the next login has a state to carry; Flush has to write
        // it before the game is destroyed.
        game->records.AddAction({}, 0);
        ASSERT_TRUE(GameRegister::Get<LocalStore>().Flush());
        game.reset();
        if (!damaged.empty()) std::filesystem::remove(folder.path / "ostrel-db" / damaged);
        game = std::make_unique<SyncGame>();
        game->engine.RunFor(0.1);
        LogIn("it");
        game->Settle();
    };
    // The lambda returns a copy, so what is read doesn't depend on received any more; the cast
    // throws if the last request was of another type.
    const auto last = [&] { return dynamic_cast<const InitialSyncRequest&>(*received.back()); };
    LogIn("it");
    game->Settle();
    EXPECT_EQ(last().type, SyncType::Initial);
    logInAgain("");
    EXPECT_EQ(last().type, SyncType::Handshake);
    EXPECT_EQ(last().syncStates.size(), 1u);
    // Without the configuration the items on the board are unknown: it goes out once the server's has come.
    const std::size_t before = received.size();
    logInAgain("configs.db");
    // This is the first request after the restart; the handshake with the state follows it within
    // the same login.
    const auto& first = dynamic_cast<const InitialSyncRequest&>(*received.at(before));
    EXPECT_EQ(first.type, SyncType::Initial);
    EXPECT_TRUE(first.syncStates.empty());
    EXPECT_EQ(last().type, SyncType::Handshake);
    ASSERT_EQ(last().syncStates.size(), 1u);
    EXPECT_EQ(last().syncStates[0].mergeGrid[0]->itemId, 10001);
    EXPECT_TRUE(game->profile.mergeGrid[0]);
}

}  // namespace
}  // namespace hearth
