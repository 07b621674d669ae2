/*
 * Plays one of four named states on the object's animator and remembers in `restsIn_` which one it
 * comes to rest in. Whenever the object is enabled, the end of that state is shown instead of
 * playing it again. Visibility runs through the CanvasGroup, apart from the animator.
 */
#include "location/things/SkeletalAnimationController.h"

#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/GraphicTweens.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SkeletalAnimationController);

namespace {

// The enum's value is the index, so the order here must match the order there.
constexpr const char* StateNames[] = {"static_start", "action", "static_end", "action_loop"};

const char* NameOf(SkeletalAnimation animation) {
    return StateNames[static_cast<std::size_t>(animation)];
}

// Only the action comes to rest in another state.
SkeletalAnimation RestAfter(SkeletalAnimation animation) {
    return animation == SkeletalAnimation::Action ? SkeletalAnimation::StaticEnd : animation;
}

}  // namespace

void SkeletalAnimationController::OnBuilt() {
    animator_ = Object().Get<Animator>();
    group_ = Object().GetOrAdd<CanvasGroup>();
}

void SkeletalAnimationController::OnEnabled() {
    ShowRest();
}

void SkeletalAnimationController::OnStart() {
    if (animationOnStart_ != SkeletalAnimation::StaticStart)
        PlayAnimation(animationOnStart_);
    else if (hideRenderOnStart_ && restsIn_ == SkeletalAnimation::StaticStart)
        group_->SetAlpha(0);
}

void SkeletalAnimationController::PlayAnimation(SkeletalAnimation animation) {
    if (!animator_) return;
    if (hideRenderOnStart_) group_->SetAlpha(1);
    // Set even when the state is missing.
    restsIn_ = RestAfter(animation);
    if (animator_->HasState(NameOf(animation)))
        animator_->Play(NameOf(animation));
    else
        LogError("Animation not found, gameObject: " + Object().Name() + ", animation: " + NameOf(animation));
}

// After PlayAnimation(Action) the rest is already StaticEnd, so asking for that returns at once
// and doesn't cut the running action short.
void SkeletalAnimationController::Rest(std::optional<SkeletalAnimation> animation) {
    const SkeletalAnimation rest = RestAfter(animation.value_or(animationOnStart_));
    if (restsIn_ == rest) return;
    if (disableOnAnimComplete_ && rest == SkeletalAnimation::StaticEnd) return Object().SetActive(false);  // it's over
    restsIn_ = rest;
    if (hideRenderOnStart_) group_->SetAlpha(rest == SkeletalAnimation::StaticStart ? 0 : 1);
    ShowRest();
}

void SkeletalAnimationController::ShowRest() {
    if (animator_ && animator_->HasState(NameOf(restsIn_))) animator_->PlayEnd(NameOf(restsIn_));
}

void SkeletalAnimationController::OnFrame() {
    if (!disableOnAnimComplete_) return Component::OnFrame();  // most want no frames
    const std::string& state = animator_->State();
    const bool isPlayed = state == NameOf(SkeletalAnimation::Action) || state == NameOf(SkeletalAnimation::StaticEnd);
    if (!isPlayed || animator_->Share() < 1) return;
    // If the start is StaticStart, this puts the rest back to it before the object goes off, so
    // the next enabling shows the beginning.
    Rest(std::nullopt);
    Object().SetActive(false);
}

void SkeletalAnimationController::StartFade(double seconds, float from, float to) {
    group_->SetAlpha(from);
    FadeTo(*group_, to, seconds).With(EaseKind::Linear).Start();
}

void SkeletalAnimationController::SetOpacity(float alpha) {
    group_->SetAlpha(alpha);
}

// Opacity returns to full, so SetOpacity has to come afterwards.
void SkeletalAnimationController::SetColor(Color color) {
    group_->SetTint(color.WithAlpha(1));
    group_->SetAlpha(1);
}

}  // namespace hearth
