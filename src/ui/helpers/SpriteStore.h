#pragma once

#include "engine/draw/Sprites.h"

namespace hearth {

// Pictures by name, for code that doesn't know whether there is such a one.
struct SpriteStore {
    // None, without a word, for a name that no picture has.
    static Ref<Sprite> GetSprite(std::string_view key) {
        return Sprites::Get().Has(key) ? Sprites::Get().Find(key) : nullptr;
    }
};

}  // namespace hearth
