/*
 * Starts the whole game in an empty folder or in one with a past, and checks what the player meets
 * before the board is playable: the curtain, a question or a message. The tests steer the server,
 * the device or the tables from outside, let some seconds pass with Run, and answer windows as a
 * player would. Where a test has two rounds, the second start finds what the first one left in the
 * same folder.
 */
#include <gtest/gtest.h>

#include "WholeGame.h"
#include "data/model/PlayerProfile.h"
#include "data/store/PlayerProfileRepository.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "notices/MessageBoxService.h"
#include "protocol/message/ConfigsPush.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"
#include "ui/popups/GdprPopup.h"
#include "ui/popups/Windows.h"

namespace hearth {
namespace {

TEST(Start, KnowsThePlayerAndOpensTheBoard) {
    const TestFolder folder;
    WholeGame game;
    ASSERT_TRUE(game.WaitUntilPlaying());
    EXPECT_TRUE(MergeMenu::Get().IsActiveAndEnabled());
    const int id = GameRegister::Get<PlayerProfile>().Id();
    EXPECT_GT(id, 0);
    // Crash reports carry the number of the player, so it must be handed over during the start.
    EXPECT_EQ(OutsideServices::Local<LocalCrashReports>().userId, std::to_string(id));
}

TEST(Start, KeepsTheCurtainDownUntilThePlayerIsKnown) {
    const TestFolder folder;
    WholeGame game;
    // Leads the game away from its own server before it has run, and keeps the right address for
    // later.
    const std::string url = std::exchange(GameSettings::MainServer.Url, "http://127.0.0.1:9/");
    game.Run(12);
    EXPECT_TRUE(Scene::Get().Find("Curtain"));
    // Nothing is started again: the same game has to find its server by trying on.
    GameSettings::MainServer.Url = url;
    ASSERT_TRUE(game.WaitUntilPlaying(30));
    game.Run(3);
    EXPECT_FALSE(Scene::Get().Find("Curtain"));
    EXPECT_FALSE(GameRegister::Get<MessageBoxService>().IsShown()) << "the complaint is taken back";
}

TEST(Start, ANewConfigurationWaitsForTheNextOne) {
    const TestFolder folder;
    WholeGame game;
    // Takes the place of the device, so that a wish to quit is noted in `hasQuit` and the test
    // lives on to see it.
    ScriptedDevice& device = ScriptedDevice::Use();
    ASSERT_TRUE(game.WaitUntilPlaying());
    Engine::Part<WholeGame::OwnServer>().server->PushConfigs(ConfigUpdateType::FORCED);
    // A message to the server follows the push, and five seconds are left for what comes back.
    GameRegister::Get<ProgressSyncService>().SendProfileName();
    game.Run(5);
    game.TakePicture("new-configuration");
    game.Tap(*Scene::Get().Find("MessageBox")->Find("Panel/Buttons/Ok"));
    game.Run(1);
    EXPECT_TRUE(device.hasQuit);
}

// The device's copy is the last one that there is: only the player may give it up.
TEST(Start, WhomTheServerHasLostIsToldSoAndMayBeginAnew) {
    const TestFolder folder;
    int syncTime = 0;
    for (const bool isLost : {false, true}) {
        // The first round has made the player and its game is closed by now, so the files of the
        // server can go while the copy on the device stays.
        if (isLost) std::filesystem::remove_all(DataFolder() / "server/players");
        WholeGame game({.startsAt = isLost ? 300.0 : 0.0, .isServerElsewhere = true});
        ASSERT_EQ(game.WaitUntilPlaying(), !isLost);
        const PlayerProfileRepository& profile = GameRegister::Get<PlayerProfileRepository>();
        if (!isLost) {
            // Remembered as a mark of the old copy, to be compared after the first answer of the
            // next round.
            syncTime = profile.ServerSnapshot().syncTime;
            continue;
        }
        // Looks for the message anew each time, as one answer may bring up another question, and
        // leaves two seconds for it.
        const auto answer = [&](const char* button) {
            game.Tap(*Scene::Get().Find("MessageBox")->Find(std::string("Panel/Buttons/") + button));
            game.Run(2);
        };
        game.TakePicture("game-unknown");
        answer("Ok");
        game.Run(10);
        // Ok alone gives nothing up: ten seconds later the copy still has its old time. Only
        // Cancel, and then Ok to what is asked next, begins anew.
        EXPECT_EQ(profile.ServerSnapshot().syncTime, syncTime);
        answer("Cancel");
        answer("Ok");
        EXPECT_TRUE(game.WaitUntilPlaying());
        EXPECT_FALSE(GameRegister::Get<MessageBoxService>().IsShown());
    }
}

// Before advertising begins, once for each installation. At the first start only the server can say whether to ask.
TEST(Start, AsksOnceWhetherAdvertisementsMayKnowThePlayer) {
    const TestFolder folder;
    const std::filesystem::path tables = CopyTables(folder.path / "tables");
    const std::string off = R"("IsGdprPopupEnabled": "0")";
    std::string parameters = *ReadFile(tables / "configs/parameters.json");
    ASSERT_NE(parameters.find(off), std::string::npos);
    // `off` is 25 characters long and ends with the 0 and a quote, so the 0 stands at 23, which is
    // size - 2. Only this character changes, and the quotes stay.
    parameters.replace(parameters.find(off) + off.size() - 2, 1, "1");
    ReplaceFile(tables / "configs/parameters.json", parameters);
    for (const bool isFirst : {true, false}) {
        WholeGame game({.tables = tables});
        bool isStarted = false;
        // Added before the game runs, so that a start of advertising within the first eight
        // seconds is not missed.
        OutsideServices::Get().ads->Started.Add([&] { isStarted = true; });
        game.Run(8);
        // At the first start the question is open and advertising waits for it. At the second one
        // the answer is known from the folder: no question, and advertising has begun by itself.
        EXPECT_EQ(Windows::IsOpen<GdprPopup>(), isFirst);
        EXPECT_EQ(isStarted, !isFirst);
        EXPECT_EQ(Preferences::Get().Text("ADVERTISING_ID_PREF"), "") << "what advertisers call the device";
        // Asks whether there is an answer at all, not which one: a refusal counts as a value too.
        EXPECT_EQ(OutsideServices::Local<LocalSocialNetwork>().isTrackingAllowed.has_value(), !isFirst);
        // Declining must end the waiting just as well: three seconds later advertising has started
        // and the game plays.
        if (isFirst) Windows::Find<GdprPopup>()->Decline();
        game.Run(3);
        EXPECT_TRUE(isStarted && game.application->IsPlaying());
    }
}

}  // namespace
}  // namespace hearth
