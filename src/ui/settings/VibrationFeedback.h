#pragma once

#include "core/VibrationBridge.h"

namespace hearth {

// A short tremble in the player's hand when something important happens on the board, if the player likes that.
struct VibrationFeedback {
    bool IsEnabled = false;

    void Vibrate() const {
        if (IsEnabled) VibrationBridge::VibrateLight();
    }
};

}  // namespace hearth
