#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "data/store/LocalStore.h"
#include "tests/board/screen/BoardShell.h"

// The open board with an item in every cell and its orders, without drawing.
namespace hearth {
namespace {

struct FullBoard : BoardShell {
    FullBoard() : BoardShell(Items()) {
        PrintLog(false);
        SampleBoard::BeginOrders({"TOOLS_3 TOOLS_2", "HONEY_5 FLOWERS_5", "BAKERY_4"});
        Run(3);
    }
    static std::string Items() {
        std::string items;
        for (int cell = 0; cell < 63; ++cell) {
            static constexpr const char* some[] = {"TOOLS_3 ",    "FLOWERS_5 ", "#HARVEST_4 ",
                                                   "TOOL_BOX_4 ", "?PAINT_2 ",  "HONEY_5 "};
            items += some[cell % 6];
        }
        return items;
    }
};

// Nobody touches it. Every 31st of these frames redraws all cells. What is allocated are the movements that begin now
// and then: generators that bounce, two items that could be merged.
void IdleBoard(benchmark::State& state) {
    FullBoard board;
    const std::size_t before = allocations;
    for (auto _ : state) board.engine.RunFrame(1.0 / 60);
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(IdleBoard)->Unit(benchmark::kMicrosecond);

// From the moment at which the finger lets go: the rules, all that begins to move, and the game on disk.
void MergeAndSave(benchmark::State& state) {
    FullBoard board;
    LocalStore& store = GameRegister::Get<LocalStore>();
    for (auto _ : state) {
        state.PauseTiming();
        board.player.mergeGrid[0] = SampleBoard::Make("TOOLS_1");
        board.player.mergeGrid[1] = SampleBoard::Make("TOOLS_1");
        board.Run(1);
        state.ResumeTiming();
        board.board.DropOnCell(0, true, 1);
        store.Commit();
    }
}
BENCHMARK(MergeAndSave)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace hearth
