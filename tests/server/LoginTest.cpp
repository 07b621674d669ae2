/*
 * Talks to a running server through its local port and checks who gets which profile, how tokens
 * last, when a player may begin again and what the server's door lets in. Tests on ServerTest use
 * TestPlayer, which sends typed requests and keeps token, key and profile between them. DoorTest
 * goes below that, with an HTTP client and bare sockets, for requests that are cut off, too large
 * or without the key in their path. Several tests restart the server and rely on port, key and
 * players being the same afterwards.
 */
#include <algorithm>

#include "engine/base/Text.h"
#include "engine/record/Gzip.h"
#include "protocol/StringScrambler.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/message/ConfigsPush.h"
#include "protocol/message/ServerSettingsPush.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"
#include "server/PrivateHttp.h"
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

// Compares the exact type of each message, so one derived from it doesn't count. Gives -1 when
// there is none, which matches no place in the answer.
template <class Message>
int IndexOf(const Messages& messages) {
    const auto found = std::ranges::find_if(messages, [](const auto& m) { return typeid(*m) == typeid(Message); });
    return found == messages.end() ? -1 : static_cast<int>(found - messages.begin());
}

// What is written may be just the beginning of a request, and the connection stays open. The
// caller has to close it, directly or through Answer.
int Connect(int port, std::string_view firstWords) {
    const int connection = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<std::uint16_t>(port))};
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    EXPECT_EQ(connect(connection, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    EXPECT_EQ(write(connection, firstWords.data(), firstWords.size()), std::ssize(firstWords));
    return connection;
}

TEST_F(ServerTest, TheFirstLoginBringsTheTablesBeforeTheProfile) {
    TestPlayer player(*server);
    InitialSyncRequest request;
    request.type = SyncType::Initial;
    const Messages answer = player.Send(request);
    ASSERT_EQ(answer.size(), 4u);
    EXPECT_EQ(IndexOf<ServerSettingsPush>(answer), 0);
    const auto& settings = dynamic_cast<const ServerSettingsPush&>(*answer[0]);
    EXPECT_TRUE(settings.fbTrackAllStatistic && settings.firebaseTrackAllStatistic) << "the game goes on telling them";
    EXPECT_EQ(IndexOf<ConfigsPush>(answer), 1);
    EXPECT_EQ(IndexOf<InitialSyncResponse>(answer), 2);
    EXPECT_EQ(IndexOf<DayFromRegistrationPush>(answer), 3);

    const auto& response = dynamic_cast<const InitialSyncResponse&>(*answer[2]);
    EXPECT_TRUE(response.IsOk());
    EXPECT_EQ(response.requestId, request.id);
    EXPECT_EQ(response.serverTime, now);
    const ProfileStructure& profile = *response.profileStructure;
    EXPECT_EQ(profile.mergeGrid.size(), 63u);
    EXPECT_EQ(profile.inventory->size(), 5u);
    EXPECT_EQ(profile.loginCount, 1);
    EXPECT_EQ(profile.unlockedQuestsParams.size(), 1u);
    EXPECT_TRUE(profile.completedQuestIds && profile.unlockedItemIds);
    // The counter must not be behind any number on the board, or the next new item could get one
    // that is taken.
    for (const Shared<GridItemStructure>& item : profile.mergeGrid)
        if (item) EXPECT_LE(item->uid, profile.gridItemUidSeq);
    ASSERT_EQ(response.enterAccount->questTasks->activeTasks.size(), 3u);
    EXPECT_EQ(response.enterAccount->questTasks->activeTasks[1].id, 2);
    EXPECT_FALSE(response.enterAccount->productsCatalog->catalogSections.empty());
    EXPECT_EQ(player.token.size(), 64u);
}

TEST_F(ServerTest, APlayerIsKnownByTokenOrAccountAndThroughARestart) {
    TestPlayer player(*server);
    const int id = player.Login().profileStructure->id;
    player.Ask<ProfileNameResponse>([] {
        ProfileNameRequest request;
        request.name = "Katy";
        return request;
    }());
    const int port = server->Port();
    // The player keeps its token over the restart, so the log-in after it shows that the server
    // still knows both token and name.
    Restart();
    EXPECT_EQ(server->Port(), port);
    EXPECT_EQ(player.Login().profileStructure->name, "Katy");
    EXPECT_EQ(player.profile->loginCount, 2);

    // Has no token yet but the same account as the first, and that is enough to get the same
    // profile. Another account gets another one.
    TestPlayer again(*server);
    EXPECT_EQ(again.Login().profileStructure->id, id);
    TestPlayer other(*server, "DESKTOP-2");
    EXPECT_NE(other.Login().profileStructure->id, id);
}

TEST_F(ServerTest, APhoneThatScramblesItsKeyAnewIsKnown) {
    // The phone's account is always G:1234, while the id inside the scrambled key varies. The
    // server has to open the key and compare that id, as the scrambled text needn't be the same
    // twice. A key that says G:4321 brings no profile, which gives 0 here.
    const auto idOf = [this](const std::string& saidId) {
        TestPlayer phone(*server, "G:1234");
        phone.key = StringScrambler::Scramble("gameCenterId:" + saidId + "\ntimestamp:1\nsalt:abc");
        const Shared<ProfileStructure> profile = phone.Login().profileStructure;
        return profile ? profile->id : 0;
    };
    const int id = idOf("G:1234");
    EXPECT_GT(id, 0);
    EXPECT_EQ(idOf("G:1234"), id);
    EXPECT_EQ(idOf("G:4321"), 0);
}

TEST_F(ServerTest, WhoPlaysStaysSignedIn) {
    TestPlayer player(*server);
    player.Login();
    const std::string token = player.token;
    // Fifteen more sign-ins to the same account must not push out the token of the player who is
    // active between them. What happens to one who is silent all the while isn't tested here.
    for (int i = 0; i < 15; ++i) {
        TestPlayer(*server).Login();
        EXPECT_TRUE(player.Login().IsOk());
    }
    EXPECT_EQ(player.token, token);
}

TEST_F(ServerTest, StrangersGetACodeThatMakesTheGameSignInAgain) {
    TestPlayer player(*server);
    player.Login();
    player.token = "not a token";
    EXPECT_EQ(player.Ask<ErrorResponse>(InitialSyncRequest()).ResultCode(), ServerResultCode::UNAUTHORIZED);
    // The refusal comes in the type that the request expects, and with HTTP status 200: the game
    // reads the code inside the message.
    EXPECT_EQ(player.Ask<PurchaseResponse>(PurchaseRequest()).ResultCode(), ServerResultCode::UNAUTHORIZED);
    EXPECT_EQ(player.status, 200);
    // Without a token the key decides: a wrong one is refused, and with neither of them the server
    // says that something is lacking.
    player.token.clear();
    player.key = "another key";
    EXPECT_EQ(player.Ask<ErrorResponse>(InitialSyncRequest()).ResultCode(), ServerResultCode::UNAUTHORIZED);
    player.key.clear();
    EXPECT_EQ(player.Ask<ErrorResponse>(InitialSyncRequest()).ResultCode(), ServerResultCode::REQUEST_HEADER_MISSING);
}

TEST_F(ServerTest, PlatformAccountsOpenOnlyTheirOwnProfile) {
    TestPlayer owner(*server), thief(*server, "DESKTOP-2", "d2");
    const int id = owner.Login().profileStructure->id;
    const int otherId = thief.Login().profileStructure->id;
    const auto link = [](int profileId, const char* key) {
        LinkProfileRequest request;
        request.linkProfileId = profileId;
        request.platformId = 11;
        request.platformUserId = "katy@example.org";
        request.platformToken = key;
        return request;
    };
    // The account isn't linked to anything yet, and a player can't link it to somebody else's
    // profile.
    EXPECT_EQ(thief.Ask<LinkProfileResponse>(link(id, "secret")).ResultCode(), ServerResultCode::INVALID_ARGUMENT);
    const auto linked = owner.Ask<LinkProfileResponse>(link(id, "secret"));
    EXPECT_TRUE(linked.IsOk());
    // Now that it is linked, a wrong platform token is refused. The right one doesn't help to move
    // the account to another profile either.
    EXPECT_EQ(thief.Ask<LinkProfileResponse>(link(id, "guess")).ResultCode(), ServerResultCode::UNAUTHORIZED);
    EXPECT_EQ(thief.Ask<LinkProfileResponse>(link(otherId, "secret")).ResultCode(), ServerResultCode::LINK_EXISTS);
    EXPECT_EQ(owner.Login().enterAccount->platformUserId, "katy@example.org");

    // On a new device the account's holder finds the profile and goes on with it.
    PlatformAccountRequest question;
    question.platformId = 11;
    question.platformUserId = "katy@example.org";
    question.platformToken = "secret";
    // Asking only shows the profile. The player goes on as somebody else until linking with the
    // right platform token brings a new token, which is then used for the log-in.
    EXPECT_EQ(thief.Ask<PlatformAccountResponse>(question).profileStructure->id, id);
    thief.token = thief.Ask<LinkProfileResponse>(link(id, "secret")).token;
    EXPECT_EQ(thief.Login().profileStructure->id, id);
    question.platformUserId = "nobody";
    EXPECT_FALSE(thief.Ask<PlatformAccountResponse>(question).profileStructure);
}

TEST_F(ServerTest, BeginningAgainHasALimit) {
    TestPlayer player(*server);
    player.Login();
    // Empties a cell in the game's copy alone. If a state from before the new beginning were taken
    // over, this cell would be empty on the server too.
    player.profile->mergeGrid[0] = nullptr;
    const auto wipe = [&](const char* code) {
        WipeProgressRequest request;
        request.confirmationCode = code;
        return player.Ask<WipeProgressResponse>(request).ResultCode();
    };
    // A code with a letter in it is refused and doesn't use up one of the three tries that follow.
    EXPECT_EQ(wipe("12a4"), ServerResultCode::CONFIRMATION_CODE_ERROR);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(wipe("1234"), ServerResultCode::OK);
    EXPECT_EQ(wipe("1234"), ServerResultCode::WIPE_LIMIT_REACHED);
    // What the game still sends of its old life doesn't count any more.
    const auto response = player.Sync({player.State({MergeActionType::Merge})});
    // The first state after the wipe is answered with the new profile instead of being counted.
    // The player takes that over, so the next one is accepted.
    EXPECT_EQ(response.ResultCode(), ServerResultCode::ALREADY_WIPED);
    EXPECT_TRUE(response.profileStructure->mergeGrid[0]);
    EXPECT_EQ(response.enterAccount->wipesRemaining, 0);
    EXPECT_TRUE(player.Sync({player.State({MergeActionType::Merge})}).IsOk()) << "it has heard of the new one";
    // One day later the limit no longer holds.
    now += 86400;
    EXPECT_EQ(wipe("1234"), ServerResultCode::OK);
}

TEST_F(ServerTest, AReceiptCountsOnceAlsoForWhoeverBeginsAgain) {
    TestPlayer player(*server);
    const int credits = player.Login().profileStructure->credits;
    const auto buy = [&] { player.Buy("hearthfold.currency.credits.1", AssetKind::CASH, {}, 0, "receipt"); };
    buy();
    EXPECT_EQ(player.profile->credits, credits + 80);
    WipeProgressRequest request;
    request.confirmationCode = "1234";
    EXPECT_TRUE(player.Ask<WipeProgressResponse>(request).IsOk());
    // The new life begins with as many credits as the first did, so any that came from the used
    // receipt would show here.
    buy();
    EXPECT_EQ(player.profile->credits, credits);
}

class DoorTest : public ServerTest {
protected:
    // How the first line of what comes back begins; nothing when the connection just ends.
    std::string Answer(const std::string& words) const { return Answer(Connect(server->Port(), words)); }
    // Reads 12 characters, just enough for "HTTP/1.1 403"; the thirteenth stays zero and ends the
    // text. It waits until something comes or the other side closes, and closes the connection
    // itself.
    static std::string Answer(int connection) {
        char answer[13] = {};
        const ssize_t length = read(connection, answer, 12);
        close(connection);
        return length > 0 ? answer : "";
    }
    // 0 means that no answer came. Each answer that did come is also checked not to call itself
    // text.
    static int Status(const httplib::Result& result) {
        if (!result) return 0;
        EXPECT_EQ(result->get_header_value("Content-Type").find("text"), std::string::npos);
        return result->status;
    }

    // Both are read once for each test. They are still right after a restart only because the
    // server keeps its key and port.
    const std::string path = TestPlayer::PathOf(*server);
    httplib::Client http{"127.0.0.1", server->Port()};
};

TEST_F(DoorTest, TakesWhatItKnowsAndNothingElse) {
    EXPECT_EQ(Status(http.Put(path + "any", "no command", "text/plain")), 400);
    EXPECT_EQ(Status(http.Get(path + "stats/ping/")), 200);
    EXPECT_EQ(Status(http.Post(path + "stats/record-event/", R"({"eventType": "appLaunch", "ver": "0.1"})", "")), 200);
    // The version is a number here and a text in the line above, so this can be read but isn't
    // what was asked for.
    EXPECT_EQ(Status(http.Post(path + "stats/record-event/", R"({"eventType": "appLaunch", "ver": 1})", "")), 422);
    EXPECT_EQ(Status(http.Get(path + "error?code=502&version=0.1")), 200);
    EXPECT_EQ(Status(http.Get(path + "etc/passwd")), 404);
    server->FailPings(true);
    EXPECT_EQ(Status(http.Get(path + "stats/ping/")), 503);
    TestPlayer player(*server);
    ErrorReportRequest report;
    report.body = std::string(100000, '%');
    player.Login();
    // A report gets no message back, only the status.
    EXPECT_TRUE(player.Send(report).empty());
    EXPECT_EQ(player.status, 200);
}

// Any program here can knock, and any web page whose name is pointed to this machine.
TEST_F(DoorTest, StaysShutForWhoeverHasNoKey) {
    // Even the ping, which is answered below the right path, is refused without the key.
    for (const char* const other : {"/", "/stats/ping/", "/0123/", "?x"}) EXPECT_EQ(Status(http.Get(other)), 403);
    // Promises a million bytes and sends none. The answer can only come if the path is looked at
    // before the body is read.
    EXPECT_EQ(Answer("PUT / HTTP/1.1\r\nContent-Length: 1000000\r\n\r\n"), "HTTP/1.1 403") << "it waited for the body";
    Restart();
    EXPECT_EQ(TestPlayer::PathOf(*server), path) << "the game would have to sign in again";
}

TEST_F(DoorTest, ReadsNoMoreThanARequestMayBe) {
    // The limits have to hold for each method, also for those that the server has no use for.
    for (const std::string method : {"PUT ", "PATCH ", "PRI "}) {
        // The headers alone must be enough to refuse: the first gives no length, the second a body
        // that grows when it is unpacked, the third a length above the limit. None of them sends a
        // body.
        EXPECT_EQ(Answer(method + path + " HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n"), "HTTP/1.1 411");
        EXPECT_EQ(Answer(method + path + " HTTP/1.1\r\nContent-Encoding: gzip\r\n\r\n"), "HTTP/1.1 415");
        EXPECT_EQ(Answer(method + path + " HTTP/1.1\r\nContent-Length: 17000000\r\n\r\n"), "HTTP/1.1 413");
    }
    std::string manyHeaders = "GET " + path + "stats/ping/ HTTP/1.1\r\n";
    // Each of these lines has 105 bytes, about 21000 in all.
    for (int i = 0; i < 200; ++i) manyHeaders += "a: " + std::string(100, 'x') + "\r\n";
    EXPECT_EQ(Answer(manyHeaders + "\r\n"), "HTTP/1.1 400");

    // Few bytes that ask for a lot of memory.
    const auto send = [&](const std::string& payload, PayloadEncoding encoding) {
        // Starts from a proper request and changes only payload and encoding, so the envelope
        // itself can be read and the refusal is for what is in it.
        CommandEnvelope envelope = CommandEnvelope::Pack(InitialSyncRequest());
        envelope.payload.assign(payload.begin(), payload.end());
        envelope.encoding = encoding;
        HeapByteBuf buf(0);
        const Bytes body = CommandCodec::EncodeCommand(envelope, buf);
        return Status(http.Put(path, reinterpret_cast<const char*>(body.data()), body.size(), ""));
    };
    // About 1.2 million bytes, but 400001 states, each of which would become a whole record.
    std::string states = "{}";
    for (int i = 0; i < 400'000; ++i) states += ",{}";
    EXPECT_EQ(send(R"({"syncStates": [)" + states + "]}", PayloadEncoding::JSON), 400);
    // Over 20 million spaces in valid JSON. Packed they are small enough to pass the limit on the
    // body, so the size has to be watched while unpacking.
    EXPECT_EQ(send(GzipBytes("{" + std::string(20 << 20, ' ') + "}"), PayloadEncoding::COMPRESSED_JSON), 400);
}

TEST_F(DoorTest, WhoIsSlowKeepsNobodyWaiting) {
    // The first one has a second. While the whole machine stalls for that long, nobody can tell who waits for whom.
    bool isAnsweredMeanwhile = false;
    // One good attempt is enough, as a stall can spoil an attempt but can't make one succeed.
    for (int attempt = 0; attempt < 10 && !isAnsweredMeanwhile; ++attempt) {
        std::vector<int> slow;
        // All of these stop in the middle of the first line, before the server can tell whether
        // they have the key.
        for (int i = 0; i < 250; ++i) slow.push_back(Connect(server->Port(), "PUT " + path));
        const bool isAnswered = Status(http.Get(path + "stats/ping/")) == 200;
        char byte;
        // Nothing to read and no end either means that the first connection is still open. Only
        // then was the ping answered while the slow ones were waiting, and not after they had been
        // thrown out.
        isAnsweredMeanwhile = isAnswered && recv(slow[0], &byte, 1, MSG_DONTWAIT) < 0 && errno == EAGAIN;
        for (const int connection : slow) close(connection);
    }
    EXPECT_TRUE(isAnsweredMeanwhile);
    // A byte now and then is not enough to stay.
    const int slow = Connect(server->Port(), "PUT " + path);
    int bytes = 0;
    // A byte every tenth of a second would take 30 seconds for 300, so the server has to end this
    // before. MSG_NOSIGNAL makes a closed connection an error here instead of a signal that ends
    // the test program.
    while (bytes < 300 && send(slow, "x", 1, MSG_NOSIGNAL) == 1) {
        ++bytes;
        usleep(100'000);
    }
    EXPECT_LT(bytes, 300);
    close(slow);
}

// A phone with a bad connection is heard through a proxy that passes on what it says as it comes.
TEST_F(DoorTest, WhoKnowsTheKeyMaySpeakSlowly) {
    std::vector<int> slow;
    for (int i = 0; i < 100; ++i)
        slow.push_back(Connect(server->Port(), "PUT " + path + " HTTP/1.1\r\nContent-Length: 2\r\n\r\nx"));
    // Longer than the second that connections without a known key are given.
    usleep(1'500'000);
    EXPECT_EQ(Status(http.Get(path + "stats/ping/")), 200) << "there is room for others";
    for (const int connection : slow) {
        // The second byte completes the body. An answer, even a refusal, shows that the connection
        // was kept.
        EXPECT_EQ(send(connection, "x", 1, MSG_NOSIGNAL), 1);
        EXPECT_EQ(Answer(connection), "HTTP/1.1 400") << "it is no command";
    }
}

#if !__has_feature(address_sanitizer)  // it ends a program that asks for so much
TEST_F(DoorTest, ABodyThatFindsNoMemoryEndsOnlyThatVisit) {
    // The limit is as high as the length sent below, so the request isn't refused for its size and
    // gets as far as asking for the memory.
    constexpr std::size_t TooMuch = std::size_t{1} << 47;  // for the addresses of any process
    PrivateHttp door("key", TooMuch, [](const PrivateHttp::Request&) { return PrivateHttp::Answer(); });
    const int port = door.Listen(0);
    // The large one comes first and its connection just ends. The small one after it shows that
    // the door is still open.
    for (const auto& [size, answer] : {std::pair(TooMuch, ""), std::pair(std::size_t{1}, "HTTP/1.1 200")})
        EXPECT_EQ(Answer(Connect(port, Format("PUT /key/ HTTP/1.1\r\nContent-Length: {0}\r\n\r\nx", size))), answer);
}
#endif

TEST_F(DoorTest, AnAnswerThatWaitsHoldsUpNobody) {
    // The delay is more than eleven days, so none of these answers can come by itself during the
    // test.
    server->Plan({.kind = Fault::Kind::Delay, .exchange = 0, .seconds = 1e6});
    std::vector<int> waiting;
    for (int i = 0; i < 40; ++i)
        waiting.push_back(Connect(server->Port(), "PUT " + path + " HTTP/1.1\r\nContent-Length: 1\r\n\r\nx"));
    EXPECT_EQ(Status(http.Get(path + "stats/ping/")), 200);
    // Ending the server has to send the answers that are still held back. If the connections were
    // just dropped, the game would take its request for lost.
    server.reset();
    for (const int connection : waiting) EXPECT_EQ(Answer(connection), "HTTP/1.1 200") << "the game would ask again";
}

// A browser lives on when the game that opened it has ended.
TEST_F(DoorTest, AProgramThatTheGameOpensDoesNotKeepThePort) {
    const int port = server->Port();
    // The shell returns at once and leaves a program that lives on for three seconds. If that had
    // inherited the server's socket, the port would still be taken at the restart.
    ASSERT_EQ(std::system("sleep 3 >/dev/null 2>&1 &"), 0);
    Restart();
    EXPECT_EQ(server->Port(), port);
}

TEST_F(ServerTest, APlayerWhomTheServerHasLostDoesNotBeginAnew) {
    TestPlayer player(*server);
    player.Login();
    // The server has to be gone before its files are, or it could write players back into the
    // folder.
    server.reset();
    std::filesystem::remove_all(folder / "players");
    Restart();
    // Twice, since the first refusal must not leave behind a new player whom the second log-in
    // would find.
    for (int i = 0; i < 2; ++i) {
        player.token.clear();
        // Comes without a token and before the log-in, and must not create a player either.
        player.Ask<ProfileNameResponse>(ProfileNameRequest());  // whatever the game says before it logs in
        const Shared<ProfileStructure> kept = player.profile;
        EXPECT_FALSE(player.Login().IsOk());
        EXPECT_EQ(player.profile, kept);
    }
    // The game still having a profile is what made the difference. Without one the same account is
    // let in and begins anew.
    player.profile = nullptr;
    EXPECT_TRUE(player.Login().IsOk()) << "whoever knows of no game begins one";
}

}  // namespace
}  // namespace hearth
