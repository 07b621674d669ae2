#include "economy/screen/bank/sections/PaymentSections.h"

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

bool DiamondsSection::Fill() {
    const auto addAll = [this](const auto& isSold) {
        bool isAny = false;
        for (const Shared<const PaymentResource>& payment : GameRegister::Get<ResourceManager>().AllPayments()) {
            if (!isSold(*payment)) continue;
            AddCell<DiamondsCellBehaviour>().Init(payment);
            isAny = true;
        }
        return isAny;
    };
    return addAll([this](const PaymentResource& payment) {
               return payment.isActive && payment.paymentType == sells && payment.discount.empty();
           }) ||
           (sells == BankProductType::CREDITS && GameSettings::IsCrystalsSectionsByViewAdsEnabled &&
            addAll([](const PaymentResource& payment) { return payment.namePayment == "ads.credits"; }));
}

bool BundlesBankSection::Fill() {
    if (GameRegister::Get<PlayerProfile>().Level() < GameSettings::BundleMinPlayerLevel) return false;
    bool isAny = false;
    for (const Shared<const PaymentResource>& payment : GameRegister::Get<ResourceManager>().AllPayments()) {
        if (!payment->isActive || payment->paymentType != BankProductType::BUNDLE) continue;
        AddCell<BundleCellBehaviour>().Init(payment);
        isAny = true;
    }
    return isAny;
}

}  // namespace hearth
