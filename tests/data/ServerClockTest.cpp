#include "data/model/ServerClock.h"

#include <gtest/gtest.h>

#include "core/GameRegister.h"
#include "engine/system/Preferences.h"
#include "tests/engine/frame/TestEngine.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

constexpr int Year = 31'536'000;

TEST(ServerClock, GoesOnFromTheServersTime) {
    const TestFolder folder;
    for (const int run : {1, 2}) {
        TestEngine game;
        ServerClock& clock = GameRegister::Get<ServerClock>();
        const double start = Clock::Get().RealTime();
        const auto passed = [&] { return std::llrint(Clock::Get().RealTime() - start); };
        // The second run knows the last time of the first one, and that it is later now.
        const std::int64_t known = run == 1 ? 0 : Year + 1000;
        EXPECT_GE(clock.Now(), known);
        EXPECT_FALSE(clock.IsSynced());
        clock.SetServerTime(Year - 1);
        EXPECT_FALSE(clock.IsSynced());
        clock.SetServerTime(Year);
        EXPECT_EQ(clock.Now(), Year + passed());
        EXPECT_TRUE(clock.IsSynced());

        clock.SetServerTime(Year + 1000);
        Clock::Get().Advance(2.4);
        EXPECT_EQ(clock.Now(), Year + 1002);
        Clock::Get().Advance(1.2);
        EXPECT_EQ(clock.Now(), Year + 1004);
        Clock::Get().SetNow({});  // the player's own clock is nobody's business
        EXPECT_EQ(clock.Now(), Year + 1004);
        Preferences::Get().Save();
    }
}

}  // namespace
}  // namespace hearth
