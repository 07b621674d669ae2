/*
 * Lets a GreedyPlayer play the shipped tables up to level 10, prints how long each level took, and
 * checks that the pace stays within bounds. The player fills its statistics during PlayTo; Report
 * only reads them. The report is printed before the result is asserted, so a dead end shows its
 * figures too.
 */
#include "GreedyPlayer.h"
#include "engine/base/Text.h"

namespace hearth {
namespace {

std::string Report(const GreedyPlayer& player) {
    std::string report =
        "level  begins after  orders  quests  one takes  at most  taps  merges  energy  hours without energy  longest "
        "order\n";
    // The sum of the levels before this row, as it grows only after the row is written: levels of
    // 2 and 3 minutes begin at 0.0 and 2.0, and the next at 5.0.
    double minutes = 0;
    for (const auto& [level, took] : player.Levels) {
        char line[200];
        // A level without orders divides by 1 and shows 0.0. The waiting is kept in minutes, so 90
        // become 1.5 hours.
        std::snprintf(line, sizeof line, "%5d %8.1f min %7d %7d %6.1f min %8.1f %5d %7d %7d %21.1f  %s\n", level,
                      minutes, took.orders, took.quests, took.openTime / std::max(1, took.orders), took.longest,
                      took.taps, took.merges, took.energy, took.waited / 60, took.longestOrder.c_str());
        minutes += took.minutes;
        report += line;
    }
    report +=
        Format("First order after {0:0.0} minutes, out of energy after {1:0.0}. New on the board:", player.FirstOrder,
               player.FirstEnergyShortage);
    // Sorted by minute instead of family. It has to be a multimap, since families that appear at
    // the same minute would otherwise push each other out.
    std::multimap<double, std::string> news;
    for (const auto& [family, minute] : player.FirstSeen) news.emplace(minute, family);
    for (const auto& [minute, family] : news) report += Format(" {0:0.0} {1}", minute, family);
    return report + "\n";
}

// Whoever changes the tables looks at the report. The bounds are wide: another draw of orders moves a level by minutes.
TEST_F(ShippedGame, ThePaceOfTheTables) {
    GreedyPlayer player(*this, true);  // experience comes with the home's quests
    const bool isDone = player.PlayTo(10);
    std::puts(Report(player).c_str());
    ASSERT_TRUE(isDone) << "a dead end at " << player.Why;

    EXPECT_LT(player.FirstOrder, 0.5);
    EXPECT_GT(player.FirstEnergyShortage, 7);
    EXPECT_LT(player.FirstEnergyShortage, 30);
    // Adds up levels 1 to 3, which is the time until level 4 begins.
    double begin = 0;
    for (int level = 1; level < 4; ++level) {
        EXPECT_LT(player.Levels[level].minutes, 6) << "nothing new for too long at level " << level;
        begin += player.Levels[level].minutes;
    }
    EXPECT_GE(begin, 7) << "the hive comes with level 4";
    EXPECT_LE(begin, 16);
    int quests = 0;
    for (int level = 1; level < 9; ++level) quests += player.Levels[level].quests;
    EXPECT_GE(quests, 13) << "too few stars to restore anything";
    while (profile.inbox.size() > 0 && controller.TakeFromInbox() != -1) continue;
    for (const auto& kind : resources.AllItems()) {
        // Both ranges of ids are left out of the check: 5999 is skipped, 6000 is checked again.
        const bool isOfAnEvent = kind->id >= 13000 || (kind->id >= 5400 && kind->id < 6000);
        if (isOfAnEvent) continue;
        const auto isSeen = [&](const auto& item) { return item && item->ItemRes->family == kind->family; };
        EXPECT_TRUE(player.FirstSeen.contains(kind->family) || std::ranges::any_of(profile.mergeGrid, isSeen))
            << kind->family << " was never on the board";
    }
}

}  // namespace
}  // namespace hearth
