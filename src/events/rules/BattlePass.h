#pragma once

#include <vector>

#include "events/rules/EventTrack.h"

// The pass of an event that has a board of its own. Each level of its track has an award for everybody and one for
// those who bought the pass; behind the last one stands a chest for every further level.
namespace hearth::BattlePass {

using Level = EventTrack::Level;

std::vector<Level> GetTrack(int boardId);  // levels 1, 2, 3 and so on

// The first level of the track with something to be taken now; 0 for none.
int FindClaimableLevel(const GameBoardParams& board);
// The levels beyond the track whose chest wasn't taken.
std::vector<int> GetWaitingChests(const GameBoardParams& board);

// The levels that the player has gained since the track was last seen. It opens as it was then, and unlocks them one
// after another. There is one memory for all events, so a new one begins to show levels beyond the best one so far.
struct LevelUp {
    int seen = 0, length = 0, level = 0;  // until now, of the track, and reached

    bool IsPending() const { return seen < level && seen <= length; }
    bool BeginsOnTrack() const { return IsPending() && seen < length; }
    bool EndsBeyond() const { return IsPending() && length < level; }
    int ShownLevel() const { return BeginsOnTrack() ? seen : level; }
    // How far the line goes that parts what is reached from what isn't: so many rows, and the chest's when it ends
    // beyond.
    int RowsForLine() const { return BeginsOnTrack() ? level - seen - (EndsBeyond() ? 1 : 0) : 0; }
};
LevelUp GetLevelUp(const GameBoardParams& board);
void RememberLevel(int level);

}  // namespace hearth::BattlePass
