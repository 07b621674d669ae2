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
    if (const Maybe<Level> next = config.GetLevel(boardId, level + 1)) return next;
    const Maybe<Level> further = config.GetLevel(boardId, AllFurtherLevels);
    return further && further->experience > 0 ? further : Maybe<Level>();  // else there would be no end of them
}

void EventTrack::AddPoints(GameBoardParams& board, int points) {
    board.experience += points;
    while (board.experience > 0) {
        const Maybe<Level> next = NextLevel(board);
        if (!next || board.experience < next->experience) return;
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
