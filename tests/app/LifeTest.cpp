#include <gtest/gtest.h>

#include <list>

#include "Resident.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "server/core/AccountStore.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

struct Life {
    explicit Life(const Resident::Habits& habits = {}, bool isLeftOpen = false)
        : habits(habits), isLeftOpen(isLeftOpen), listener([this](const LogLine& line) {
              if (line.kind != LogKind::Message && line.kind != LogKind::Warning) errors += line.message + "\n";
          }) {}

    void PlaySession(int day, int hour, double minutes = WholeSession) {
        const double startsAt = day * 86400.0 + hour * 3600.0;
        const std::uint64_t seed = 1000 * SeedOfPlay() + static_cast<std::uint64_t>(diary.session);
        if (game && isLeftOpen) {
            game->SleepUntil(startsAt);
            Random::Get().Seed(seed);
        } else {
            residents.clear();
            game.emplace(
                WholeGame::Options{.screen = {1080, 2400}, .startsAt = startsAt, .teaches = true, .seed = seed});
        }
        ASSERT_TRUE(game->WaitUntilPlaying());
        Resident& resident = residents.emplace_back(*game, diary, habits);
        resident.PlayFor(minutes);
        if (minutes >= WholeSession)
            EXPECT_LT(diary.sessions.back().energy, 50) << "a dead end in session " << diary.session << ", after\n"
                                                        << resident.LastDeeds();
        EXPECT_TRUE(game->WaitUntilServerKnowsAll());
        server::AccountStore accounts(DataFolder() / "server" / "players");
        const server::GiftsGiven& gifts = accounts.Find(GameRegister::Get<PlayerProfile>().Id())->gifts;
        diary.prizesOwed = static_cast<int>(gifts.eventPrizes.size() + gifts.prizes.size());
        game->TakePicture(Format("day {0}, {1} o'clock", day, hour));
    }

    static constexpr double WholeSession = 45;

    const TestFolder folder;
    const Resident::Habits habits;
    const bool isLeftOpen;  // over night, too; else the game ends with each session
    Resident::Diary diary;
    std::string errors;
    const LogListener listener;
    std::optional<WholeGame> game;
    std::list<Resident> residents;  // a new one for each session; the game tells the earlier ones, too
};

struct Visits {
    std::vector<int> hours;  // of each day
    int days;                // HEARTHFOLD_DAYS=21 plays on into the third week
};

// Levels open the board, not diligence: a third of its 63 cells in the first session, then some each day.
void ExpectBoardToOpenOverDays(const Resident::Diary& diary, const Visits& visits, bool isHasty) {
    EXPECT_GE(diary.sessions.front().openCells, 17);
    EXPECT_LE(diary.sessions.front().openCells, isHasty ? 31 : 28);
    int day = 0;
    for (std::size_t evening = visits.hours.size(); evening <= diary.sessions.size(); evening += visits.hours.size())
        EXPECT_LE(diary.sessions[evening - 1].openCells, 38 + 10 * day++) << "on the evening of day " << day;
}

// So nobody leaves out of boredom. Whoever has energy for ten minutes only may leave without anything new, and so may
// one visit in one life of ten: whatever changes the players' luck would else turn this red.
void ExpectNewsInEachSession(const Visits& visits, const Resident::Habits& habits) {
    const char* const days = std::getenv("HEARTHFOLD_DAYS");
    Life life(habits);
    for (int day = 0; day < (days ? std::atoi(days) : visits.days); ++day)
        for (const int hour : visits.hours) life.PlaySession(day, hour);
    if (days) std::puts(life.diary.Text().c_str());
    std::vector<int> dull;
    for (int session = 1; session <= life.diary.session; ++session)
        if (life.diary.sessions[static_cast<std::size_t>(session - 1)].minutes >= 11 &&
            !std::ranges::count(life.diary.news, session, &Resident::Diary::Entry::session))
            dull.push_back(session);
    EXPECT_LE(dull.size(), 1u) << "nothing new in the sessions " << testing::PrintToString(dull);
    double last = 0;
    for (const auto& [session, minute, what] : life.diary.news) {
        EXPECT_LE(std::min(minute, 60.0) - last, 10) << "before " << what;
        last = minute;
    }
    ExpectBoardToOpenOverDays(life.diary, visits, habits.isHasty);
    EXPECT_EQ(life.errors, "");
}

// Whoever is led by the lessons meets everything when it was planned, give or take some minutes.
TEST(Life, TheFirstSessionLeadsToTheBurningHearth) {
    Life life;
    life.PlaySession(0, 0);
    SCOPED_TRACE(life.diary.Text());
    const struct {
        const char* what;
        double from, to;
    } plan[] = {{"lesson 1110", 0, 0.1}, {"TOOLS_3", 0.3, 1},    {"repair 1001", 0.5, 2}, {"level 2", 0.7, 3},
                {"repair 1002", 1, 4},   {"repair 1003", 3, 8},  {"level 3", 3, 8},       {"TIER_UP_BOOSTER_1", 3, 8},
                {"repair 1004", 4, 10},  {"repair 1005", 7, 14}, {"level 4", 7, 15},      {"CHEST_1", 7, 15},
                {"repair 1006", 10, 18}, {"level 5", 10, 19},    {"HIVE_3", 7, 16},       {"lesson 1810", 13, 30},
                {"repair 1007", 12, 30}};
    for (const auto& [what, from, to] : plan) {
        const auto* const entry = life.diary.Find(what);
        ASSERT_TRUE(entry) << what;
        EXPECT_GE(entry->minute, from) << what;
        EXPECT_LE(entry->minute, to) << what;
    }
    EXPECT_EQ(life.errors, "");
}

TEST(Life, EachSessionBringsSomethingNewAndTheFirstHourAllTheTime) {
    ExpectNewsInEachSession({.hours = {0, 5, 12}, .days = 2}, {});
}

TEST(Life, EachSessionIsNewForWhoLivesForEvents) {
    ExpectNewsInEachSession({.hours = {0}, .days = 5}, {.energyForEvents = 90});
}

TEST(Life, EachSessionIsNewForWhoIsHastyAndNeverShops) {
    ExpectNewsInEachSession({.hours = {0}, .days = 2}, {.visitsShop = false, .isHasty = true});
}

TEST(Life, EachSessionIsNewForWhoComesFiveTimesADay) {
    ExpectNewsInEachSession({.hours = {0, 3, 6, 10, 14}, .days = 1}, {.spendsStars = true});
}

// Two lives with the same luck, side by side: in one the game ends with each visit, in the other it stays open while
// the machine sleeps. After the first day the visits are short: levels and repairs can begin an event, too.
TEST(Life, GoesOnWhereTheGameIsNeverEnded) {
    const char* const days = std::getenv("HEARTHFOLD_DAYS");  // then there are two whole visits a day
    const auto live = [&](bool isLeftOpen) {
        Life life({}, isLeftOpen);
        for (int day = 0; day < (days ? std::atoi(days) : 6); ++day)
            for (const int hour : days ? std::vector{8, 20} : std::vector{8})
                life.PlaySession(day, hour, days || day == 0 ? Life::WholeSession : 3);
        if (days) std::puts(life.diary.Text().c_str());
        EXPECT_EQ(life.errors, "");
        return life.diary;
    };
    const Resident::Diary ended = live(false), open = live(true);
    const std::string both = "ended: " + ended.WhatCame() + "left open: " + open.WhatCame();
    if (days) {
        std::puts(both.c_str());
        return;  // when a level brings a letter is luck
    }
    SCOPED_TRACE(both);
    EXPECT_GE(open.letters, ended.letters);
    EXPECT_LE(open.prizesOwed, ended.prizesOwed);
    EXPECT_GE(open.events.size(), ended.events.size());
    EXPECT_LT(open.secondsWithoutEvent, ended.secondsWithoutEvent + 3600);
}

}  // namespace
}  // namespace hearth
