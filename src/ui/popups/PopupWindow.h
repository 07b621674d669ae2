#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "ui/popups/IPopupWindow.h"
#include "ui/popups/PopupAnimations.h"

namespace hearth {

// What all windows have in common: a panel that the layout names (popupTransform="#Panel"), the sounds and animations
// of opening and closing, and the back key, which closes the newest of them.
//
// It stands on an object that covers the whole screen and is switched off while the window is closed:
//
//     <MyWindow template="popup" active="no"> ... </MyWindow>
//
// Whoever needs it finds it through Windows.
class PopupWindow : public Component, public IPopupWindow {
    BOOST_DESCRIBE_CLASS(PopupWindow, (Component), (coversScreen), (popupTransform_, dimmer_), ())

public:
    // While it is open, neither the home nor the board is free.
    bool coversScreen = true;

    Component& GetMainWindow() override { return *this; }
    Ref<RectTransform> GetPopupTransform() override { return popupTransform_; }
    Ref<Image> GetBackground() override { return dimmer_; }

    // Has its pictures drawn beside the game, where the player will probably open it next: large ones take a while.
    virtual void DrawAhead();

protected:
    // What the back key does while this window is the newest one: usually it closes it.
    virtual void OnBack() = 0;

    // With the sound. The actions are called when it has come to rest; while it moves, nothing happens at all.
    void Open(Action onShown = nullptr, PopupAnimationKind kind = PopupAnimationKind::ScaleBounce);
    void Close(Action onHidden = nullptr, PopupAnimationKind kind = PopupAnimationKind::ScaleBounce);

    // A derived class that has its own calls these too.
    void OnBuilt() override;
    void OnEnabled() override;
    void OnDisabled() override;

    // From the start the objects Panel and Dimmer directly below, if there are such.
    Ref<RectTransform> popupTransform_;
    Ref<Image> dimmer_;
};

}  // namespace hearth
