/*
 * Looks up how an icon is to be drawn and applies that to an image. GetIconSetting builds the
 * finished record from the loaded settings and the sprite store, and Show turns it into a scale
 * and a pivot.
 */
#include "ui/helpers/GridIconSettingsConfig.h"

#include <algorithm>

#include "engine/content/FieldTypes.h"
#include "engine/content/Settings.h"
#include "engine/ui/Image.h"
#include "ui/helpers/SpriteStore.h"

namespace hearth {

IMPLEMENT_RECORD(IconSettingRecord)
HEARTHFOLD_SETTINGS(GridIconSettingsConfig)

IconSettingRecord GridIconSettingsConfig::GetIconSetting(std::string_view spriteName) const {
    const auto found = std::ranges::find(IconSettings, spriteName, &IconSettingRecord::iconName);
    // A copy, so the multiplication below leaves the loaded settings alone. The result still
    // carries sizeScale, which must not be applied again.
    IconSettingRecord setting = found == IconSettings.end() ? IconSettingRecord() : *found;
    setting.iconSize = setting.iconSize * setting.sizeScale;
    if (!setting.icon) setting.icon = SpriteStore::GetSprite(spriteName);
    return setting;
}

void GridIconSettingsConfig::Show(std::string_view spriteName, Image& image, const Ref<Sprite>& instead) const {
    const IconSettingRecord setting = GetIconSetting(spriteName);
    const Vector2 usual = IconSettingRecord().iconSize, size = setting.iconSize;
    const Vector3 place = setting.iconLocalPosition;
    image.SetSprite(instead ? instead : setting.icon);
    image.GetTransform().SetLocalScale({size.x / usual.x, size.y / usual.y, 1});
    const Vector3 middle = image.Rect().LocalPosition();
    // With place.x 28 and size.x 280 the pivot is 0.4, so the picture's middle lands right of the
    // old spot.
    image.Rect().SetPivot({0.5f - place.x / size.x, 0.5f - place.y / size.y});
    image.Rect().SetLocalPosition(middle);  // in a stretched image the pivot has moved, not the picture
}

GridIconSettingsConfig GridIconSettingsConfig::Load() {
    return LoadSettings<GridIconSettingsConfig>();
}

}  // namespace hearth
