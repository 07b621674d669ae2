#include "engine/system/outside/LocalServices.h"

#include <gtest/gtest.h>

#include "engine/system/Application.h"
#include "engine/system/outside/FrameWatchdog.h"
#include "engine/system/outside/OutsideServices.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// A player who taps twice, or a box that also answers when it closes, must not pay twice.
TEST(StoreGateway, APurchaseAnswersOnceWhateverThePlayerDoes) {
    TestEngine run;
    auto& store = OutsideServices::Local<LocalStoreGateway>();
    Callback<void(bool)> decide;
    // Keeps the answer instead of giving it, so the purchase stays open. The next purchase
    // overwrites decide with its own.
    store.ask = [&](const std::string&, const std::string&, Callback<void(bool)> answer) { decide = answer; };
    std::vector<StoreGateway::Outcome> outcomes;
    const auto buy = [&] {
        store.Buy("hearthfold.bundle.1", "A bundle",
                  [&](const StoreGateway::Result& end) { outcomes.push_back(end.outcome); });
    };
    buy();
    run.engine.RunFor(60, 0.1);
    EXPECT_TRUE(outcomes.empty()) << "the player is still thinking";
    decide(true);
    // The first answer counts: the purchase ends as Paid and this Cancelled never shows up in
    // outcomes.
    decide(false);
    EXPECT_TRUE(outcomes.empty());
    run.engine.RunFor(2, 0.1);
    buy();
    decide(false);
    run.engine.RunFor(2, 0.1);
    EXPECT_EQ(outcomes, (std::vector{StoreGateway::Outcome::Paid, StoreGateway::Outcome::Cancelled}));
}

TEST(FrameWatchdog, NoticesAHangAndNotAWindowThatWasPutAway) {
    TestEngine run;
    FrameWatchdog watchdog(0.1);
    watchdog.Start();
    run.engine.RunFrame(0.1);
    const auto putAway = [&] {
        Application::Get().Paused.Raise();
        watchdog.MarkSent();  // a busy machine may have hung until now
    };
    putAway();
    // Longer than the 0.1 the watchdog was given, so it would be noticed if the pause didn't
    // count.
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    EXPECT_EQ(watchdog.Report(), "");
    run.engine.RunFrame(0.1);
    // Tries until a hang is reported, at most 100 times, so that the test doesn't hang on the
    // timing of a single try.
    for (int i = 0; i < 100 && watchdog.Report().empty(); ++i) watchdog.TestHang();
    EXPECT_NE(watchdog.Report(), "");
    putAway();
    EXPECT_EQ(watchdog.Report(), "");
}

}  // namespace
}  // namespace hearth
