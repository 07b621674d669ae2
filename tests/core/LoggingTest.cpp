/*
 * Checks the log file of MobileLogger, the switches of ConsoleLog and the shortening of addresses
 * by ShownUrl. MobileLogger collects lines, writes them in the background or on Flush, starts its
 * file over on a new day and keeps lines that could not be written. The fixture gives it a folder
 * and a held clock, so stamps are exact. Logger, clock and console switches are shared by the
 * program and are put back after each test.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <algorithm>
#include <thread>

#include "../engine/system/TestFolder.h"
#include "core/logging/ConsoleLog.h"
#include "core/logging/MobileLogger.h"
#include "core/logging/ShownUrl.h"
#include "engine/base/Clock.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"

namespace hearth {
namespace {

using namespace std::chrono_literals;

class MobileLoggerTest : public testing::Test {
protected:
    void SetUp() override {
        PrintLog(false);
        // 8:00 UTC with an offset of 120 minutes shows as 10:00 in the stamps.
        Clock::Get().Hold(morning, 120min);
        MobileLogger::Open(folder);  // takes what other tests have written
        std::filesystem::remove_all(folder);
        MobileLogger::Open(folder);
    }
    // Flushes while the folder is still there, so that no line of this test is left waiting for
    // the next one.
    void TearDown() override {
        MobileLogger::Flush();
        Clock::Get().Release();
        PrintLog(true);
        std::filesystem::remove_all(folder);
    }

    // 10:00 by the player's clock.
    const DateTime morning = std::chrono::sys_days(std::chrono::year(2026) / 3 / 9) + 8h;
    // The order of these members matters: folder is built from place, and file from folder.
    const TestFolder place;
    const std::filesystem::path folder = place.path / "data";
    const std::filesystem::path file = folder / "logs" / "Application.log";
};

TEST_F(MobileLoggerTest, StampsItsLinesAndMirrorsTheBareMessage) {
    std::vector<std::string> console;
    LogListener listener([&console](const LogLine& line) { console.push_back(line.message); });
    MobileLogger::Log("one", true);
    Clock::Get().Advance(1.125);
    MobileLogger::Warning("two", true);
    MobileLogger::Error("", FormatError("three"), true);
    // An event carries the time in milliseconds since 1970 in UTC, whatever the player's offset,
    // and is not mirrored to the console.
    MobileLogger::LogEvent("tap", 3, {"x", 2.5});
    // Nothing was flushed, yet the text has to contain the lines just logged.
    const std::string text = MobileLogger::ReadAll();
    EXPECT_TRUE(
        text.starts_with("10:00:00.000+02:00  one\n10:00:01.125+02:00  WARNING: two\n"
                         "10:00:01.125+02:00  ERROR: FormatError: three\nat "))
        << text;
    EXPECT_TRUE(text.ends_with("  1773043201125;tap;3;x;2.5\n")) << text;
    EXPECT_EQ(console, (std::vector<std::string>{"one", "two", "FormatError: three"}));

    struct stat info{};
    ASSERT_EQ(stat(file.c_str(), &info), 0);
    // Only the owner may read and write the file.
    EXPECT_EQ(info.st_mode & 0777, 0600u);
}

TEST_F(MobileLoggerTest, KeepsAllLinesOfTheNewDayWhileThreadsWriteOverMidnight) {
    MobileLogger::Log("yesterday");
    MobileLogger::Flush();
    constexpr int Threads = 4;
    int lines[Threads] = {};
    std::atomic<bool> isNewDay = false;
    std::vector<std::thread> threads;
    for (int thread = 0; thread < Threads; ++thread)
        threads.emplace_back([&, thread] {
            // Until the day turns, left does not fall and the thread keeps writing; afterwards
            // each line takes one off. Only its own thread touches lines[thread], and the test
            // reads it after the join.
            for (int left = 1000; left > 0; left -= isNewDay)
                MobileLogger::Log(Format("{0} {1}", thread, lines[thread]++));
        });
    std::this_thread::sleep_for(3ms);
    // 14.5 hours after 10:00 it is 00:30 of the next day. The clock moves before the flag is set,
    // so a line begun after seeing the flag bears the new time.
    Clock::Get().Advance(14.5 * 3600);
    isNewDay = true;
    for (std::thread& thread : threads) thread.join();

    const std::string text = MobileLogger::ReadAll();
    EXPECT_EQ(text.find("yesterday"), std::string::npos);
    int next[Threads] = {}, newLines = 0;
    for (const std::string_view line : Split(Trim(text), '\n')) {
        const auto words = Split(line.substr(line.find("  ") + 2), ' ');
        const int thread = *ParseInt(words[0]), number = *ParseInt(words[1]);
        // The file may begin anywhere in each thread's lines, but from there on none is missing.
        if (next[thread] != 0) EXPECT_EQ(number, next[thread]) << thread;
        next[thread] = number + 1;
        newLines += line.starts_with("00:30");
    }
    // The last line that each thread wrote is in the file.
    EXPECT_TRUE(std::ranges::equal(next, lines));
    // A thread may have written its line just before midnight and seen the flag only afterwards.
    // That line counts as one of its 1000, so 999 are certain.
    EXPECT_GE(newLines, Threads * 999);
}

TEST_F(MobileLoggerTest, WritesLinesWithoutBeingAsked) {
    MobileLogger::Log("by itself");
    // Waits up to about a minute for the background writing; a file that exists but is still empty
    // does not count.
    for (int i = 0; i < 60'000 && (!std::filesystem::exists(file) || std::filesystem::file_size(file) == 0); ++i)
        std::this_thread::sleep_for(1ms);
    EXPECT_GT(std::filesystem::file_size(file), 0u);
}

TEST_F(MobileLoggerTest, KeepsWhatCouldNotBeWritten) {
    MobileLogger::Log("first");
    MobileLogger::Flush();
    // Without its folder the file cannot be written, so the lines have to wait in memory.
    std::filesystem::remove_all(folder);
    std::vector<std::string> console;
    LogListener listener([&console](const LogLine& line) { console.push_back(line.message); });
    MobileLogger::Log("lost?");
    MobileLogger::Flush();
    MobileLogger::Log(std::string(100, 'x'));
    MobileLogger::Flush();
    // These lines are not mirrored, so the one console line is about the failed writing. It
    // appears once although two flushes failed.
    EXPECT_EQ(console.size(), 1u);
    // 1200 lines of 1000 characters exceed the limit of 1 << 20 bytes, so the oldest are dropped,
    // "lost?" among them.
    for (int i = 0; i < 1200; ++i) MobileLogger::Log(std::string(1000, 'x'));
    MobileLogger::Log("newest");
    MobileLogger::Flush();
    std::filesystem::create_directories(file.parent_path());
    const std::string text = MobileLogger::ReadAll();
    EXPECT_EQ(text.find("lost?"), std::string::npos);
    EXPECT_TRUE(text.ends_with("newest\n"));
    EXPECT_GT(text.size(), 500'000u);
    EXPECT_LE(text.size(), 1u << 20);
    // The colon of a stamp such as 10:00 shows that the text begins with a whole line, not in the
    // middle of a cut one.
    EXPECT_EQ(text[2], ':');
}

TEST(ConsoleLog, WritesWhatIsSwitchedOn) {
    PrintLog(false);
    std::vector<std::string> console;
    LogListener listener([&console](const LogLine& line) { console.push_back(line.message); });
    ConsoleLog& log = LogFactory::GetLogger("platform");
    log.Trace("no");
    log.isDebugEnabled = true;
    // Debug was switched on through the logger called "platform" and works for another name as
    // well, so the names share their switches.
    LogFactory::GetLogger("another").Debug("yes");
    log.isDebugEnabled = log.isInfoEnabled = log.isErrorEnabled = false;
    log.Error("no");
    log.Info("no");
    // Warnings come out while the debug, info and error switches are off.
    log.Warn("always");
    EXPECT_EQ(console, (std::vector<std::string>{"DEBUG yes", "always"}));
    // The switches outlive the test, so they go back to their defaults.
    log = ConsoleLog();
    PrintLog(true);
}

TEST(ShownUrl, HasNoKey) {
    // A path part of 64 letters is replaced by three stars, in the middle or at the end; addresses
    // without such a part stay as they are.
    const std::string key(64, 'A');
    EXPECT_EQ(ShownUrl("http://127.0.0.1:80/" + key + "/stats/"), "http://127.0.0.1:80/***/stats/");
    EXPECT_EQ(ShownUrl("http://127.0.0.1:80/" + key), "http://127.0.0.1:80/***");
    for (const char* const open : {"", "http://localhost", "https://play.example.org/game/stats/"})
        EXPECT_EQ(ShownUrl(open), open);
}

}  // namespace
}  // namespace hearth
