/*
 * Declares the two windows that tell how the purchase of a pass went, one for success and one for
 * failure.
 */
#pragma once

#include <string>

#include "ui/popups/PopupWindow.h"

namespace hearth {

class Text;

// The pass is the player's now.
class BattlePassPurchasePopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(BattlePassPurchasePopup, (PopupWindow), (OnClose), (), ())

public:
    // `onShown` is passed on to the opening, while `onClosed` waits for OnClose.
    void Show(Action onShown, Action onClosed);
    void OnClose();

protected:
    // Going back takes the same way as closing, so `onClosed_` isn't passed over.
    void OnBack() override { OnClose(); }

private:
    Action onClosed_;
};

// Why it isn't.
class BattlePassFailPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(BattlePassFailPopup, (PopupWindow), (OnClose, title, message), (), ())

public:
    Ref<Text> title, message;

    void Show(const std::string& title, const std::string& message);
    void OnClose();

protected:
    void OnBack() override { OnClose(); }
};

}  // namespace hearth
