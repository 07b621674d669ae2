#pragma once

#include "ui/popups/PopupWindow.h"

namespace hearth {

// A plain window with an OK button and perhaps a second one. Derive from it, override what differs, and bind OnOkClick
// and OnCancelClick in the layout.
class BasePopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(BasePopup, (PopupWindow), (Show, OnOkClick, OnCancelClick), (), ())

public:
    // An open one is switched off first and comes in anew. One that still moves is only switched off.
    virtual void Show();
    // It has come to rest.
    virtual void OnShown() {}
    virtual void Hide(Action onHidden = nullptr);
    virtual void OnOkClick();
    virtual void OnCancelClick() {}

protected:
    void OnBack() override { Hide(); }
};

}  // namespace hearth
