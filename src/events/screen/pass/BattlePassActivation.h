#pragma once

#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "engine/scene/SceneObject.h"
#include "protocol/ServerResultCode.h"

namespace hearth {

class Image;
class Text;
struct GameBoardParams;

// How the player gets the pass of the event: for money, or by watching videos, each of which counts. When it is there,
// a small window says so, and then `Activated` is called.
class BattlePassActivation : public Component {
    BOOST_DESCRIBE_CLASS(BattlePassActivation, (Component),
                         (OnActivate, OnActivateByAds, activateBtn, activatedBtn, activateText, activateByAdsBtn,
                          activateByAdsText, done),
                         (), ())

public:
    Ref<SceneObject> activateBtn, activatedBtn;
    Ref<Text> activateText;  // says in turn what the button does and what that costs
    Ref<SceneObject> activateByAdsBtn;
    Ref<Text> activateByAdsText;
    Ref<Image> done;
    Action Activated;

    // As the board is now; without one there is nothing to buy.
    void Refresh(const Shared<GameBoardParams>& board);
    Routine ShowDone();
    void OnActivate();
    void OnActivateByAds();

protected:
    void OnEnabled() override;

private:
    void RefreshActivationByAds();
    void ShowPurchaseDialog();
    void OnPaymentError(ServerResultCode code);
    Routine AnimateActivateLabel();

    bool showsPrice_ = false;
};

}  // namespace hearth
