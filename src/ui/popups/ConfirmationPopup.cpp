/*
 * Fills in three localized texts, opens the window, and hands the stored action to Close once an
 * answer is given.
 */
#include "ui/popups/ConfirmationPopup.h"

#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ConfirmationPopup);

void ConfirmationPopup::Show(std::string_view titleKey, std::string_view cancelKey, std::string_view acceptKey,
                             Action onClosed) {
    title_->SetText(LocalizedText::Localize(titleKey));
    cancel_->SetText(LocalizedText::Localize(cancelKey));
    accept_->SetText(LocalizedText::Localize(acceptKey));
    onClosed_ = std::move(onClosed);
    Open();
}

void ConfirmationPopup::Answer(bool isCancel) {
    // This has to come before the action is taken out: Close ignores a moving window, and the
    // action would be lost.
    if (IsAnimating()) return;
    // Set before Close, because onClosed reads it through IsCancel.
    isCancel_ = isCancel;
    // The next question may be asked from inside the action.
    Close(std::exchange(onClosed_, nullptr));
}

}  // namespace hearth
