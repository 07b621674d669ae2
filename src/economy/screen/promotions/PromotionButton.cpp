#include "economy/screen/promotions/PromotionButton.h"

#include "core/GameRegister.h"
#include "data/sync/Session.h"
#include "economy/screen/promotions/IPromotion.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PromotionButton);

void PromotionButton::Init() {
    GameRegister::Get<Session>().ProfileUpdated.AddOnce(this, &PromotionButton::OnProfileUpdated);
    Refresh();
}

void PromotionButton::OnEnabled() {
    StartRoutine(RefreshEverySecond());
}

Routine PromotionButton::RefreshEverySecond() {
    while (true) {
        co_await Seconds(1);
        Refresh();
    }
}

void PromotionButton::Refresh() {
    label->SetText(popup->ButtonText());
    UiUtils::SetParentActive(this, popup->IsOffered());
}

void PromotionButton::OnClick() {
    Sounds::Get().Play("Click");
    popup->Show();
}

}  // namespace hearth
