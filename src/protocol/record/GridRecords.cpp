/*
 * Implements the records of board items; the plain item's entry also names its bubble subtype.
 */
#include "protocol/record/GridRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(FactoryParamsStructure)
IMPLEMENT_RECORD(GridItemStructure, BubbleItemStructure)
IMPLEMENT_RECORD(BubbleItemStructure)
IMPLEMENT_RECORD(BenchParamsStructure)

}  // namespace hearth
