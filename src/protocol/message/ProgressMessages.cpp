/*
 * Implements the record descriptions of the progress messages. The catalogue and profile headers
 * are included because the message header only forward-declares those structures.
 */
#include "protocol/message/ProgressMessages.h"

#include "engine/record/ImplementRecord.h"
#include "protocol/record/CatalogRecords.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

// Each message named here also has an entry in MessageTypes(), which asks for its description.
IMPLEMENT_RECORD(CompleteQuestRequest)
IMPLEMENT_RECORD(CompleteQuestResponse)
IMPLEMENT_RECORD(LevelUpRequest)
IMPLEMENT_RECORD(LevelUpResponse)
IMPLEMENT_RECORD(CompleteTaskRequest)
IMPLEMENT_RECORD(CompleteTaskResponse)
IMPLEMENT_RECORD(DiaryActionRequest)
IMPLEMENT_RECORD(DiaryActionResponse)
IMPLEMENT_RECORD(DiaryPush)
IMPLEMENT_RECORD(BattlePassAwardRequest)
IMPLEMENT_RECORD(BattlePassAwardResponse)
IMPLEMENT_RECORD(FamilyAwardRequest)
IMPLEMENT_RECORD(FamilyAwardResponse)
IMPLEMENT_RECORD(FamilyAwardPush)
IMPLEMENT_RECORD(ChoiceBoxRequest)
IMPLEMENT_RECORD(ChoiceBoxResponse)
IMPLEMENT_RECORD(SkinRequest)
IMPLEMENT_RECORD(SkinResponse)

}  // namespace hearth
