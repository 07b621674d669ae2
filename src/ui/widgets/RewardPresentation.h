#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Sprites.h"
#include "protocol/record/TableTexts.h"

namespace hearth {

class Image;

// How an award looks wherever the player sees one.
namespace RewardPresentation {

// None when there is nothing to be shown.
Ref<Sprite> GetIcon(const GenericAwardStructure& award);
void ShowIcon(const GenericAwardStructure& award, Image& image);
std::string GetCountText(const GenericAwardStructure& award);  // "x5"; of a help that lasts, "15 min"

// Names of pictures. That of an item or a help is empty when there is none of this id; a currency has the one that
// prices use, which also exists greyed, with "_shaded" at its end.
std::string GetIconKey(int itemId, AssetKind kind);
inline std::string GetIconKey(const GenericAwardStructure& award) {
    return GetIconKey(award.itemId, award.assetKind);
}

using hearth::MergeSameRewards;
using hearth::ParseAssetKind;

// "CREDITS:50, mug_2:2": kinds, and keys of items or names of helps, each at least once. What is none of these is left
// out.
std::vector<GenericAwardStructure> ParseRewards(std::string_view text);

}  // namespace RewardPresentation

}  // namespace hearth
