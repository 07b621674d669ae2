#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <functional>
#include <vector>

#include "app/Options.h"
#include "app/StartGame.h"
#include "app/start/ApplicationManager.h"
#include "bench/Memory.h"
#include "board/screen/MergeMenu.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Window.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Scene.h"
#include "ui/hud/Hud.h"
#include "ui/popups/PopupWindow.h"

// A new player starts the game, in real time and drawn into memory, in a process of its own each time.
namespace hearth {
namespace {

constexpr const char* Windows[] = {"WheelPopup", "InstantOfferPopup", "Pass", "MarathonPopup"};

struct Result {
    double curtain = 0, playable = 0;  // seconds since the start
    double frame = 0;
    double megabytes = 0, everything = 0;  // the second when every window was open once
    double windows[std::size(Windows)] = {};
};

template <class Play>
Result InOwnProcess(Play play) {
    int ends[2];
    if (pipe(ends) != 0) std::abort();
    Result result;
    if (const pid_t child = fork(); child == 0) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        PrintLog(false);
        Clock::Get();  // begins to count
        play(result);
        _exit(write(ends[1], &result, sizeof(result)) == sizeof(result) ? 0 : 1);
    } else {
        waitpid(child, nullptr, 0);
    }
    close(ends[1]);
    if (read(ends[0], &result, sizeof(result)) != sizeof(result)) result = {};
    close(ends[0]);
    return result;
}

constexpr Vector2 Size{1080, 1920};

void Start(Window& window, Result& seen) {
    StartGame({});
    const auto isPlaying = [] {
        const Ref<SceneObject> application = Scene::Get().Find("Application");
        return application && application->Get<ApplicationManager>()->IsPlaying();
    };
    while (!isPlaying() && Clock::Get().RealTime() < 30) {
        window.RunFrame();
        if (seen.curtain == 0 && Scene::Get().Find("Curtain")) seen.curtain = Clock::Get().RealTime();
    }
    window.RunFrame();
    seen.playable = Clock::Get().RealTime();
}

void StartOfTheGame(benchmark::State& state) {
    for (auto _ : state) {
        const Result result = InOwnProcess([](Result& seen) {
            Engine engine;
            Window window(Window::Kind::Shown, Size);
            Start(window, seen);
            seen.megabytes = MegabytesNow();
        });
        state.SetIterationTime(result.playable);
        state.counters["curtain_ms"] = result.curtain * 1000;
        state.counters["megabytes"] = result.megabytes;
    }
}
BENCHMARK(StartOfTheGame)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

// What the game's own thread works, however slow the card and however busy the machine are.
double Worked() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// In seconds, the longest last.
std::vector<double> TimesOf(int frames, Window& window) {
    std::vector<double> times;
    for (int i = 0; i < frames; ++i) {
        const double before = Worked();
        window.RunFrame();
        times.push_back(Worked() - before);
        if (i % 5 == 0) Renderer::Get().ReadPicture();  // a slow card would pile the frames up
    }
    std::ranges::sort(times);
    return times;
}

// From the board, which opens first, to the home: the longest frame on the way, and the usual one there.
void ComingHome(benchmark::State& state) {
    for (auto _ : state) {
        const Result result = InOwnProcess([](Result& seen) {
            Engine engine;
            Window window(Window::Kind::Shown, Size);
            Start(window, seen);
            const auto run = [&](int frames) { return TimesOf(frames, window); };
            run(180);
            MergeMenu::Get().Hide();
            seen.playable = run(60).back();
            seen.frame = run(60)[30];
            seen.megabytes = MegabytesNow();
            for (const Ref<PopupWindow>& popup : Hud::Get().Object().GetAllBelow<PopupWindow>(true)) {
                popup->Object().SetActive(true);
                run(5);
                popup->Object().SetActive(false);
            }
            run(5);
            seen.everything = MegabytesNow();
        });
        state.counters["all_windows_megabytes"] = result.everything;
        state.SetIterationTime(result.playable);
        state.counters["frame_ms"] = result.frame * 1000;
        state.counters["megabytes"] = result.megabytes;
    }
}
BENCHMARK(ComingHome)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

// The second game begins at home. The longest frame when the board opens from there, and when windows with large
// pictures do: for these whoever leads there has them drawn ahead.
void FirstOpenings(benchmark::State& state) {
    DataFolder();  // from here on one game goes on where the last one ended
    const auto play = [](const std::function<void(Window&, Result&)>& then) {
        return InOwnProcess([&](Result& seen) {
            Engine engine;
            Window window(Window::Kind::Shown, Size);
            Start(window, seen);
            TimesOf(180, window);
            then(window, seen);
        });
    };
    play([](Window&, Result&) {});
    for (auto _ : state) {
        const Result result = play([](Window& window, Result& seen) {
            MergeMenu::Get().ShowMainBoard();
            seen.playable = TimesOf(60, window).back();
            MergeMenu::Get().Hide();
            for (std::size_t i = 0; i < std::size(Windows); ++i) {
                PopupWindow& popup = *Hud::Get().Object().Find(Windows[i])->Get<PopupWindow>();
                popup.DrawAhead();
                TimesOf(60, window);
                popup.Object().SetActive(true);
                seen.windows[i] = TimesOf(10, window).back();
                popup.Object().SetActive(false);
            }
        });
        state.SetIterationTime(result.playable);
        for (std::size_t i = 0; i < std::size(Windows); ++i)
            state.counters[std::string(Windows[i]) + "_ms"] = result.windows[i] * 1000;
    }
    SetDataFolder({});
}
BENCHMARK(FirstOpenings)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

void StartOfTheGameBare(benchmark::State& state) {
    for (auto _ : state) {
        const Result result = InOwnProcess([](Result& seen) {
            Engine engine;
            Window window(Window::Kind::Shown, Size);
            window.RunFrame();
            seen.playable = Clock::Get().RealTime();
            Renderer::Get().ReadPicture();
            seen.megabytes = MegabytesNow();
        });
        state.SetIterationTime(result.playable);
        state.counters["megabytes"] = result.megabytes;
    }
}
BENCHMARK(StartOfTheGameBare)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace
}  // namespace hearth
