#pragma once

#include <string>

#include "ui/popups/PopupWindow.h"

namespace hearth {

class Text;
class TextField;
class TweenPlayer;

// Before something that can't be undone: the player copies four random digits, so that it doesn't happen by a slip of
// the finger.
class CaptchaPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(CaptchaPopup, (PopupWindow), (OnOkClick, OnCancelClick), (),
                         (titleText_, captchaText_, inputField_, placeHolderGO_, tween_))

public:
    static constexpr int CodeLength = 4;

    // `onConfirmed` gets the code once it was typed right and the window is gone. After a wrong one the player is told
    // so, and nobody is called.
    void Show(const std::string& title, Callback<void(const std::string&)> onConfirmed);
    void Hide(Action then = nullptr);

    void OnOkClick();
    void OnCancelClick() { Hide(); }

protected:
    void OnBack() override { Hide(); }
    void OnFrame() override;

private:
    Ref<Text> titleText_, captchaText_;
    Ref<TextField> inputField_;
    Ref<SceneObject> placeHolderGO_;  // a hint until the player begins to type
    Ref<TweenPlayer> tween_;          // of the field; runs back then

    std::string code_;
    bool hasTypingStarted_ = false;
    Callback<void(const std::string&)> onConfirmed_;
};

}  // namespace hearth
