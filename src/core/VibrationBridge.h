#pragma once

#include "engine/system/outside/OutsideServices.h"

// Lets the phone tremble in the player's hand. A machine on a desk has nothing to shake with and keeps still.
namespace hearth::VibrationBridge {

inline bool HasVibrator() {
    return OutsideServices::Get().vibrator->Exists();
}
// Pauses and vibrations in turn, in milliseconds; from the place `repeat` on again and again, unless that is -1.
inline void Vibrate(const std::vector<std::int64_t>& pattern, int repeat) {
    OutsideServices::Get().vibrator->Vibrate(pattern, repeat);
}
inline void Vibrate(std::int64_t milliseconds = 50) {
    Vibrate({0, milliseconds}, -1);
}
inline void VibrateLight() {
    Vibrate(25);
}
inline void VibrateDouble() {
    Vibrate({0, 50, 50, 50}, -1);
}
inline void Cancel() {
    OutsideServices::Get().vibrator->Cancel();
}

}  // namespace hearth::VibrationBridge
