/*
 * Moves a hint up and down between two marks, at once or after a delay. The delay is a routine and
 * the hop a tween, so stopping must end both. The last type begun is remembered, which lets
 * UITweenerGroup restart it.
 */
#include "ui/widgets/UITweener.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "ui/widgets/UITweenerGroup.h"

namespace hearth {

HEARTHFOLD_COMPONENT(UITweener);

void UITweener::OnFirstActive() {
    if (addToPool) AddToPoll();
}

void UITweener::AddToPoll() {
    GameRegister::Get<UITweenerGroup>().Add(*this);
}

void UITweener::RemoveFromPoll() {
    GameRegister::Get<UITweenerGroup>().Remove(*this);
}

void UITweener::OnEnabled() {
    if (!tweenOnEnable) return;
    // A hop still running would make TweenWithDelay do nothing.
    hop_.Stop();
    TweenWithDelay(tweenType, startingTweenDelay);
}

void UITweener::TweenWithDelay(UITweenType type, float delay) {
    if (!hop_.IsRunning() && Object().IsActive()) StartRoutine(TweenLater(type, delay));
}

Routine UITweener::TweenLater(UITweenType type, float delay) {
    co_await Seconds(delay);
    Tween(type);
}

void UITweener::Tween(UITweenType type) {
    if (type == UITweenType::TweenVerticalDownUp) TweenVerticalDownUp();
    DefaultTweenType = type;
}

void UITweener::TweenVerticalDownUp() {
    if (!Object().IsActive()) return;
    hop_.Stop();
    const auto moveTo = [this](const RectTransform& mark) {
        return AnchoredMoveYTo(Rect(), mark.AnchoredPosition().y, moveSpeed).With(EaseKind::OutExpo);
    };
    // With the default times one round takes 0.65 + 0.65 + 0.25 = 1.55 seconds, the pause being at
    // the start mark.
    hop_ =
        Sequence(Rect()).Then(moveTo(*movePosition)).Then(moveTo(*startPosition)).Wait(tweenDelay).Loop(loops).Start();
}

void UITweener::Stop() {
    // Also ends a start that still waits for its delay, which would otherwise set the hint hopping
    // again.
    StopRoutines();
    hop_.Stop();
    if (startPosition) Rect().SetPosition(startPosition->Position());
}

}  // namespace hearth
