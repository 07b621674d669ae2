/*
 * Holds the quests, levels and bubbles of the event boards and finds them by the board's id.
 * Register builds the configurations from rows, and the getters search Boards from the front, so
 * the first of two boards with one id wins. References and pointers to lists and quest tables lead
 * into Boards and end with the next Register; a bubble got as a Shared lives on.
 */
#include "data/resources/EventBoardsConfig.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/base/Error.h"

namespace hearth {

EventBoardConfig::EventBoardConfig(GameBoardConfigRecord row) : boardId(row.boardId), levels(std::move(row.levels)) {
    for (BubbleConfigRecord& bubble : row.bubbles) bubbles.push_back(MakeShared<BubbleResource>(std::move(bubble)));
    for (QuestConfigRecord& quest : row.quests) {
        // Read before the move, since the order in which arguments are evaluated isn't fixed. The
        // error text needs it too.
        const int id = quest.id;
        if (!quests.emplace(id, MakeShared<QuestResource>(std::move(quest))).second)
            throw ArgumentError("board " + std::to_string(boardId) + " has two quests " + std::to_string(id));
    }
}

void EventBoardsConfig::Register(const std::vector<GameBoardConfigRecord>& rows) {
    // The new list is complete before it is assigned, so a row that throws leaves the old boards
    // in place.
    Boards = std::vector<EventBoardConfig>(rows.begin(), rows.end());
}

const EventBoardConfig& EventBoardsConfig::Find(int boardId) const {
    // One empty configuration for all misses, so that the getters can return references to empty
    // lists.
    static const EventBoardConfig none;
    const auto found = std::ranges::find(Boards, boardId, &EventBoardConfig::boardId);
    return found == Boards.end() ? none : *found;
}

// Doesn't go through Find: the caller may change this table, and the shared empty one must stay
// empty.
QuestTable* EventBoardsConfig::GetQuests(int boardId) {
    const auto found = std::ranges::find(Boards, boardId, &EventBoardConfig::boardId);
    return found == Boards.end() ? nullptr : &found->quests;
}

const std::vector<BoardLevelConfigRecord>& EventBoardsConfig::GetLevels(int boardId) const {
    return Find(boardId).levels;
}

const std::vector<Shared<const BubbleResource>>& EventBoardsConfig::GetBubbles(int boardId) const {
    return Find(boardId).bubbles;
}

Maybe<BoardLevelConfigRecord> EventBoardsConfig::GetLevel(int boardId, int level) const {
    // Compares the level's own number, not its place in the list.
    for (const BoardLevelConfigRecord& candidate : GetLevels(boardId))
        if (candidate.level == level) return candidate;
    return {};
}

Shared<const BubbleResource> EventBoardsConfig::GetBubble(int bubbleId) const {
    for (const auto& bubble : GetBubbles(GameRegister::Get<CurrentBoardContext>().BoardId))
        if (bubble->id == bubbleId) return bubble;
    return nullptr;
}

}  // namespace hearth
