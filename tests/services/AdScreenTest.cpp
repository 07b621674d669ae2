/*
 * Plays three rewarded videos on the ad screen and checks what the caller is told: one closed
 * after 2 seconds, by button or by the back key, earns nothing, and one closed after 8 seconds
 * earns the reward. All three must run in one shell and in this order, since each is expected to
 * show the next villager's title.
 */
#include <gtest/gtest.h>

#include "core/LocalizedText.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/ui/TestShell.h"

namespace hearth {
namespace {

TEST(AdScreenTest, TheVillagersAreWatchedToTheEndOrNot) {
    const TestFolder folder;
    TestShell shell;
    ScriptedDevice::Use();
    AdvertisingBehaviour& ads = GameRegister::Get<AdvertisingBehaviour>();
    ads.InitAndShowGdprOverlays(nullptr);
    shell.Run(1);
    std::string told, titles;
    const auto watch = [&](double seconds, auto close) {
        ads.ShowRewardedVideo(AdPlacementKind::DailyDealsAds,
                              [&](bool isRewarded) { told += isRewarded ? "yes " : "no "; });
        shell.Run(seconds);
        EXPECT_EQ(shell.TextOf("Placement"), LocalizedText::Localize("AdFor.DailyDealsAds"));
        titles += shell.TextOf("AdTitle") + " ";
        // The texts are read before this, because a second later the screen must be gone.
        close();
        shell.Run(1);
        EXPECT_FALSE(shell.Find("AdTitle"));
    };
    const auto tap = [&] { shell.TapOn("CloseAd"); };
    watch(2, tap);
    watch(8, tap);
    watch(2, [&] { shell.Back(); });
    EXPECT_EQ(told, "no yes no ");
    std::string all;
    for (const char* const title : {"AdBakeryTitle", "AdGardenTitle", "AdRepairsTitle"})
        all += LocalizedText::Localize(title) + " ";
    EXPECT_EQ(titles, all);
}

}  // namespace
}  // namespace hearth
