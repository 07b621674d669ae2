#pragma once

#include "engine/base/Ref.h"
#include "protocol/record/ItemConfigRecords.h"

namespace hearth {

class Sprite;

// A help for some time, such as taps that cost no energy.
struct BuffResource : BuffConfigRecord {
    explicit BuffResource(BuffConfigRecord row) : BuffConfigRecord(std::move(row)) {}

    Ref<Sprite> IconSprite() const;
};

}  // namespace hearth
