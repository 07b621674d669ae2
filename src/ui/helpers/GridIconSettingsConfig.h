#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Vector.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"

namespace hearth {

class Image;

// How an icon lies in a cell of the board, from the cell's middle.
struct IconSettingRecord {
    Ref<Sprite> icon;
    std::string iconName;
    Vector3 iconLocalPosition;
    Vector2 iconSize{140, 140};
    float sizeScale = 1;
};
BOOST_DESCRIBE_STRUCT(IconSettingRecord, (), (icon, iconName, iconLocalPosition, iconSize, sizeScale))

// Icons that need another place or size than the usual one, on the board and wherever else an item is shown:
// content/settings/GridIconSettingsConfig.xml.
struct GridIconSettingsConfig {
    std::vector<IconSettingRecord> IconSettings;

    // Always a record of the caller's own, with the final size. The icon is the picture of that name unless the
    // settings say otherwise.
    IconSettingRecord GetIconSetting(std::string_view spriteName) const;
    // In a card, a list or a row: as on the board, in proportion to the room that the layout gives the image. Another
    // picture may take the icon's place.
    void Show(std::string_view spriteName, Image& image, const Ref<Sprite>& instead = nullptr) const;

    static GridIconSettingsConfig Load();
};
BOOST_DESCRIBE_STRUCT(GridIconSettingsConfig, (), (IconSettings))

}  // namespace hearth
