#pragma once

#include <cstddef>
#include <deque>

#include "engine/base/Callback.h"

namespace hearth {

// The windows that greet the player after the log-in, one after another. Each step either shows a window, which calls
// ScheduleNext when it closes, or calls it itself because there is nothing to show.
class PopupQueue {
public:
    void Enqueue(Action step) { steps_.push_back(std::move(step)); }
    std::size_t Count() const { return steps_.size(); }

    void StartQueue();
    // The next step comes in half a second, and when no other window is open. Without one nothing happens, so any
    // window of the game may call this, also one that was opened inside of a greeting.
    void ScheduleNext();

private:
    void RunNext();

    std::deque<Action> steps_;
    bool isScheduled_ = false;
};

}  // namespace hearth
