#pragma once

#include <optional>

#include "engine/animation/Animator.h"
#include "engine/ui/CanvasGroup.h"

namespace hearth {

enum class SkeletalAnimation { StaticStart, Action, StaticEnd, ActionLoop };
BOOST_DESCRIBE_ENUM(SkeletalAnimation, StaticStart, Action, StaticEnd, ActionLoop)

// Stands beside the Animator of a thing of the home: a door that opens, a clock that ticks. The animator has a state
// for each of these, as far as the thing can do it:
//
//     static_start   as it stands before its quest, where it begins
//     action         once; its last picture stays
//     static_end     as it stands afterwards
//     action_loop    for ever
//
// Switched off and on again, it stands as it would have come to stand, or goes on for ever.
class SkeletalAnimationController final : public Component {
    BOOST_DESCRIBE_CLASS(SkeletalAnimationController, (Component), (), (),
                         (animationOnStart_, disableOnAnimComplete_, hideRenderOnStart_))

public:
    void PlayAnimation(SkeletalAnimation animation);
    // It stands as if it had done that long ago; none: as it stood at first. What does so already isn't disturbed.
    void Rest(std::optional<SkeletalAnimation> animation);

    // Of the thing with all that belongs to it.
    void StartFade(double seconds, float from, float to);
    void SetOpacity(float alpha);
    // Its alpha does not count: the thing is fully there afterwards.
    void SetColor(Color color);

protected:
    void OnBuilt() override;
    void OnEnabled() override;
    void OnStart() override;
    void OnFrame() override;

private:
    void ShowRest();

    SkeletalAnimation animationOnStart_ = SkeletalAnimation::StaticStart;
    bool disableOnAnimComplete_ = false;  // it vanishes once it has played
    bool hideRenderOnStart_ = false;      // it is seen from its first play on

    Ref<Animator> animator_;
    Ref<CanvasGroup> group_;
    SkeletalAnimation restsIn_{};  // where what it does leads to
};

}  // namespace hearth
