#include "server/core/AccountStore.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "engine/base/Log.h"

namespace hearth::server {
namespace {

class AccountStoreTest : public testing::Test {
protected:
    AccountStoreTest() : folder(std::filesystem::temp_directory_path() / ("accounts-" + std::to_string(getpid()))) {
        std::filesystem::remove_all(folder);
    }
    ~AccountStoreTest() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder;
};

TEST_F(AccountStoreTest, WhatWasSavedSurvivesBeingKilledAtAnyMoment) {
    int known = 0;
    for (int round = 0; round < 5; ++round) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t child = fork();
        if (child == 0) {
            AccountStore store(folder);
            Account& account = store.Find(1001) ? *store.Find(1001) : store.Create();
            account.profile->name = std::string(20000, 'n');
            for (;;) {
                ++account.profile->stars;
                store.Save(account);
                if (write(ends[1], &account.profile->stars, sizeof(int)) != sizeof(int)) _exit(1);
            }
        }
        close(ends[1]);
        int last = 0;
        for (int i = 0; i <= 3 * round; ++i) ASSERT_EQ(read(ends[0], &last, sizeof(last)), sizeof(last));
        usleep(static_cast<useconds_t>(137 * round));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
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

TEST_F(AccountStoreTest, ABrokenFileCostsOnlyItsOwnPlayer) {
    {
        AccountStore store(folder);
        store.Save(store.Create());
        store.Save(store.Create());
    }
    std::ofstream(folder / "1001.json") << "{\"profile\": {\"id\": 10";
    PrintLog(false);
    AccountStore store(folder);
    PrintLog(true);
    EXPECT_FALSE(store.Find(1001));
    EXPECT_TRUE(store.Find(1002));
    EXPECT_TRUE(std::filesystem::exists(folder / "1001.json.broken"));
    EXPECT_EQ(store.Create().profile->id, 1003);
}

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
