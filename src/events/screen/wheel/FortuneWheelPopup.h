#pragma once

#include <vector>

#include "engine/frame/Routine.h"
#include "protocol/ServerResultCode.h"
#include "protocol/message/ShopMessages.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class Button;
class FortuneWheel;
class FortuneWheelReward;
class Text;

// The fortune wheel: one turn is free now and then, others cost crystals or a video. Then it shows what was won, which
// flies away when the player takes it (FortuneWheelPopupCollect.cpp), and offers the next turn.
class FortuneWheelPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(FortuneWheelPopup, (PopupWindow),
                         (freeBtn, creditsBtn, adsBtn, collectBtn, creditsText, title, titleBonus, fortuneWheel, reward,
                          rewards, OnClickFree, OnClickCredits, OnClickAds, OnClickCollectReward, OnCancel),
                         (), ())

public:
    Ref<Button> freeBtn, creditsBtn, adsBtn, collectBtn;
    Ref<Text> creditsText;
    Ref<Text> title, titleBonus;  // the second one for all but the free turn
    Ref<FortuneWheel> fortuneWheel;
    Ref<SceneObject> reward;  // holds what was won
    std::vector<Ref<FortuneWheelReward>> rewards;

    // Nothing happens when the configuration has no wheel.
    void Show(Action onClosed = nullptr);
    void DrawAhead() override;
    void OnClickFree();
    void OnClickCredits();
    void OnClickAds();
    void OnClickCollectReward();
    void OnCancel();

protected:
    void OnBack() override { OnCancel(); }
    void OnDisabled() override;

private:
    void ConfigureView(bool isFreeLook, bool areAdsAvailable);
    void HideSpinButtons();
    void Spin(AssetKind kind, AdPlacementKind placement = AdPlacementKind::Void);
    void OnSpinPaid(const PurchaseResponse& result);
    void OnSpinFailed(ServerResultCode code);
    void ShowResult(const PurchaseResponse& result);

    Routine Collect();
    Routine FlyCurrencies();
    Routine FlyThings();
    void CloseAndReopen();

    Action onClosed_;
    bool spinUnderWay_ = false;
    bool collecting_ = false;
};

}  // namespace hearth
