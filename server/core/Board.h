#pragma once

#include <optional>
#include <string>
#include <vector>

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
// The 63 cells of a board from texts such as "TOOLS_2🕸📦".
GridItems BuildGrid(Session& session, const std::vector<std::vector<std::string>>& rows);

}  // namespace hearth::server
