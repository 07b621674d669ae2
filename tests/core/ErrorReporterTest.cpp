/*
 * Checks how errors become reports and how PerfMonitor counts samples. Reports come from direct
 * calls or from the log, wait until Engine::RunFrame, and then go to the channel given to
 * ErrorReporter::Init. The fixture supplies that channel and stores subjects and bodies. Two
 * counted reports are the limit for a run, whichever thread they come from. Reporter, clock and
 * monitor are shared by the program, so the tests put them back.
 */
#include "core/logging/ErrorReporter.h"

#include <gtest/gtest.h>

#include <thread>

#include "core/logging/PerfEvent.h"
#include "core/logging/PerfMonitor.h"
#include "engine/base/Clock.h"
#include "engine/base/Error.h"
#include "engine/frame/Engine.h"

namespace hearth {
namespace {

// Holds the clock at midnight so that the time in a report is exact, and keeps the console quiet.
// The channel captures this fixture, so TearDown must replace it before the fixture is gone.
class ErrorReporterTest : public testing::Test {
protected:
    void SetUp() override {
        PrintLog(false);
        Clock::Get().Hold(std::chrono::sys_days(std::chrono::year(2026) / 3 / 9));
        ErrorReporter::Init([] { return ErrorReporter::Player{10, "u", 7, "desk"}; },
                            [this](std::string subject, std::string body) {
                                subjects.push_back(std::move(subject));
                                bodies.push_back(std::move(body));
                            });
    }
    void TearDown() override {
        ErrorReporter::Init();
        Clock::Get().Release();
        PrintLog(true);
    }

    Engine engine;
    std::vector<std::string> subjects, bodies;
};

TEST_F(ErrorReporterTest, SendsTwoReportsOfARunInTheNextFrame) {
    const Error error("broken");
    // Only two of the three are sent, and nothing before a frame runs.
    for (int i = 0; i < 3; ++i) ErrorReporter::ReportException(error, true);
    EXPECT_TRUE(subjects.empty());
    engine.RunFrame(0.02);
    ASSERT_EQ(subjects.size(), 2u);
    EXPECT_TRUE(subjects[0].starts_with("EXCEPTION at: ErrorReporterTest.cpp:")) << subjects[0];
    // Stack lines put the place in brackets; the subject takes it without the closing one.
    EXPECT_NE(subjects[0].back(), ')');
    EXPECT_TRUE(bodies[0].starts_with(
        "SocialNetwork: 10, SocialUserId: u, UserId: 7, MainServer: , DeviceModel: desk, Version: 0."))
        << bodies[0];
    EXPECT_NE(bodies[0].find(", GameId: 0, Scene: Main, Stage: 0, UtcNow: 2026-03-09-00:00:00.020, ------, "
                             "EXCEPTION: broken\n\nStacktrace:\nat "),
              std::string::npos)
        << bodies[0];
    // With false as the last argument a report goes out although the limit is reached.
    ErrorReporter::SendReport("uncounted", "text", false);
    engine.RunFrame(0.02);
    EXPECT_EQ(subjects.back(), "uncounted");
}

TEST_F(ErrorReporterTest, HearsTheConsoleFromEveryThread) {
    // Eight threads write 24 lines in all, yet two reports come out. The threads are joined before
    // the frame, so their lines are already there when it runs.
    std::vector<std::thread> threads;
    for (int i = 0; i < 8; ++i)
        threads.emplace_back([] {
            LogError("no exception");
            LogException(Error("of a thread"));
            LogAssertion("wrong");
        });
    for (std::thread& thread : threads) thread.join();
    engine.RunFrame(0.02);
    EXPECT_EQ(subjects.size(), 2u);
    EXPECT_NE(bodies[0].find("Stacktrace:\nat "), std::string::npos);
}

TEST_F(ErrorReporterTest, AFailingReportCausesNoFurtherOnes) {
    int asked = 0;
    // Both the player source and the channel fail. The counter gives each failure a different
    // text, so comparing messages would not be enough to stop a chain of reports.
    ErrorReporter::Init([&asked]() -> ErrorReporter::Player { throw Error("no profile " + std::to_string(++asked)); },
                        [this](std::string, std::string body) {
                            bodies.push_back(std::move(body));
                            throw Error("no channel");
                        });
    ErrorReporter::ReportAssert("at Foo() (Foo.cpp:3)\nat Bar()", "why");
    // Several frames give a chain of failures the time to show itself.
    for (int i = 0; i < 5; ++i) engine.RunFrame(0.02);
    ASSERT_FALSE(bodies.empty());
    EXPECT_LE(bodies.size(), 2u);  // the assertion, then the failure to send it
    // Without a player the report still goes out, only without the line of player data.
    EXPECT_EQ(bodies[0], "ASSERT: why\n\nStacktrace:\nat Foo() (Foo.cpp:3)\nat Bar()\n");
}

TEST(PerfMonitor, CountsSamplesByTimeAndFrame) {
    int frame = 5;
    PerfMonitor::Reset([&frame] { return frame; }, {10, 100}, 5, 2, 2);
    const PerfCounter& counter = PerfMonitor::AddCounter("frame");
    // Recorded before StartMonitor, so it is missing from the totals below.
    PerfMonitor::RecordIfEnabled("frame", 50, 1);
    EXPECT_EQ(PerfMonitor::Now(), 0);
    PerfMonitor::StartMonitor();
    // Ten ticks make a microsecond. The samples come to 52,180 ticks and the later two add 7 and
    // 1, hence 52188; the calls are 5 + 2 + 1 = 8.
    for (const int micros : {9, 10, 99, 100, 5000}) PerfMonitor::RecordIfEnabled("frame", micros * 10, 1);
    frame = 6;
    PerfMonitor::RecordIfEnabled("frame", 7, 2);
    frame = 7;
    PerfMonitor::RecordIfEnabled("frame", 1, 1);
    EXPECT_EQ(counter.histogram, (std::vector<std::int64_t>{2, 4}));
    EXPECT_EQ(counter.ToString(), "[frame ix=0 calls=8 ticks=52188]");
    // Calls and ticks alternate, frame by frame from the oldest. Three places hold both numbers of
    // frame 5 and the calls of frame 6.
    std::vector<std::int64_t> history(3);
    PerfMonitor::History(counter, history);
    EXPECT_EQ(history, (std::vector<std::int64_t>{5, 52180, 2}));

    // There is room for two events, so the oldest, a, is dropped.
    for (const char* name : {"a", "b", "c"}) PerfMonitor::AddEvent(std::make_shared<PerfEvent>(1, 2, name, "x"));
    std::vector<std::shared_ptr<const PerfEvent>> events;
    PerfMonitor::CollectEvents(events);
    ASSERT_EQ(events.size(), 2u);
    EXPECT_TRUE(events[0]->ToCsv().ends_with(";1;2;b;x")) << events[0]->ToCsv();
    // The monitor holds a function that refers to the local frame, so it must be reset before this
    // test returns.
    PerfMonitor::Reset();
}

}  // namespace
}  // namespace hearth
