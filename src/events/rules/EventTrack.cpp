#include "events/rules/EventTrack.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/resources/EventBoardsConfig.h"

namespace hearth {

namespace {

constexpr int AllFurtherLevels = -1;

}  // namespace

Maybe<EventTrack::Level> EventTrack::NextLevel(int boardId, int level) {
    const EventBoardsConfig& config = GameRegister::Get<EventBoardsConfig>();
    const Maybe<Level> next = config.GetLevel(boardId, level + 1);
    return next ? next : config.GetLevel(boardId, AllFurtherLevels);
}

void EventTrack::AddPoints(GameBoardParams& board, int points) {
    board.experience += points;
    while (const Maybe<Level> next = NextLevel(board)) {
        if (next->experience <= 0 || board.experience < next->experience) return;
        board.experience -= next->experience;
        ++board.level;
    }
}

bool EventTrack::IsTaken(const GameBoardParams& board, int level, bool isPaid) {
    if (!board.battlePassAwardStates) return false;
    const auto state = std::ranges::find(*board.battlePassAwardStates, level, &BattlePassAwardStateStructure::level);
    return state != board.battlePassAwardStates->end() && (isPaid ? state->expensive : state->free) > 0;
}

}  // namespace hearth
