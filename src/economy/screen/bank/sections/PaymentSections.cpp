/*
 * Fills two sections of the shop from the list of all payments, one with packs of a currency and
 * one with bundles. Both choose through PaymentsWhere, which keeps the order of the list, add a
 * cell for each hit and return false when there is none.
 */
#include "economy/screen/bank/sections/PaymentSections.h"

#include <vector>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "economy/screen/bank/cells/BundleCellBehaviour.h"
#include "economy/screen/bank/cells/DiamondsCellBehaviour.h"
#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DiamondsSection);
HEARTHFOLD_COMPONENT(BundlesBankSection);

namespace {

using Payments = std::vector<Shared<const PaymentResource>>;

Payments PaymentsWhere(const auto& isSold) {
    Payments sold;
    for (const Shared<const PaymentResource>& payment : GameRegister::Get<ResourceManager>().AllPayments())
        if (isSold(*payment)) sold.push_back(payment);
    return sold;
}

}  // namespace

bool DiamondsSection::Fill() {
    Payments packs = PaymentsWhere([this](const PaymentResource& payment) {
        // Packs that carry a discount are left out here.
        return payment.isActive && payment.paymentType == sells && payment.discount.empty();
    });
    if (packs.empty() && sells == BankProductType::CREDITS && GameSettings::IsCrystalsSectionsByViewAdsEnabled)
        packs = PaymentsWhere([](const PaymentResource& payment) { return payment.namePayment == "ads.credits"; });
    for (const Shared<const PaymentResource>& pack : packs) AddCell<DiamondsCellBehaviour>().Init(pack);
    return !packs.empty();
}

bool BundlesBankSection::Fill() {
    // A player exactly at the minimum level already sees the bundles.
    if (GameRegister::Get<PlayerProfile>().Level() < GameSettings::BundleMinPlayerLevel) return false;
    const Payments bundles = PaymentsWhere([](const PaymentResource& payment) {
        return payment.isActive && payment.paymentType == BankProductType::BUNDLE;
    });
    for (const Shared<const PaymentResource>& bundle : bundles) AddCell<BundleCellBehaviour>().Init(bundle);
    return !bundles.empty();
}

}  // namespace hearth
