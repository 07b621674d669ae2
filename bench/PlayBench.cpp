#include <benchmark/benchmark.h>

#include "bench/Memory.h"
#include "engine/system/Application.h"
#include "tests/app/BoardPlayer.h"
#include "tests/engine/system/TestFolder.h"

// Somebody plays the board for an hour, beside the game's own server. What is kept must not grow with it.
namespace hearth {
namespace {

void HourOfPlay(benchmark::State& state) {
    for (auto _ : state) {
        const TestFolder folder;
        WholeGame game;
        game.WaitUntilPlaying();
        BoardPlayer player(game);
        const auto playUntil = [&, start = Clock::Get().Time()](double minutes) {
            while (Clock::Get().Time() < start + minutes * 60) player.Play();
            Application::Get().ReturnMemory();
            return MegabytesNow();
        };
        for (const int minutes : {10, 20, 40, 60})
            state.counters["after_" + std::to_string(minutes)] = playUntil(minutes);
        state.counters["merges"] = player.Done().merges;
    }
}
BENCHMARK(HourOfPlay)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
}  // namespace hearth
