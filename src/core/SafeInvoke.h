#pragma once

#include <utility>

#include "engine/base/Callback.h"

namespace hearth::SafeInvoke {

// Calls an action that may be missing. What it throws reaches the caller.
template <class... Parameters, class... Args>
void invoke(const Callback<void(Parameters...)>& action, Args&&... args) {
    action(std::forward<Args>(args)...);
}

// Leaves the call out as well when the component that the action belongs to was destroyed meanwhile.
template <class... Parameters, class... Args>
void invokeIfAlive(const Callback<void(Parameters...)>& action, Args&&... args) {
    action.CallIfAlive(std::forward<Args>(args)...);
}

}  // namespace hearth::SafeInvoke
