#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "ui/popups/IPopupWindow.h"
#include "ui/popups/PopupAnimations.h"

namespace hearth {

// What all windows have in common: a panel that the layout names (popupTransform="#Panel"), the sounds and animations
// of opening and closing, and the back key, which closes the newest of them.
//
// It stands on an object that covers the whole screen and is switched off while the window is closed:
//
//     <MyWindow template="popup" active="no"> ... </MyWindow>
class PopupWindow : public Component, public IPopupWindow {
    BOOST_DESCRIBE_CLASS(PopupWindow, (Component), (), (popupTransform_), ())

public:
    bool IsAnimating() const override { return isAnimating_; }
    void SetAnimating(bool isAnimating) override { isAnimating_ = isAnimating; }
    Component& GetMainWindow() override { return *this; }
    Ref<RectTransform> GetPopupTransform() override { return popupTransform_; }
    Ref<Image> GetBackground() override { return nullptr; }

protected:
    // What the back key does while this window is the newest one: usually it closes it.
    virtual void OnBack() = 0;

    // With the sound, which is heard also when the animation is refused because the window moves already. The actions
    // are called when it has come to rest.
    void Open(Action onShown = nullptr, PopupAnimationKind kind = PopupAnimationKind::ScaleBounce);
    void Close(Action onHidden = nullptr, PopupAnimationKind kind = PopupAnimationKind::ScaleBounce);

    // A derived class that has its own calls these too.
    void OnEnabled() override;
    void OnDisabled() override;

    Ref<RectTransform> popupTransform_;

private:
    bool isAnimating_ = false;
};

}  // namespace hearth
