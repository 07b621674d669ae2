/*
 * Plays the wiping of a player's progress through the whole interface, and checks the rules that
 * count played time, days and sessions. The fixture gives the profile credits and one wipe to
 * spend, and its Wipe helper goes through the windows as a player would while the scripted server
 * decides the result. The tests then look at what is left: the credits, the requests received and
 * whether the game has quit.
 */
#include "core/LocalizedText.h"
#include "data/store/PlayerProfileRepository.h"
#include "engine/system/Application.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Input.h"
#include "notices/LoadingOverlay.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/message/SyncMessages.h"
#include "services/rules/analytics/RegistrationDayCounter.h"
#include "services/rules/analytics/SessionCounter.h"
#include "services/rules/analytics/SpentTimeTracker.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/net/ScriptedServer.h"
#include "tests/ui/TestShell.h"
#include "ui/settings/ProgressWipeService.h"

namespace hearth {
namespace {

TEST(SpentTimeTracker, TellsOfEachMarkOnceAndNotLate) {
    const TestFolder folder;
    TestEngine game;
    SpentTimeTracker tracker;
    const auto isTold = [](int minutes) { return Preferences::Get().Has("SpentTimePrefs_" + std::to_string(minutes)); };
    // A mark of 30 minutes is 1800 s. Counting from 1790, 8.5 s lead to 1798.5 and nothing is told
    // yet; one more second leads to 1799.5 and it is told, so a mark may come a little early.
    tracker.StartCounting(1790);
    game.engine.RunFor(8.5);
    EXPECT_FALSE(isTold(30));
    game.engine.RunFor(1);
    EXPECT_TRUE(isTold(30));
    // 3900 s is 65 minutes, already past the mark of 60, and a mark that was passed before
    // counting began isn't told afterwards.
    tracker.StartCounting(3900);
    game.engine.RunFor(1);
    EXPECT_FALSE(isTold(60));
}

// The whole interface, and a server that says what the test wants.
struct ProgressWipeTest : testing::Test, ScriptedServer {
    ProgressWipeTest() {
        GameRegister::Get<GameServerClient>().Init();
        GameRegister::Get<RegistrationDayCounter>().Init();
        profile.wipesRemaining = 1;
        profile.SetId(5);
        // The profile has 150 credits from here on, and 100 after a wipe, so the tests can tell
        // the two apart.
        profile.AddCredits(50);
    }
    void Wipe(ServerResultCode code) {
        Reply([=, this](const GameRequest& request) -> Answer {
            // Looked at inside the handler, while the request has arrived and its answer hasn't
            // gone back yet.
            isHeld = GameRegister::Get<LoadingOverlay>().IsHeld();
            return {ResponseTo<WipeProgressResponse>(request, code)};
        });
        GameRegister::Get<ProgressWipeService>().StartWipe();
        shell.Run(0.5);
        shell.TapOn("Ok");
        shell.Run(1);
        shell.TapOn("Input");
        Input::Get().Type(shell.TextOf("Code"));
        shell.Run(0.1);
        shell.TapOn("Ok");
        shell.Run(2);
    }

    const TestFolder folder;
    TestShell shell;
    ScriptedDevice& device = ScriptedDevice::Use();
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    bool isHeld = false;  // the player waits while the server is asked
};

TEST_F(ProgressWipeTest, AfterACodeTheGameForgetsAllAndEnds) {
    Wipe(ServerResultCode::OK);
    // The cast to a reference throws if the first request is of another type, and at(0) throws if
    // there was no request.
    EXPECT_EQ(dynamic_cast<WipeProgressRequest&>(*received.at(0)).confirmationCode.size(), 4u);
    EXPECT_TRUE(isHeld);
    EXPECT_FALSE(GameRegister::Get<LoadingOverlay>().IsHeld());
    // The server's OK alone takes nothing away here: the credits go when the last box is
    // confirmed.
    EXPECT_EQ(profile.Credits(), 150);
    shell.TapOn("Ok");
    EXPECT_EQ(profile.Credits(), 100);
    EXPECT_TRUE(device.hasQuit);
}

TEST_F(ProgressWipeTest, ClosingTheWindowInPlaceOfTheLastBoxForgetsAllToo) {
    Wipe(ServerResultCode::OK);
    Application::Get().End();
    EXPECT_EQ(profile.Credits(), 100);
}

TEST_F(ProgressWipeTest, ARefusalChangesNothing) {
    Wipe(ServerResultCode::WIPE_LIMIT_REACHED);
    EXPECT_EQ(shell.TextOf("Message"), LocalizedText::Localize("WipeLimitExhausted"));
    shell.TapOn("Ok");
    shell.Run(1.5);
    EXPECT_EQ(profile.Credits(), 150);
    // With no wipe left, confirming the window sends nothing, so the count of requests stays at
    // the 1 that was refused.
    profile.wipesRemaining = 0;
    GameRegister::Get<ProgressWipeService>().StartWipe();
    shell.Run(1);
    shell.TapOn("Ok");
    shell.Run(1);
    EXPECT_EQ(received.size(), 1u);
    EXPECT_FALSE(device.hasQuit);
}

TEST_F(ProgressWipeTest, OnlyWhatTakesAllAwayIsRed) {
    for (const int remaining : {1, 0}) {
        profile.wipesRemaining = remaining;
        GameRegister::Get<ProgressWipeService>().StartWipe();
        shell.Run(1);
        EXPECT_EQ(TestShell::Find("Ok")->Get<Image>()->GetSprite()->Name(), remaining ? "button_red" : "button_green");
        shell.Back();
        shell.Run(2);
    }
}

TEST_F(ProgressWipeTest, TheGameKnowsForHowLongThePlayerHasBeenOne) {
    // The push arrives while the id is 0 and the day stays at 0. Once the id is 5 the day turns to
    // 3 without another message.
    profile.SetId(0);
    Reply([](const GameRequest&) -> Answer {
        const auto push = std::make_shared<DayFromRegistrationPush>();
        push->dayFromReg = 3;
        return {push};
    });
    GameRegister::Get<GameServerClient>().Send(MakeShared<LevelUpRequest>());
    shell.Run(1);
    const auto& days = GameRegister::Get<RegistrationDayCounter>();
    EXPECT_EQ(days.Day(), 0);
    profile.SetId(5);
    shell.Run(0.1);
    EXPECT_EQ(days.Day(), 3);
    GameRegister::Get<SessionCounter>().Increment();
    EXPECT_EQ(GameRegister::Get<SessionCounter>().Count(), 1);
}

}  // namespace
}  // namespace hearth
