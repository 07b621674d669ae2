#include <benchmark/benchmark.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

#include "app/Options.h"
#include "app/StartGame.h"
#include "app/start/ApplicationManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Scene.h"

// A new player starts the game, in real time and drawn into memory, in a process of its own each time.
namespace hearth {
namespace {

struct Result {
    double curtain = 0, playable = 0;  // seconds since the start
    double megabytes = 0;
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
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        result.megabytes = static_cast<double>(usage.ru_maxrss) / 1024;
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

void StartOfTheGame(benchmark::State& state) {
    for (auto _ : state) {
        const Result result = InOwnProcess([](Result& seen) {
            Engine engine;
            Window window(Window::Kind::Shown, Size);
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
        });
        state.SetIterationTime(result.playable);
        state.counters["curtain_ms"] = result.curtain * 1000;
        state.counters["megabytes"] = result.megabytes;
    }
}
BENCHMARK(StartOfTheGame)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

void StartOfTheGameBare(benchmark::State& state) {
    for (auto _ : state) {
        const Result result = InOwnProcess([](Result& seen) {
            Engine engine;
            Window window(Window::Kind::Shown, Size);
            window.RunFrame();
            seen.playable = Clock::Get().RealTime();
        });
        state.SetIterationTime(result.playable);
        state.counters["megabytes"] = result.megabytes;
    }
}
BENCHMARK(StartOfTheGameBare)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace
}  // namespace hearth
