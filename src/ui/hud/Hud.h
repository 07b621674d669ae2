#pragma once

#include <vector>

#include "core/Holds.h"
#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "ui/hud/HudVisibility.h"

namespace hearth {

class Button;
class CommonCell;
class ImproveButton;
class NetworkIndicator;
class NotificationLabel;
class PopupMessageBehaviour;
class TopMenu;
struct ItemResource;

// What stands around the screen while the home is seen: the top bar with the player's counters, columns of buttons
// under it on both sides, and the two ways on at the bottom.
//
// It is the lower half of the main menu, and all that the features know of that. What is only declared here needs the
// windows of several features, and MainMenu does it.
class Hud : public Component {
    BOOST_DESCRIBE_CLASS(Hud, (Component),
                         (topMenu, topMenuContainer, TopMenuRect, TopLeftBtnsRect, TopRightBtnsRect, TaskButton,
                          mergeMenuButton, rewardContainer, screener, popupMessage, networkIndicator, notificationLabel,
                          settingsButton, giftMarathonMetaButton, eventBtn, eventOfferBtn, boardLessEventBtn),
                         (), ())

public:
    // The one of the game.
    static Hud& Get();

    Ref<TopMenu> topMenu;
    Ref<SceneObject> topMenuContainer;  // its own place
    Ref<RectTransform> TopMenuRect, TopLeftBtnsRect, TopRightBtnsRect;
    Ref<SceneObject> TaskButton, mergeMenuButton;  // their parents slide
    Ref<SceneObject> rewardContainer;
    Ref<SceneObject> screener;
    Ref<PopupMessageBehaviour> popupMessage;
    Ref<NetworkIndicator> networkIndicator;
    Ref<NotificationLabel> notificationLabel;
    Ref<Button> settingsButton;
    Ref<ImproveButton> giftMarathonMetaButton;
    Ref<CommonCell> eventBtn, eventOfferBtn, boardLessEventBtn;

    HudVisibility MainMenuButtonsController{*this};

    // The top bar travels into windows that have a TopBarPlace.
    void LendTopMenu(SceneObject& place);
    void TakeTopMenuBack(const SceneObject& place);
    // Its counters show what the player has now.
    void UpdateAllParameters(bool stars, bool credits, bool energy);
    // Something plays: no tap reaches anything as long as anybody holds this.
    [[nodiscard]] Holds::Hold EnableScreener();

    // From the board or the home, which comes back when the bank closes.
    virtual void OpenBank() = 0;
    // How an item is made, if it comes from a bench or is a small bench itself, else its family.
    virtual void ShowMergeOrRewardsBox(const Shared<const ItemResource>& item) = 0;
    // Says that a repair still waits for this level.
    virtual void ShowLevelNeeded(int level) = 0;
    // Where the player sees now what the event without a board counts.
    virtual SceneObject& PlaceOfRacePoints() const = 0;

private:
    void PlaceTopMenu();

    std::vector<Ref<SceneObject>> topMenuPlaces_;  // that want the bar, the newest last
    Holds untouchable_;
};

}  // namespace hearth
