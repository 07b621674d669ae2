#pragma once

#include <string>

#include "data/resources/PaymentResource.h"
#include "engine/draw/Sprites.h"
#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

class Animator;
class Image;
class PriceTag;
class RewardsPanel;

// How precious a present looks.
struct MarathonStepLook {
    Ref<Sprite> background;
    std::string counts;  // a text style
};
BOOST_DESCRIBE_STRUCT(MarathonStepLook, (), (background, counts))

// One present of a gift marathon. It is free, or costs a video or money; those behind the first are locked.
class GiftMarathonStepPanel : public Component {
    BOOST_DESCRIBE_CLASS(GiftMarathonStepPanel, (Component),
                         (rewardsPanel, background, price, checkAnimation, lockAnimation, rare, epic, legendary,
                          OnClick),
                         (), ())

public:
    using Step = MarathonStepStructure;

    Ref<RewardsPanel> rewardsPanel;
    Ref<Image> background;
    Ref<PriceTag> price;  // on the button
    Ref<Animator> checkAnimation, lockAnimation;
    MarathonStepLook rare, epic, legendary;

    // `onDone` is called when the player has it, and has seen that.
    void Init(const Step& step, bool isUnlocked, Action onDone);
    void Unlock();
    void OnClick();
    const Step& Present() const { return step_; }
    int StepIx() const { return step_.step; }

private:
    const MarathonStepLook& Look() const;
    bool IsForVideo() const { return step_.purchaseId.find("ads") != std::string::npos; }
    void ShowPrice();
    void BuyStep(AssetKind kind);
    void OnBought(const Step& step);
    Routine StepDone();

    Step step_;
    bool isUnlocked_ = false;
    Shared<const PaymentResource> payment_;  // of a step for money
    Action onDone_;
};

}  // namespace hearth
