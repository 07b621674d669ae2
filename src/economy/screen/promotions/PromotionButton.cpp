/*
 * Keeps a button's label and visibility in step with the promotion behind it, and opens that
 * promotion on a click.
 */
#include "economy/screen/promotions/PromotionButton.h"

#include "core/Wait.h"
#include "economy/screen/promotions/IPromotion.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PromotionButton);

void PromotionButton::Init() {
    // Refresh asks for itself again every time, so a second Init must not start another chain.
    if (!std::exchange(isInitialized_, true)) Refresh();
}

// Every second, also while it isn't seen.
void PromotionButton::Refresh() {
    label->SetText(popup->ButtonText());
    UiUtils::SetParentActive(this, popup->IsOffered());
    Wait::ForSeconds(1, {this, &PromotionButton::Refresh});
}

void PromotionButton::OnClick() {
    Sounds::Get().Play("Click");
    popup->Show();
}

}  // namespace hearth
