#pragma once

#include "engine/record/Shared.h"
#include "protocol/record/CatalogRecords.h"

namespace hearth {

class RectTransform;

// The window that sells energy, as the lesson about it sees it.
class IEnergyMenu {
public:
    // What the player gets for nothing, once; none when it was taken.
    virtual Shared<ProductStructure> GetTutorialEnergyStructure() const = 0;
    // Whether there was none left when the window opened.
    virtual bool WasEnergyEmpty() const = 0;
    virtual bool IsAnimating() const = 0;
    virtual Ref<RectTransform> CellsContainer() const = 0;
    // The player has taken the free energy, and the server hasn't answered yet.
    virtual bool IsFreeEnergyOnItsWay() const = 0;

protected:
    ~IEnergyMenu() = default;
};

}  // namespace hearth
