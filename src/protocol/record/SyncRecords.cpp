/*
 * Holds the IMPLEMENT_RECORD lines for the three record types of the sync message.
 */
#include "protocol/record/SyncRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(MergeActionStructure)
IMPLEMENT_RECORD(BoardLessEventRecord)
IMPLEMENT_RECORD(SyncStateStructure)

}  // namespace hearth
