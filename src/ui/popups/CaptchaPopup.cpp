/*
 * Shows a fresh random code and compares it with what the player typed when OK is clicked. Show
 * resets the field and the hint, OnFrame waits for the field to get the focus, and OnOkClick
 * decides the outcome before the window closes but acts on it only afterwards.
 */
#include "ui/popups/CaptchaPopup.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "engine/base/Random.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "engine/ui/TweenPlayer.h"
#include "notices/MessageBoxService.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CaptchaPopup);

void CaptchaPopup::Show(const std::string& title, Callback<void(const std::string&)> onConfirmed) {
    if (IsAnimating()) return;
    titleText_->SetText(title);
    onConfirmed_ = std::move(onConfirmed);
    hasTypingStarted_ = false;
    // A focus left from the last time would make OnFrame take away the hint at once.
    inputField_->SetFocused(false);
    Open();
    placeHolderGO_->SetActive(true);
    code_.clear();
    // The code is text and not a number, so leading zeros count: 0, 0, 4, 7 gives "0047", and "47"
    // is wrong.
    for (int i = 0; i < CodeLength; ++i) code_ += static_cast<char>('0' + Random::Get().Int(0, 10));
    captchaText_->SetText(code_);
    inputField_->SetCharacterLimit(CodeLength);
    inputField_->SetText("");
}

void CaptchaPopup::Hide(Action then) {
    Close(std::move(then));
}

void CaptchaPopup::OnFrame() {
    if (hasTypingStarted_ || !inputField_->IsFocused()) return;
    hasTypingStarted_ = true;
    tween_->PlayBackwards();
    placeHolderGO_->SetActive(false);
}

void CaptchaPopup::OnOkClick() {
    const std::string typed = inputField_->GetText();
    // With nothing typed, OK works like cancel: the window closes and no message follows.
    if (typed.empty() || typed == " ") {
        Hide();
        return;
    }
    // The callback is taken out of the member before it is called, so it may show this window
    // again with a new one.
    Hide({this, [this, isRight = typed == code_] {
              if (isRight)
                  std::exchange(onConfirmed_, nullptr).CallIfAlive(code_);
              else
                  GameRegister::Get<MessageBoxService>().ShowMessage(LocalizedText::Localize("CaptchaIncorrect"),
                                                                     LocalizedText::Localize("PleaseTryAgain"));
          }});
}

}  // namespace hearth
