#pragma once

#include "engine/record/Shared.h"

namespace hearth {

struct ItemResource;

// The window that shows all tiers of an item's family.
class IFamilyInfoBox {
public:
    // Does nothing without an item.
    virtual void Show(const Shared<const ItemResource>& item) = 0;
    virtual void HandleCancelClick() = 0;

protected:
    ~IFamilyInfoBox() = default;
};

}  // namespace hearth
