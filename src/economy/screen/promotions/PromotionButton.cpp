#include "economy/screen/promotions/PromotionButton.h"

#include "core/GameRegister.h"
#include "data/sync/Session.h"
#include "economy/rules/promotions/PromotionService.h"
#include "economy/screen/promotions/PromotionPopup.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PromotionButton);

void PromotionButton::Init() {
    GameRegister::Get<Session>().ProfileUpdated.AddOnce(this, &PromotionButton::OnProfileUpdated);
    OnProfileUpdated(true, true);
}

void PromotionButton::OnProfileUpdated(bool, bool) {
    const PromotionService& service = popup->Service();
    countText->SetText(Format("+{0}", service.RewardCount()));
    UiUtils::SetParentActive(this, service.IsButtonAvailable());
}

void PromotionButton::OnClick() {
    Sounds::Get().Play("Click");
    popup->Show();
}

}  // namespace hearth
