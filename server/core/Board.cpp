/*
 * Lets the rest of the server treat the main board and event boards alike, though the profile
 * keeps their parts in different fields. A Board holds references into the profile, so a change
 * through it is a change of the profile, and it must not outlive the event it was made from. New
 * items, for whichever board, take their uid from one counter in the profile.
 */
#include "server/core/Board.h"

#include <algorithm>

#include "engine/base/Error.h"

namespace hearth::server {

// The pointers allow changes even though the method is const, because the members are references.
// Bubbles are a list of another type and are not among these.
std::vector<GridItems*> Board::Places() const {
    std::vector<GridItems*> places{&mergeGrid, &inbox};
    if (inventory) places.push_back(inventory);
    return places;
}

std::optional<Board> FindBoard(ProfileStructure& profile, int boardId) {
    if (boardId == MainBoard)
        return Board{MainBoard,          profile.inbox, profile.mergeGrid, profile.bubbles, *profile.unlockedItemIds,
                     &*profile.inventory};
    GameBoardStructure* const event = FindEvent(profile, boardId);
    if (!event) return std::nullopt;
    return Board{boardId, event->inbox, event->mergeGrid, *event->bubbles, *event->unlockedItemIds};
}

std::vector<Board> AllBoards(ProfileStructure& profile) {
    // The main board is always found, so it comes first and needs no check; the events' numbers
    // come from the very list that is searched.
    std::vector<Board> boards{*FindBoard(profile, MainBoard)};
    for (const GameBoardStructure& event : profile.gameBoards) boards.push_back(*FindBoard(profile, event.boardId));
    return boards;
}

GameBoardStructure* FindEvent(ProfileStructure& profile, int boardId) {
    const auto event = std::ranges::find(profile.gameBoards, boardId, &GameBoardStructure::boardId);
    return event == profile.gameBoards.end() ? nullptr : &*event;
}

Shared<GridItemStructure> NewItem(ProfileStructure& profile, int itemId) {
    auto item = MakeShared<GridItemStructure>();
    // The counter holds the last uid given out: from 41 the next item gets 42, and so does the
    // counter.
    item->uid = ++profile.gridItemUidSeq;
    item->itemId = itemId;
    return item;
}

Shared<GridItemStructure> CreateGridItem(Session& session, const std::optional<InitialGridCell>& cell) {
    // A free cell is a null pointer in the grid, not an item, and uses up no uid.
    if (!cell) return nullptr;
    const ItemConfigRecord* kind = session.content.Item(cell->key);
    if (!kind) throw ArgumentError("Invalid cell template key: no such item resource \"" + cell->key + "\"");
    const Shared<GridItemStructure> item = NewItem(session.Profile(), kind->id);
    item->flags = static_cast<std::int8_t>((cell->isLocked ? GridItemStructure::Locked : 0) |
                                           (cell->isHidden ? GridItemStructure::Hidden : 0) |
                                           (cell->isBubble ? GridItemStructure::Bubble : 0));
    return item;
}

GridItems BuildGrid(Session& session, const std::vector<std::vector<std::string>>& rows) {
    GridItems cells;
    for (const std::vector<std::string>& row : rows)
        for (const std::string& text : row) cells.push_back(CreateGridItem(session, InitialGridCell::Parse(text)));
    // Cells are laid row after row, so with rows of 7 the cell in row 2, column 3, both counted
    // from 0, has index 17. Missing cells at the end are filled up as free, and surplus ones are
    // dropped.
    cells.resize(63);
    return cells;
}

}  // namespace hearth::server
