/*
 * Plays merges on a test board and checks when a bubble rises, how the kinds of bubbles are rolled
 * against each other and how a bubble ends: by its time, by crystals or by a video. The tests
 * build a BubbleGame from the kinds they need, let bubbles rise through Rise() or a real merge,
 * and then move the clock, the screen or the shop. What happened is read as one line of text from
 * Log(). Reading it also empties it, so a bare call to Log() throws away what the preparation
 * wrote.
 */
#include "BoardGame.h"
#include "board/rules/BubbleService.h"
#include "data/sync/TaskService.h"

namespace hearth {
namespace {

// An order for the best mug makes every lower mug useful.
struct BubbleGame : BoardGame {
    // The kinds, an open order and some credits are in place before the first merge, since a
    // bubble of the plain kind below rises only for an item that an order can use and that has a
    // price.
    explicit BubbleGame(std::vector<BubbleConfigRecord> kinds) {
        resources.RegisterBubbles(kinds);
        GameRegister::Get<TaskService>().UpdateActiveTasks({.activeTasks = {{.id = 1, .requiredItems = {10006}}}});
        profile.SetCredits(100);
    }
    // A kind that nothing holds back: the chance of 1 makes the roll certain, and 100 at a time is
    // far more than the ten merges of a case. Level 2 is the lowest that counts, so mug_2 raises a
    // bubble and mug_1 does not. The id serves as the group too, which keeps kinds with different
    // ids in different groups.
    static BubbleConfigRecord Kind(int id) {
        return {.id = id,
                .initialItemLevel = 2,
                .concurrentLimit = 100,
                .concurrentGroup = id,
                .initialSpawnChance = 1,
                .expireSeconds = 60};
    }
    // Of how many merges of this kind a bubble rose.
    int Rise(int merges, const char* result = "mug_2") {
        // The difference is what counts, so bubbles from an earlier call do no harm. No time
        // passes between the merges, so none can expire in the middle of the count.
        const std::size_t before = board.Bubbles().size();
        for (int i = 0; i < merges; ++i) bubbles.TrySpawnBubble(31, Kind(result));
        return static_cast<int>(board.Bubbles().size() - before);
    }
    using BoardGame::Kind;

    BubbleService& bubbles = GameRegister::Get<BubbleService>();
};

// Each case changes at most one or two things in a kind that would otherwise rise ten times out of
// ten, so a lower number can be laid to that change.
TEST(Bubble, RisesOnlyWhereAllItsLimitsAllowIt) {
    struct Case {
        const char* name;
        std::function<void(BubbleConfigRecord&)> change;
        const char* merged;
        int expected;  // of 10 merges
    };
    // A limit shows as the number at which the bubbles stop: 2 for a run, 3 at a time. The
    // cooldown of 10 seconds leaves 1, because the clock stands still during the ten merges and
    // the second one already comes too early.
    const Case cases[] = {
        {"nothing against it", [](auto&) {}, "mug_2", 10},
        {"too low an item", [](auto&) {}, "mug_1", 0},
        {"not needed by an order", [](auto&) {}, "mug_6", 0},
        {"without a price", [](auto&) {}, "flower_2", 0},
        {"crystals need no order",
         [](auto& kind) { kind.contentType = BubbleContentType::CREDITS, kind.awardStr = "CRYSTALS_1"; }, "flower_2",
         10},
        {"player's level", [](auto& kind) { kind.minLevel = 10; }, "mug_2", 0},
        {"twice in a run", [](auto& kind) { kind.limitPerSession = 2; }, "mug_2", 2},
        {"one after a while", [](auto& kind) { kind.cooldownSeconds = 10; }, "mug_2", 1},
        {"three at a time", [](auto& kind) { kind.concurrentLimit = 3; }, "mug_2", 3},
        {"only for videos", [](auto& kind) { kind.adsRedeemChance = 1; }, "mug_2", 10},
        {"only for videos, from a level on", [](auto& kind) { kind.adsRedeemChance = 1, kind.minLevelForAds = 10; },
         "mug_2", 0},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        // The kind is made anew for each case and changed before the game is built, because the
        // constructor registers it.
        BubbleConfigRecord kind = BubbleGame::Kind(1);
        each.change(kind);
        BubbleGame game({kind});
        EXPECT_EQ(game.Rise(10, each.merged), each.expected);
        for (const auto& bubble : game.board.Bubbles()) EXPECT_EQ(bubble->isAdsRely, kind.adsRedeemChance == 1);
    }
    // With a chance of 1 the bubble can be opened by a video and in no other way. When the shop
    // has no video, it must not rise at all.
    BubbleConfigRecord kind = BubbleGame::Kind(1);
    kind.adsRedeemChance = 1;
    BubbleGame game({kind});
    game.shop.hasVideo = false;
    EXPECT_EQ(game.Rise(10), 0) << "nobody could open it";
}

TEST(Bubble, HigherItemsMakeMoreOfThem) {
    BubbleConfigRecord rare = BubbleGame::Kind(1), late = BubbleGame::Kind(2);
    // The chance grows with the levels above the second: mug_2 has 0.1, and mug_5 has 0.1 + 3 *
    // 0.2 = 0.7. Of 1000 merges that makes about 100 and about 700 rare bubbles.
    rare.initialSpawnChance = 0.1;
    rare.spawnChanceIncrease = 0.2;
    rare.rollOrder = 1;
    rare.concurrentLimit = late.concurrentLimit = 100000;
    late.rollOrder = 2;
    // They are registered in the wrong order on purpose, so that rollOrder has to decide which is
    // rolled first. The late kind has a chance of 1 and takes whatever the rare one leaves, which
    // is why the sum stays at 1000.
    BubbleGame game({late, rare});
    const auto share = [&](const char* merged) {
        game.board.Bubbles().clear();
        EXPECT_EQ(game.Rise(1000, merged), 1000) << "the later kind comes when the earlier one doesn't";
        return std::ranges::count(game.board.Bubbles(), 1, [](const auto& bubble) { return bubble->bubbleResId; });
    };
    // The margins are about four standard deviations wide, which are near 9.5 here and 14.5 in the
    // next line. A fair roll hardly ever falls outside them.
    EXPECT_NEAR(share("mug_2"), 100, 40);
    EXPECT_NEAR(share("mug_5"), 700, 60);
}

TEST(Bubble, IsPartOfTheMergeFromWhichItRose) {
    BubbleGame game({BubbleGame::Kind(1)});
    game.Put(10, "mug_2");
    game.Put(11, "mug_2");
    game.controller.DropOnCell(10, true, 11);
    // The bubble rises after the merge is shown but is written into the same Merge action, as the
    // last part in brackets, and not as an action of its own.
    EXPECT_EQ(game.Log(), "merged mug_3 10 11; bubble mug_3 11; *Merge mug_2 mug_2 > mug_3 (mug_3)");
}

TEST(Bubble, BurstsWhenItsTimeHasComeAndThePlayerLooksOn) {
    BubbleConfigRecord kind = BubbleGame::Kind(1);
    kind.burstAwardStr = "flower_1";
    BubbleGame game({kind});
    game.Rise(1);
    game.Log();
    // The bubble lives 60 seconds. They are over after 59 + 1, but by then the screen is covered,
    // and after that it is inactive, so the bubble has to wait through both. Pass(0) gives the
    // game a turn without moving the time.
    game.Pass(59);
    game.screen.isCovered = true;
    game.Pass(1);
    game.screen.isCovered = false;
    game.screen.SetActive(false);
    game.Pass(0);
    EXPECT_EQ(game.board.Bubbles().size(), 1u);
    game.screen.SetActive(true);
    game.Pass(0);
    EXPECT_EQ(game.Log(), "out of the bubble flower_1; bubble gone; *Dispose mug_2 > flower_1");
}

// It was a year ahead when the first one rose.
TEST(Bubble, AClockThatWasAheadHoldsNothingUp) {
    // One at a time and a cooldown of 45 seconds: a bubble or a cooldown still dated a year ahead
    // would block the second rise at the end.
    BubbleConfigRecord kind = BubbleGame::Kind(1);
    kind.concurrentLimit = 1;
    kind.cooldownSeconds = 45;
    BubbleGame game({kind});
    game.clock.SetServerTime(BoardGame::Start + 365 * 86400);
    EXPECT_EQ(game.Rise(1), 1);
    game.clock.SetServerTime(BoardGame::Start);
    game.Pass(0);
    // The whole life of 60 seconds is left, not a year and 60 seconds. Once it has passed, the
    // cooldown of 45 is over as well.
    EXPECT_EQ(game.bubbles.SecondsLeft(game.board.Bubbles().front()), 60);
    game.Pass(60);
    EXPECT_TRUE(game.board.Bubbles().empty());
    EXPECT_EQ(game.Rise(1), 1);
}

TEST(Bubble, IsOpenedForCrystals) {
    BubbleGame game({BubbleGame::Kind(1)});
    int redeemed = 0;
    game.bubbles.BubbleRedeemed.Add([&] { ++redeemed; });
    game.Rise(1);
    game.Log();
    // Kept here because the bubble leaves the list when it is redeemed, and its flags are looked
    // at after that.
    const auto bubble = game.board.Bubbles().front();
    // The price is 6. One credit less is refused and leaves the bubble where it was, so the same
    // one can be paid for next.
    game.profile.SetCredits(5);
    game.bubbles.RedeemForCredits(bubble);
    EXPECT_EQ(game.Log(), "! not enough CREDITS");
    game.profile.SetCredits(6);
    game.bubbles.RedeemForCredits(bubble);
    EXPECT_EQ(game.Log(), "out of the bubble mug_2; bubble redeemed; *RedeemFromBubble mug_2 CREDITS-6");
    EXPECT_TRUE(game.board.Bubbles().empty());
    EXPECT_EQ(GridItem::ToStructure(bubble)->flags, 0) << "an item like any other";
    EXPECT_EQ(redeemed, 1);
}

TEST(Bubble, WaitsForTheVideoThatOpensIt) {
    BubbleGame game({BubbleGame::Kind(1)});
    game.Rise(1);
    const auto bubble = game.board.Bubbles().front();
    game.Log();
    game.shop.isWatched = false;
    // The video takes 100 seconds, longer than the 60 that the bubble has to live, and still it
    // may not burst under the player who is watching.
    game.shop.whileWatching = [&] {
        game.Pass(100);
        EXPECT_EQ(game.board.Bubbles().size(), 1u);
    };
    game.bubbles.StartAdRedeem(bubble);
    EXPECT_EQ(game.Log(), "video BubbleItemRedeemAds");
    game.shop.isWatched = true;
    // The server puts it on the board.
    game.shop.onBuy = [&] {
        // The bubble is gone from the list by the time the purchase returns. What is left of it is
        // another object on cell 40 that carries the same uid.
        game.board.Bubbles().clear();
        const auto item = game.Put(40, "mug_2");
        item->uid = bubble->uid;
    };
    game.bubbles.StartAdRedeem(bubble);
    EXPECT_EQ(game.Log(),
              "video BubbleItemRedeemAds; buy BubbleItemRedeem.ads for mug_2; out of the bubble mug_2; "
              "bubble redeemed");
}

TEST(Bubble, LeavesTheCellsOfOlderGames) {
    BubbleGame game({BubbleGame::Kind(1)});
    // Cell 6 gets a mug without the mark and must stay as it is. The marked ones go from the
    // higher cell to the lower, each with a Dispose of its own.
    for (const int cell : {5, 20}) game.Put(cell, "mug_2")->isBubble = true;
    game.Put(6, "mug_2");
    game.bubbles.RemoveBubblesOnBoard();
    EXPECT_EQ(game.Log(), "changed 20; bubble gone; *Dispose mug_2; changed 5; bubble gone; *Dispose mug_2");
}

}  // namespace
}  // namespace hearth
