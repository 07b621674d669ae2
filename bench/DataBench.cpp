/*
 * Times the work on the game's live data: registering item rows, turning the profile into JSON,
 * applying a record to it, and a save with its commit, beside compression alone. Game builds on
 * the rows from Items and fills a profile with the items they describe. Each benchmark makes its
 * own Game before its loop, so that this setup stays out of the measured time.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "data/store/LocalStore.h"
#include "data/store/PlayerProfileRepository.h"
#include "data/store/SyncRecordsTable.h"
#include "engine/base/Log.h"
#include "engine/frame/Engine.h"
#include "engine/record/Gzip.h"
#include "engine/record/Json.h"
#include "protocol/record/ProfileRecords.h"

// The game's live data: a configuration taken over, a profile saved and read.
namespace hearth {
namespace {

const bool keepsMemory = mallopt(M_TRIM_THRESHOLD, 1 << 30) && mallopt(M_MMAP_THRESHOLD, 1 << 30);

std::vector<ItemConfigRecord> Items(int count) {
    std::vector<ItemConfigRecord> items;
    for (int i = 0; i < count; ++i) {
        ItemConfigRecord& item = items.emplace_back();
        item.id = 10000 + i;
        item.level = i % 10 + 1;
        item.family = "family" + std::to_string(i / 10);
        item.iconKey = item.family + "_" + std::to_string(item.level);
        item.applicableBoostersStr = "SPLIT_BOOSTER,TIER_UP_BOOSTER";
        // Levels 1 to 6 stay plain; levels 7 to 10, 400 of 1000 rows, get the generator fields.
        // Row 17 has 17 % 10 = 7 and so is a generator of level 8.
        if (i % 10 <= 5) continue;
        item.generatedItemsStr = "family0_1:60,family0_2:30,family1_1:10";
        // Only families with an odd number have guaranteed items: row 6 (family0) gets an empty
        // text, row 16 (family1) the list.
        item.guaranteedItemsStr = i % 20 < 10 ? "" : "family0_1,family0_2:2,family3_1";
        item.rechargeTimeArray = {60, 120, 3600};
        item.dropsPerRecharge = 20;
    }
    return items;
}

// A full board of a player who has come far.
struct Game {
    Game() {
        PrintLog(false);
        resources.RegisterItems(Items(1000));
        // The items must be registered by now, since GetItem looks them up by id. Steps of 7 mix
        // levels and families: cell 1 gets 10007, a generator of level 8, and cell 2 gets 10014, a
        // plain item of level 5.
        for (int i = 0; i < PlayerProfile::gridSize; ++i)
            profile.mergeGrid[static_cast<std::size_t>(i)] =
                profile.AssignUid(GridItem::Create(resources.GetItem(10000 + 7 * i)));
        for (int i = 0; i < 400; ++i) profile.unlockedItemIds.insert(10000 + i);
        for (int i = 0; i < 60; ++i) profile.completedQuestIds.insert(i);
    }
    // Declared first, so it is constructed before the two references below are fetched, and
    // destroyed after everything else here.
    Engine engine;
    ResourceManager& resources = GameRegister::Get<ResourceManager>();
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
};

void RegisterItems(benchmark::State& state) {
    Game game;
    // With 1000 rows these are the same ids that Game has registered already, so even the first
    // timed round meets a configuration that is in place.
    const auto rows = Items(static_cast<int>(state.range()));
    for (auto _ : state) game.resources.RegisterItems(rows);
}
BENCHMARK(RegisterItems)->Arg(1000)->Unit(benchmark::kMicrosecond);

void ProfileToJson(benchmark::State& state) {
    Game game;
    for (auto _ : state) benchmark::DoNotOptimize(ToJson(game.profile.ToStructure(), JsonForm::Store));
}
BENCHMARK(ProfileToJson)->Unit(benchmark::kMicrosecond);

void ProfileFromRecord(benchmark::State& state) {
    Game game;
    const ProfileStructure record = game.profile.ToStructure();
    for (auto _ : state) game.profile.Apply(record, true);
}
BENCHMARK(ProfileFromRecord)->Unit(benchmark::kMicrosecond);

// What a merge adds to its rules: two tables are marked, and the frame's end commits them. The thread that carries them
// into their files runs beside it, as in the game.
void SaveOperation(benchmark::State& state) {
    Game game;
    auto& repository = GameRegister::Get<PlayerProfileRepository>();
    repository.Load();
    repository.ApplyServerSnapshot(game.profile.ToStructure(), true);
    auto& actions = GameRegister::Get<SyncRecordsTable>();
    auto& store = GameRegister::Get<LocalStore>();
    for (auto _ : state) {
        // A reference into the grid: the assignment changes the board itself, and the action below
        // takes its target from the same new item.
        Shared<GridItem>& cell = game.profile.mergeGrid[5];
        cell = game.profile.AssignUid(GridItem::Create(game.resources.GetItem(10002)));
        repository.Save();
        // Without this the pending actions would pile up, and the cost of a round would depend on
        // how long the benchmark runs. The clearing is part of the measured time.
        if (actions.PendingActionCount() == 50) actions.ClearActions();
        actions.AddAction({.sourceItemUids = {1, 2}, .targetItems = {GridItem::ToStructure(cell)}, .serverTime = 1}, 0);
        store.Commit();
    }
}
BENCHMARK(SaveOperation)->Unit(benchmark::kMicrosecond);

// The same bytes compressed, for comparison.
void CompressProfileBare(benchmark::State& state) {
    Game game;
    const std::string json = ToJson(game.profile.ToStructure(), JsonForm::Store);
    // The doubled text is put together anew in each round, so this joining is timed along with the
    // compression.
    for (auto _ : state) benchmark::DoNotOptimize(GzipBytes(json + json));
}
BENCHMARK(CompressProfileBare)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace hearth
