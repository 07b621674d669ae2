/*
 * Implements the records for quests, levels and event boards, the quest's base having its own
 * entry.
 */
#include "protocol/record/QuestConfigRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(QuestBaseConfigRecord)
IMPLEMENT_RECORD(QuestConfigRecord)
IMPLEMENT_RECORD(LevelConfigRecord)
IMPLEMENT_RECORD(BoardLevelConfigRecord)
IMPLEMENT_RECORD(GameBoardConfigRecord)

}  // namespace hearth
