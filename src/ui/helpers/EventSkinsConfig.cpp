/*
 * Finds the settings of an event skin by its name, in a list loaded from the game's settings.
 */
#include "ui/helpers/EventSkinsConfig.h"

#include <algorithm>

#include "engine/content/FieldTypes.h"
#include "engine/content/Settings.h"

namespace hearth {

IMPLEMENT_RECORD(EventSkinRecord)
HEARTHFOLD_SETTINGS(EventSkinsConfig)

const EventSkinRecord* EventSkinsConfig::GetSkin(std::string_view skinName) const {
    // With duplicate names the first wins. The pointer leads into Skins itself, so it holds only
    // while that list is unchanged.
    const auto found = std::ranges::find(Skins, skinName, &EventSkinRecord::skinName);
    return found == Skins.end() ? nullptr : &*found;
}

EventSkinsConfig EventSkinsConfig::Load() {
    return LoadSettings<EventSkinsConfig>();
}

}  // namespace hearth
