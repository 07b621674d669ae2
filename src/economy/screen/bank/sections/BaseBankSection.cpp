#include "economy/screen/bank/sections/BaseBankSection.h"

#include "ui/widgets/BlockerBankSection.h"

namespace hearth {

void BaseBankSection::Refresh(bool isAskedFor) {
    if (cellsPool) cellsPool->ReturnAll();
    const bool isSelling = isAskedFor && Fill();
    if (isSelling)
        if (const auto blocker = Object().Get<BlockerBankSection>()) blocker->UpdateBlocker();
    Object().SetActive(isSelling);
}

}  // namespace hearth
