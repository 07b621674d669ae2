/*
 * Takes the curtain of the start through its life: bound, shown, held twice, and gone once both
 * holds are released.
 */
#include <gtest/gtest.h>

#include "TestShell.h"
#include "engine/system/Preferences.h"
#include "ui/curtain/IntroBehaviour.h"
#include "ui/curtain/IntroScreenLock.h"

namespace hearth {
namespace {

TEST(CurtainTest, RisesWhenTheLastHoldIsReleased) {
    TestShell shell;
    Preferences::Get().SetText("ProfileId", "12345");
    const Ref<SceneObject> curtain = &Instantiate(*Templates::Get().Find("curtain"));
    IntroScreenLock& lock = GameRegister::Get<IntroScreenLock>();
    lock.Bind(curtain->Get<IntroBehaviour>());
    lock.ShowIntro();
    EXPECT_EQ(shell.TextOf("Id"), "ID: 12345");
    const auto first = lock.Hold(), second = lock.Hold();
    lock.SetProfileId("77");
    EXPECT_EQ(Preferences::Get().Text("ProfileId"), "77");

    const Text& patience = *Scene::Get().Find("PleaseWait")->Get<Text>();
    // The 40 seconds spent on the player do not count; afterwards the plea appears between 29 and
    // 31 seconds.
    lock.SetAwaitsPlayer(true);
    shell.Run(40);
    EXPECT_EQ(patience.Alpha(), 0) << "the game waits for the player, not the other way round";
    lock.SetAwaitsPlayer(false);
    shell.Run(29);
    EXPECT_EQ(patience.Alpha(), 0);
    shell.Run(2);
    EXPECT_EQ(patience.Alpha(), 1);

    first->Release();
    // A hold counts once however often it is released, so the second one still keeps the curtain
    // down.
    first->Release();
    shell.Run(2);
    EXPECT_TRUE(curtain);
    second->Release();
    shell.Run(0.9);
    EXPECT_TRUE(curtain);
    shell.Run(0.3);
    EXPECT_FALSE(curtain);
    // With the curtain gone, late calls must still find a lock that bears them.
    lock.Hold()->Release();
    lock.SetProfileId("78");
}

}  // namespace
}  // namespace hearth
