/*
 * Runs the game's shell against a scripted server and checks what appears on the screen when
 * answers are late, fail or ask for a newer version. Each test sets the server's behaviour first,
 * sends a request and then runs the shell for a time measured against the server's delay.
 */
#include "ScriptedServer.h"
#include "engine/base/PendingWork.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/message/ServerSettingsPush.h"
#include "tests/ui/TestShell.h"
#include "ui/connection/ConnectionStatusPresenter.h"

namespace hearth {
namespace {

// What the player sees of the road to the server.
struct ConnectionShownTest : testing::Test, ScriptedServer {
    // The server is a base and the shell a member, so both exist before the client is initialised
    // here.
    ConnectionShownTest() { client.Init(); }

    TestShell shell;
    ScriptedDevice& device = ScriptedDevice::Use();
    GameServerClient& client = GameRegister::Get<GameServerClient>();
    LoadingOverlay& overlay = GameRegister::Get<LoadingOverlay>();
};

TEST_F(ConnectionShownTest, WaitingIsShownAfterASecond) {
    std::stop_source stop;
    // The sleep ends early when stop is requested, so the last request needn't be waited for.
    handle = [&](const GameRequest&, httplib::Response&) { PendingWork::Sleep(2.5, stop.get_token()); };
    const auto request = MakeShared<LevelUpRequest>();
    client.Send(request);
    shell.Run(0.9);
    EXPECT_FALSE(overlay.IsShown());
    // Now 1.4 seconds have passed: more than the second of grace, less than the 2.5 the answer
    // takes.
    shell.Run(0.5);
    EXPECT_TRUE(overlay.IsShown());
    shell.Run(2);
    EXPECT_FALSE(overlay.IsShown());
    // Nobody waits for a quiet one.
    request->quiet = true;
    client.Send(request);
    shell.Run(2);
    // The client must still be waiting here, or the hidden overlay would prove nothing.
    EXPECT_TRUE(client.IsBusy());
    EXPECT_FALSE(overlay.IsShown());
    stop.request_stop();
}

// A failed request and the search for the connection that it begins are one piece of news.
TEST_F(ConnectionShownTest, ALossIsToldOnce) {
    // Both must be listening before the request fails, or a second popup could not show up.
    GameRegister::Get<ProgressSyncService>().Init();
    GameRegister::Get<ConnectionStatusPresenter>().Subscribe();
    handle = [](const GameRequest&, httplib::Response& response) { response.status = 503; };
    client.Send(MakeShared<LevelUpRequest>());
    shell.Run(3);
    EXPECT_EQ(shell.menu->popupMessage->pool->ActiveObjects().size(), 1u);
}

TEST_F(ConnectionShownTest, AnOldGameGetsNoFurtherThanTheStore) {
    Reply([](const GameRequest&) -> Answer {
        const auto push = std::make_shared<VersionPush>();
        push->version = PackVersion("0.9.0.0");
        return {push};
    });
    client.Send(MakeShared<LevelUpRequest>());
    shell.Run(1);
    MessageBoxService& box = GameRegister::Get<MessageBoxService>();
    // The second round shows that the box comes back after the store was opened. Back must not
    // close it, or there would be no Ok left to tap.
    for (int i = 1; i <= 2; ++i) {
        ASSERT_TRUE(box.IsShown());
        shell.Back();
        shell.TapOn("Ok");
        EXPECT_EQ(device.openedLinks.size(), static_cast<std::size_t>(i));
        shell.Run(2);
    }
}

}  // namespace
}  // namespace hearth
