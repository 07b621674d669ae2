#include "location/things/SkeletalAnimationController.h"

#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/GraphicTweens.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SkeletalAnimationController);

namespace {

constexpr const char* StateNames[] = {"static_start", "action", "static_end", "action_loop"};

const char* NameOf(SkeletalAnimation animation) {
    return StateNames[static_cast<std::size_t>(animation)];
}

}  // namespace

void SkeletalAnimationController::OnBuilt() {
    animator_ = Object().Get<Animator>();
    group_ = Object().GetOrAdd<CanvasGroup>();
    isLooping_ = animationOnStart_ == SkeletalAnimation::ActionLoop;
}

void SkeletalAnimationController::OnEnabled() {
    if (isLooping_)
        PlayAnimation(SkeletalAnimation::ActionLoop);
    else if (animationOnStart_ != SkeletalAnimation::StaticStart)
        PlayAnimation(animationOnStart_);
}

void SkeletalAnimationController::PlayAnimation(SkeletalAnimation animation) {
    if (!animator_) return;
    if (animation == SkeletalAnimation::ActionLoop) isLooping_ = true;
    if (animator_->HasState(NameOf(animation)))
        animator_->Play(NameOf(animation));
    else
        LogError("Animation not found, gameObject: " + Object().Name() + ", animation: " + NameOf(animation));
}

void SkeletalAnimationController::OnFrame() {
    if (!disableOnAnimComplete_) return Component::OnFrame();  // most want no frames
    const std::string& state = animator_->State();
    const bool isPlayed = state == NameOf(SkeletalAnimation::Action) || state == NameOf(SkeletalAnimation::StaticEnd);
    if (isPlayed && animator_->Share() >= 1) Object().SetActive(false);
}

void SkeletalAnimationController::StartFade(double seconds, float from, float to) {
    group_->SetAlpha(from);
    FadeTo(*group_, to, seconds).With(EaseKind::Linear).Start();
}

void SkeletalAnimationController::SetOpacity(float alpha) {
    group_->SetAlpha(alpha);
}

void SkeletalAnimationController::SetColor(Color color) {
    group_->SetTint(color.WithAlpha(1));
    group_->SetAlpha(1);
}

}  // namespace hearth
