/*
 * Tests what happens when a player links an account that may already belong to another game.
 * SignIn starts a game, gives it the Android services and a message box, and lets the offer to
 * link run until it is answered. An account without a game simply takes the present one. Otherwise
 * the box asks: OK moves the player to the other house and then ends the game, Cancel stays. The
 * tests check that nothing is lost or given twice, also when the connection breaks on the way.
 */
#include "data/platform/AndroidPlatformServices.h"
#include "data/sync/Session.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/system/Application.h"
#include "engine/system/Localization.h"
#include "engine/system/Preferences.h"
#include "engine/system/outside/LocalServices.h"
#include "engine/system/outside/OutsideServices.h"
#include "hub/GuiInfo.h"
#include "hub/LinkedProfileHandler.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/record/AccountRecords.h"
#include "server/core/AccountStore.h"
#include "services/rules/analytics/SessionCounter.h"
#include "tests/data/sync/SyncGame.h"
#include "ui/popups/MessageBoxBehaviour.h"

namespace hearth {
namespace {

// Row 4 and column 2, both counted from zero, with seven cells to a row: 30.
constexpr int Box = 4 * 7 + 2;  // a cell of the first board

struct LinkedProfileTest : SyncTest {
    void SignIn() {
        Start();
        // The game was started with other services, so they are exchanged before anything asks for
        // them. The box is bound for the same reason: the question needs a place to appear.
        GameRegister::Set<PlatformServices>(std::make_shared<AndroidPlatformServices>());
        box = Instantiate(*Templates::Get().Find("interface")).Get<GuiInfo>()->msgBox;
        GameRegister::Get<MessageBoxService>().Bind(box);
        // The answer to the log-in is delivered once more, now that the new services and the box
        // are in place.
        GameRegister::Get<Session>().OnLoginResponse(*game->login->enterAccount);
        GameRegister::Get<SessionCounter>().Increment();
        OutsideServices::Local<LocalAccountSignIn>().result = {
            .outcome = AccountSignIn::Outcome::Success, .accountId = "katy@example.org", .token = "secret"};
        GameSettings::BindDeviceActive = true;
        // Both limits are 1 and one session has just been counted, so the offer is made to a new
        // player at once.
        GameSettings::BindDeviceMinLevel = GameSettings::BindDeviceSessionCount = 1;
        GameRegister::Get<LinkedProfileHandler>().OfferAccountLink();
        // The only chance to do something between the offer and its answer. Most tests leave it
        // unset.
        beforeAnswer.CallIfAlive();
        game->engine.RunFor(2);
    }
    bool IsLinked() const { return GameRegister::Get<PlatformServices>().IsLinked(); }

    Ref<MessageBoxBehaviour> box;
    Action beforeAnswer;
};

TEST_F(LinkedProfileTest, AnAccountWithoutAGameTakesThisOne) {
    SignIn();
    const int id = game->profile.Id();
    EXPECT_TRUE(IsLinked());
    EXPECT_FALSE(box->Object().IsActive());
    EXPECT_EQ(GameRegister::Get<PlatformServices>().Credentials().accountId, "katy@example.org");
    Preferences::Get().Save();
    // A second start from the saved preferences: the same player must come back, this time by the
    // linked account.
    Start();
    EXPECT_EQ(game->profile.Id(), id);
    EXPECT_EQ(game->login->enterAccount->platformUserId, "katy@example.org");
}

// The account has a house already, on another phone.
struct OtherHouseTest : LinkedProfileTest {
    // Another player links the account first. Its id and token must be the ones that SignIn hands
    // out, or the server wouldn't find this house. The player is gone at the end of the
    // constructor, and only the server still knows of the link.
    OtherHouseTest() {
        TestPlayer other(*server, "DESKTOP-other", "d2");
        otherId = other.Login().profileStructure->id;
        LinkProfileRequest link;
        link.linkProfileId = otherId;
        link.platformId = AndroidPlatformServices().PlatformId();
        link.platformUserId = "katy@example.org";
        link.platformToken = "secret";
        EXPECT_TRUE(other.Ask<LinkProfileResponse>(link).IsOk());
    }
    int otherId = 0;
};

TEST_F(OtherHouseTest, WhoeverGoesThereLeavesAllBehindThatWasPlayed) {
    SignIn();
    const int id = game->profile.Id();
    EXPECT_NE(id, otherId);
    EXPECT_FALSE(IsLinked());
    ASSERT_TRUE(box->Object().IsActive());
    // Played while the question is open. It must still reach the old house, although the player
    // leaves it right afterwards.
    const int uid = game->Merge(Box);
    box->HandleOkClick();
    game->engine.RunFor(5);
    EXPECT_EQ(game->profile.Id(), otherId);
    EXPECT_TRUE(game->profile.mergeGrid[Box]) << "its board came too";
    ASSERT_TRUE(box->Object().IsActive());
    EXPECT_FALSE(GameRegister::Get<LoadingOverlay>().IsHeld());
    box->HandleOkClick();
    EXPECT_TRUE(dynamic_cast<ScriptedDevice&>(Device::Get()).hasQuit);
    Preferences::Get().Save();
    EXPECT_EQ(Start().profile.Id(), otherId);
    // The game and the server are let go before the store is opened on the same folder, so that
    // everything is written and nobody else holds it.
    game.reset();
    server.reset();
    server::AccountStore accounts(serverFolder / "players");
    EXPECT_EQ(accounts.Find(id)->profile->mergeGrid[Box]->uid, uid);
}

TEST_F(OtherHouseTest, WhoeverStaysLosesNothing) {
    SignIn();
    const int id = game->profile.Id(), uid = game->Merge(Box);
    box->HandleCancelClick();
    game->engine.RunFor(61);
    EXPECT_EQ(game->profile.Id(), id);
    EXPECT_EQ(game->UidAt(Box), uid);
    EXPECT_FALSE(IsLinked());
    // Refusing must also leave the game and the server in agreement about the move that was made
    // meanwhile.
    ExpectSameAsServer();
}

// The first log-in to the other house ends with the game, before any window could greet the player.
TEST_F(OtherHouseTest, ItsLettersAreThereAfterTheRestart) {
    const auto content = CopyTables(folder.path / "content");
    ReplaceFile(content / "rules/gifts.json", R"([{"awards": "CREDITS:5", "fromLevel": 1, "messageEn": "Hello"}])");
    OpenServer(content);
    SignIn();
    box->HandleOkClick();
    game->engine.RunFor(5);
    // Read in the other house, after the letter's 5 credits were given with the first log-in. The
    // next start must bring the letter itself, but not the credits again.
    const int credits = game->profile.Credits();
    Application::Get().End();
    EXPECT_EQ(Start().login->enterAccount->onLoginRewards.size(), 1u);
    EXPECT_EQ(game->profile.Id(), otherId);
    EXPECT_EQ(game->profile.Credits(), credits) << "it is given once";
}

// The connection is lost on the way. Whoever wants to go there is asked again, or has gone there already.
TEST_F(OtherHouseTest, ALostConnectionKeepsNobodyBetweenTheHouses) {
    // With Drop the server never hears of the wish, with LoseAnswer it does but the game doesn't
    // learn of it. For the player both look the same: still at home, and asked again.
    for (const auto kind : {Fault::Kind::Drop, Fault::Kind::LoseAnswer}) {
        SCOPED_TRACE(EnumName(kind));
        SignIn();
        const int id = game->profile.Id();
        server->Plan({.kind = kind});
        box->HandleOkClick();
        game->engine.RunFor(5);
        EXPECT_EQ(game->profile.Id(), id);
        ASSERT_TRUE(box->Object().IsActive()) << "once more";

        // Exchanges 2 to 5 are lost and the first one isn't. So the step across succeeds, and what
        // should follow it fails.
        for (int i = 2; i < 6; ++i) server->Plan({.kind = Fault::Kind::Drop, .exchange = i});
        box->HandleOkClick();
        game->engine.RunFor(15);
        EXPECT_FALSE(GameRegister::Get<LoadingOverlay>().IsHeld());
        ASSERT_TRUE(box->Object().IsActive());
        box->HandleOkClick();
        EXPECT_TRUE(dynamic_cast<ScriptedDevice&>(Device::Get()).hasQuit);
        EXPECT_EQ(Start().profile.Id(), otherId);
        game.reset();
        // The next round needs a player who has gone nowhere yet, so what was kept on disk is
        // removed. The game goes first, or it could write its files again.
        std::filesystem::remove_all(folder.path / "ostrel-db");
        std::filesystem::remove(folder.path / "preferences.json");
    }
}

// What is paid there would come to the other house.
TEST_F(OtherHouseTest, NobodyIsAskedInTheMiddleOfAPurchase) {
    // A hold on the loading overlay stands for the purchase. It is taken after the offer and
    // before the answer, so the question is ready but has to wait.
    Holds::Hold purchase;
    beforeAnswer = [&] { purchase = GameRegister::Get<LoadingOverlay>().Hold(); };
    SignIn();
    EXPECT_FALSE(box->Object().IsActive());
    // Letting go of the hold ends the purchase. The question was only put off, and appears within
    // a second.
    purchase = nullptr;
    game->engine.RunFor(1);
    EXPECT_TRUE(box->Object().IsActive());
}

}  // namespace
}  // namespace hearth
