/*
 * Plays named sounds and advances the engine in steps of 0.01 s to see when each one counts as
 * playing. The fixture holds the running engine and the Sounds object, so the results depend on
 * how much engine time RunFor has passed. Names and variations that don't exist give Unknown, and
 * a SoundSwitch component in the scene can silence everything.
 */
#include "engine/sound/Sounds.h"

#include <gtest/gtest.h>

#include "engine/sound/SoundSwitch.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// Nothing here opens a sound device: a headless run must keep the same time.
struct SoundsTest : testing::Test {
    TestEngine run;
    Sounds& sounds = Sounds::Get();

    void RunFor(double seconds) { run.engine.RunFor(seconds, 0.01); }
};

TEST_F(SoundsTest, KeepTimeWithoutADevice) {
    const double length = sounds.Length("Match1");
    EXPECT_GT(length, 0.3);
    EXPECT_EQ(sounds.Play("Match1"), PlayResult::Played);
    EXPECT_EQ(sounds.Play("BoxGrid", {.delay = 0.5}), PlayResult::Scheduled);
    EXPECT_TRUE(sounds.IsPlaying("BoxGrid")) << "what waits counts as playing";
    // Stops 0.02 s before the end, and the next 0.04 s lead 0.02 s past it.
    RunFor(length - 0.02);
    EXPECT_TRUE(sounds.IsPlaying("Match1"));
    RunFor(0.04);
    EXPECT_FALSE(sounds.IsPlaying("Match1"));

    sounds.Play("Match2", {.isLooping = true});
    RunFor(20);
    EXPECT_TRUE(sounds.IsPlaying("Match2"));
    sounds.FadeOut("Match2", 0.5);
    EXPECT_TRUE(sounds.IsPlaying("Match2"));
    RunFor(0.6);
    EXPECT_FALSE(sounds.IsPlaying("Match2"));
}

TEST_F(SoundsTest, VariationsTakeTurnsAndAreToldApart) {
    sounds.Play("Click");
    EXPECT_TRUE(sounds.IsPlaying("Click", "Click1"));
    EXPECT_FALSE(sounds.IsPlaying("Click", "Click2"));
    sounds.Play("Click");
    EXPECT_TRUE(sounds.IsPlaying("Click", "Click2"));
    // Ends Click1 alone, so Click still plays through Click2.
    sounds.Stop("Click", "Click1");
    EXPECT_FALSE(sounds.IsPlaying("Click", "Click1"));
    EXPECT_TRUE(sounds.IsPlaying("Click"));
    EXPECT_EQ(sounds.Play("Click", {.variation = "Click9"}), PlayResult::Unknown);
}

TEST_F(SoundsTest, AnUnknownNameIsOneWarning) {
    int warnings = 0;
    const LogListener listener([&](const LogLine& line) { warnings += line.kind == LogKind::Warning; });
    EXPECT_EQ(sounds.Play("ItemDrop"), PlayResult::Unknown);
    EXPECT_EQ(sounds.Play("ItemDrop"), PlayResult::Unknown);
    EXPECT_FALSE(sounds.IsPlaying("ItemDrop"));
    EXPECT_EQ(sounds.Length("ItemDrop"), 0);
    // The three calls that follow the first one with the same unknown name add no warning.
    EXPECT_EQ(warnings, 1);
}

TEST_F(SoundsTest, TheSwitchInTheSceneEndsWhatPlaysAndWhatWaits) {
    SceneObject& object = Scene::Get().Make("soundController");
    // Switched off before the component arrives, so the switch has never been active when Play is
    // refused.
    object.SetActive(false);
    object.Add<SoundSwitch>();
    EXPECT_EQ(sounds.Play("Match1"), PlayResult::NotPlayed) << "switched off since the start";
    object.SetActive(true);
    EXPECT_EQ(sounds.Play("Match1"), PlayResult::Played);
    sounds.Play("BoxGrid", {.delay = 0.5});
    object.SetActive(false);
    // Switching on again brings back neither the playing nor the waiting sound.
    object.SetActive(true);
    EXPECT_FALSE(sounds.IsPlaying("Match1"));
    EXPECT_FALSE(sounds.IsPlaying("BoxGrid"));
}

}  // namespace
}  // namespace hearth
