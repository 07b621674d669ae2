/*
 * Sends statistics events over HTTP and compares the path and body that arrive, then checks which
 * status codes make the network monitor hold the server for unreachable. The send helper runs the
 * engine until a request has come in, and a little longer so that the answer can be dealt with
 * before the monitor is asked.
 */
#include "services/rules/analytics/StatsEventReporter.h"

#include "data/model/PlayerProfile.h"
#include "net/NetworkMonitor.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/net/ScriptedServer.h"

namespace hearth {
namespace {

TEST_F(ScriptedServerTest, StatisticsTravelAsTexts) {
    const TestFolder folder;
    std::vector<std::string> told;
    int status = 200;
    http.Post(".*", [&](const httplib::Request& request, httplib::Response& response) {
        told.push_back(request.path + " " + request.body);
        response.status = status;
    });
    device.uniqueId = "d";
    NetworkMonitor& monitor = GameRegister::Get<NetworkMonitor>();
    GameRegister::Get<PlayerProfile>().SetId(7);
    const auto send = [&](const StatsEventReporter::Parameters& parameters) {
        GameRegister::Get<StatsEventReporter>().SendEvent("bubbleSpawn", parameters);
        while (told.empty()) game.engine.RunFor(0.1);
        game.engine.RunFor(0.2);
        monitor.Tick(0);
        const std::string text = told.back();
        told.clear();
        return text;
    };
    const std::string who = R"(/stats/record-event/ {"deviceId":"d","profileId":"7","eventType":)";
    // The null parameter is left out and the others become texts: 5 is "5" and true is "True".
    EXPECT_EQ(send({{"ItemId", 5}, {"ItemKey", nullptr}, {"IsAds", true}}),
              who + R"("bubbleSpawn","ItemId":"5","IsAds":"True"})");
    GameSettings::MainServer.StatsUrl += "/";
    // The slash added to the address leaves the path as it was, and a parameter called eventType
    // takes the place of the event's own name.
    EXPECT_EQ(send({{"eventType", "a \"quoted\" one"}}), who + R"("a \"quoted\" one"})");

    status = 422;  // it came, and was found wrong
    send({});
    EXPECT_TRUE(monitor.IsServerReachable());
    status = 500;
    send({});
    EXPECT_FALSE(monitor.IsServerReachable());
}

}  // namespace
}  // namespace hearth
