#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Vector.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"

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
BOOST_DESCRIBE_STRUCT(EventSkinRecord, (),
                      (skinName, battlePassBanner, offersTitle, menuEventButton, menuEventButtonPos,
                       menuEventButtonSize, menuEventBButtonTimerPos, menuEventBButtonTimerSize, menuOffersButton,
                       menuOffersButtonPos, menuOffersButtonSize, menuOffersButtonTimerPos, menuOffersButtonTimerSize))

// For events that aren't content with the pictures named after their skin: content/settings/EventSkinsConfig.xml.
struct EventSkinsConfig {
    std::vector<EventSkinRecord> Skins;

    const EventSkinRecord* GetSkin(std::string_view skinName) const;  // none when there is no such one

    static EventSkinsConfig Load();
};
BOOST_DESCRIBE_STRUCT(EventSkinsConfig, (), (Skins))

}  // namespace hearth
