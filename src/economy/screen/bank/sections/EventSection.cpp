/*
 * Moves the bank's flash sale into this section's own container and refills it there; the section
 * counts as filled only if the sale is active after that.
 */
#include "economy/screen/bank/sections/EventSection.h"

#include "economy/screen/bank/BankMenu.h"
#include "economy/screen/bank/sections/FlashSaleSection.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/Transform.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(EventSection);

bool EventSection::Fill() {
    FlashSaleSection& sale = *Windows::Find<BankMenu>()->content->Object().GetBelow<FlashSaleSection>(true);
    sale.Object().SetParent(cellsContainer.Get());
    sale.Refresh(true);
    return sale.Object().IsSelfActive();
}

}  // namespace hearth
