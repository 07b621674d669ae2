#pragma once

#include "engine/base/Ref.h"

namespace hearth {

class PlaylistController;

// Lets the main theme begin softly once the game has started.
struct GamePlaceSwitch {
    Ref<PlaylistController> mainThemeController;
    float ThemeVolumeDefault = 1;  // its own volume, before the fade takes it away

    void CaptureThemeVolume();
    void FadeInTheme() const;
};

}  // namespace hearth
