#include "engine/base/PendingWork.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <list>
#include <mutex>

#include "engine/base/Clock.h"

namespace hearth {

namespace {

struct Sleeper {
    double until;
    bool isWaitedFor;  // its slowness is what some pending work waits for
};

struct Ledger {
    std::mutex mutex;
    std::condition_variable_any changed;
    int forClock = 0;
    int inRealTime = 0;
    std::list<Sleeper> sleepers;

    bool MayClockMove() const {
        const double now = Clock::Get().RealTime();
        const auto asleep = std::count_if(sleepers.begin(), sleepers.end(), [&](const Sleeper& sleeper) {
            return sleeper.isWaitedFor && sleeper.until > now;
        });
        return forClock <= asleep;
    }
};

Ledger& TheLedger() {
    static Ledger& ledger = *new Ledger;  // threads may still hold work while the program ends
    return ledger;
}

}  // namespace

PendingWork::PendingWork(Pace pace) : pace_(pace) {
    Ledger& ledger = TheLedger();
    std::lock_guard lock(ledger.mutex);
    ++(pace_ == Pace::ClockWaits ? ledger.forClock : ledger.inRealTime);
}

PendingWork::~PendingWork() {
    Ledger& ledger = TheLedger();
    std::lock_guard lock(ledger.mutex);
    --(pace_ == Pace::ClockWaits ? ledger.forClock : ledger.inRealTime);
    // Whoever gave up on a slow server must not let the clock run during its next exchange.
    if (ledger.forClock == 0)
        for (Sleeper& sleeper : ledger.sleepers) sleeper.isWaitedFor = false;
    ledger.changed.notify_all();
}

void PendingWork::AwaitTurn(double step) {
    Ledger& ledger = TheLedger();
    std::unique_lock lock(ledger.mutex);
    if (!ledger.sleepers.empty()) ledger.changed.notify_all();  // the last step may have been the one they wait for
    ledger.changed.wait(lock, [&] { return ledger.MayClockMove(); });
    if (ledger.inRealTime > 0)
        ledger.changed.wait_for(lock, std::chrono::duration<double>(step), [&] { return ledger.inRealTime == 0; });
}

bool PendingWork::Sleep(double seconds, std::stop_token stop) {
    Ledger& ledger = TheLedger();
    std::unique_lock lock(ledger.mutex);
    const Clock& clock = Clock::Get();
    const auto self = ledger.sleepers.insert(ledger.sleepers.end(), {clock.RealTime() + seconds, true});
    ledger.changed.notify_all();
    const auto isOver = [&] { return clock.RealTime() >= self->until; };
    // A held clock moves with the frames, which wake us; a free one moves by itself.
    while (!stop.stop_requested() && !isOver()) {
        if (clock.IsHeld())
            ledger.changed.wait_for(lock, stop, std::chrono::milliseconds(20), isOver);
        else
            ledger.changed.wait_for(lock, stop, std::chrono::duration<double>(self->until - clock.RealTime()), isOver);
    }
    const bool isDone = isOver();
    ledger.sleepers.erase(self);
    ledger.changed.notify_all();
    return isDone;
}

}  // namespace hearth
