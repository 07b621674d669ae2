#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Error.h"

namespace hearth {

// Several things must be done, in whatever order, before one more can happen: the last of them calls the action, once.
class CompletionFlags {
public:
    explicit CompletionFlags(int count, Action onComplete = nullptr)
        : flags_(count), onComplete_(std::move(onComplete)) {}

    void Set(int index) {
        if (isCompleted_) return;
        At(flags_, index) = true;
        if (!AllSet()) return;
        isCompleted_ = true;
        onComplete_();
    }
    bool AllSet() const { return std::find(flags_.begin(), flags_.end(), false) == flags_.end(); }
    bool Completed() const { return isCompleted_; }

private:
    std::vector<bool> flags_;
    Action onComplete_;
    bool isCompleted_ = false;
};

}  // namespace hearth
