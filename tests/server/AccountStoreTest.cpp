/*
 * Kills, corrupts and reopens an account store in a real folder and checks what the next store
 * reads there. A test opens a store, creates player 1001, changes the account in memory and saves
 * it; another store on the same folder then plays the next start of the server. In between, tests
 * overwrite or remove 1001.json, the newest save, and 1001.json.before, the one before it. Reading
 * falls back from the first to the second, and when neither can be read the constructor throws,
 * unless it was given a function that mends the account.
 */
#include "server/core/AccountStore.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <functional>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace hearth::server {
namespace {

class AccountStoreTest : public testing::Test {
protected:
    // The process id keeps test programs that run at the same time apart. Within one process the
    // path is the same for each test, so leftovers go first. The folder isn't made here: a test
    // that writes files before it opens a store has to create it.
    AccountStoreTest() : folder(std::filesystem::temp_directory_path() / ("accounts-" + std::to_string(getpid()))) {
        std::filesystem::remove_all(folder);
    }
    ~AccountStoreTest() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder;
};

// A child saves ever more stars and reports each number only after Save has returned. So whatever
// the parent reads from the pipe must be on disk after the kill. More stars than that are fine, as
// the kill may fall between the save and its report.
TEST_F(AccountStoreTest, WhatWasSavedSurvivesBeingKilledAtAnyMoment) {
    int known = 0;
    for (int round = 0; round < 5; ++round) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t child = fork();
        if (child == 0) {
            AccountStore store(folder);
            // Only the first round creates the player. Later ones go on from the stars they find,
            // so the numbers rise over all rounds.
            Account& account = store.Find(1001) ? *store.Find(1001) : store.Create();
            // A long name makes the save larger, which leaves the kill more room to fall into the
            // middle of one.
            account.profile->name = std::string(20000, 'n');
            for (;;) {
                ++account.profile->stars;
                store.Save(account);
                if (write(ends[1], &account.profile->stars, sizeof(int)) != sizeof(int)) _exit(1);
            }
        }
        // As long as the parent holds a writing end itself, the loop that empties the pipe below
        // would never see its end.
        close(ends[1]);
        int last = 0;
        // Round 0 waits for 1 save, round 4 for 13, and the sleep grows from 0 to 548
        // microseconds, so that the kills come at different moments.
        for (int i = 0; i <= 3 * round; ++i) ASSERT_EQ(read(ends[0], &last, sizeof(last)), sizeof(last));
        usleep(static_cast<useconds_t>(137 * round));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // Saves reported between the last read and the kill count too. The read that finds the end
        // leaves the last number as it is.
        while (read(ends[0], &last, sizeof(last)) == sizeof(last)) {
        }
        close(ends[0]);
        AccountStore store(folder);
        ASSERT_TRUE(store.Find(1001));
        EXPECT_GE(store.Find(1001)->profile->stars, last);
        EXPECT_GE(last, known);
        known = last;
    }
}

// Each save of the first of two players holds one star more than the one before.
TEST_F(AccountStoreTest, ABrokenSaveCostsOnlyWhatWasDoneSinceTheOneBefore) {
    // Only makes the function; the file is overwritten when the case calls it, after the store
    // that wrote it is gone.
    const auto write = [&](const char* text) { return [=, this] { std::ofstream(folder / "1001.json") << text; }; };
    const struct {
        const char* what;
        std::function<void()> breakIt;
        int stars;
        bool isPutAside;
    } cases[] = {{"whole", [] {}, 3, false},
                 {"cut", write("{\"profile\": {\"id\": 10"), 2, true},
                 {"empty", write(""), 2, true},
                 {"another kind", write("{\"profile\": {\"id\": 1001, \"stars\": \"many\"}}"), 2, true},
                 {"nothing in it", write("{}"), 2, true},
                 {"gone", [&] { std::filesystem::remove(folder / "1001.json"); }, 2, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        std::filesystem::remove_all(folder);
        {
            AccountStore store(folder);
            Account& account = store.Create();
            // Saves 1, 2 and 3 stars, so 1001.json holds 3 and the save before it 2. The 4 left in
            // memory is never saved.
            for (account.profile->stars = 1; account.profile->stars <= 3; ++account.profile->stars) store.Save(account);
            store.Save(store.Create());
        }
        c.breakIt();
        PrintLog(false);
        // The second start shows that the first left the folder in order: "cut" gives 2 stars,
        // then 3 after the save below. The player created here isn't saved, so 1003 is free again
        // the next time.
        for (int start = 0; start < 2; ++start) {
            AccountStore store(folder);
            ASSERT_TRUE(store.Find(1001) && store.Find(1002));
            EXPECT_EQ(store.Find(1001)->profile->stars, c.stars + start);
            EXPECT_EQ(store.Create().profile->id, 1003);
            ++store.Find(1001)->profile->stars;
            store.Save(*store.Find(1001));
        }
        PrintLog(true);
        EXPECT_EQ(std::filesystem::exists(folder / "1001.json.broken"), c.isPutAside);
    }
}

// With both saves unreadable the store must not open at all. It is tried twice, since a first try
// that moved the files away would let the second begin with an empty folder.
TEST_F(AccountStoreTest, NobodyBeginsAnewBecauseNothingCanBeRead) {
    {
        AccountStore store(folder);
        Account& account = store.Create();
        store.Save(account);
        ++account.profile->stars;
        store.Save(account);
    }
    for (const char* const file : {"1001.json", "1001.json.before"}) std::ofstream(folder / file) << "?";
    for (int start = 0; start < 2; ++start) EXPECT_THROW(AccountStore{folder}, FileError);
    EXPECT_EQ(*ReadFile(folder / "1001.json"), "?") << "somebody may still mend it";
}

// Somebody else may know more of the player than the save before the last.
TEST_F(AccountStoreTest, ABrokenSaveCanBeMended) {
    {
        AccountStore store(folder);
        Account& account = store.Create();
        for (account.profile->stars = 1; account.profile->stars <= 3; ++account.profile->stars) store.Save(account);
    }
    int starsBefore = -1;
    // The stars it was handed tell what could still be read: -1 means it wasn't called, 2 is the
    // save before the last, 0 an account of which nothing could be read.
    const auto mend = [&](Account& account) {
        starsBefore = account.profile->stars;
        account.profile->stars = 7;
        return true;
    };
    // Each of these stores lives only to the end of its line, so it is closed before the files are
    // overwritten again.
    EXPECT_EQ(AccountStore(folder, mend).Find(1001)->profile->stars, 3);
    EXPECT_EQ(starsBefore, -1) << "nothing is broken";
    PrintLog(false);
    std::ofstream(folder / "1001.json") << "?";
    EXPECT_EQ(AccountStore(folder, mend).Find(1001)->profile->stars, 7);
    EXPECT_EQ(starsBefore, 2);
    for (const char* const file : {"1001.json", "1001.json.before"}) std::ofstream(folder / file) << "?";
    EXPECT_EQ(AccountStore(folder, mend).Find(1001)->profile->stars, 7);
    EXPECT_EQ(starsBefore, 0);
    PrintLog(true);
    EXPECT_EQ(AccountStore(folder).Find(1001)->profile->stars, 7) << "it is saved";
}

// Whoever plays on with a new version goes on with the tasks of the day.
TEST_F(AccountStoreTest, WhatWasDoneTodayIsReadFromOldSavesToo) {
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "1001.json")
        << R"({"profile": {"id": 1001}, "daily": {"day": 20000, "merges": 41, "credits": 3, "orders": 5}})";
    const std::map<ProductType, int> done{{ProductType::DailyQuest_CompleteTasks, 5},
                                          {ProductType::DailyQuest_MergeItems, 41},
                                          {ProductType::DailyQuest_SpentCredits, 3}};
    AccountStore store(folder);
    Account& account = *store.Find(1001);
    EXPECT_EQ(account.daily.done, done);
    // From 42 back to 41, though the account hasn't yet been saved in the new form.
    ++account.daily.done[ProductType::DailyQuest_MergeItems];
    store.Restore(account);
    EXPECT_EQ(account.daily.done, done);
    // Once saved, an empty list has to stay empty; the old counts must not come back.
    account.daily.done.clear();
    store.Save(account);
    EXPECT_TRUE(AccountStore(folder).Find(1001)->daily.done.empty());
}

// Restore changes the account in place, so the reference stays good, and it covers more than the
// profile: the diary entries go as well.
TEST_F(AccountStoreTest, RestoringUndoesWhatWasNotSaved) {
    AccountStore store(folder);
    Account& account = store.Create();
    account.profile->credits = 5;
    store.Save(account);
    account.profile->credits = 0;
    account.diary.resize(3);
    store.Restore(account);
    EXPECT_EQ(account.profile->credits, 5);
    EXPECT_TRUE(account.diary.empty());
}

}  // namespace
}  // namespace hearth::server
