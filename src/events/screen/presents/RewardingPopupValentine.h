#pragma once

#include "engine/frame/Routine.h"
#include "events/screen/presents/RewardingPopup.h"

namespace hearth {

class Animator;
class CanvasGroup;

// The same out of a chest, which the player opens first. What lasts for a while flies to where it helps.
class RewardingPopupValentine : public RewardingPopup {
    BOOST_DESCRIBE_CLASS(RewardingPopupValentine, (RewardingPopup),
                         (chestAnimation, animationRect, startingPos, movingPos, movingDownDelay, chestOpeningDelay,
                          canvasGroup),
                         (), ())

public:
    Ref<Animator> chestAnimation;
    Ref<RectTransform> animationRect;                     // the chest's place
    Ref<RectTransform> startingPos, movingPos;            // where it stands, and where it goes when it opens
    int movingDownDelay = 200, chestOpeningDelay = 1600;  // milliseconds
    Ref<CanvasGroup> canvasGroup;                         // around the chest

    // The player's tap is to be answered with ShowAfterChestOpen.
    void ShowChest(Action onTap);
    // The routine ends when the awards appear.
    RoutineHandle ShowAfterChestOpen(const std::vector<GenericAwardStructure>& awards, Options options);

protected:
    void OnDisabled() override;
    void LeaveCells() override;
    void OnClosing() override;

private:
    Routine OpenChest();
    void FlyBuffIcon(CommonRewardCell& cell, const Transform& target, Action onFinish);
};

}  // namespace hearth
