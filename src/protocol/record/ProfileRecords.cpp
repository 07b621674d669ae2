#include "protocol/record/ProfileRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(QuestParamsStructure)
IMPLEMENT_RECORD(TutorialStageStructure)
IMPLEMENT_RECORD(BattlePassAwardStateStructure)
IMPLEMENT_RECORD(BuffStateStructure)
IMPLEMENT_RECORD(SkinStateStructure)
IMPLEMENT_RECORD(PiggyBankStructure)
IMPLEMENT_RECORD(MarathonStepStructure)
IMPLEMENT_RECORD(GiftMarathonStructure)
IMPLEMENT_RECORD(GameBoardStructure)
IMPLEMENT_RECORD(ProfileStructure)

}  // namespace hearth
