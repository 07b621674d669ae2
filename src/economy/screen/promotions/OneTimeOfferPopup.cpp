/*
 * Decides whether a pack may be shown now and notes when it was. Both packs go through
 * ShowOnceAWeek, each with its own payment key and preference, so showing one doesn't hold back
 * the other. Hide asks the player first.
 */
#include "economy/screen/promotions/OneTimeOfferPopup.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "economy/rules/PaymentController.h"
#include "engine/content/ComponentType.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Text.h"
#include "notices/MessageBoxService.h"

namespace hearth {

HEARTHFOLD_COMPONENT(OneTimeOfferPopup);

namespace {

constexpr std::int64_t SecondsInWeek = 604800;

}  // namespace

void OneTimeOfferPopup::ShowCoinsOffer() {
    ShowOnceAWeek("hearthfold.one.time.offer.coins.1", "ShowCoinsOfferTime");
}

void OneTimeOfferPopup::ShowCreditsOffer() {
    ShowOnceAWeek("hearthfold.one.time.offer.credits.1", "ShowCreditsOfferTime");
}

void OneTimeOfferPopup::ShowOnceAWeek(const std::string& paymentKey, const char* preference) {
    Preferences& preferences = Preferences::Get();
    const std::int64_t now = GameRegister::Get<ServerClock>().Now();
    // At exactly 604800 seconds after the last time it is still held back, one second later no
    // more. Without an entry it hasn't been shown yet.
    if (preferences.Has(preference) && now - preferences.Int(preference) <= SecondsInWeek) return;
    const auto payment = GameRegister::Get<ResourceManager>().GetPayment(paymentKey);
    if (payment && GameRegister::Get<PaymentController>().WhyNotNow(*payment) != ServerResultCode::OK) return;
    if (!ShowProduct(paymentKey, "50%")) return;
    // Noted only after the product was shown, so a failed try doesn't use up the week.
    preferences.SetInt(preference, static_cast<std::int32_t>(now));
    preferences.Save();
}

void OneTimeOfferPopup::Hide() {
    if (IsAnimating()) return;
    GameRegister::Get<MessageBoxService>().ShowChoice(LocalizedText::Localize("SpecialPack"),
                                                      LocalizedText::Localize("OneTimeOfferRefuseDescription"),
                                                      {this, [this](bool isRefused) {
                                                           // Any other answer leaves the window open.
                                                           if (isRefused) Close();
                                                       }});
}

}  // namespace hearth
