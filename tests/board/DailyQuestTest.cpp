/*
 * Checks how the quests of a day are counted and when the player is told that one is done.
 * DailyAnnouncements is tried alone with stamps written by hand; the rest goes through
 * DailyQuestService with a catalogue built as the server would send it. The order of calls is a
 * catalogue, then Begin(), then the player's actions. Local counting runs on until the next
 * catalogue, whose numbers replace it.
 */
#include <gtest/gtest.h>

#include "board/rules/daily/DailyQuestService.h"
#include "data/model/ServerClock.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/TaskService.h"
#include "tests/data/SmallGame.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

using enum ProductType;

TEST(DailyAnnouncements, TellEachThingOnce) {
    using Stamps = std::vector<DailyAnnouncements::Stamp>;
    using Types = std::vector<ProductType>;
    // A stamp of 0 marks what was done before this run and is not told. The others come by rising
    // stamp, so 71 goes before 72. In the last case the main quest has 71: the quest at 70 is
    // still told, while the one that shares the 71 gives way to the main one.
    const struct {
        const char* when;
        Stamps stamps;
        Types told;
    } cases[] = {
        {"done before this run", {{DailyQuest_MergeItems, 0}, {DailyQuest_SpentCredits, 0}}, {}},
        {"and the main one is left", {{DailyQuest_MergeItems, 0}, {DailyQuest_Main, 70}}, {DailyQuest_Main}},
        {"in the order of their stamps",
         {{DailyQuest_MergeItems, 72}, {DailyQuest_SpentCredits, 71}},
         {DailyQuest_SpentCredits, DailyQuest_MergeItems}},
        {"at once with the main one",
         {{DailyQuest_MergeItems, 70}, {DailyQuest_CompleteTasks, 71}, {DailyQuest_Main, 71}},
         {DailyQuest_MergeItems, DailyQuest_Main}},
    };
    for (const auto& [when, stamps, told] : cases) {
        SCOPED_TRACE(when);
        // Next(true) takes the first announcement and Next(false) the following ones, until there
        // is none. The object is passed in so that a second call meets what the first has left in
        // it.
        const auto tell = [&](DailyAnnouncements& announcements) {
            Types types;
            announcements.Build(stamps);
            for (auto next = announcements.Next(true); next; next = announcements.Next(false)) types.push_back(*next);
            return types;
        };
        DailyAnnouncements announcements;
        EXPECT_EQ(tell(announcements), told);
        const bool isMainLeft = !told.empty() && told.back() == DailyQuest_Main;
        // The same stamps once more: ordinary quests have been told and stay silent, but the main
        // one comes up again.
        EXPECT_EQ(tell(announcements), isMainLeft ? Types{DailyQuest_Main} : Types{}) << "told again";
    }
}

// Two merges, three crystals to spend and an order.
struct Day : TestFolder, SmallGame {
    // The time is set before anything is built on it, as the catalogues take their end from the
    // clock. The listener counts how often a quest is reported as done.
    Day() {
        clock.SetServerTime(1'800'000'000);
        daily.Init();
        daily.TaskCompleted.Add([this] { ++completions; });
    }
    // Plays the server's part. The end is given in seconds from now and holds for the section and
    // its products alike. A claimed catalogue has all four products taken.
    void Catalogue(int merges, int expiresIn = 3600, bool isClaimed = false) {
        const int end = static_cast<int>(clock.Now()) + expiresIn;
        auto section = MakeShared<CatalogSectionStructure>();
        section->sectionId = CatalogSectionId::DailyQuests;
        section->expiryTime = end;
        const auto add = [&](ProductType type, int required, int current) {
            auto product = MakeShared<ProductStructure>();
            product->productType = type;
            product->productRequirement = MakeShared<ProductRequirementStructure>();
            product->productRequirement->required = required;
            product->productRequirement->current = current;
            auto variant = MakeShared<PurchaseVariantStructure>();
            variant->limit = 1;
            // True becomes 1, which is as much as the limit allows, so there is nothing left to
            // take.
            variant->quantity = isClaimed;
            variant->expiryTime = end;
            product->purchaseMethodVariants = {variant};
            section->products.push_back(product);
        };
        add(DailyQuest_CompleteTasks, 1, 0);
        add(DailyQuest_MergeItems, 2, merges);
        add(DailyQuest_SpentCredits, 3, 0);
        // The main quest requires nothing of its own. Whether its turn has come depends on the
        // other three.
        add(DailyQuest_Main, 0, 0);
        profile.ApplyProductsCatalog({.catalogSections = {section}});
    }
    // The merge is recorded as an action, the way by which the daily quests hear of it. No board
    // is needed.
    void Merge() { GameRegister::Get<ProgressSyncService>().RecordAction({.action = MergeActionType::Merge}); }
    // Needs a catalogue first, since without one there is no quest to find.
    int Merges() const { return daily.Find(DailyQuest_MergeItems)->progress->current; }

    ServerClock& clock = GameRegister::Get<ServerClock>();
    DailyQuestService& daily = GameRegister::Get<DailyQuestService>();
    int completions = 0;
};

TEST(DailyQuests, AreCountedUntilTheDayIsDone) {
    Day day;
    day.Merge();
    EXPECT_FALSE(day.daily.IsActive()) << "there is no day yet";
    day.Catalogue(0);
    day.daily.Begin();
    EXPECT_TRUE(day.daily.IsActive());
    // The first merge of two completes nothing, the second does. The third still counts, to 3 of
    // 2, but must not report the quest again.
    day.Merge();
    EXPECT_EQ(day.completions, 0);
    day.Merge();
    day.Merge();
    EXPECT_EQ(day.completions, 1);
    EXPECT_EQ(day.Merges(), 3);
    // Credits that come in are not spent, so the 10 leave the quest alone. The 3 that go out fill
    // it exactly, which makes two quests done and one still open.
    day.profile.AddCredits(10);
    day.profile.AddCredits(-3);
    EXPECT_EQ(day.daily.CountTasks(false).done, 2);
    EXPECT_FALSE(day.daily.IsMainQuestNext());
    GameRegister::Get<TaskService>().TaskCompleted.Raise();
    EXPECT_EQ(day.daily.CountTasks(false).done, 3);
    EXPECT_EQ(day.daily.CountTasks(true).done, 0);
    EXPECT_EQ(day.completions, 3);

    // The server knows better, also when it knows of less.
    day.Catalogue(1);
    // The count of 3 falls back to the server's 1, and the other quests fall back to nothing, so
    // none is done any more.
    EXPECT_EQ(day.Merges(), 1);
    EXPECT_EQ(day.daily.CountTasks(false).done, 0);
    EXPECT_FALSE(day.daily.HasPendingCompletions());
    day.Catalogue(2, 3600, true);
    EXPECT_FALSE(day.daily.IsActive()) << "all is taken";
    // The border lies here: with 15 seconds left the day counts as over, with 16 it can still be
    // played.
    day.Catalogue(0, 15);
    EXPECT_FALSE(day.daily.IsActive()) << "too late";
    day.Catalogue(0, 16);
    EXPECT_TRUE(day.daily.IsActive());
}

TEST(DailyQuests, AreToldAgainOnTheNextDayOfAGameThatStaysOpen) {
    Day day;
    // One service lives through all three rounds. What it remembers as told must go with the old
    // day, or the second round would have nothing to announce.
    for (const char* const when : {"today", "tomorrow", "later"}) {
        SCOPED_TRACE(when);
        day.Catalogue(0);
        day.daily.Begin();  // each morning brings a log-in
        day.Merge();
        day.Merge();
        EXPECT_TRUE(day.daily.BuildAnnouncementQueue());
        EXPECT_EQ(day.daily.NextAnnouncement(true), DailyQuest_MergeItems);
        EXPECT_FALSE(day.daily.BuildAnnouncementQueue()) << "told twice";
        Clock::Get().Advance(86400);
    }
}

TEST(DailyQuests, WhatWasDoneBeforeTheRunIsNotTold) {
    Day day;
    // The catalogue already brings 2 of 2 merges. The quest is done and waits to be claimed, but
    // it was not completed under the player's eyes, so there is nothing to tell.
    day.Catalogue(2);
    day.daily.Begin();
    EXPECT_TRUE(day.daily.HasPendingCompletions());
    EXPECT_FALSE(day.daily.BuildAnnouncementQueue());
}

}  // namespace
}  // namespace hearth
