/*
 * Copies a row of the configuration into a step of a scene; a type that can't be parsed, whether
 * name or number, becomes None rather than an error.
 */
#include "data/resources/ScreenplayActResource.h"

#include "engine/record/EnumOrNumber.h"
#include "protocol/record/StoryConfigRecords.h"

namespace hearth {

ScreenplayActResource::ScreenplayActResource(const ScreenplayActRecord& row)
    : screenplayId(row.screenplayId),
      actNumber(row.actNumber),
      actType(ParseEnumOrNumber<ActType>(row.actType, Letters::AnyCase).value_or(ActType::None)),
      subjects(row.subjects),
      actParams(row.actParams),
      flags(row.flags) {}

}  // namespace hearth
