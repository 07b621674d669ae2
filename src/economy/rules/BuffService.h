#pragma once

#include <string_view>

#include "data/resources/ItemResource.h"
#include "engine/record/Maybe.h"
#include "protocol/record/ProfilePartRecords.h"

namespace hearth {

// How long an item recharges under a buff that changes its time.
struct ItemRechargeInfo {
    BuffKind kind{};
    int extraSeconds = 0;
    Shared<const ItemResource> item;

    int TotalSeconds() const { return item->rechargeTimeSec + extraSeconds; }
};

// What helps the player for a while, such as energy that isn't used up.
class BuffService {
public:
    // None before it was ever given and after its time.
    Maybe<BuffStateStructure> GetActiveBuff(BuffKind kind) const;
    bool IsBuffActive(BuffKind kind) const { return GetActiveBuff(kind).has_value(); }
    // By the item's key. None: each item keeps its own time, whatever buff the player has.
    Maybe<ItemRechargeInfo> GetRechargeInfo(std::string_view) const { return {}; }
};

}  // namespace hearth
