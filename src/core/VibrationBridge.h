#pragma once

#include <cstdint>
#include <vector>

namespace hearth::VibrationBridge {

// A phone shakes in the player's hand. The machines that we build for lie on a desk and have nothing to shake with, so
// every call is silent here.
inline void Init() {}
inline bool HasVibrator() {
    return false;
}
inline int GetApiLevel() {
    return 0;
}
inline void Vibrate(std::int64_t milliseconds = 50) {}
// Pauses and vibrations in turn, in milliseconds; from the place `repeat` on again and again, unless that is -1.
inline void Vibrate(const std::vector<std::int64_t>& pattern, int repeat) {}
inline void VibrateLight() {
    Vibrate(25);
}
inline void VibrateDouble() {
    Vibrate({0, 50, 50, 50}, -1);
}
inline void VibrateDefault() {}
inline void Cancel() {}

}  // namespace hearth::VibrationBridge
