#pragma once

#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace hearth {

class Animator;
class Button;
class CanvasGroup;
class Image;
class Text;

// The player's level in the top bar, the way to the next one, and the gift at its end, which shakes when it can be
// taken. A part of TopMenu.
class LevelPanel : public Component {
    BOOST_DESCRIBE_CLASS(LevelPanel, (Component),
                         (userLevel, experienceProgressbar, expGroup, levelUpButton, levelUpEffectContainer, levelShine,
                          levelShineParent, levelShineContainer, turnedOnEffects, experienceIncreaseEffect,
                          levelExploded, giftAnimator),
                         (), ())

public:
    Ref<Text> userLevel;
    Ref<Image> experienceProgressbar;
    Ref<CanvasGroup> expGroup;  // light around the bar while it grows
    Ref<Button> levelUpButton;
    Ref<RectTransform> levelUpEffectContainer;   // what the tutorial points at
    Ref<SceneObject> experienceIncreaseEffect;   // where experience bursts
    Ref<CanvasGroup> levelShine, levelExploded;  // while the gift waits; when it came
    Ref<SceneObject> levelShineParent, levelShineContainer, turnedOnEffects;
    Ref<Animator> giftAnimator;

    bool CanLevelUp = false;             // there is a next level, and the player has the experience for it
    bool LevelPanelIsAnimating = false;  // experience is on its way, or has just come
    bool UpdateUserLevel = true;         // off: the panel stays as it is

    // Level, bar and gift as the player has them now.
    void UpdateUserLevelPanel();

    // The light of the gift goes over what covers the bar, and back.
    void MoveLevelShine();
    void ReturnLevelShine();

protected:
    // Pictures burst out at `start` and fly to the level, then the bar grows.
    void FlyExperience(Vector3 start, int amount, Action onFinish);

private:
    float ExperienceShare() const;
    void UpdateLevelShine();
    Routine ShineWhileGiftWaits();
    Routine GrowBar(int pictures, Action onFinish);
    Routine ShowLevelReached();

    bool shineAllowed_ = true;  // not while experience flies
    RoutineHandle shineRoutine_;
};

}  // namespace hearth
