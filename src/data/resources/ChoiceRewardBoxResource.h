#pragma once

#include "data/resources/ItemResource.h"

namespace hearth {

// A box from which the player picks.
struct ChoiceRewardBoxResource : ItemResource {
    using ItemResource::ItemResource;

    Ref<Sprite> IconOpenedSprite() const;  // once the choice is known
};

}  // namespace hearth
