#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/base/Random.h"
#include "location/paths/JumpPointFinder.h"
#include "tests/location/paths/PlainSearch.h"

// A way across a grid, beside what Boost's A* takes for the same one: its graph is made beforehand.
namespace hearth {
namespace {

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

}  // namespace
}  // namespace hearth
