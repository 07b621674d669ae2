#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "data/store/LocalStore.h"
#include "data/store/SyncRecordsTable.h"
#include "engine/record/Gzip.h"
#include "engine/record/Json.h"
#include "protocol/record/ProfileRecords.h"
#include "tests/board/screen/BoardShell.h"
#include "tests/location/people/LivedInHome.h"

// The open board with an item in every cell and its orders, and the home, both without drawing.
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
        // The server has them by then.
        if (SyncRecordsTable& actions = GameRegister::Get<SyncRecordsTable>(); actions.PendingActionCount() >= 50)
            actions.ClearActions();
        state.ResumeTiming();
        board.board.DropOnCell(0, true, 1);
        store.Commit();
    }
}
BENCHMARK(MergeAndSave)->Unit(benchmark::kMicrosecond);

// The profile that each of them carries into the store, compressed and nothing else.
void MergeAndSaveBare(benchmark::State& state) {
    FullBoard board;
    for (auto _ : state) benchmark::DoNotOptimize(GzipBytes(ToJson(board.player.ToStructure(), JsonForm::Store)));
}
BENCHMARK(MergeAndSaveBare)->Unit(benchmark::kMicrosecond);

// The home with everybody in it, late in the story, without drawing.
void IdleHome(benchmark::State& state) {
    LivedInHome home;
    for (int id = 1001; id <= 1010; ++id) home.profile.completedQuestIds.insert(id);
    home.profile.SetUnlockedQuestsParams({{.id = 1011}, {.id = 1012}});
    GameRegister::Get<QuestWorldStateService>().RespawnRequested.Raise();
    home.quests.InvalidateAll(true, false);
    home.Run(5);
    std::map<CharacterId, Vector3> before;
    for (const Ref<NpcBehavior>& npc : home.home->Npcs()) before[npc->WhoTook()] = home.PlaceOf(npc->WhoTook());
    for (auto _ : state) home.engine.RunFrame(1.0 / 60);
    int moved = 0;
    for (const auto& [id, place] : before) moved += home.PlaceOf(id) != place;
    state.counters["moved"] = moved;
    state.counters["people"] = static_cast<double>(std::ranges::count_if(
        home.home->Npcs(), [](const Ref<NpcBehavior>& npc) { return npc->IsActiveAndEnabled(); }));
}
BENCHMARK(IdleHome)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace hearth
