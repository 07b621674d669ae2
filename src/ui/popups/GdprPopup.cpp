/*
 * Shows the consent question, reports that it was shown, and passes the answer on to
 * TrackingConsent. Both buttons end in Answer, which records the decision, calls the waiting
 * action and then switches the window off. No animation is involved.
 */
#include "ui/popups/GdprPopup.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Text.h"
#include "services/rules/ads/TrackingConsent.h"
#include "services/rules/analytics/StatsEventReporter.h"
#include "ui/popups/Windows.h"
#include "ui/settings/WebPages.h"

namespace hearth {

HEARTHFOLD_COMPONENT(GdprPopup);

void GdprPopup::OnBuilt() {
    // PopupWindow does this for the windows derived from it; this one is a bare Component and has
    // to add itself.
    Windows::Add(*this, Windows::Kind::InNobodysWay);
}

void GdprPopup::Show(Action onClosed) {
    onClosed_ = std::move(onClosed);
    description_->SetText(LocalizedText::Localize("GdprPopupDesc1", "\n\n"));
    Object().SetActive(true);
    GameRegister::Get<StatsEventReporter>().SendEvent(StatsEventReporter::ShowConsent,
                                                      {{"ver", GameSettings::AppVersion()}});
}

void GdprPopup::Answer(bool isAllowed) {
    Sounds::Get().Play("Click");
    // Decided before onClosed runs, so that whatever the action starts already finds the player's
    // choice.
    GameRegister::Get<TrackingConsent>().Decide(isAllowed);
    const Action onClosed = std::exchange(onClosed_, nullptr);
    onClosed.CallIfAlive();
    Object().SetActive(false);
}

void GdprPopup::OpenTermsOfUse() {
    WebPages::Open(&WebPages::terms);
}
void GdprPopup::OpenPrivacyPolicy() {
    WebPages::Open(&WebPages::privacy);
}

}  // namespace hearth
