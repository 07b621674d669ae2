#pragma once

#include <string>

#include "data/resources/PaymentResource.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class AnimatedTimer;
class Button;
class Text;

// Between the videos of a chain that earns a currency: what was collected so far, what the next video adds, and how
// long it takes until it is there. The player goes on or takes what there is.
class AdvertisingRewardsPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(AdvertisingRewardsPopup, (PopupWindow), (OnWatch, OnCollect), (),
                         (coinsContainer_, creditsContainer_, coinsIcon_, creditsIcon_, coinsReward_, creditsReward_,
                          addedReward_, watchBtn_, collectRewardBtn_, timer_, next_, animatedTimer_, timerTitle_))

public:
    struct Offer {
        BankProductType productType{};  // COINS_ADS or CREDITS_ADS
        bool hasNext = false;           // else there is only something to collect
        std::string collected, added;
        Action onWatch;    // when the window is gone
        Action onCollect;  // at once; the bank opens when the window is gone
        Action onLeft;     // the player went away by the back key, and the window is gone
    };
    void Show(Offer offer);

    void OnWatch();
    void OnCollect();

protected:
    void OnBack() override;
    void OnFirstActive() override;
    void OnFrame() override;

private:
    void UpdateWatchButton();

    Ref<SceneObject> coinsContainer_, creditsContainer_, coinsIcon_, creditsIcon_;
    Ref<Text> coinsReward_, creditsReward_, addedReward_;
    Ref<Button> watchBtn_, collectRewardBtn_;
    Ref<SceneObject> timer_, next_;
    Ref<AnimatedTimer> animatedTimer_;
    Ref<Text> timerTitle_;

    Offer offer_;
};

}  // namespace hearth
