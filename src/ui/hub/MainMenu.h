#pragma once

#include "engine/record/Shared.h"
#include "ui/hub/Hud.h"

namespace hearth {

class AdvertisingRewardsPopup;
class CaptchaPopup;
class ChoiceBoxPopup;
class ConfirmationPopup;
class GdprPopup;
class IFamilyInfoBox;
class IQuestBox;
class InformationPopup;
class LevelUpBox;
class MergeMenu;
class NetworkIndicator;
class PopupMessageBehaviour;
class SettingsMenu;
struct ItemResource;

// The hub of the interface: all windows hang here, and everybody reaches them through it, as in
// GameRegister::Get<AppMenu>().MainMenu->settingsMenu. The layout main_menu wires them. Any of them may be absent.
//
// Whoever builds one of those that are still a Component gives it its own type, and puts it into the layout.
class MainMenu : public Hud {
    BOOST_DESCRIBE_CLASS(MainMenu, (Hud),
                         (OnPlayButtonClick, OnCollectionButtonClick, mergeMenu, inventoryMenu, choiceRewardBox,
                          recipeInfoBox, itemFamilyBox, questBox, tasksBox, dailyQuestPopup, levelUpBox, bankMenu,
                          energyPurchaseMenu, offersPanel, rewardingPopup, personalOfferPopup, instantOfferPopup,
                          piggyBankPopup, rateApplicationPopup, rateAppMiniPopup, crossPromoPopup, giftMarathonPopup,
                          boardLessEventPopup, compensationPopup, familyCollectionPopup, fortuneWheelPopup,
                          battlePassPopup, settingsMenu, advertisingRewardsPopup, gdprPopup, lockQuest, starInfo,
                          networkIndicator, captchaPopup, confirmationPopup, popupMessage, dialogBox, testDialogBox,
                          tutorial, eventTutorial),
                         (), ())

public:
    // The board and what belongs to it.
    Ref<MergeMenu> mergeMenu;
    Ref<ChoiceBoxPopup> choiceRewardBox;
    Ref<Component> inventoryMenu, recipeInfoBox;
    Ref<IFamilyInfoBox> itemFamilyBox;
    // Quests and the level.
    Ref<IQuestBox> questBox;
    Ref<LevelUpBox> levelUpBox;
    Ref<Component> tasksBox, dailyQuestPopup;
    // The shop and its offers.
    Ref<Component> bankMenu, energyPurchaseMenu, offersPanel, rewardingPopup, personalOfferPopup, instantOfferPopup,
        piggyBankPopup, rateApplicationPopup, rateAppMiniPopup, crossPromoPopup;
    // Events and rewards.
    Ref<Component> giftMarathonPopup, boardLessEventPopup, compensationPopup, familyCollectionPopup, fortuneWheelPopup,
        battlePassPopup;
    // Small windows and words.
    Ref<SettingsMenu> settingsMenu;
    Ref<GdprPopup> gdprPopup;
    Ref<InformationPopup> lockQuest, starInfo;
    Ref<NetworkIndicator> networkIndicator;
    Ref<AdvertisingRewardsPopup> advertisingRewardsPopup;
    Ref<CaptchaPopup> captchaPopup;
    Ref<ConfirmationPopup> confirmationPopup;
    Ref<PopupMessageBehaviour> popupMessage;
    // Stories and lessons.
    Ref<Component> dialogBox, testDialogBox, tutorial, eventTutorial;

    // Once, when everything has loaded.
    void Init();
    // A new configuration has come.
    void OnConfigsReceived();

    void Show(bool stars, bool credits, bool energy);
    void Hide();
    bool IsShowed() const;

    // How an item is made, if it comes from a bench or is a small bench itself, else its family.
    void ShowMergeOrRewardsBox(const Shared<const ItemResource>& item);

    void OnPlayButtonClick();
    void OnCollectionButtonClick();
    // The back key with no window open.
    void OnExit();

private:
    int familyBoxSiblingIndex_ = 0;
};

}  // namespace hearth
