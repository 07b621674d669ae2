#pragma once

#include <string_view>

#include "ui/popups/PopupWindow.h"

namespace hearth {

class Text;

// Asks yes or no in a window of its own. `onClosed` is called when it is gone; IsCancel tells the answer then. The back
// key says no.
class ConfirmationPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(ConfirmationPopup, (PopupWindow), (OnAccept, OnCancel), (), (title_, cancel_, accept_))

public:
    // With the terms of the three texts.
    void Show(std::string_view titleKey, std::string_view cancelKey, std::string_view acceptKey, Action onClosed);
    bool IsCancel() const { return isCancel_; }

    void OnAccept() { Answer(false); }
    void OnCancel() { Answer(true); }

protected:
    void OnBack() override { OnCancel(); }

private:
    void Answer(bool isCancel);

    Ref<Text> title_, cancel_, accept_;
    Action onClosed_;
    bool isCancel_ = false;
};

}  // namespace hearth
