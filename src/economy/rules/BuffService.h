#pragma once

#include "engine/record/Maybe.h"
#include "protocol/record/ProfilePartRecords.h"

namespace hearth {

// What helps the player for a while, such as energy that isn't used up.
class BuffService {
public:
    // None before it was ever given and after its time.
    Maybe<BuffStateStructure> GetActiveBuff(BuffKind kind) const;
    bool IsBuffActive(BuffKind kind) const { return GetActiveBuff(kind).has_value(); }
};

}  // namespace hearth
