/*
 * Runs the registered NetworkMonitor frame by frame against the scripted server and records the
 * state events it raises. A test sets the server's status or the device's connectivity, or reports
 * a result itself, then lets game time pass and compares the events with the requests the server
 * got. The last test sends MultiPing's pings through the same game loop.
 */
#include "net/NetworkMonitor.h"

#include "ScriptedServer.h"
#include "net/MultiPing.h"

namespace hearth {
namespace {

struct NetworkMonitorTest : ScriptedServerTest {
    NetworkMonitorTest() {
        GameRegister::Get<Ticker>().Add(monitor);
        monitor.StateChanged.Add([this](const NetworkStateEventArgs& args) { states.push_back(args); });
    }

    // Initialized after the ScriptedServerTest base, so the server's address is already in the
    // settings when the monitor is fetched.
    NetworkMonitor& monitor = GameRegister::Get<NetworkMonitor>();
    std::vector<NetworkStateEventArgs> states;
};

TEST_F(NetworkMonitorTest, PingsTheServerAndTellsWhatChanges) {
    game.engine.RunFor(14);
    EXPECT_TRUE(monitor.IsServerReachable());  // nothing speaks against it
    game.engine.RunFor(2);
    ASSERT_EQ(states.size(), 1u);
    EXPECT_EQ(got.back(), "/stats/ping/");
    EXPECT_TRUE(states[0].reachable && states[0].stage == PingStage::Initial && states[0].quality == 1);
    getStatus = 503;
    game.engine.RunFor(15.5);
    ASSERT_EQ(states.size(), 2u);
    EXPECT_TRUE(!states[1].reachable && states[1].stage == PingStage::Connect);
    EXPECT_EQ(states[1].source, PingSource::MonitorPing);
    // Each failed ping leaves 0.3 of the quality: 1 becomes 0.3 here, and 0.3 becomes 0.09 after
    // the next one.
    EXPECT_NEAR(states[1].quality, 0.3, 1e-9);
    EXPECT_FALSE(monitor.IsServerReachable());
    game.engine.RunFor(15.5);
    // The server was already unreachable, so the second failure is told as a change of quality and
    // not as another Connect.
    EXPECT_EQ(states.back().stage, PingStage::Quality);
    EXPECT_NEAR(monitor.Quality(), 0.09, 1e-9);
}

TEST_F(NetworkMonitorTest, HearsOfExchangesAndThenNeedNotAsk) {
    monitor.SetResult(true, 10, "", PingSource::External);
    // Only the last one of a frame counts.
    monitor.SetResult(false, 10, "gone \n<HTML><p>nothing", PingSource::External);
    game.engine.RunFor(0.1);
    ASSERT_EQ(states.size(), 1u);
    EXPECT_TRUE(!states[0].reachable && states[0].quality == 0);
    for (int i = 0; i < 4; ++i) {
        // Results come 10 seconds apart, sooner than the roughly 15 after which the monitor would
        // ping, so about 41 seconds pass without a GET.
        game.engine.RunFor(10);
        monitor.SetResult(true, 10, "", PingSource::External);
    }
    game.engine.RunFor(1);
    EXPECT_TRUE(got.empty());
    EXPECT_TRUE(monitor.IsServerReachable());
}

TEST_F(NetworkMonitorTest, WithoutPingsTheDeviceIsAsked) {
    GameSettings::ServerPingEnabled = false;
    device.isOnline = false;
    game.engine.RunFor(16);
    ASSERT_EQ(states.size(), 1u);
    EXPECT_TRUE(!states[0].reachable && states[0].source == PingSource::MonitorConnectivity);
    EXPECT_FALSE(monitor.IsServerReachable());
    device.isOnline = true;
    monitor.Reset();
    // Reset itself raises this event; no frame runs in between.
    EXPECT_TRUE(states[1].reachable && states[1].quality == 1);
}

TEST_F(NetworkMonitorTest, AsksSeveralMachinesAtOnce) {
    const auto targets = MultiPing::StartPings({{"a", "1.1.1.1"}, {"b", "9.9.9.9"}}, 1000);
    EXPECT_FALSE(MultiPing::AnySuccess(targets));
    game.engine.RunFor(0.1);
    EXPECT_TRUE(MultiPing::AllSuccess(targets));
    EXPECT_EQ(targets[1]->ToText(), "Name: b, Outcome: success, Status: Success, RoundTripTime: 12");
}

}  // namespace
}  // namespace hearth
