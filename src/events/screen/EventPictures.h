#pragma once

#include "data/model/GameBoardParams.h"
#include "ui/helpers/SpriteStore.h"

// What an event looks like: its pictures begin with the name of its skin.
namespace hearth::EventPictures {

// Above its pass. None when it has none.
inline Ref<Sprite> Banner(const GameBoardParams& board) {
    return SpriteStore::GetSprite(board.skinName + "_banner");
}
// What it counts.
inline Ref<Sprite> Points(const GameBoardParams& board) {
    return SpriteStore::GetSprite(board.skinName + "_points");
}

}  // namespace hearth::EventPictures
