#pragma once

#include "economy/screen/promotions/IPromotion.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class Text;

// Tells of the season, and how long it lasts.
class HalloweenPopup : public PopupWindow, public IPromotion {
    BOOST_DESCRIBE_CLASS(HalloweenPopup, (PopupWindow), (timerText, Hide), (), ())

public:
    Ref<Text> timerText;

    bool IsOffered() const override;
    std::string ButtonText() const override;
    void Show() override;
    void Hide() { Close(); }

protected:
    void OnBack() override { Hide(); }
};

}  // namespace hearth
