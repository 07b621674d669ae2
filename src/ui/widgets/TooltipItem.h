#pragma once

#include "engine/base/Color.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class Image;
class Text;

// A small picture with its count, in the tooltip of a chest.
class TooltipItem : public Component {
    BOOST_DESCRIBE_CLASS(TooltipItem, (Component), (icon, countText, energyColor, crystalColor, defaultColor), (), ())

public:
    Ref<Image> icon;
    Ref<Text> countText;
    Color energyColor, crystalColor, defaultColor;  // of the count

    void Set(const GenericAwardStructure& award);
};

}  // namespace hearth
