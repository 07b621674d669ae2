#pragma once

#include "data/model/GameBoardParams.h"
#include "ui/helpers/GuiConfigsInfo.h"

// What an event looks like: its pictures begin with the name of its skin.
namespace hearth::EventPictures {

// What designers set apart from these names. None for an event that is content with them, as all are.
inline const EventSkinRecord* GetEventSkin(const GameBoardParams& board) {
    return GuiConfigsInfo::Instance().EventSkinsConfig.GetSkin(board.skinName);
}

// Above its pass. None when it has none.
inline Ref<Sprite> Banner(const GameBoardParams& board) {
    const EventSkinRecord* skin = GetEventSkin(board);
    if (skin && skin->battlePassBanner) return skin->battlePassBanner;
    return SpriteStore::GetSprite(board.skinName + "_banner");
}
// Behind its board. None when it is at home on the meadow where the others are.
inline Ref<Sprite> Backdrop(const GameBoardParams& board) {
    return SpriteStore::GetSprite(board.skinName + "_backdrop");
}
// What it counts.
inline Ref<Sprite> Points(const GameBoardParams& board) {
    return SpriteStore::GetSprite(board.skinName + "_points");
}

}  // namespace hearth::EventPictures
