#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/frame/Engine.h"
#include "location/paths/JumpPointFinder.h"
#include "location/walking/GridSurfacesSystem.h"
#include "tests/location/paths/PlainSearch.h"

namespace hearth {
namespace {

// A way across a grid, beside what Boost's A* takes for the same one: its graph is made beforehand.
struct Queries {
    explicit Queries(const benchmark::State& state)
        : grid(static_cast<int>(state.range(0)), static_cast<int>(state.range(0))) {
        Random random(3);
        const float blocked = static_cast<float>(state.range(1)) / 100;
        grid.ForEach([&](Cell& cell) { cell.walkable = random.Value() > blocked; });
        grid.RemoveEnclaves(movement);
        const auto any = [&] {
            while (true)
                if (Cell* cell = grid.GetWalkableCellOrNull(random.Int(0, grid.Width()), random.Int(0, grid.Height())))
                    return cell;
        };
        for (auto& [start, goal] : ends) start = any(), goal = any();
    }
    auto& Next() { return ends[next++ % ends.size()]; }

    static constexpr auto movement = DiagonalMovement::OnlyWhenNoObstacles;
    Grid grid;
    std::array<std::pair<Cell*, Cell*>, 64> ends;
    std::size_t next = 0;
};

void JumpPointSearch(benchmark::State& state) {
    Queries queries(state);
    const auto finder = JumpPointFinder::Create(nullptr, Queries::movement);
    CellPath path;
    for (auto _ : state) {
        const auto [start, goal] = queries.Next();
        benchmark::DoNotOptimize(finder->FindPath(queries.grid, *start, *goal, 1e9f, path).data());
    }
}
void BoostAStar(benchmark::State& state) {
    Queries queries(state);
    PlainSearch plain(queries.grid, Queries::movement);
    for (auto _ : state) {
        const auto [start, goal] = queries.Next();
        benchmark::DoNotOptimize(plain.AStar(*start, *goal));
    }
}
// Cells along an edge, and how many of a hundred are blocked: a garden, a furnished one, and something much larger.
#define GRIDS \
    Args({40, 0})->Args({40, 20})->Args({40, 35})->Args({150, 0})->Args({150, 20})->Unit(benchmark::kMicrosecond)
BENCHMARK(JumpPointSearch)->GRIDS;
BENCHMARK(BoostAStar)->GRIDS;

// The home with all its rooms open.
struct WholeHome {
    WholeHome() {
        PrintLog(false);
        SceneObject& home = Instantiate(*Templates::Get().Find("home"));
        system = home.GetBelow<GridSurfacesSystem>();
        for (const Ref<NavGridSurface>& surface : home.GetAllBelow<NavGridSurface>(true))
            surface->Object().SetActive(true);
    }
    static Vector3 AnyPlace() { return {Random::Get().Float(-14, 28), Random::Get().Float(-14, 21), 0}; }

    Engine engine;
    Ref<GridSurfacesSystem> system;
};

// What a tap on the ground costs: whether there is a way, and which.
void RouteThroughTheHome(benchmark::State& state) {
    WholeHome home;
    for (auto _ : state) {
        const Vector3 from = WholeHome::AnyPlace(), to = WholeHome::AnyPlace();
        const NavigationMethodPtr method = home.system->GetNavigationMethod(from, to);
        if (method->PathExists(from, to, 100)) benchmark::DoNotOptimize(method->CalculatePath(from, to, 100));
    }
}
BENCHMARK(RouteThroughTheHome)->Unit(benchmark::kMicrosecond);

// After furniture has moved, with the first route after it.
void RebuildOfTheHome(benchmark::State& state) {
    WholeHome home;
    for (auto _ : state) {
        home.system->Rebuild();
        home.system->GetNavigationMethod({1, 1, 0}, {16, 6, 0});
    }
}
BENCHMARK(RebuildOfTheHome)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace hearth
