#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "core/collections/CollectionUtils.h"
#include "core/logging/CsvRecord.h"

namespace hearth {

// Times are in ticks of 100 nanoseconds, thresholds in microseconds.
class PerfCounter {
public:
    // Whether a sample of so many calls and ticks counts.
    using Check = std::function<bool(std::int64_t calls, std::int64_t ticks)>;

    std::string name;
    std::size_t index = 0;
    std::vector<std::int64_t> thresholds;
    Check check;

    std::mutex mutex;  // for what follows
    std::int64_t calls = 0, ticks = 0;
    std::vector<std::int64_t> histogram;  // single calls below each threshold; the slowest count with the last one

    void Clear();
    std::string ToString() const;
};

// Counts how often named pieces of work ran and how long they took, in all and frame by frame, for a developer who
// looks for what is slow. Off until it is started; then every sample costs a look-up. Counters are added before that.
namespace PerfMonitor {

using FrameProvider = std::function<int()>;

// Forgets everything. The history keeps calls and ticks of `historyRows` frames, the ring the latest events.
void Reset(FrameProvider frame = nullptr, std::vector<std::int64_t> defaultThresholds = {}, int firstFrame = 0,
           int historyRows = 0, int eventCapacity = 0);
// Measures the named work for three minutes of frames.
void Start(const std::map<std::string, std::vector<std::int64_t>>& thresholdsByName, FrameProvider frame,
           int firstFrame, PerfCounter::Check check);

PerfCounter& AddCounter(const std::string& name);
PerfCounter& AddCounter(const std::string& name, std::vector<std::int64_t> thresholds, PerfCounter::Check check);
void StartMonitor();
void Stop();

bool IsEnabled(std::string_view name);
std::int64_t Now();  // 0 while it is off
void EndSample(std::string_view name, std::int64_t startTicks);
void RecordIfEnabled(std::string_view name, std::int64_t ticks, std::int64_t calls);
// Repeats the action for at least that long.
void Measure(const std::function<void()>& action, std::int64_t minMicros, std::string_view name);

std::vector<PerfCounter*> Counters();
// Calls and ticks of each frame, one after the other, until the buffer is full.
void History(const PerfCounter& counter, std::vector<std::int64_t>& buffer);

void AddEvent(std::shared_ptr<const CsvRecord> event);
std::vector<std::shared_ptr<const CsvRecord>> Events();

// Those events that are of the type, in their order.
template <class Event>
std::vector<std::shared_ptr<const Event>>& CollectEvents(std::vector<std::shared_ptr<const Event>>& list) {
    for (const auto& event : Events())
        if (auto wanted = std::dynamic_pointer_cast<const Event>(event)) list.push_back(std::move(wanted));
    CollectionUtils::sort(list, [](const auto& a, const auto& b) { return a->CompareTo(*b); });
    return list;
}

}  // namespace PerfMonitor

}  // namespace hearth
