#pragma once

#include "data/resources/QuestResource.h"
#include "ui/helpers/SpriteStore.h"

namespace hearth {

// The picture of what a quest repairs; tools when its row names none.
inline Ref<Sprite> PictureOf(const QuestResource& quest) {
    const Ref<Sprite> picture = SpriteStore::GetSprite(quest.markerIcon);
    return picture ? picture : SpriteStore::GetSprite("repair");
}

}  // namespace hearth
