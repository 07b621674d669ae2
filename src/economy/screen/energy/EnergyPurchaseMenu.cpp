/*
 * Runs the energy window from opening to the way out. Show notes whether the energy was empty and
 * builds the cells, a routine watches the time of the catalogue section, and the window ends
 * through OnBought, through the timer or through Hide, which may lead to an offer. wasEnergyEmpty_
 * is set only in Show, so energy gained meanwhile changes neither the choice of products nor the
 * right to an offer.
 */
#include "economy/screen/energy/EnergyPurchaseMenu.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/pools/ObjectPool.h"
#include "core/time/DurationFormatter.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/EnergyProducts.h"
#include "economy/rules/OfferService.h"
#include "economy/screen/energy/EnergyPurchaseCellBehaviour.h"
#include "economy/screen/offers/InstantOfferPopup.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Pointers.h"
#include "story/tutorial/screen/Tutorial.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(EnergyPurchaseMenu);

namespace {

const PlayerProfile& Player() {
    return GameRegister::Get<PlayerProfile>();
}
OfferService& Offers() {
    return GameRegister::Get<OfferService>();
}

}  // namespace

void EnergyPurchaseMenu::Show(bool offersOnClose) {
    if (IsAnimating()) return;
    offersOnClose_ = offersOnClose;
    // Has to be set before BuildCells, because Products reads it.
    wasEnergyEmpty_ = Player().Energy() <= 0;
    isAsking_ = false;
    BuildCells();
    Open();
}

void EnergyPurchaseMenu::Refresh() {
    if (IsAnimating() || !IsActiveAndEnabled()) return;
    Pointers::Get().ForgiveHaste(Object());
    BuildCells();
}

// --- What it sells ---

Shared<ProductStructure> EnergyPurchaseMenu::GetTutorialEnergyStructure() const {
    const auto section = Player().GetCatalogSection(CatalogSectionId::Default);
    return section ? section->ProductOfType(ProductType::TutorialEnergy) : nullptr;
}

bool EnergyPurchaseMenu::IsFreeEnergyOnItsWay() const {
    return freeCell_ && freeCell_->IsOnItsWay();
}

std::vector<Shared<ProductStructure>> EnergyPurchaseMenu::Products() const {
    const auto section = Player().GetCatalogSection(CatalogSectionId::Energy);
    std::vector<Shared<ProductStructure>> products;
    if (section) products = section->products;
    const Shared<ProductStructure> gift = GetTutorialEnergyStructure();
    const auto lessons = Windows::Find<Tutorial>();
    // The tutorial changes the list only while there is a gift, its window is open and the level
    // is not above the limit.
    if (!gift || !Windows::IsOpen(lessons) || Player().Level() > GameSettings::TutorialEnergyMaxLevel) return products;
    if (lessons->StageForEnergyIsSkipped()) {
        const auto video = EnergyProducts::FirstFor(products, AssetKind::ADVERTISING);
        return video ? std::vector{gift, video} : std::vector{gift};
    }
    // In the usual course of the lesson the gift stands alone, but only for a player who came with
    // no energy.
    return wasEnergyEmpty_ ? std::vector{gift} : products;
}

void EnergyPurchaseMenu::BuildCells() {
    CellsPool->ReturnAll();
    // The cell it pointed to has just gone back to the pool.
    freeCell_ = nullptr;
    const std::vector<Shared<ProductStructure>> products = Products();
    // Sets the order of the cells and allows one for each kind; products with other prices do not
    // appear.
    for (const AssetKind kind : {AssetKind::CREDITS, AssetKind::FREE, AssetKind::ADVERTISING}) {
        const Shared<ProductStructure> product = EnergyProducts::FirstFor(products, kind);
        if (!product) continue;
        auto& cell = CellsPool->Get<EnergyPurchaseCellBehaviour>(true, &cellsContainer->Object());
        cell.Init(product);
        if (kind == AssetKind::FREE) freeCell_ = &cell;
    }
}

void EnergyPurchaseMenu::OnBought() {
    TopMenu::Get().UpdateAllParameters(true, true, true);
    const Action fly = TopMenu::Get().GetTweensFromCenter(false, false, true);
    // Its time may have run out while the server was asked.
    const bool isClosed = IsAnimating() || !IsActiveAndEnabled();
    // Closing takes the flight along as its follow-up. A window that is closing or gone is not
    // closed again, and the energy flies at once. Neither way goes through Hide, so a buyer gets
    // no offer.
    isClosed ? fly() : Close(fly);
}

void EnergyPurchaseMenu::OnEnabled() {
    PopupWindow::OnEnabled();
    StartRoutine(TimerRoutine());
}

// Its products are there for a time; then there are others.
Routine EnergyPurchaseMenu::TimerRoutine() {
    while (true) {
        const auto section = Player().GetCatalogSection(CatalogSectionId::Energy);
        // Without a section or an end, left is 0; only isTimed then keeps the window from closing.
        const bool isTimed = section && section->expiryTime != CatalogSectionStructure::never;
        const std::int64_t left = isTimed ? section->expiryTime - GameRegister::Get<ServerClock>().Now() : 0;
        timer->Object().Parent()->SetActive(isTimed);
        timer->SetText(DurationFormatter::FormatCountdown(left));
        // The loop may go on while the window closes, and the check for animation keeps it from
        // asking for the catalogue again.
        if (isTimed && left <= 0 && !IsAnimating()) {
            GameRegister::Get<CatalogService>().RequestCatalog();
            Close();
        }
        co_await Seconds(1);
    }
}

// --- The way out ---

void EnergyPurchaseMenu::Hide() {
    // While the server is asked, a second press must not start another request.
    if (IsAnimating() || isAsking_) return;
    if (!freeCell_ && wasEnergyEmpty_ && offersOnClose_ && Player().Level() >= GameSettings::WelcomeOfferMinLevel)
        MakeOffer();
    else
        Close();
}

void EnergyPurchaseMenu::MakeOffer() {
    // An offer already at hand is used at once, and a known date that does not allow one just
    // closes. Only otherwise is the server asked, first for the date and then, if that allows it,
    // for the offer itself.
    if (Offers().GetInstantEnergyOffer()) return CloseForOffer();
    if (Offers().IsInstantEnergyDateKnown() && !Offers().IsInstantEnergyAvailable()) return Close();
    isAsking_ = true;
    const Action close{this, [this] { Close(); }};
    Offers().RequestInstantEnergyDate({this, [this, close] {
                                           if (Offers().IsInstantEnergyAvailable())
                                               Offers().ClaimInstantEnergy({this, &EnergyPurchaseMenu::CloseForOffer},
                                                                           close);
                                           else
                                               close();
                                       }});
}

void EnergyPurchaseMenu::CloseForOffer() {
    // Asked again, since this is also reached after a claim.
    if (!Offers().GetInstantEnergyOffer()) return Close();
    const auto offer = Windows::Find<InstantOfferPopup>();
    offer->DrawAhead();
    // The offer is drawn before this window closes and shown as the follow-up of closing.
    Close([offer] { offer->Show(); });
}

}  // namespace hearth
