/*
 * Runs queued steps one at a time. StartQueue and ScheduleNext lead, after a pause and once the
 * screens aren't busy, to RunNext, which takes one step off and leaves it to that step to call for
 * the next.
 */
#include "economy/rules/PopupQueue.h"

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "engine/base/Guard.h"
#include "notices/ShopScreens.h"

namespace hearth {

namespace {

constexpr double Pause = 0.5;  // seconds

}  // namespace

void PopupQueue::StartQueue() {
    if (!steps_.empty()) Wait::ForSeconds(Pause, [this] { ScheduleNext(); });
}

void PopupQueue::ScheduleNext() {
    if (steps_.empty() || std::exchange(isScheduled_, true)) return;
    Wait::ForSeconds(Pause, [this] {
        Wait::While([] { return GameRegister::Get<ShopScreens>().IsBusy(); }, [this] { RunNext(); });
    });
}

void PopupQueue::RunNext() {
    // Cleared before the step runs, so that a step with nothing to show can schedule its successor
    // from inside.
    isScheduled_ = false;
    if (steps_.empty()) return;
    const Action step = std::move(steps_.front());
    steps_.pop_front();
    // A window that couldn't open will never close.
    if (!Guard(step, [] { return "a window after the log-in"; })) ScheduleNext();
}

}  // namespace hearth
