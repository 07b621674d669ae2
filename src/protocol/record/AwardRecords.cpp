#include "protocol/record/AwardRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(GenericAwardStructure)
IMPLEMENT_RECORD(AwardListStructure)

}  // namespace hearth
