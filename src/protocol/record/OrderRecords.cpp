/*
 * Implements the records for one order and for the set of active orders.
 */
#include "protocol/record/OrderRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(QuestTaskStructure)
IMPLEMENT_RECORD(QuestTasksStructure)

}  // namespace hearth
