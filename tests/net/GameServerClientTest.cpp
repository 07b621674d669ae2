/*
 * Sends real requests to a scripted server and checks what the client tells its callers, its
 * listeners and the server. The tests write what they hear into one list, so comparing it checks
 * the order as well as the content. Ask notes what becomes of a request, and the fixture adds the
 * status of the finished exchange, which comes after it. Settle is called before the list or the
 * server's records are read, because answers arrive later than the call.
 */
#include "data/sync/GameServerClient.h"

#include "ScriptedServer.h"
#include "engine/base/Log.h"
#include "engine/base/PendingWork.h"
#include "engine/record/Enum.h"
#include "engine/system/Preferences.h"
#include "net/HttpResult.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/message/SyncMessages.h"

namespace hearth {
namespace {

using enum ServerResultCode;

struct GameServerClientTest : ScriptedServerTest {
    GameServerClientTest() {
        client.Init();
        client.ExchangeCompleted.Add(
            [this](const GameRequest&, ServerStatus status, int, int) { heard.emplace_back(EnumName(status)); });
    }
    // What becomes of the request is noted under this name.
    void Ask(const std::string& name) {
        // The callbacks copy the name, since they run after Ask has returned.
        client.Send<ProductsCatalogResponse>(
            MakeShared<ProductsCatalogRequest>(),
            [=, this](const ProductsCatalogResponse& response) {
                heard.push_back(name + " " + Name(response.ResultCode()));
            },
            [=, this](ServerResultCode code) { heard.push_back(name + " " + Name(code)); });
    }
    static std::string Name(ServerResultCode code) { return std::string(EnumName(code)); }

    std::vector<std::string> heard;
    std::stop_source stop;
};

using Heard = std::vector<std::string>;

TEST_F(GameServerClientTest, OneAfterTheOtherAndEachMessageToItsListeners) {
    Reply([](const GameRequest& request) -> Answer {
        return {std::make_shared<DiaryPush>(), ResponseTo<ProductsCatalogResponse>(request),
                std::make_shared<DayFromRegistrationPush>()};
    });
    client.Subscribe<DayFromRegistrationPush>({[this](const DayFromRegistrationPush&) { heard.push_back("day"); }});
    client.Subscribe<NetMessage>({[this](const NetMessage&) { heard.push_back("any"); }});
    Ask("first");
    Ask("second");
    EXPECT_TRUE(client.IsBusy());
    Settle();
    // Messages are handed out in the order of the answer. The listener for NetMessage hears all
    // three, and before the one for the message's own type, although it subscribed later. The
    // request's own callback comes in the middle, at the place of its response, and the second
    // request begins after the first exchange is complete.
    EXPECT_EQ(heard,
              (Heard{"any", "any", "first OK", "any", "day", "OK", "any", "any", "second OK", "any", "day", "OK"}));
    EXPECT_EQ(received[1]->id, received[0]->id + 1);
}

TEST_F(GameServerClientTest, SaysWhyThereIsNoAnswer) {
    struct Case {
        int status;
        const char *type, *body, *code, *exchange;
    };
    // The caller learns a rough code, the exchange a finer one. A web page or plain text with
    // status 200 didn't come from the game server, and the text is searched for the true error,
    // whatever the case of its type. An empty answer is a completed exchange without a response,
    // so the two codes differ there.
    for (const Case& each :
         {Case{200, "text/html", "<h1>Log in to this network</h1>", "NET_CONNECT_ERROR", "RECONNECT_ACTION"},
          Case{200, "Text/Plain", "502 Bad Gateway", "NET_CONNECT_ERROR", "BAD_GATEWAY_502"},
          Case{503, "application/octet-stream", "", "NET_CONNECT_ERROR", "HTTP_STATUS_CODE"},
          Case{404, "application/octet-stream", "", "NET_CONNECT_ERROR", "NOT_FOUND_404"},
          Case{200, "application/octet-stream", "", "NET_NO_RESPONSE", "OK"},
          Case{200, "application/octet-stream", "no command at all", "NET_RUNTIME_ERROR", "RUNTIME_ERROR"}}) {
        handle = [&](const GameRequest&, httplib::Response& response) {
            response.status = each.status;
            response.set_content(each.body, each.type);
        };
        // The handler refers to the current case, so each exchange must settle before the next
        // turn.
        heard.clear();
        Ask("it");
        Settle();
        EXPECT_EQ(heard, (Heard{std::string("it ") + each.code, each.exchange})) << each.body;
    }
}

TEST_F(GameServerClientTest, AFailingListenerCostsNobodyElseTheirMessage) {
    Reply([](const GameRequest& request) -> Answer {
        return {std::make_shared<DiaryPush>(), ResponseTo<ProductsCatalogResponse>(request)};
    });
    // The throwing listener comes first in the answer, so the response behind it must still be
    // delivered and the exchange still count as OK.
    client.Subscribe<DiaryPush>({[](const DiaryPush&) { throw Error("no diary"); }});
    Ask("it");
    Settle();
    EXPECT_EQ(heard, (Heard{"it OK", "OK"}));
}

TEST_F(GameServerClientTest, AfterAFatalAnswerNobodyElseIsSent) {
    handle = [](const GameRequest&, httplib::Response& response) {
        response.status = 401;
        response.set_content("", "application/octet-stream");
    };
    // The address must be set before the failure, which sends its report there.
    GameSettings::ConnectionReportUrl = GameSettings::MainServer.Url + "report";
    for (const char* name : {"first", "second", "third"}) Ask(name);
    Settle();
    // The report goes out on its own after the exchange, so it gets a little more time.
    game.engine.RunFor(0.1);
    // The two waiting requests are cancelled before the exchange reports its status, and they have
    // no exchange of their own: one status for three requests.
    EXPECT_EQ(heard,
              (Heard{"first NET_CONNECT_ERROR", "second NET_CANCELED", "third NET_CANCELED", "UNAUTHORIZED_401"}));
    EXPECT_EQ(received.size(), 1u);
    EXPECT_EQ(got, Heard{"/report/error?code=401&version=0.1.0.0&platform=10&env=TEST"});
}

TEST_F(GameServerClientTest, SignsInAgainWhenTheServerHasForgottenThePlayer) {
    Reply([](const GameRequest& request) -> Answer {
        return {ResponseTo<ProductsCatalogResponse>(request, UNAUTHORIZED)};
    });
    // Packs which headers the last request carried into one number: 1 for the user's token, 2 for
    // the platform's, 4 for the device and 8 for its system. A sign-in gives 14, a known player 5.
    const auto sent = [&] {
        Settle();
        const httplib::Headers& last = headers.back();
        return last.count("x-tarn-user-token") + 2 * last.count("x-tarn-platform-token") +
               4 * last.count("x-tarn-device") + 8 * last.count("x-tarn-device-os");
    };
    Ask("stranger");
    EXPECT_EQ(sent(), 2u + 4 + 8);
    EXPECT_EQ(Preferences::Get().Text("auth.user.token"), "token");
    Reply([](const GameRequest& request) -> Answer { return {ResponseTo<ProductsCatalogResponse>(request)}; });
    // A token was stored by the refused exchange, but the next request must sign in afresh and not
    // use it.
    Ask("a new sign-in");
    EXPECT_EQ(sent(), 2u + 4 + 8);
    Ask("known");
    EXPECT_EQ(sent(), 1u + 4);
    // A header passed along with the request is added to the usual ones: 5 becomes 13.
    client.Send(MakeShared<ProductsCatalogRequest>(), nullptr, nullptr, nullptr, {{AuthHeader::DEVICE_OS, "another"}});
    EXPECT_EQ(sent(), 1u + 4 + 8);
}

// Players send their log to whoever helps them.
TEST_F(GameServerClientTest, NobodyCanSignInWithWhatTheLogTells) {
    std::string log;
    const LogListener listener([&](const LogLine& line) { log += line.message; });
    Reply([](const GameRequest& request) -> Answer {
        return {ResponseTo<ProductsCatalogResponse>(request, UNAUTHORIZED)};
    });
    Ask("forgotten"), Settle();
    handle = [](const GameRequest&, httplib::Response& response) {
        // Response headers may hold a name twice, so the usual token has to go first. The new
        // value is one that doesn't occur in ordinary log text, as the word "token" would.
        response.headers.erase("x-tarn-user-token");
        response.set_header("x-tarn-user-token", "known-by-this");
    };
    Ask("stranger"), Settle();
    Ask("known"), Settle();
    // Shows that the log was caught and does describe the device; an empty log would pass the
    // checks below.
    EXPECT_NE(log.find(device.model), std::string::npos);
    // The number is the request's place among those received: the second signs in with the
    // platform's values, the third uses the token handed out to it.
    const std::pair<std::size_t, const char*> secrets[] = {
        {1, "x-tarn-device"}, {1, "x-tarn-platform-user"}, {1, "x-tarn-platform-token"}, {2, "x-tarn-user-token"}};
    for (const auto& [request, name] : secrets) {
        const auto sent = headers.at(request).find(name);
        ASSERT_NE(sent, headers.at(request).end()) << name;
        EXPECT_EQ(log.find(sent->second), std::string::npos) << name;
    }
}

TEST_F(GameServerClientTest, TellsOfSlowExchangesAndGivesUpInTime) {
    handle = [this](const GameRequest&, httplib::Response&) { PendingWork::Sleep(60, stop.get_token()); };
    // Dividing by 100 hides small delays: a first report after about 1000 becomes "10".
    client.RequestLagged.Add([this](const GameRequest&, int lag, int) { heard.push_back(std::to_string(lag / 100)); });
    Ask("it");
    Settle();
    // About twenty reports of lag, then the caller's error and the exchange's status.
    ASSERT_NEAR(static_cast<double>(heard.size()), 20 + 2, 1);  // once a second
    EXPECT_EQ(heard[0], "10");
    EXPECT_EQ(heard[heard.size() - 2], "it NET_CONNECT_ERROR");
    EXPECT_EQ(heard.back(), "REQUEST_TIMEOUT");
    // Wakes the handler, which would otherwise sleep on for the rest of its 60 seconds.
    stop.request_stop();
}

TEST_F(GameServerClientTest, VersionsTravelAsOneNumber) {
    // Each part takes one byte: 1 times 65536, 2 times 256 and 3 make 66051.
    EXPECT_EQ(PackVersion("0.1.2.3"), 66051);
    EXPECT_EQ(VersionText(66051), "0.1.2.3");
    // A first part of 255 sets the top bit of 32, so the way back must not treat the number as
    // negative.
    EXPECT_EQ(VersionText(PackVersion("255.0.0.1")), "255.0.0.1");
}

}  // namespace
}  // namespace hearth
