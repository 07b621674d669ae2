/*
 * Implements the records for quest parameters, tutorial stages, battle-pass awards and buff
 * states.
 */
#include "protocol/record/ProfilePartRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(QuestParamsStructure)
IMPLEMENT_RECORD(TutorialStageStructure)
IMPLEMENT_RECORD(BattlePassAwardStateStructure)
IMPLEMENT_RECORD(BuffStateStructure)

}  // namespace hearth
