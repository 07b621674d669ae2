/*
 * Drives the board's controller through selling, unlocking and speeding up, and compares what it
 * did with a line of text. A test fills cells with Put, calls the controller and reads Log(),
 * which hands over what was gathered since the last reading, so an expectation covers only the
 * calls made after the one before it. Balances and item timers are checked too, because a refused
 * action must leave them alone. The video tests steer the shop through hooks that run in the
 * middle of a purchase.
 */
#include "BoardGame.h"

namespace hearth {
namespace {

TEST(Selling, PaysOnlyForWhatHasAPrice) {
    BoardGame game;
    game.profile.SetStars(0);
    game.Put(10, "mug_3");
    game.Put(11, "#mug_3");
    game.Put(12, "flower_1");
    // Only the first call sells. By the second the cell is empty, 11 is webbed, flower_1 has no
    // price and -1 is no cell.
    for (const int cell : {10, 10, 11, 12, -1}) game.controller.SellAt(cell);
    EXPECT_EQ(game.Log(), "changed 10; *Sell mug_3 STARS+3; noted Sell 10");
    EXPECT_EQ(game.profile.Stars(), 3);
}

TEST(Selling, AWebIsCutForCrystals) {
    BoardGame game;
    game.Put(10, "#mug_1");
    game.Put(11, "?mug_2");
    game.Put(12, "flower_1");
    game.profile.SetCredits(9);
    game.controller.UnlockAt(10);
    EXPECT_EQ(game.Log(), "! not enough CREDITS");
    game.profile.SetCredits(20);
    // Only the first call is charged, 20 - 10 = 10: the second finds the web already gone, and
    // cell 12 never had one.
    for (const int cell : {10, 10, 12}) game.controller.UnlockAt(cell);
    EXPECT_EQ(game.Log(),
              "changed 10; *Unlock mug_1 CREDITS-10; noted Unlock 10; noted Reveal 11; revealed mug_2; *Reveal mug_2");
    EXPECT_EQ(game.profile.Credits(), 10);
}

TEST(SpeedUp, IsPaidOnlyWhileThereIsSomethingToWaitFor) {
    BoardGame game;
    game.profile.SetCredits(20);
    const auto cupboard = game.Put(10, "cupboard_3"), bench = game.Put(11, "bench_1");
    cupboard->storedItems = 0;
    cupboard->onRechargeTill = BoardGame::Start + 30;
    game.controller.SpeedUpWithCredits(10, 5);
    EXPECT_EQ(game.Log(),
              "*UpdateFactoryParams cupboard_3 > cupboard_3; *SpeedUpRecharge cupboard_3 CREDITS-5; "
              "noted SpeedUpRecharge 10");
    // No time passes, but the timers run once, and that fills the cupboard whose wait was paid
    // off.
    game.Pass(0);
    EXPECT_EQ(cupboard->storedItems, 4);
    bench->benchRecipeId = 1;
    bench->onRechargeTill = BoardGame::Start + 60;
    game.controller.SpeedUpWithCredits(11, 7);
    EXPECT_EQ(game.Log(),
              "*UpdateFactoryParams bench_1 > bench_1; *SpeedUpCraft > bench_1 CREDITS-7; noted SpeedUpCraft 11");
    // The price was still on the button.
    game.controller.SpeedUpWithCredits(10, 5);
    game.controller.SpeedUpWithCredits(12, 5);
    // 20 - 5 - 7 = 8. The last two calls are free, as cell 10 is already full and cell 12 is
    // empty.
    EXPECT_EQ(game.profile.Credits(), 8);
}

// What happens on the way, and with what the player ends.
TEST(SpeedUp, AVideoCanGoWrongInManyWays) {
    struct Case {
        const char* name;
        std::function<void(BoardGame&)> prepare;
        const char* log;
        bool isDone;
    };
    const Case cases[] = {
        {"all goes well", [](BoardGame&) {}, "video SpeedUpRechargeAds; buy RechargeGenerator.ads for cupboard_3",
         true},
        {"no video", [](BoardGame& game) { game.shop.hasVideo = false; }, "", false},
        {"closed early", [](BoardGame& game) { game.shop.isWatched = false; }, "video SpeedUpRechargeAds", false},
        {"ready meanwhile", [](BoardGame& game) { game.shop.whileWatching = [&] { Clock::Get().Advance(30); }; },
         "video SpeedUpRechargeAds", false},
        {"refused", [](BoardGame& game) { game.shop.answer = ServerResultCode::ADVERTISING_VALIDATION_ERROR; },
         "video SpeedUpRechargeAds; buy RechargeGenerator.ads for cupboard_3", false},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        BoardGame game;
        each.prepare(game);
        const auto cupboard = game.Put(10, "cupboard_3");
        cupboard->onRechargeTill = BoardGame::Start + 30;
        bool isDone = false, wasActive = true;
        // The capture copies the hook of the case before the assignment replaces it, so both run.
        // For this, prepare has to come first.
        game.shop.whileWatching = [&, then = game.shop.whileWatching] {
            wasActive = game.screen.IsActive();
            then();
        };
        game.controller.SpeedUpByAd(10, [&] { isDone = true; });
        EXPECT_EQ(game.Log(), each.log);
        EXPECT_EQ(isDone, each.isDone);
        EXPECT_EQ(cupboard->onRechargeTill, BoardGame::Start + (each.isDone ? 0 : 30));
        EXPECT_TRUE(game.screen.IsActive());
        // Without a video the hook never runs and wasActive keeps its first value, true. In the
        // other cases the screen must be inactive while the video plays.
        EXPECT_EQ(wasActive, !game.shop.hasVideo);
    }
}

// The server has opened it. Given a time again, it would fill up a second time.
TEST(SpeedUp, AChestOpensOnce) {
    BoardGame game;
    const auto chest = game.Put(10, "chest_1");
    chest->onRechargeTill = BoardGame::Start + 150;
    game.shop.onBuy = [&] {
        chest->storedItems = 3;
        chest->onRechargeTill = 0;
    };
    game.controller.SpeedUpByAd(10, nullptr);
    // The cupboard above ends at Start when its video is paid for; an opened chest must keep its
    // 0.
    EXPECT_EQ(chest->onRechargeTill, 0);
}

}  // namespace
}  // namespace hearth
