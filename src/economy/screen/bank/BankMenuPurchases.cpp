/*
 * Carries a tap on a price in the bank through to the awards. BuyByPriceKind sorts out the way of
 * paying: real money goes on to buyProduct, anything else straight to the PaymentController. Both
 * take down purchasesAllowed_ before the order goes out and raise it again on an error. A success
 * ends in ShowAward, unless the product is a subscription or the caller brought its own onBought.
 */
#include "board/screen/MergeMenu.h"
#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "economy/rules/PaymentController.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "economy/screen/bank/BankMenu.h"
#include "engine/sound/Sounds.h"
#include "engine/system/Localization.h"
#include "notices/PurchaseErrorMessages.h"
#include "ui/hud/OnlineCheck.h"
#include "ui/popups/Windows.h"
#include "ui/prices/PriceFormatter.h"

// What the player buys in the bank by the configuration's products; those of the catalogue buy themselves.
namespace hearth {

namespace {

// "Housewarming bundle", or else what it gives first.
std::string NameOf(const PaymentResource& product) {
    // The icon's name doubles as the key of the product's own name, as on a bundle's card: "Chest"
    // would be looked up as "ChestKey".
    if (const std::string term = product.iconName + "Key"; Localization::Get().Has(term))
        return LocalizedText::Localize(term);
    const std::vector<GenericAwardStructure> awards = PriceFormatter::ParsePaymentParams(product.paymentParams);
    if (awards.empty()) return product.paymentKey;
    return LocalizedText::Localize(awards[0].assetKind == AssetKind::STARS ? "AmountOfStars" : "AmountOfCrystals",
                                   std::to_string(awards[0].count));
}

}  // namespace

void BankMenu::BuyByPriceKind(const Product& product, AssetKind kind) {
    if (!OnlineCheck::IsOnline()) return PurchaseErrorMessages::ShowInternetRequired();
    if (!purchasesAllowed_) return;
    // A cash price wins over `kind`: OnCellClick passes FREE for whatever was tapped, so only the
    // product tells whether money is due.
    if (product->HasCashPrice()) return buyProduct(product);

    PaymentController& payments = GameRegister::Get<PaymentController>();
    // Stars aren't checked here, so such an order goes out whatever the player has. For other
    // kinds a shortfall ends here, without an order.
    if (kind != AssetKind::STARS && !payments.CanAfford(product, kind)) {
        PurchaseErrorMessages::ShowNotEnough(kind);
        return ScrollToTop();
    }
    // Before the call, not after it: if onError came back at once, a later assignment would undo
    // it and leave the bank locked.
    purchasesAllowed_ = false;
    payments.BuyResource({.resource = product,
                          .priceKind = kind,
                          .amount = PaymentController::GetPrice(product, kind),
                          .showsAwards = true,
                          .onSuccess = {this, [this](const PurchaseResponse& response) { ShowAward(response.awards); }},
                          .onError = {this, [this](ServerResultCode code) {
                                          purchasesAllowed_ = true;
                                          PurchaseErrorMessages::ShowError(code);
                                      }}});
}

void BankMenu::buyProduct(const Product& product, const std::string& name,
                          Callback<void(const std::vector<GenericAwardStructure>&)> onBought) {
    // Asked here too, since buyProduct is public and can be reached without BuyByPriceKind.
    if (!OnlineCheck::IsOnline()) return PurchaseErrorMessages::ShowInternetRequired();
    purchasesAllowed_ = false;
    // A subscription helps from now on: there is nothing to hand over.
    const bool isHandedOver = product->paymentType != BankProductType::PREMIUM_SUBSCRIPTION;
    const auto onSuccess = [=, this, type = product->paymentType](const PurchaseResponse& response) {
        Sounds::Get().Play("Purchase");
        // Cleared before either Refresh, so that the bank isn't filled anew while the used offer
        // still stands.
        if (type == BankProductType::DISCOUNT_OFFER) GameRegister::Get<DiscountOfferService>().ClearDiscountOffer();
        // ShowAward refreshes by itself. The other ways skip its popup and so need the Refresh
        // below.
        if (isHandedOver && !onBought) return ShowAward(response.awards);
        Refresh();
        onBought.CallIfAlive(response.awards);
    };
    GameRegister::Get<PaymentController>().BuyForMoney({.resource = product,
                                                        .showsAwards = isHandedOver,
                                                        .onSuccess = {this, onSuccess},
                                                        .onError = {this,
                                                                    [this](ServerResultCode code) {
                                                                        purchasesAllowed_ = true;
                                                                        PurchaseErrorMessages::ShowError(code);
                                                                    }}},
                                                       name.empty() ? NameOf(*product) : name);
}

void BankMenu::ShowAward(const std::vector<GenericAwardStructure>& awards, Action onClose) {
    std::vector<GenericAwardStructure> given = awards;
    // Counts of 50, 0 and 3 reach the popup as 50 and 3. The copy is needed because the response's
    // list is const.
    std::erase_if(given, [](const GenericAwardStructure& award) { return award.count <= 0; });
    Windows::Find<PurchaseRewardsPopup>()->Show(given, std::move(onClose));
    if (const auto board = Windows::Find<MergeMenu>()) board->UpdateBankBtnNotificationCounter();
    Refresh();
}

}  // namespace hearth
