/*
 * Lays a hole over a target and fades the shade around it. UpdateMask remembers the last place and
 * size, to tell a new target from a repeated one. TweenToShadow and TweenFromShadow fade the shade
 * itself, while SetDarkness fades the CanvasGroup on the mask's object. MaskReset ends the shade's
 * fades and opens the way for the next TweenToShadow.
 */
#include "ui/widgets/InvertMask.h"

#include <utility>

#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"

namespace hearth {

HEARTHFOLD_COMPONENT(InvertMask);

namespace {

constexpr float Darkness = 0.7f;

HoleShape ShapeOf(InvertMaskShape shape) {
    return shape == InvertMaskShape::Circle    ? HoleShape::Circle
           : shape == InvertMaskShape::Ellipse ? HoleShape::Ellipse
                                               : HoleShape::Rectangle;
}

}  // namespace

void InvertMask::UpdateMask(const RectTransform& target, InvertMaskShape shape, std::optional<float> cutFraction,
                            std::optional<float> cutAmount) {
    shadedPart->SetShape(ShapeOf(shape));
    Vector2 size = target.Size();
    // The fraction wins over the amount, and a target without height is never divided by. For a
    // height of 200 and an amount of 50 the cut is 0.25: the hole becomes 150 high and its middle
    // moves up by 25, so that its upper edge stays.
    const float cut = cutFraction ? *cutFraction : cutAmount && size.y > 0 ? *cutAmount / size.y : 0;
    size.y *= 1 - cut;

    // The hole's pivot is its middle.
    const Box box = target.LocalBox();
    const Vector3 place = target.ToWorld(box.Center() + Vector2{0, box.size.y * cut * 0.5f});
    // A repeated call with the same target must not restart a glide that is under way.
    const bool isSame = place == lastPlace_ && size == lastSize_;
    lastPlace_ = place, lastSize_ = size;
    RectTransform& hole = *transparentPart;
    if (!shadedPart->Object().IsActive()) {
        MaskMoveTweenReset();
        hole.SetPosition(place);
        hole.SetSizeDelta(size);
    } else if (!isSame) {
        MaskMoveTweenReset();
        SizeTo(hole, size, 0.3).Start();
        MoveTo(hole, place, 0.3).Start();
    }
}

void InvertMask::SetOtherHole(const Box& box) {
    otherPart->SetPosition({box.Center(), otherPart->Position().z});
    // The scale of x serves both sides, so the part has to be scaled evenly.
    otherPart->SetSize(box.size / otherPart->WorldScale().x);
}

void InvertMask::SetDarkness(float share) {
    if (std::exchange(darkness_, share) == share) return;
    CanvasGroup& all = *Object().Get<CanvasGroup>();
    Tweens::Get().Stop(all);
    FadeTo(all, share, 0.2).Start();
}

void InvertMask::TweenToShadow(double duration, double delay) {
    // Calls during the delay or the fade are ignored; the end of the fade admits them again.
    if (isFading_) return;
    isFading_ = true;
    FadeTo(*shadedPart, Darkness, duration).Wait(delay).OnComplete({this, [this] { isFading_ = false; }}).Start();
}

void InvertMask::TweenFromShadow(double duration, double delay) {
    // It stays "fading": what lights up must be reset before it can darken again.
    isFading_ = true;
    FadeTo(*shadedPart, 0, duration).Wait(delay).Start();
}

void InvertMask::MaskMoveTweenReset() {
    Tweens::Get().Stop(*transparentPart);
}

void InvertMask::MaskReset() {
    MaskMoveTweenReset();
    // Stopped first, or a running fade would overwrite the alpha of 0.
    Tweens::Get().Stop(*shadedPart);
    isFading_ = false;
    shadedPart->SetAlpha(0);
}

}  // namespace hearth
