#include "engine/sound/Music.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <numeric>
#include <thread>

#include "engine/content/Instantiate.h"
#include "engine/content/Mistakes.h"
#include "engine/content/Templates.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/MusicStream.h"
#include "engine/sound/SoundFolder.h"
#include "engine/sound/Sounds.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

TEST(PlaylistController, SwitchedOffEveryCallStillCounts) {
    TestEngine run;
    SceneObject& switchObject = Scene::Get().Make("musicController");
    switchObject.SetActive(false);
    Scene::Get().Make("MainThemeController", &switchObject).Add<PlaylistController>();

    PlaylistController& theme = Music::Get().Controller("MainThemeController");
    theme.Start("MainTheme", "Home_music");
    theme.FadeTo(0, 0);
    theme.FadeTo(0.5, 10);
    theme.ChangePiece("Gameplay_music");
    run.engine.RunFor(4, 0.1);
    EXPECT_NEAR(theme.Volume(), 0.2, 0.001);
    theme.FadeTo(1, 8);  // from where it is
    run.engine.RunFor(4, 0.1);
    EXPECT_NEAR(theme.Volume(), 0.6, 0.001);
    run.engine.RunFor(10, 0.1);
    EXPECT_EQ(theme.Volume(), 1);

    theme.ChangePiece("no such piece");
    EXPECT_EQ(theme.Piece(), "Gameplay_music");
}

TEST(PlaylistController, TwoTunesAreNeverHeardAtOnce) {
    TestEngine run;
    Mistakes mistakes;
    const auto theme =
        Instantiate(*Templates::Get().Read(
                        "theme", R"(<PlaylistController playlist="MainTheme" volume="0.5" yieldsTo="Feast Restored"/>)",
                        mistakes))
            .Get<PlaylistController>();
    run.engine.RunFor(1, 0.1);
    EXPECT_EQ(theme->Loudness(), 0.5f);
    Sounds::Get().Play("Click");
    run.engine.RunFor(0.1, 0.1);
    EXPECT_EQ(theme->Loudness(), 0.5f);
    Sounds::Get().Play("Restored");
    run.engine.RunFor(0.6, 0.1);
    EXPECT_NEAR(theme->Loudness(), 0.1f, 1e-5);
    run.engine.RunFor(Sounds::Get().Length("Restored") - 0.6, 0.1);
    EXPECT_LT(theme->Loudness(), 0.15f);
    run.engine.RunFor(2.2, 0.1);
    EXPECT_EQ(theme->Loudness(), 0.5f);
}

// The board opens and the music changes, also in a run whose scene has no music at all.
TEST(PlaylistController, AMissingOneIsSilentAndNoFailure) {
    const TestEngine run;
    int warnings = 0;
    const LogListener listener([&](const LogLine& line) { warnings += line.kind == LogKind::Warning; });
    Music::Get().Controller("AmbientController").Resume();
    Music::Get().Controller("AmbientController").Pause();
    EXPECT_EQ(warnings, 1);
}

// From the end it goes back to the beginning without losing a sample, and a change of volume is never a jump.
TEST(MusicStream, LoopsWithoutAGap) {
    const std::vector<SoundFile> files = SoundFiles("music/Ambient");
    ASSERT_FALSE(files.empty());
    MusicStream stream(files.front().file);
    std::vector<std::int16_t> once(44100 * 2 * 56), again(44100 * 2 * 5), first(44100 * 2 * 5);
    stream.SetVolume(1);
    stream.MixInto(std::span(once).first(2));  // the way to full volume
    stream.MixInto(std::span(once).subspan(2));
    std::copy_n(once.begin(), first.size(), first.begin());
    stream.MixInto(again);
    std::ptrdiff_t differences = 0;
    for (std::size_t i = 2; i < again.size(); ++i) differences += std::abs(again[i] - first[i]) > 1;
    EXPECT_EQ(differences, 0);

    std::vector<std::int16_t> silence(2000);
    stream.SetVolume(0);
    stream.MixInto(silence);
    EXPECT_LT(std::abs(silence.back()), 3);
}

// The player leaves a place and comes back: its music goes on, and the later parts of a long piece are heard too.
TEST(MusicStream, StandsStillWhileItIsSilent) {
    const std::filesystem::path file = SoundFiles("music/Ambient").front().file;
    MusicStream straight(file), interrupted(file);
    std::vector<std::int16_t> there(44100 * 2), away(44100 * 2), back(44100 * 2), expected(44100 * 2);
    for (MusicStream* stream : {&straight, &interrupted}) {
        stream->SetVolume(1);
        stream->MixInto(there);
    }
    for (const float volume : {0.0f, 1.0f}) {  // the way from one to the other
        interrupted.SetVolume(volume);
        interrupted.MixInto(std::span(away).first(2));
        interrupted.MixInto(volume > 0 ? std::span(back) : std::span(away));
    }
    straight.MixInto(std::span(away).first(4));
    straight.MixInto(expected);
    EXPECT_EQ(back, expected);
}

// When the display goes away, its library ends the program at once, and whatever else is to be ended takes its time.
TEST(Mixer, PlaysOnWhileTheProgramEnds) {
    const auto play = [] {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        std::atexit([] { std::this_thread::sleep_for(std::chrono::milliseconds(200)); });
        const TestEngine run;
        Mixer::Get().UseDevice();
        std::vector<std::shared_ptr<MusicStream>> music;
        for (int i = 0; i < 3; ++i) music.push_back(Mixer::Get().Open(SoundFiles("music/Ambient").front().file));
        std::exit(music.front() ? 3 : 4);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(3), "");
}

}  // namespace
}  // namespace hearth
