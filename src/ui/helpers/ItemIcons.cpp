// The pictures of what the configuration describes.

#include "data/model/GridItem.h"
#include "data/resources/BuffResource.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "engine/draw/Sprites.h"
#include "ui/helpers/GuiConfigsInfo.h"

namespace hearth {

Ref<Sprite> ItemResource::IconSprite() const {
    return Sprites::Get().Find(iconKey);
}

Ref<Sprite> ChoiceRewardBoxResource::IconOpenedSprite() const {
    // The opened picture is found by name alone: iconKey "box" asks for "box_opened".
    return Sprites::Get().Find(iconKey + "_opened");
}

Ref<Sprite> BuffResource::IconSprite() const {
    return Sprites::Get().Find(name);
}

Ref<Sprite> GridItem::IconSprite() const {
    // The cast is to a reference and throws std::bad_cast if ItemRes is of another type, so
    // IsOpenedChoiceBox may hold for choice boxes only.
    if (IsOpenedChoiceBox()) return dynamic_cast<const ChoiceRewardBoxResource&>(*ItemRes).IconOpenedSprite();
    return GuiConfigsInfo::Instance().GridIconSettingsConfig.GetIconSetting(ItemRes->iconKey).icon;
}

}  // namespace hearth
