#pragma once

#include "ui/popups/PopupWindow.h"

namespace hearth {

class Text;

// Tells of the season, and how long it lasts.
class HalloweenPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(HalloweenPopup, (PopupWindow), (timerText, Hide), (), ())

public:
    Ref<Text> timerText;

    void Show();
    void Hide() { Close(); }

protected:
    void OnBack() override { Hide(); }
};

}  // namespace hearth
