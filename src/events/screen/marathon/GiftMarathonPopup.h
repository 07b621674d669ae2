#pragma once

#include <string>

#include "engine/frame/Routine.h"
#include "ui/popups/BasePopup.h"
#include "ui/popups/IChainedPopup.h"

namespace hearth {

class Animator;
class CanvasGroup;
class GiftMarathonStepsContent;
class RewardsPanel;
class Text;
struct MarathonStepStructure;

// The gift marathon: its next presents, the first of which can be taken. After the last one, what that gives is
// celebrated and flies home.
class GiftMarathonPopup : public BasePopup, public IChainedPopup {
    BOOST_DESCRIBE_CLASS(GiftMarathonPopup, (BasePopup),
                         (stepsContainer, threeStepsContent, sixStepsContent, screener, completeContainer, rewardsPanel,
                          completedLabel, checkAnimation, tapToClaim, graphicsGroup),
                         (), ())

public:
    Ref<RectTransform> stepsContainer;
    Ref<GiftMarathonStepsContent> threeStepsContent, sixStepsContent;
    Ref<SceneObject> screener;  // takes all taps
    Ref<RectTransform> completeContainer;
    Ref<RewardsPanel> rewardsPanel;
    Ref<RectTransform> completedLabel;
    Ref<Animator> checkAnimation;
    Ref<SceneObject> tapToClaim;
    Ref<CanvasGroup> graphicsGroup;

    // Nothing happens when no marathon runs.
    void Show() override;
    void Hide(Action onHidden = nullptr) override;
    void OnOkClick() override;
    void ToggleScreener(bool isOn);
    void SetTimerText(const std::string& text);
    // The player has the last present.
    void ShowCompleteMarathon(const MarathonStepStructure& step);

    // A check mark that is stamped onto something.
    static void Stamp(Animator& mark);

protected:
    void OnBack() override;
    void OnDisabled() override;

private:
    Routine Complete();
    Routine Collect();
    void OnCollected();
};

}  // namespace hearth
