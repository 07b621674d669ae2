#pragma once

#include <optional>
#include <string>
#include <vector>

#include "protocol/record/InitialGridCell.h"
#include "server/core/Session.h"

namespace hearth::server {

inline constexpr int MainBoard = 0;

// What lies on the main board or on that of an event: the profile keeps them in different places.
struct Board {
    int id = MainBoard;
    GridItems& inbox;
    GridItems& mergeGrid;
    BubbleItems& bubbles;
    std::set<int>& unlockedItemIds;
    GridItems* inventory = nullptr;  // belongs to the main one alone

    // All lists in which its items lie.
    std::vector<GridItems*> Places() const;
};

// None when that event is not there.
std::optional<Board> FindBoard(ProfileStructure& profile, int boardId);
std::vector<Board> AllBoards(ProfileStructure& profile);

// What the profile knows of an event; none for the main board.
GameBoardStructure* FindEvent(ProfileStructure& profile, int boardId);

// An item with the next uid, not on any board yet.
Shared<GridItemStructure> NewItem(ProfileStructure& profile, int itemId);
// What lies in a cell at first; none for a free one. Throws ArgumentError for an item that there isn't.
Shared<GridItemStructure> CreateGridItem(Session& session, const std::optional<InitialGridCell>& cell);
// The 63 cells of a board.
GridItems BuildGrid(Session& session, const std::vector<std::vector<std::string>>& rows);

}  // namespace hearth::server
