/*
 * Collects samples of named work in one shared state. Reset empties it, AddCounter gives a counter
 * its index, and StartMonitor clears the counters and sizes the history rows, so the calls must
 * come in that order. From then on EndSample and Measure pass through RecordIfEnabled to Record,
 * which updates the totals, the histogram and the current frame's row. Events go another way, into
 * a ring with its own mutex, whether or not the monitor runs.
 */
#include "core/logging/PerfMonitor.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"

namespace hearth {

void PerfCounter::Clear() {
    std::lock_guard lock(mutex);
    calls = ticks = 0;
    histogram.assign(thresholds.size(), 0);
}

std::string PerfCounter::ToString() const {
    return Format("[{0} ix={1} calls={2} ticks={3}]", name, index, calls, ticks);
}

namespace PerfMonitor {

namespace {

constexpr int UsualHistory = 10800;
constexpr int UsualEvents = 32400;
constexpr std::int64_t TicksPerMicro = 10;

struct State {
    bool isRunning = false;
    double startedAt = 0;
    std::map<std::string, std::unique_ptr<PerfCounter>, std::less<>> counters;
    std::vector<std::int64_t> defaultThresholds;
    FrameProvider frame;
    int firstFrame = 0;
    // A counter with index i owns places 2i (calls) and 2i + 1 (ticks) of a row.
    std::vector<std::vector<std::int64_t>> history;  // of each frame, calls and ticks of each counter

    std::mutex eventMutex;
    std::vector<std::shared_ptr<const CsvRecord>> events;
    std::size_t nextEvent = 0;
};

State& TheState() {
    static State state;
    return state;
}

// Null while the monitor is off, which is how samples are dropped then.
PerfCounter* Find(std::string_view name) {
    State& state = TheState();
    const auto found = state.isRunning ? state.counters.find(name) : state.counters.end();
    return found == state.counters.end() ? nullptr : found->second.get();
}

void Record(PerfCounter& counter, std::int64_t ticks, std::int64_t calls) {
    // A rejected sample leaves totals, histogram and history untouched.
    if (counter.check && !counter.check(calls, ticks)) return;
    State& state = TheState();
    std::lock_guard lock(counter.mutex);
    counter.calls += calls;
    counter.ticks += ticks;
    // Only single calls are sorted by duration, since a batch gives just a sum. With thresholds
    // 100 and 500, a call of 3000 ticks is 300 microseconds and lands in bucket 1; one of 900
    // microseconds lies past the end and is held to bucket 1 as well.
    if (calls == 1 && !counter.histogram.empty()) {
        const auto bucket = std::ranges::upper_bound(counter.thresholds, ticks / TicksPerMicro);
        ++counter.histogram[std::min(static_cast<std::size_t>(bucket - counter.thresholds.begin()),
                                     counter.histogram.size() - 1)];
    }
    const int row = state.frame ? state.frame() - state.firstFrame : -1;
    // Frames outside the history still count in the totals.
    if (row >= 0 && row < static_cast<int>(state.history.size())) {
        std::vector<std::int64_t>& values = state.history[static_cast<std::size_t>(row)];
        values[2 * counter.index] += calls;
        values[2 * counter.index + 1] += ticks;
    }
}

}  // namespace

void Reset(FrameProvider frame, std::vector<std::int64_t> defaultThresholds, int firstFrame, int historyRows,
           int eventCapacity) {
    Stop();
    State& state = TheState();
    state.counters.clear();
    state.defaultThresholds = std::move(defaultThresholds);
    state.firstFrame = firstFrame;
    // Reads `frame` before it is moved away below. Without a provider no row could be chosen, so
    // none are kept.
    state.history.assign(frame ? static_cast<std::size_t>(std::max(historyRows, 0)) : 0, {});
    state.frame = std::move(frame);
    state.events.assign(static_cast<std::size_t>(std::max(eventCapacity, 0)), nullptr);
    state.nextEvent = 0;
}

void Start(const std::map<std::string, std::vector<std::int64_t>>& thresholdsByName, FrameProvider frame,
           int firstFrame, PerfCounter::Check check) {
    Reset(std::move(frame), {}, firstFrame, UsualHistory, UsualEvents);
    for (const auto& [name, thresholds] : thresholdsByName) AddCounter(name, thresholds, check);
    StartMonitor();
}

PerfCounter& AddCounter(const std::string& name) {
    return AddCounter(name, TheState().defaultThresholds, nullptr);
}

PerfCounter& AddCounter(const std::string& name, std::vector<std::int64_t> thresholds, PerfCounter::Check check) {
    auto counter = std::make_unique<PerfCounter>();
    counter->name = name;
    // Taken before the insertion, so the first counter gets 0. The returned reference lasts until
    // Reset or until the same name is added again.
    counter->index = TheState().counters.size();
    counter->thresholds = std::move(thresholds);
    counter->check = std::move(check);
    return *(TheState().counters[name] = std::move(counter));
}

void StartMonitor() {
    State& state = TheState();
    std::size_t places = 0;
    for (const auto& [name, counter] : state.counters) {
        counter->Clear();
        places = std::max(places, 2 * counter->index + 2);
    }
    // Rows are empty until here. Record writes by index without a check, so a counter added later
    // could point past a row's end.
    for (std::vector<std::int64_t>& row : state.history) row.assign(places, 0);
    state.startedAt = Clock::Get().RealTime();
    state.isRunning = true;
}

void Stop() {
    TheState().isRunning = false;
}

bool IsEnabled(std::string_view name) {
    return Find(name) != nullptr;
}

std::int64_t Now() {
    const State& state = TheState();
    return state.isRunning ? static_cast<std::int64_t>((Clock::Get().RealTime() - state.startedAt) * 1e7) : 0;
}

// `startTicks` must come from Now() in the same run, because StartMonitor moves the zero point.
void EndSample(std::string_view name, std::int64_t startTicks) {
    RecordIfEnabled(name, Now() - startTicks, 1);
}

void RecordIfEnabled(std::string_view name, std::int64_t ticks, std::int64_t calls) {
    if (PerfCounter* counter = Find(name)) Record(*counter, ticks, calls);
}

// The action runs at least once, even while the monitor is off. With 1000 microseconds asked and
// 300 per run it runs four times and records 4 calls and 12000 ticks, which stay out of the
// histogram.
void Measure(const std::function<void()>& action, std::int64_t minMicros, std::string_view name) {
    const double start = Clock::Get().RealTime();
    double elapsed = 0;
    std::int64_t calls = 0;
    do {
        action();
        ++calls;
        elapsed = Clock::Get().RealTime() - start;
        // A clock that is held may never come to the end.
    } while (elapsed * 1e6 < static_cast<double>(minMicros) && (elapsed > 0 || !Clock::Get().IsHeld()));
    RecordIfEnabled(name, static_cast<std::int64_t>(elapsed * 1e7), calls);
}

// The pointers are borrowed and end with their counters, at the latest at the next Reset.
std::vector<PerfCounter*> Counters() {
    std::vector<PerfCounter*> list;
    for (const auto& [name, counter] : TheState().counters) list.push_back(counter.get());
    return list;
}

// The buffer is never enlarged: the caller sizes it, with two values for each row.
void History(const PerfCounter& counter, std::vector<std::int64_t>& buffer) {
    std::size_t place = 0;
    for (const std::vector<std::int64_t>& row : TheState().history)
        for (const std::size_t value : {2 * counter.index, 2 * counter.index + 1})
            if (place < buffer.size()) buffer[place++] = value < row.size() ? row[value] : 0;
}

void AddEvent(std::shared_ptr<const CsvRecord> event) {
    State& state = TheState();
    std::lock_guard lock(state.eventMutex);
    if (state.events.empty()) return;
    // With room for three, the fourth event replaces the first.
    state.events[state.nextEvent] = std::move(event);
    state.nextEvent = (state.nextEvent + 1) % state.events.size();
}

// A copy of the ring in slot order: unused slots are null, and after a wrap the newest events may
// stand before older ones. CollectEvents drops the nulls and sorts.
std::vector<std::shared_ptr<const CsvRecord>> Events() {
    State& state = TheState();
    std::lock_guard lock(state.eventMutex);
    return state.events;
}

}  // namespace PerfMonitor

}  // namespace hearth
