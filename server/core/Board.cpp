#include "server/core/Board.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace hearth::server {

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
    item->uid = ++profile.gridItemUidSeq;
    item->itemId = itemId;
    return item;
}

GridItems BuildGrid(Session& session, const std::vector<std::vector<std::string>>& rows) {
    GridItems cells;
    for (const std::vector<std::string>& row : rows) {
        for (std::string text : row) {
            const auto takeOut = [&](std::string_view symbol) {
                const std::size_t at = text.find(symbol);
                if (at != std::string::npos) text.erase(at, symbol.size());
                return at != std::string::npos;
            };
            const bool isLocked = takeOut("🕸"), isHidden = takeOut("📦");
            const std::string_view key = Trim(text);
            if (key.empty()) {
                cells.push_back(nullptr);
                continue;
            }
            const ItemConfigRecord* item = session.content.Item(key);
            if (!item) throw FormatError("there is no item \"" + std::string(key) + "\" for the board");
            cells.push_back(NewItem(session.Profile(), item->id));
            cells.back()->flags = static_cast<std::int8_t>((isLocked ? GridItemStructure::Locked : 0) |
                                                           (isHidden ? GridItemStructure::Hidden : 0));
        }
    }
    cells.resize(63);
    return cells;
}

}  // namespace hearth::server
