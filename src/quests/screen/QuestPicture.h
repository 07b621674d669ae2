#pragma once

#include "data/resources/QuestResource.h"
#include "ui/helpers/SpriteStore.h"

namespace hearth {

// What a quest is about; tools when its table names no picture.
inline Ref<Sprite> PictureOf(const QuestResource& quest) {
    const Ref<Sprite> picture = SpriteStore::GetSprite(quest.markerIcon);
    return picture ? picture : SpriteStore::GetSprite("repair");
}

}  // namespace hearth
