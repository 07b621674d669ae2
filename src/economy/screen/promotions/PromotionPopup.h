#pragma once

#include <boost/describe/enum.hpp>

#include "economy/screen/promotions/IPromotion.h"
#include "engine/frame/Routine.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class PromotionService;
class Text;

enum class Promotion { RateApp, CrossPromo };
BOOST_DESCRIBE_ENUM(Promotion, RateApp, CrossPromo)

// Asks the player to rate the game, or to look at another one, and names the present for it.
class PromotionPopup : public PopupWindow, public IPromotion {
    BOOST_DESCRIBE_CLASS(PromotionPopup, (PopupWindow), (promotion, countText, OnStartClick, HideNeverShow, Hide), (),
                         ())

public:
    Promotion promotion{};
    Ref<Text> countText;

    bool IsOffered() const override;
    std::string ButtonText() const override;
    void Show() override;
    void Hide();
    void OnStartClick();
    void HideNeverShow();

    // The player has come home: asks in a moment, if it is time and nothing else is open by then. It lets the window
    // about stars end, which may be what the player came home for.
    static void OfferAll();

protected:
    void OnBack() override { Hide(); }

private:
    PromotionService& Service() const;
    Routine Offer();
};

}  // namespace hearth
