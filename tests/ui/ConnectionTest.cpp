/*
 * Plays the part of the server and the network for a running shell: the tests raise the events of
 * the sync, the store and the monitor by hand, let time pass, and look at the message box, the
 * overlay and the indicator. ConnectionStatusPresenter stands between the two sides, and it has to
 * be subscribed before the first event. Session's profile update is what counts as an answer from
 * the server.
 */
#include <gtest/gtest.h>

#include "TestShell.h"
#include "core/LocalizedText.h"
#include "data/store/LocalStore.h"
#include "data/sync/GameServerClient.h"
#include "data/sync/Session.h"
#include "engine/base/Text.h"
#include "net/NetworkMonitor.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "ui/connection/ConnectionStatusPresenter.h"
#include "ui/connection/NetworkIndicator.h"

namespace hearth {
namespace {

struct ConnectionTest : testing::Test {
    // The members are ready before this body runs, so the shell is up when the presenter begins to
    // listen.
    ConnectionTest() { connection.Subscribe(); }
    void Hear(SyncRecoveryStatus status) {
        GameRegister::Get<ProgressSyncService>().RecoverStatusChanged.Raise(status);
    }

    TestShell shell;
    ScriptedDevice& device = ScriptedDevice::Use();
    ConnectionStatusPresenter& connection = GameRegister::Get<ConnectionStatusPresenter>();
    MessageBoxService& box = GameRegister::Get<MessageBoxService>();
    LoadingOverlay& overlay = GameRegister::Get<LoadingOverlay>();
    // A reference to the client's own switch: writing it here changes what the presenter finds and
    // later puts back.
    bool& showsWaiting = GameRegister::Get<GameServerClient>().AutoLoadingOverlay;
};

TEST_F(ConnectionTest, ALostConnectionIsShownUntilItIsBack) {
    // Both values are needed, as a presenter that simply switched waiting on again at the end
    // would pass with true alone.
    for (const bool before : {true, false}) {
        showsWaiting = before;
        Hear(SyncRecoveryStatus::Started);
        EXPECT_TRUE(overlay.IsShown());
        EXPECT_FALSE(showsWaiting);
        Hear(SyncRecoveryStatus::StillFailed);
        shell.Run(1.5);
        shell.Back();  // trying again is the only way on
        shell.Run(1);
        EXPECT_TRUE(box.IsShown());
        shell.TapOn("Ok");
        shell.Run(1);
        EXPECT_FALSE(box.IsShown());
        Hear(SyncRecoveryStatus::Succeeded);
        EXPECT_FALSE(overlay.IsShown());
        EXPECT_EQ(showsWaiting, before) << "waiting is shown as it was before";
    }
}

// Whatever the game asks of the server meanwhile fails too, all night long.
TEST_F(ConnectionTest, ALongLossIsAskedAboutOnceAndNotAfterItsEnd) {
    Hear(SyncRecoveryStatus::Started);
    const auto fail = [&] {
        // Five failures in a row may bring up one box only, so the single tap on Ok below has to
        // be enough to close it.
        for (int i = 0; i < 5; ++i) Hear(SyncRecoveryStatus::StillFailed);
        shell.Run(2);
    };
    fail();
    shell.TapOn("Ok");
    shell.Run(2);
    EXPECT_FALSE(box.IsShown());
    fail();
    EXPECT_TRUE(box.IsShown()) << "the new try has failed too";
    // Nobody taps Ok this time: the success itself has to close the box.
    Hear(SyncRecoveryStatus::Succeeded);
    shell.Run(2);
    EXPECT_FALSE(box.IsShown());
    Hear(SyncRecoveryStatus::Started);
    fail();
    EXPECT_TRUE(box.IsShown()) << "and the next loss";
}

TEST_F(ConnectionTest, AFullDiskIsToldUntilThereIsRoom) {
    Event<bool>& canSave = GameRegister::Get<LocalStore>().CanSaveChanged;
    canSave.Raise(false);
    shell.Run(1);
    EXPECT_EQ(shell.TextOf("Message"), LocalizedText::Localize("DiskFull"));
    canSave.Raise(true);
    shell.Run(1);
    EXPECT_FALSE(box.IsShown());
}

TEST_F(ConnectionTest, WhatNeedsTheServerIsNotDoneBeforeItAnswered) {
    std::string told;
    const auto ask = [&] {
        connection.RunIfOnline([&] { told += "on "; }, NotificationKind::PopupText, [&] { told += "off "; });
    };
    // Before the profile has come the second function runs and one popup appears; after the update
    // the first one runs, which makes "off on ".
    ask();
    EXPECT_EQ(shell.menu->popupMessage->pool->ActiveObjects().size(), 1u);
    GameRegister::Get<Session>().OnProfileUpdated(true, true);
    ask();
    EXPECT_EQ(told, "off on ");
}

TEST_F(ConnectionTest, WhenNothingComesAtTheStartTheReasonIsFound) {
    connection.StartMonitoringInitialSyncOutcome(Scene::Get().Host());
    // The four pings go out at once, not after the wait for the profile, so their outcome is known
    // when the complaint is due.
    EXPECT_EQ(device.pinged.size(), 4u);
    // The complaint comes between 5.5 and 6.5 seconds after the start.
    shell.Run(5.5);
    EXPECT_FALSE(box.IsShown());
    shell.Run(1);
    // The text has a place for a detail in brackets, which is cut out here as there is none to
    // tell.
    EXPECT_EQ(shell.TextOf("Message"), Replace(LocalizedText::Localize("ServerProblemTryAgainLater"), "({0})", ""));

    device.echo.outcome = EchoReply::Outcome::Error;
    shell.TapOn("Ok");
    shell.Run(8);
    EXPECT_EQ(shell.TextOf("Message"), LocalizedText::Localize("NoNetworkInitialMessage"));
    shell.TapOn("Ok");
    // The answer comes after Ok has begun another wait, and has to end that one silently.
    GameRegister::Get<Session>().OnProfileUpdated(true, true);
    shell.Run(8);
    EXPECT_FALSE(box.IsShown());
}

TEST_F(ConnectionTest, WhatComesLateTakesTheComplaintBack) {
    connection.StartMonitoringInitialSyncOutcome(Scene::Get().Host());
    shell.Run(6.5);
    shell.Back();
    shell.Run(1);
    EXPECT_TRUE(box.IsShown()) << "without a server there is no game behind it";
    // The update may take back only the presenter's own complaint; a message from elsewhere stays
    // to be read.
    box.ShowMessage("Something else", "");
    GameRegister::Get<Session>().OnProfileUpdated(true, true);
    shell.Run(2);
    EXPECT_EQ(shell.TextOf("Title"), "Something else");
}

TEST_F(ConnectionTest, TheIndicatorShowsHowGoodTheConnectionIs) {
    struct Case {
        bool isReachable;
        double quality;
        bool red, yellow;
    };
    // Both limits belong to the better side: 0.75 is still good and 0.5 still yellow, while 0.74
    // and 0.49 fall below. Without a connection it is red even at quality 1.
    for (const Case& c : {Case{true, 0.75, false, false}, Case{true, 0.74, false, true}, Case{true, 0.5, false, true},
                          Case{true, 0.49, true, false}, Case{false, 1, true, false}}) {
        GameRegister::Get<NetworkMonitor>().StateChanged.Raise({.reachable = c.isReachable, .quality = c.quality});
        const auto isSeen = [&](const char* icon) {
            return shell.menu->networkIndicator->Object().Find(icon)->Get<Image>()->IsEnabled();
        };
        EXPECT_EQ(isSeen("Red"), c.red) << c.quality;
        EXPECT_EQ(isSeen("Yellow"), c.yellow) << c.quality;
        EXPECT_EQ(isSeen("Plate"), c.red || c.yellow) << c.quality;
    }
}

}  // namespace
}  // namespace hearth
