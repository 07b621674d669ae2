#pragma once

#include "data/model/GameBoardParams.h"
#include "protocol/record/QuestConfigRecords.h"

// What an event gives for its points: level after level, each with an award for everybody and perhaps one for those who
// bought the pass. The player's board of the event knows how far it is and what was taken. It is replaced whenever the
// server sends the whole profile, so nobody keeps it over a wait.
namespace hearth::EventTrack {

using Level = BoardLevelConfigRecord;

// The row that stands for each level behind the last one. None for an event that ends with that.
Maybe<Level> FurtherLevels(int boardId);
// What comes after this level, also behind the last one.
Maybe<Level> NextLevel(int boardId, int level);
// What the player works for.
inline Maybe<Level> NextLevel(const GameBoardParams& board) {
    return NextLevel(board.boardId, board.level);
}

// The server counts in the same way.
void AddPoints(GameBoardParams& board, int points);

bool IsTaken(const GameBoardParams& board, int level, bool isPaid);

}  // namespace hearth::EventTrack
