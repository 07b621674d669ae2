/*
 * Implements the whole profile's record together with those of the boards, skins, piggy bank and
 * marathon inside it.
 */
#include "protocol/record/ProfileRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(SkinStateStructure)
IMPLEMENT_RECORD(PiggyBankStructure)
IMPLEMENT_RECORD(MarathonStepStructure)
IMPLEMENT_RECORD(GiftMarathonStructure)
IMPLEMENT_RECORD(GameBoardStructure)
IMPLEMENT_RECORD(ProfileStructure)

}  // namespace hearth
