#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/resources/ScreenplayActResource.h"
#include "location/people/Placement.h"

// What an act knows from its row of the table. Where each of several people has parameters of their own, these stand in
// groups in the order of the people. A row with a fault is complained about, and what can't be read keeps its default;
// with another number of groups than people it is empty.
namespace hearth::ActParams {

using Characters = std::vector<CharacterId>;

struct CameraFocusParams {
    std::optional<hearth::ActParams::Characters> Characters;
    int QuestId = -1;
};

struct CharacterActionParams {
    std::string ActionName;
    float Delay = 0;
};

struct CharacterMoveParams {
    float Delay = 0;
    std::vector<std::string> PointNames;
    std::optional<Vector3> LookBegin, LookEnd;
    std::string Animation;
    bool Track = false;
};

struct CharacterLookParams {
    std::optional<Vector3> Look;
    hearth::ActParams::Characters Characters;
    std::string PointName;
    int QuestId = 0;
};

CameraFocusParams ParseCameraFocus(const ScreenplayActResource& row);
std::vector<CharacterActionParams> ParseCharacterActions(const ScreenplayActResource& row,
                                                         const Characters& characters);
// Throws when no quest is open from the start.
std::vector<CharacterPlacementParams> ParseCharacterPlacements(const ScreenplayActResource& row,
                                                               const Characters& characters);
std::vector<CharacterMoveParams> ParseCharacterMoves(const ScreenplayActResource& row, const Characters& characters);
std::vector<CharacterLookParams> ParseCharacterLooks(const ScreenplayActResource& row, const Characters& characters);
std::optional<ItemPlacementParams> ParseItemPlacement(const ScreenplayActResource& row);

}  // namespace hearth::ActParams
