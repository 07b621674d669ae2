/*
 * Grows and fades a tooltip in, and shrinks and fades it out, with one tween on the transform and
 * one on the canvas group. Each new animation first stops the running ones, so Show and
 * OnHideClick can interrupt each other.
 */
#include "ui/widgets/BaseTooltip.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/GraphicTweens.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BaseTooltip);

namespace {

// One that is nearly as wide as the screen swings less, so that its ends stay there.
struct Swing {
    explicit Swing(const RectTransform& tooltip) {
        // Below 900 the usual back easing stays. The wide curve has its highest key at 1.02, so a
        // tooltip 1000 wide reaches about 1020.
        if (tooltip.Width() < 900) return;
        in = Curve{{{0, 0}, {0.5f, 0.97f}, {0.7f, 1.02f}, {1, 1}}};
        out = Curve{{{0, 0}, {0.3f, -0.02f}, {0.5f, 0.03f}, {1, 1}}};
    }
    Ease in = EaseKind::OutBack, out = EaseKind::InBack;
};

}  // namespace

void BaseTooltip::StopTweens() {
    Tweens::Get().Stop(*canvasGroup);
    Tweens::Get().Stop(GetTransform());
}

void BaseTooltip::Show() {
    IsShowing = true;
    OnShow.Raise(*this);  // the others of its group close
    Object().SetActive(true);
    // A hide still under way would otherwise switch the object off at its end, in the middle of
    // the new showing.
    StopTweens();
    IsHiding = false;
    GetTransform().SetLocalScale(0);
    ScaleTo(GetTransform(), 1, 0.4).With(Swing(Rect()).in).OnComplete({this, [this] { IsShowing = false; }}).Start();
    canvasGroup->SetAlpha(0);
    FadeTo(*canvasGroup, 1, 0.2).Start();
}

void BaseTooltip::OnHideClick() {
    IsHiding = true;
    StopTweens();
    IsShowing = false;
    ScaleTo(GetTransform(), 0, 0.4).With(Swing(Rect()).out).OnComplete({this, [this] { IsHiding = false; }}).Start();
    FadeTo(*canvasGroup, 0, 0.2)
        .Wait(0.2)
        .OnComplete({this,
                     [this] {
                         Object().SetActive(false);
                         onHidden_.CallIfAlive();
                     }})
        .Start();
}

void BaseTooltip::StopAnimating() {
    StopTweens();
    GetTransform().SetLocalScale(1);
    canvasGroup->SetAlpha(1);
    IsShowing = IsHiding = false;
}

}  // namespace hearth
