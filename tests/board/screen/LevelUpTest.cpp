/*
 * Drives the level-up window through a simulated online game: experience is granted, the box is
 * shown, its button is tapped, and level, inbox, gifts and window state are compared after timed
 * runs. Everything happens in game time, so a check means something just for the moment at which
 * it stands, such as gifts in flight or already landed. The fixture holds the player, the server
 * and one reference to the box. Experience has to be granted before the box is shown, and the
 * board or screen has to be up before a tap.
 */
#include <gtest/gtest.h>

#include "board/screen/level/LevelUpBox.h"
#include "core/LocalizedText.h"
#include "economy/rules/BuffService.h"
#include "net/NetworkMonitor.h"
#include "quests/screen/QuestRequirementListItem.h"
#include "tests/events/EventGame.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/widgets/MergeButton.h"

namespace hearth {
namespace {

// The box is looked up while the fixture is built, after the base class has set up the game, and
// is dereferenced at once. The window must therefore exist by then, even though it is not open
// yet.
struct LevelUp : OnlineGame {
    // What it takes to get from here to the next level.
    int Needed() const { return GameRegister::Get<ResourceManager>().GetLevelExperience(player.Level() + 1); }
    // The next level's gifts as the box shows them.
    int GiftsShown() const {
        // Counts the elements that are switched on, because the list may also hold some that are
        // switched off.
        return static_cast<int>(std::ranges::count_if(
            box.elements, [](const auto& gift) { return gift.template As<Component>()->Object().IsSelfActive(); }));
    }
    // The level must exist, as the result of the lookup is dereferenced without a check.
    int GiftsOf(int level) const {
        return static_cast<int>(GameRegister::Get<ResourceManager>().GetLevel(level)->awards.size());
    }
    bool CanTap() const { return box.levelUpButton->IsInteractable(); }

    LevelUpBox& box = *Windows::Find<LevelUpBox>();
};

TEST(LevelUp, FromTheFirstLevelToTheLast) {
    LevelUp game;
    game.OpenBoard();
    int raised = 0;
    game.box.LevelUp.Add([&] { ++raised; });
    const int last = GameRegister::Get<ResourceManager>().MaxLevel();
    // With a last level of 3 the loop runs for levels 1 and 2, so there is one level-up fewer than
    // there are levels.
    for (int level = 1; level < last; ++level) {
        SCOPED_TRACE(level);
        // Leaves the player exactly one point short: with 20 needed and 3 in hand, 16 are granted
        // and the total is 19.
        game.GainExperience(game.Needed() - game.player.Exp() - 1);
        game.box.Show();
        game.Run(1);
        EXPECT_FALSE(game.CanTap()) << "one is missing";
        game.box.Hide();
        game.Run(1);
        game.GainExperience(1);
        game.box.Show();
        game.Run(1);
        ASSERT_TRUE(game.CanTap());
        // The order matters: the round ends with the server reachable, or the tap below would meet
        // a dead button. The box is not shown again in between, so it has to notice the change
        // itself.
        for (const bool isReachable : {false, true}) {
            GameRegister::Get<NetworkMonitor>().SetResult(isReachable, 10, "", PingSource::External);
            game.Run(0.1);
            EXPECT_EQ(game.CanTap(), isReachable) << "it wakes by itself when the server is back";
        }
        EXPECT_EQ(game.GiftsShown(), game.GiftsOf(level + 1));
        // Taken before the tap, since the gifts of the new level are expected to make the inbox
        // grow.
        const std::size_t inbox = game.player.inbox.size();
        game.TapOn("LevelUpBox/Panel/LevelUp");
        game.Run(0.5);
        EXPECT_EQ(game.player.Level(), level + 1);
        EXPECT_GT(game.player.inbox.size(), inbox);
        // Comes half a second after the tap, in mid-flight, and must not close the box. The same
        // call after the flight does close it.
        game.Back();
        game.Run(0.7);
        EXPECT_TRUE(game.box.IsActiveAndEnabled()) << "the gifts are still on their way";
        game.Run(4);
        // The box has moved on to the level after the new one: going from 1 to 2 it now shows the
        // gifts of 3. In the last round there is no such level, so 0 is expected and GiftsOf is
        // not asked, which would dereference a level that does not exist.
        EXPECT_EQ(game.GiftsShown(), level + 1 == last ? 0 : game.GiftsOf(level + 2));
        game.Back();
        game.Run(1);
        EXPECT_FALSE(game.box.IsActiveAndEnabled());
    }
    EXPECT_EQ(raised, last - 1);
    game.box.Show();
    game.Run(1);
    EXPECT_FALSE(game.CanTap());
    EXPECT_EQ(game.box.userExpr->GetText(), "100 %");
}

TEST(LevelUp, GiftsOnTheirWayTakeNoTaps) {
    LevelUp game;
    game.OpenBoard();
    game.GainExperience(game.Needed());
    game.box.Show();
    game.Run(1);
    game.TapOn("LevelUpBox/Panel/LevelUp");
    // Taps at 0.1 s, 0.2 s and so on up to 1.5 s after the button. The position is read anew for
    // each tap because the gift is moving.
    for (int moment = 0; moment < 15; ++moment) {
        game.Run(0.1);
        game.Tap(game.box.elements[0].As<Component>()->GetTransform().Position().Flat());
        ASSERT_FALSE(Windows::IsOpen<IFamilyInfoBox>()) << moment;
    }
    game.Run(4);
    game.Tap(game.box.elements[0].As<Component>()->GetTransform().Position().Flat());
    game.Run(1);
    EXPECT_TRUE(Windows::IsOpen<IFamilyInfoBox>()) << "the next ones lie still";
}

TEST(LevelUp, GivesAHelpForAWhileToo) {
    LevelUp game;
    // The award is changed as the server opens again and before the new login, so that the box is
    // filled from the changed levels.
    game.OpenServerAgain(
        [&] { ChangeTable(game.tables, "configs/levels.json", "PLANTER_2:2", "SuspendEnergyUse:10"); });
    game.LogInAgain();
    game.OpenBoard();
    game.GainExperience(game.Needed());
    game.box.Show();
    game.Run(1);
    const Ref<QuestRequirementListItem> gift = game.box.elements[0].As<QuestRequirementListItem>();
    ASSERT_TRUE(gift->image->GetSprite());
    EXPECT_EQ(gift->countText->GetText(), "10 " + LocalizedText::Localize("MinutesShort"));
    game.TapOn("LevelUpBox/Panel/LevelUp");
    game.Run(1.5);
    // The picture is still flying while the buff already works, so its effect does not wait for
    // the landing.
    EXPECT_TRUE(TestShell::Find("BuffFlying"));
    EXPECT_TRUE(GameRegister::Get<BuffService>().IsBuffActive(BuffKind::SuspendEnergyUse));
    game.Run(5);
}

// The slot beside the orders is then that of the event.
TEST(LevelUp, OnAnEventsBoardTheGiftsFlyToTheWayBack) {
    EventGame game(Fair);
    game.TapOn("ToggleBoard");
    game.Run(2);
    game.GainExperience(GameRegister::Get<ResourceManager>().GetLevelExperience(game.player.Level() + 1));
    LevelUpBox& box = *Windows::Find<LevelUpBox>();
    box.Show();
    game.Run(1);
    game.TapOn("LevelUpBox/Panel/LevelUp");
    // The reward exists there for a short time, so it is looked for every 0.05 s for up to 3 s.
    // One long run could step past it.
    for (int i = 0; i < 60 && !TestShell::Find("ToggleBoard/LevelReward"); ++i) game.Run(0.05);
    EXPECT_TRUE(TestShell::Find("ToggleBoard/LevelReward"));
    game.Run(5);
}

// Whatever the server does, the box can be used again.
TEST(LevelUp, SurvivesAServerThatDoesNot) {
    // Each round has a game of its own, so a planned fault is not carried into the next one.
    for (const int exchange : {1, 2}) {
        LevelUp game;
        game.Run(1);
        game.GainExperience(game.Needed());
        game.box.Show();
        game.Run(1);
        game.server->Plan({.kind = Fault::Kind::Fail, .exchange = exchange});
        game.TapOn("LevelUpBox/Panel/LevelUp");
        game.Run(20);
        EXPECT_EQ(game.player.Level(), 1);
        EXPECT_FALSE(GameRegister::Get<LoadingOverlay>().IsShown());
        EXPECT_TRUE(GameRegister::Get<MessageBoxService>().IsShown());
        // Closes the message before the second attempt. That attempt would leave the player at
        // level 1 if the failure had left the box locked.
        game.Back();
        game.Run(20);
        game.box.HandleLevelUpClick();
        game.Run(5);
        EXPECT_EQ(game.player.Level(), 2);
    }
}

}  // namespace
}  // namespace hearth
