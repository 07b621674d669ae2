#include "economy/screen/bank/sections/BaseBankSection.h"

#include "engine/ui/Pointers.h"
#include "ui/widgets/BlockerBankSection.h"

namespace hearth {

void BaseBankSection::Refresh(bool isAskedFor) {
    if (cellsPool) cellsPool->ReturnAll();
    const bool isSelling = isAskedFor && Fill();
    if (isSelling)
        if (const auto blocker = Object().Get<BlockerBankSection>()) blocker->UpdateBlocker();
    SetVisible(isSelling);
}

// With it moves all that lies below it: a finger may be on its way there.
void BaseBankSection::SetVisible(bool isVisible) {
    if (isVisible != Object().IsSelfActive()) Pointers::Get().ForgiveHaste(*Object().Parent());
    Object().SetActive(isVisible);
}

}  // namespace hearth
