#pragma once

#include <cstdint>

#include "data/resources/ItemResource.h"

namespace hearth {

enum class BoosterAction : std::int32_t { Split, TierUp, AddItem, CloneItem, Energy };
BOOST_DESCRIBE_ENUM(BoosterAction, Split, TierUp, AddItem, CloneItem, Energy)

// An item that is dropped on another one to change it. Its family says what it does: "TIER_UP_BOOSTER".
struct BoosterItemResource : ItemResource {
    using ItemResource::ItemResource;
    void Initialise(const ItemTable& items) override;

    BoosterAction type = BoosterAction::Split;  // also when the family names no action
};

}  // namespace hearth
