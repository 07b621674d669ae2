#pragma once

#include "engine/frame/Routine.h"
#include "ui/hud/Hud.h"

namespace hearth {

class FortuneWheelButton;
class PromotionButton;

// The screen that the game comes back to: what stands around it, and what the game does with all of that at once.
// The windows above it are found through Windows.
class MainMenu : public Hud {
    BOOST_DESCRIBE_CLASS(MainMenu, (Hud),
                         (piggyBankButton, rateAppRewardButton, crossPromoRewardButton, discountPopupButton,
                          halloweenPopupButton, fortuneWheelButton, OnPlayButtonClick, OnCollectionButtonClick,
                          OnShopButtonClick, OnLevelUpClick, OnEnergyClick, OnStarsClick, OnCreditsClick),
                         (), ())

public:
    // The one of the game.
    static MainMenu& Get() { return static_cast<MainMenu&>(Hud::Get()); }

    Ref<ImproveButton> piggyBankButton;
    Ref<PromotionButton> rateAppRewardButton, crossPromoRewardButton, discountPopupButton, halloweenPopupButton;
    Ref<FortuneWheelButton> fortuneWheelButton;

    // Once, when everything has loaded.
    void Init();
    // A new configuration has come.
    void OnConfigsReceived();

    void Show(bool stars, bool credits, bool energy);
    void Hide();
    bool IsShowed() const;

    void OpenBank() override;
    // Brings back the screen that a window over everything hides: the board as it is now, or else the home.
    Action GetOnHideCallback() const;
    void ShowMergeOrRewardsBox(const Shared<const ItemResource>& item) override;
    void ShowLevelNeeded(int level) override;
    SceneObject& PlaceOfRacePoints() const override;

    void OnPlayButtonClick();
    void OnCollectionButtonClick();
    void OnShopButtonClick();
    // On the counters of the top bar.
    void OnLevelUpClick();
    void OnEnergyClick();
    void OnStarsClick();
    void OnCreditsClick();
    // For whoever begins the music of the home over a screen that is still being built.
    Routine PlayMainThemeLater();

private:
    void UpdateNotificationBadge();  // so much waits behind the collections' button
    void UpdatePiggyBankButton();
};

}  // namespace hearth
