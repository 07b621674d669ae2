/*
 * Loads the user's settings on the first call and keeps them; a default-made object answers when
 * nothing was loaded.
 */
#include "services/UserSettings.h"

#include "engine/content/Settings.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

HEARTHFOLD_SETTINGS(UserSettings)

const UserSettings& UserSettings::Get() {
    static const Shared<UserSettings> settings = LoadSettings<UserSettings>();
    static const UserSettings none;
    return settings ? *settings : none;
}

}  // namespace hearth
