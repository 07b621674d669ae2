/*
 * Implements the record descriptions of the log-in and progress messages, with the account and
 * profile headers for structures that SyncMessages.h only forward-declares.
 */
#include "protocol/message/SyncMessages.h"

#include "engine/record/ImplementRecord.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

IMPLEMENT_RECORD(InitialSyncRequest)
IMPLEMENT_RECORD(InitialSyncResponse)
IMPLEMENT_RECORD(WipeProgressRequest)
IMPLEMENT_RECORD(WipeProgressResponse)
IMPLEMENT_RECORD(TutorialStageRequest)
IMPLEMENT_RECORD(TutorialStageResponse)
IMPLEMENT_RECORD(DayFromRegistrationPush)

}  // namespace hearth
