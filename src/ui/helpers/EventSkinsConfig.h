#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Vector.h"
#include "engine/draw/Sprites.h"

namespace hearth {

// What an event looks like on the buttons that lead to it.
struct EventSkinRecord {
    std::string skinName;
    Ref<Sprite> battlePassBanner, offersTitle;
    Ref<Sprite> menuEventButton;
    Vector3 menuEventButtonPos;
    Vector2 menuEventButtonSize;
    Vector3 menuEventBButtonTimerPos;
    Vector2 menuEventBButtonTimerSize;
    Ref<Sprite> menuOffersButton;
    Vector3 menuOffersButtonPos;
    Vector2 menuOffersButtonSize;
    Vector3 menuOffersButtonTimerPos;
    Vector2 menuOffersButtonTimerSize;
};

struct EventSkinsConfig {
    std::vector<EventSkinRecord> Skins;

    const EventSkinRecord* GetSkin(std::string_view skinName) const {  // none when there is no such one
        const auto found = std::ranges::find(Skins, skinName, &EventSkinRecord::skinName);
        return found == Skins.end() ? nullptr : &*found;
    }
};

}  // namespace hearth
