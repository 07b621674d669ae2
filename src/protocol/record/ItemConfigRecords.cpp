/*
 * Implements the records for items, bench recipes, bubbles, buffs and skins, all described in the
 * header.
 */
#include "protocol/record/ItemConfigRecords.h"

#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(ItemConfigRecord)
IMPLEMENT_RECORD(BenchRecipeConfigRecord)
IMPLEMENT_RECORD(BubbleConfigRecord)
IMPLEMENT_RECORD(BuffConfigRecord)
IMPLEMENT_RECORD(SkinConfigRecord)

}  // namespace hearth
