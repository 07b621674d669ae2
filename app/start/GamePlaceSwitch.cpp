/*
 * Remembers the main theme's volume, then silences the theme and fades it back up; without a
 * controller both methods do nothing.
 */
#include "app/start/GamePlaceSwitch.h"

#include "engine/sound/PlaylistController.h"

namespace hearth {

void GamePlaceSwitch::CaptureThemeVolume() {
    if (mainThemeController) ThemeVolumeDefault = mainThemeController->Volume();
}

void GamePlaceSwitch::FadeInTheme() const {
    if (!mainThemeController) return;
    mainThemeController->FadeTo(0, 0);
    mainThemeController->FadeTo(ThemeVolumeDefault, 10);
}

}  // namespace hearth
