/*
 * Fills a section of the bank from the player's catalogue and counts down to its end. Fill notes
 * the expiry time, which ShowTimeLeft then compares with the server's clock every second. Once the
 * time is up, the section closes and the catalogue is requested anew.
 */
#include "economy/screen/bank/sections/CatalogBankSection.h"

#include "core/GameRegister.h"
#include "core/time/DurationFormatter.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "economy/rules/CatalogService.h"
#include "economy/screen/bank/cells/BaseProductCellBehaviour.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CatalogBankSection);

bool CatalogBankSection::Fill() {
    const Shared<CatalogSectionStructure> section = GameRegister::Get<PlayerProfile>().GetCatalogSection(sectionId);
    if (!section || section->products.empty()) return false;
    // Has to be set before ShowTimeLeft, which reads it.
    expiryTime_ = section->expiryTime;
    ShowTimeLeft();
    AddCells(*section);
    return true;
}

void CatalogBankSection::AddCells(const CatalogSectionStructure& section) {
    for (const Shared<ProductStructure>& product : section.products) AddCell<BaseProductCellBehaviour>().Init(product);
}

bool CatalogBankSection::ShowTimeLeft() {
    const std::int64_t left = expiryTime_ - GameRegister::Get<ServerClock>().Now();
    const bool isEndless = expiryTime_ == CatalogSectionStructure::never;
    Timer->Object().Parent()->SetActive(!isEndless);
    Timer->SetText(DurationFormatter::FormatCountdown(left));
    // At the very second of expiry 0 is left, which already counts as over. An endless section
    // never is, whatever the clock says.
    return isEndless || left > 0;
}

void CatalogBankSection::UpdateEverySecond() {
    if (ShowTimeLeft()) return;
    // The answer opens it again, with what there is then.
    Close();
    GameRegister::Get<CatalogService>().RequestCatalog();
}

}  // namespace hearth
