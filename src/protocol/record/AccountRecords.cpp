/*
 * Implements the account record descriptions; the catalogue header is included for the structure
 * that AccountRecords.h only forward-declares.
 */
#include "protocol/record/AccountRecords.h"

#include "engine/record/ImplementRecord.h"
#include "protocol/record/CatalogRecords.h"

namespace hearth {

IMPLEMENT_RECORD(DiaryRecordStructure)
IMPLEMENT_RECORD(LoginRewardStructure)
IMPLEMENT_RECORD(FamilyAwardStateStructure)
IMPLEMENT_RECORD(EnterAccountStructure)
IMPLEMENT_RECORD(TrackingInfoStructure)
IMPLEMENT_RECORD(ImpressionDataStructure)

}  // namespace hearth
