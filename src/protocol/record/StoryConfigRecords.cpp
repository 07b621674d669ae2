/*
 * Implements the records for dialogues, screenplay acts, persons, walking ranges and diary
 * entries, as described in the header.
 */
#include "protocol/record/StoryConfigRecords.h"

#include "engine/record/ImplementRecord.h"
#include "protocol/record/AccountRecords.h"

namespace hearth {

IMPLEMENT_RECORD(DialogConfigRecord)
IMPLEMENT_RECORD(ScreenplayActRecord)
IMPLEMENT_RECORD(PersonConfigRecord)
IMPLEMENT_RECORD(CharacterRangeRecord)
IMPLEMENT_RECORD(DiaryConfigRecord)

}  // namespace hearth
