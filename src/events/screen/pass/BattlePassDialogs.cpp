/*
 * Opens and closes the two windows that end an attempt to buy the pass, both with the same bounce.
 */
#include "events/screen/pass/BattlePassDialogs.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BattlePassPurchasePopup);
HEARTHFOLD_COMPONENT(BattlePassFailPopup);

void BattlePassPurchasePopup::Show(Action onShown, Action onClosed) {
    // Kept before the window opens, so that OnClose finds it however soon that comes. Another Show
    // replaces it.
    onClosed_ = std::move(onClosed);
    Open(std::move(onShown), PopupAnimationKind::DownUpBounce);
}

void BattlePassPurchasePopup::OnClose() {
    Close(onClosed_, PopupAnimationKind::DownUpBounce);
}

void BattlePassFailPopup::Show(const std::string& title, const std::string& message) {
    this->title->SetText(title);
    this->message->SetText(message);
    Open(nullptr, PopupAnimationKind::DownUpBounce);
}

void BattlePassFailPopup::OnClose() {
    Close(nullptr, PopupAnimationKind::DownUpBounce);
}

}  // namespace hearth
