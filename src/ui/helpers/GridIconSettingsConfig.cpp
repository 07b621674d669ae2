#include "ui/helpers/GridIconSettingsConfig.h"

#include <algorithm>

#include "engine/content/FieldTypes.h"
#include "engine/content/Settings.h"
#include "ui/helpers/SpriteStore.h"

namespace hearth {

IMPLEMENT_RECORD(IconSettingRecord)
HEARTHFOLD_SETTINGS(GridIconSettingsConfig)

IconSettingRecord GridIconSettingsConfig::GetIconSetting(std::string_view spriteName) const {
    const auto found = std::ranges::find(IconSettings, spriteName, &IconSettingRecord::iconName);
    IconSettingRecord setting = found == IconSettings.end() ? IconSettingRecord() : *found;
    setting.iconSize = setting.iconSize * setting.sizeScale;
    if (!setting.icon) setting.icon = SpriteStore::GetSprite(spriteName);
    return setting;
}

GridIconSettingsConfig GridIconSettingsConfig::Load() {
    return LoadSettings<GridIconSettingsConfig>();
}

}  // namespace hearth
