/*
 * Checks what comes due with time: recharges, crafts, chests, bubbles, buffs and energy. A test
 * sets an end time relative to BoardGame::Start, moves the game on with Pass and looks at the
 * state that results. Energy is brought up to date by calling Tick(0) on its service, which works
 * out from the clock what has come back since the stored update time. The results must not depend
 * on the length of a frame or on jumps of the date, and a stored time that makes no sense must not
 * block anything.
 */
#include "BoardGame.h"
#include "core/GameSettings.h"
#include "economy/rules/BuffService.h"
#include "economy/rules/EnergyService.h"

namespace hearth {
namespace {

// What the player has after an hour of waiting, however the hour is cut into frames, and whatever happens to the
// machine's date.
TEST(Timers, AnHourIsAnHour) {
    const auto play = [](double step, int dateShift) {
        BoardGame game;
        EnergyRegenService& energy = GameRegister::Get<EnergyRegenService>();
        int restored = 0;
        energy.OnEnergyRestored.Add([&](std::int64_t) { ++restored; });
        // The update time lies 100 seconds back, so 3700 seconds count by the end of the hour.
        // 3700 / 240 gives 15 energies, 50 + 15 = 65, and the update time moves on by 15 * 240 to
        // Start + 3500.
        game.profile.SetEnergy(50);
        game.profile.SetEnergyUpdateTime(BoardGame::Start - 100);
        const auto cupboard = game.Put(10, "cupboard_3"), bench = game.Put(12, "bench_1");
        // No end time is set here: the service has to start the recharge by itself when it finds
        // the cupboard empty.
        cupboard->storedItems = 0;
        bench->benchRecipeId = 1;
        bench->onRechargeTill = BoardGame::Start + 60;
        game.recharge.StartUnlock(game.Put(14, "chest_1")->uid);
        game.Put(31, "hive_1");
        for (double passed = 0; passed < 3600; passed += step) {
            // The date jumps in every frame, by two hours forwards or backwards, and none of it
            // may count as waiting.
            if (dateShift) Clock::Get().SetNow(Clock::Get().Now() + std::chrono::seconds(dateShift));
            game.Pass(step);
            energy.Tick(0);
        }
        EXPECT_EQ(game.At(12), "bench_1");
        std::string text;
        // The entries must all be int for the braces to form a list, hence the cast of the time.
        for (const int number :
             {game.profile.Energy(), int(game.profile.EnergyUpdateTime() - BoardGame::Start), cupboard->storedItems,
              cupboard->onRechargeTill, bench->storedItems, game.controller.GetItem(14, true)->storedItems})
            text += std::to_string(number) + " ";
        return text;
    };
    // 15 energies and 100 seconds of the next; a full cupboard, two mugs, an open chest.
    const std::string expected = "65 3500 4 0 2 3 ";
    EXPECT_EQ(play(1, 0), expected);
    EXPECT_EQ(play(1, 7200), expected);
    EXPECT_EQ(play(1, -7200), expected);
    // Eight frames of 450 seconds. The craft of 60 seconds ends well inside the first, and one
    // frame can bring more than one energy.
    EXPECT_EQ(play(450, 0), expected);
}

// It was a year ahead when these began.
TEST(Timers, AClockThatWasAheadHoldsNothingUp) {
    BoardGame game;
    // As a constexpr this would not compile if the sum did not fit into an int.
    constexpr int far = BoardGame::Start + 365 * 86400;
    const auto cupboard = game.Put(10, "cupboard_3"), bench = game.Put(12, "bench_1"), chest = game.Put(14, "chest_1");
    cupboard->storedItems = 0;
    bench->benchRecipeId = 1;
    for (const auto& item : {cupboard, bench, chest}) item->onRechargeTill = far;
    // An hour is far less than the year that is left on paper, so all three can only end if that
    // end is not simply waited for.
    for (int second = 0; second < 3600; ++second) game.Pass(1);
    EXPECT_EQ(cupboard->storedItems, 4);
    EXPECT_TRUE(bench->IsBenchCrafted());
    EXPECT_EQ(chest->storedItems, 3);
}

// Each timer just before its end, at it and just after it.
TEST(Timers, EndOnTheSecond) {
    struct Case {
        const char* name;
        std::function<Callback<bool()>(BoardGame&, int end)> start;  // gives the question whether it has ended
        const char* expected;
    };
    const Case cases[] = {
        {"recharge",
         [](BoardGame& game, int end) -> Callback<bool()> {
             const auto item = game.Put(10, "cupboard_3");
             item->storedItems = 0;
             item->onRechargeTill = end;
             // The question outlives this function, so it holds its own copy of the item's handle.
             return [=] { return item->storedItems == 4; };
         },
         "-EE"},
        {"craft",
         [](BoardGame& game, int end) -> Callback<bool()> {
             // The odd one out: at the end time itself the craft is still running, and it is
             // finished a second later.
             const auto item = game.Put(10, "bench_1");
             item->benchRecipeId = 1;
             item->onRechargeTill = end;
             return [=] { return item->IsBenchCrafted(); };
         },
         "--E"},
        {"chest",
         [](BoardGame& game, int end) -> Callback<bool()> {
             const auto item = game.Put(10, "chest_1");
             item->onRechargeTill = end;
             return [=] { return item->storedItems == 3; };
         },
         "-EE"},
        {"bubble",
         [](BoardGame& game, int end) -> Callback<bool()> {
             const auto item = game.Make("mug_2", {.bubbleResId = 1});
             item->onRechargeTill = end;
             game.board.Bubbles() = {item};
             // A burst bubble is gone from the list, so the list is asked and not the item.
             return [&game] { return game.board.Bubbles().empty(); };
         },
         "-EE"},
        {"buff",
         [](BoardGame& game, int end) -> Callback<bool()> {
             game.profile.buffStates = {{.buffId = 6002, .expired = end}};
             return [] { return !GameRegister::Get<BuffService>().IsBuffActive(BuffKind::SuspendEnergyUse); };
         },
         "-EE"},
        {"energy",
         [](BoardGame& game, int end) -> Callback<bool()> {
             game.profile.SetEnergy(7);
             // With a period of 240 seconds the next energy is due exactly at the end.
             game.profile.SetEnergyUpdateTime(end - 240);
             return [&game] {
                 GameRegister::Get<EnergyRegenService>().Tick(0);
                 return game.profile.Energy() == 8;
             };
         },
         "-EE"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        BoardGame game;
        const auto hasEnded = each.start(game, BoardGame::Start + 10);
        std::string text;
        // Looks after 9, 10 and 11 seconds, with the end at 10. "-EE" means ended at the very
        // second, "--E" one second after it.
        for (const int seconds : {9, 1, 1}) {
            game.Pass(seconds);
            text += hasEnded() ? 'E' : '-';
        }
        EXPECT_EQ(text, each.expected);
    }
}

TEST(Timers, OneChestOpensAtATime) {
    BoardGame game;
    const auto first = game.Put(10, "chest_1"), second = game.Put(11, "chest_1");
    game.recharge.StartUnlock(first->uid);
    game.recharge.StartUnlock(second->uid);
    EXPECT_TRUE(game.recharge.IsUnlocking(first->uid));
    // The second start is ignored while the first chest is opening, and leaves no time behind on
    // the other one.
    EXPECT_EQ(second->onRechargeTill, 0);
    game.Pass(150);
    EXPECT_FALSE(game.recharge.IsUnlockRunning());
    game.recharge.StartUnlock(second->uid);

    // The next start finds it opening.
    struct NextStart : RechargeService {
    } next;
    // This service has never seen the start, so it has to find the opening chest by the time
    // stored on the item.
    next.Tick(0);
    EXPECT_TRUE(next.IsUnlocking(second->uid));
    // It was left behind on another board, or taken over by the server's answer.
    game.Put(11, "");
    game.Pass(0);
    EXPECT_FALSE(game.recharge.IsUnlockRunning());
    // It is closed again there.
    const auto third = game.Put(12, "chest_1");
    game.recharge.StartUnlock(third->uid);
    // 0 means that no unlocking is going on, not an end that has long passed. Otherwise the next
    // tick would fill the chest.
    third->onRechargeTill = 0;
    game.Pass(1);
    EXPECT_FALSE(game.recharge.IsUnlockRunning());
    EXPECT_EQ(third->storedItems, 0);
}

TEST(Energy, ComesBackUpToALimit) {
    struct Case {
        int energy, secondsAgo, period;
        int energyAfter, updatedAgo;
    };
    // 500 seconds hold two periods of 240 and 20 seconds more. At 99 only one energy fits, yet
    // both periods are used up. Above the limit neither the energy nor the time changes. With a
    // period of 30, 300 seconds give 5 and not 10, as if the period were 60.
    const Case cases[] = {
        {98, 500, 240, 100, 20},         {99, 500, 240, 100, 20}, {150, 5000, 240, 150, 5000}, {0, 300, 30, 5, 0},
        {10, 179, 90, 11, 89},           {10, -50, 240, 10, -50},  // a time that is still to come
        {0, 1'800'000'000, 240, 100, 0},                           // nobody has ever set it
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(std::to_string(each.energy) + " " + std::to_string(each.secondsAgo));
        BoardGame game;
        GameSettings::EnergyRestorePeriod = each.period;
        game.profile.SetEnergy(each.energy);
        game.profile.SetEnergyUpdateTime(BoardGame::Start - each.secondsAgo);
        GameRegister::Get<EnergyRegenService>().Tick(0);
        EXPECT_EQ(game.profile.Energy(), each.energyAfter);
        EXPECT_EQ(BoardGame::Start - game.profile.EnergyUpdateTime(), each.updatedAgo);
        const int added = each.energyAfter - each.energy;
        EXPECT_EQ(game.Log(), added ? "*RestoreEnergy ENERGY+" + std::to_string(added) : "");
    }
    // The setting is shared by all tests, and others here count on 240.
    GameSettings::EnergyRestorePeriod = 240;

    // A whole period passes after the first one that is missing, also for whoever goes on spending.
    BoardGame game;
    game.profile.SetEnergy(100);
    // A leftover time from long ago. Spending from full must replace it with the present, or the
    // energy would come back at once.
    game.profile.SetEnergyUpdateTime(5);
    GameRegister::Get<EnergyService>().Spend(1);
    game.Pass(200);
    GameRegister::Get<EnergyService>().Spend(1);
    game.Pass(39);
    std::int64_t left = 0;
    GameRegister::Get<EnergyRegenService>().OnRestoreCountdown.Add([&](std::int64_t seconds) { left = seconds; });
    GameRegister::Get<EnergyRegenService>().Tick(0);
    // The first spending started the period and the second did not restart it: 240 - 200 - 39 = 1.
    EXPECT_EQ(left, 1);

    // Nothing is used up and nothing comes back; after that all of it comes at once.
    game.profile.buffStates = {{.buffId = 6002, .expired = BoardGame::Start + 1000}};
    game.Put(10, "cupboard_3");
    game.controller.TapGenerator(10);
    game.Pass(700);
    GameRegister::Get<EnergyRegenService>().Tick(0);
    // Now it is Start + 939 and the buff lasts until Start + 1000. The tap cost nothing, and the
    // energy is still 100 - 2.
    EXPECT_EQ(game.profile.Energy(), 98);
    game.Pass(100);
    GameRegister::Get<EnergyRegenService>().Tick(0);
    // At Start + 1039 the buff is over. Four periods have passed since the first spending, but
    // only two energies were missing.
    EXPECT_EQ(game.profile.Energy(), 100);
}

}  // namespace
}  // namespace hearth
