/*
 * Works out an event's levels from its configuration and the player's board: what comes next, how
 * points turn into levels, and what was taken. Behind the last configured level one special row
 * repeats without end.
 */
#include "events/rules/EventTrack.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/resources/EventBoardsConfig.h"

namespace hearth {

namespace {

constexpr int Further = -1;

}  // namespace

Maybe<EventTrack::Level> EventTrack::FurtherLevels(int boardId) {
    // A row that costs nothing is refused, as AddPoints() would never come to an end with it.
    for (const Level& level : GameRegister::Get<EventBoardsConfig>().GetLevels(boardId))
        if (level.level == Further && !level.rewards.empty() && level.experience > 0) return level;
    return {};
}

Maybe<EventTrack::Level> EventTrack::NextLevel(int boardId, int level) {
    const Maybe<Level> next = GameRegister::Get<EventBoardsConfig>().GetLevel(boardId, level + 1);
    return next ? next : FurtherLevels(boardId);
}

void EventTrack::AddPoints(GameBoardParams& board, int points) {
    // Experience counts from the last level reached. If the next levels cost 100 and 150, 270
    // points give two levels and leave 20. Without a next level the points just pile up.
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
    // A level without a state counts as not taken.
    return state != board.battlePassAwardStates->end() && (isPaid ? state->expensive : state->free) > 0;
}

}  // namespace hearth
