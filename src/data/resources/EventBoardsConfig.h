#pragma once

#include <vector>

#include "data/resources/BubbleResource.h"
#include "data/resources/QuestResource.h"
#include "engine/record/Maybe.h"
#include "protocol/record/QuestConfigRecords.h"

namespace hearth {

// The configuration of one event board.
struct EventBoardConfig {
    EventBoardConfig() = default;
    // Throws ArgumentError when a quest's id comes twice.
    explicit EventBoardConfig(GameBoardConfigRecord row);

    int boardId = 0;
    QuestTable quests;
    std::vector<BoardLevelConfigRecord> levels;
    std::vector<Shared<const BubbleResource>> bubbles;
};

// The configurations of all event boards.
class EventBoardsConfig {
public:
    // Replaces all of them, or none when one of them is faulty.
    void Register(const std::vector<GameBoardConfigRecord>& rows);

    // None, or an empty list, for a board without a configuration.
    QuestTable* GetQuests(int boardId);
    const std::vector<BoardLevelConfigRecord>& GetLevels(int boardId) const;
    const std::vector<Shared<const BubbleResource>>& GetBubbles(int boardId) const;
    Maybe<BoardLevelConfigRecord> GetLevel(int boardId, int level) const;
    // On the board that is shown.
    Shared<const BubbleResource> GetBubble(int bubbleId) const;

    std::vector<EventBoardConfig> Boards;

private:
    const EventBoardConfig& Find(int boardId) const;
};

}  // namespace hearth
