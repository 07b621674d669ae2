/*
 * Times reading and writing a large configuration, and writing and compressing a profile.
 * Configuration builds one text and keeps it, and both the game's own conversion and Boost.JSON
 * work from it, so their times and byte rates can be set side by side. The profile is made in the
 * same way for its two benchmarks, one of which stops at the text while the other only compresses
 * it.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <boost/json.hpp>

#include "engine/record/Gzip.h"
#include "engine/record/Json.h"
#include "protocol/message/ConfigsPush.h"
#include "protocol/message/SyncMessages.h"
#include "protocol/record/ProfileRecords.h"

// Records as JSON, beside what the JSON library alone needs for the same text.
namespace hearth {
namespace {

// Keeps freed memory in the process: fetching it anew from the system in every round would drown all else.
const bool keepsMemory = mallopt(M_TRIM_THRESHOLD, 1 << 30) && mallopt(M_MMAP_THRESHOLD, 1 << 30);

// As large as a grown game's: 1,000 items with all their texts.
const std::string& Configuration() {
    // Built by the first call and then kept, so later calls only hand out a reference and the
    // timed loops can call this freely.
    static const std::string json = [] {
        ConfigsPush configs;
        configs.configVersion = "1.2.3.4";
        // The list is optional in the message and has to be created before anything can be added.
        auto& items = configs.items.emplace();
        for (int i = 0; i < 1000; ++i) {
            ItemConfigRecord item;
            item.id = 10000 + i;
            item.level = i % 10 + 1;
            item.family = "family" + std::to_string(i / 10);
            item.iconKey = item.family + "_" + std::to_string(item.level);
            item.nameKey = "item." + item.iconKey + ".name";
            item.descriptionKey = "item." + item.iconKey + ".description";
            // Levels 7 to 10, 400 of the 1000 items, get the longer generator fields: i = 8 has
            // level 9 and gets them, i = 15 has level 6 and doesn't.
            if (i % 10 > 5) {
                item.generatedItemsStr = "cup_1:60,cup_2:30,spoon_1:10";
                item.guaranteedItemsStr = "cup_1,cup_1,spoon_1";
                item.rechargeTimeArray = {60, 120, 3600};
                item.maxStoredItems = 20;
                item.rechargeTimeMin = 7.5f;
            }
            item.applicableBoostersStr = "Split,TierUp";
            // Both prices get the same number, from 0 for the first item to 4995 for the last, so
            // the text holds numbers of one to four digits.
            item.bubblePrice = item.sellPrice = 5 * i;
            items.push_back(std::move(item));
        }
        return ToJson(configs);
    }();
    return json;
}

void ReadConfiguration(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(FromJson<ConfigsPush>(Configuration()));
    // Set after the loop, when the number of rounds is known. All four configuration benchmarks
    // count the size of this same text, so their rates can be compared directly.
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * Configuration().size()));
}
BENCHMARK(ReadConfiguration)->Unit(benchmark::kMillisecond);

void ParseConfigurationBare(benchmark::State& state) {
    for (auto _ : state) {
        // Made anew in each round: it hands out memory from large blocks and frees them all at
        // once at the end of the round. The parsed value lives in it and must not outlast it; as a
        // temporary it is gone by the end of the next statement.
        boost::json::monotonic_resource memory;
        benchmark::DoNotOptimize(boost::json::parse(Configuration(), &memory));
    }
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * Configuration().size()));
}
BENCHMARK(ParseConfigurationBare)->Unit(benchmark::kMillisecond);

void WriteConfiguration(benchmark::State& state) {
    // Read once before the loop, so that only the writing is timed.
    const auto configs = FromJson<ConfigsPush>(Configuration());
    for (auto _ : state) benchmark::DoNotOptimize(ToJson(configs));
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * Configuration().size()));
}
BENCHMARK(WriteConfiguration)->Unit(benchmark::kMillisecond);

void WriteConfigurationBare(benchmark::State& state) {
    const boost::json::value configs = boost::json::parse(Configuration());
    for (auto _ : state) benchmark::DoNotOptimize(boost::json::serialize(configs));
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * Configuration().size()));
}
BENCHMARK(WriteConfigurationBare)->Unit(benchmark::kMillisecond);

// What is written after every merge: the board, full, with some generators.
ProfileStructure Profile() {
    ProfileStructure profile;
    profile.name = "Katy";
    for (int i = 0; i < 63; ++i) {
        auto item = MakeShared<GridItemStructure>();
        item->uid = 1000 + 7 * i;
        // Item ids repeat after 40 cells, but uids don't: cell 40 has item 10000 again, as cell 0
        // does, with the uid 1280 instead of 1000.
        item->itemId = 10000 + i % 40;
        // Cells 0, 6, 12 and so on up to 60: 11 generators among 63 items. The first has nothing
        // stored, the last 60.
        if (i % 6 == 0) {
            item->factoryParams = MakeShared<FactoryParamsStructure>();
            item->factoryParams->storedItems = i;
            item->factoryParams->items = {10001, 10002, 10003};
        }
        profile.mergeGrid.push_back(item);
    }
    // Both sets are optional and start out absent. They must be created before the loops below
    // insert through them.
    profile.completedQuestIds.emplace();
    profile.unlockedItemIds.emplace();
    for (int i = 0; i < 200; ++i) profile.unlockedItemIds->insert(10000 + i);
    for (int i = 0; i < 60; ++i) profile.completedQuestIds->insert(i);
    return profile;
}

void WriteProfileForTheStore(benchmark::State& state) {
    // The structure is ready before the loop, so the time is that of the text alone, without
    // gathering the data from a live profile.
    const ProfileStructure profile = Profile();
    for (auto _ : state) benchmark::DoNotOptimize(ToJson(profile, JsonForm::Store));
}
BENCHMARK(WriteProfileForTheStore)->Unit(benchmark::kMicrosecond);

void CompressProfileBare(benchmark::State& state) {
    // The text is made once, outside the loop; the rounds pay for the compression only.
    const std::string json = ToJson(Profile(), JsonForm::Store);
    for (auto _ : state) benchmark::DoNotOptimize(GzipBytes(json));
}
BENCHMARK(CompressProfileBare)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace hearth
