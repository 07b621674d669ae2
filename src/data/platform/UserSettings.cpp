/*
 * Loads the settings at the first call of Get and keeps that one copy until the program ends.
 */
#include "data/platform/UserSettings.h"

#include "engine/content/Settings.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

HEARTHFOLD_SETTINGS(UserSettings)

const UserSettings& UserSettings::Get() {
    static const UserSettings settings = LoadSettings<UserSettings>();
    return settings;
}

}  // namespace hearth
