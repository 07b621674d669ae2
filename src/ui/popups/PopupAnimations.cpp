/*
 * Moves window panels with tweens and switches the window objects on and off around them. Show and
 * Hide set the window's animating flag, start the tween that fits the kind, and clear the flag in
 * its completion. That flag is the only lock: a call that comes while it is set is dropped, not
 * queued. The dimmer fades only with ScaleBounce; sliding windows leave it as it is.
 */
#include "ui/popups/PopupAnimations.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "ui/popups/IPopupWindow.h"

namespace hearth {

namespace {

using Kind = PopupAnimationKind;

// Scales of the panel: it grows from 0.65 to 1 when shown and shrinks from 1 to 0.45 when hidden.
constexpr float SmallBeforeShow = 0.65f, SmallAfterHide = 0.45f;

// Where a sliding panel waits outside: so far from its place, along one axis.
struct Outside {
    bool isVertical;
    // Signed, in the panel's local coordinates, where 0 is its place on the screen.
    float distance;
};
// A panel 600 wide and 400 high waits at x = 600 for RightToLeftShift, at x = -600 for
// LeftToRightShift, and at y = -400 for the two kinds from below.
Outside OutsideOf(const RectTransform& panel, Kind kind) {
    switch (kind) {
        case Kind::RightToLeftShift:
            return {false, panel.Width()};
        case Kind::LeftToRightShift:
            return {false, -panel.Width()};
        default:
            return {true, -panel.Height()};
    }
}

Tween SlideTo(RectTransform& panel, bool isVertical, float place, double seconds) {
    return isVertical ? LocalMoveYTo(panel, place, seconds) : LocalMoveXTo(panel, place, seconds);
}

Tween ShowTween(RectTransform& panel, Kind kind) {
    // A tween still running on the panel would pull against the new one.
    Tweens::Get().Stop(panel);
    if (kind == Kind::ScaleBounce) {
        // A slide may have left the panel outside, and scaling alone wouldn't bring it back.
        panel.SetLocalPosition({});
        panel.SetLocalScale(SmallBeforeShow);
        return ScaleTo(panel, 1, 0.25).With(EaseKind::OutBack);
    }
    const Outside outside = OutsideOf(panel, kind);
    // Only the sliding axis is changed; the other coordinate keeps its value.
    Vector3 place = panel.LocalPosition();
    (outside.isVertical ? place.y : place.x) = outside.distance;
    panel.SetLocalPosition(place);
    Tween slide = SlideTo(panel, outside.isVertical, 0, outside.isVertical ? 0.4 : 0.6);
    if (kind == Kind::DownUpBounce) return std::move(slide).With(EaseKind::OutBack);
    if (!outside.isVertical) return std::move(slide).With(EaseKind::OutSine);
    return slide;
}

Tween HideTween(RectTransform& panel, Kind kind) {
    if (kind == Kind::ScaleBounce) {
        Tweens::Get().Stop(panel);
        // The shrinking starts from full size, whatever scale an earlier tween had reached.
        panel.SetLocalScale(1);
        return ScaleTo(panel, SmallAfterHide, 0.4).With(EaseKind::InBack);
    }
    const Outside outside = OutsideOf(panel, kind);
    if (kind == Kind::DownUpBounce) return SlideTo(panel, true, outside.distance, 0.25).With(EaseKind::InBack);
    if (kind == Kind::DownUpLineBounce) return SlideTo(panel, true, outside.distance, 0.35);
    return SlideTo(panel, false, outside.distance, 0.6).With(EaseKind::OutSine);
}

void FadeBackground(Image& background, float from, float to, double seconds) {
    Tweens::Get().Stop(background);
    background.SetAlpha(from);
    FadeTo(background, to, seconds).Start();
}

}  // namespace

void PopupAnimations::Show(IPopupWindow& window, Kind kind, Action onShown) {
    if (window.IsAnimating()) return;
    Component& main = window.GetMainWindow();
    // The order among the siblings is set before the window is switched on, so it doesn't appear
    // below another one first.
    BringToFront(main.Object());
    main.Object().SetActive(true);
    const Ref<RectTransform> panel = window.GetPopupTransform();
    if (!panel) return;

    window.SetAnimating(true);
    if (const Ref<Image> background = window.GetBackground(); background && kind == Kind::ScaleBounce)
        FadeBackground(*background, 0, 1, 0.15);
    ShowTween(*panel, kind)
        .Unscaled()
        .OnComplete({&main,
                     [&window, onShown = std::move(onShown)] {
                         // Cleared before the callback, or a Hide called from onShown would be
                         // ignored.
                         window.SetAnimating(false);
                         onShown.CallIfAlive();
                     }})
        .Start();
}

void PopupAnimations::BringToFront(SceneObject& window) {
    const SceneObject* const parent = window.Parent();
    // Moves up only past the windows that directly follow. Among window A, window B and a plain
    // object C, A goes from index 0 to 1 and stays below C.
    int last = window.SiblingIndex();
    while (parent && last + 1 < parent->ChildCount() && parent->Child(last + 1).Get<IPopupWindow>()) ++last;
    window.SetSiblingIndex(last);
}

void PopupAnimations::Hide(IPopupWindow& window, Kind kind, Action onHidden) {
    Component& main = window.GetMainWindow();
    // A dropped call also drops onHidden, so the caller must not count on it.
    if (!main.IsActiveAndEnabled() || window.IsAnimating()) return;

    window.SetAnimating(true);
    Pointers::Get().ForgiveHaste(main.Object());
    const Ref<Image> background = kind == Kind::ScaleBounce ? window.GetBackground() : nullptr;
    // Shared by the tween and by the case without a panel. The callback comes last, when the flag
    // is cleared and the object is off, so it may open this same window again.
    const Action end{&main, [&window, background, onHidden = std::move(onHidden)] {
                         window.SetAnimating(false);
                         window.GetMainWindow().Object().SetActive(false);
                         if (background) {
                             Tweens::Get().Stop(*background);
                             // Show sets the alpha only for ScaleBounce, so after a fade to 0 a
                             // sliding kind would come in without its dark background.
                             background->SetAlpha(1);
                         }
                         onHidden.CallIfAlive();
                     }};
    const Ref<RectTransform> panel = window.GetPopupTransform();
    if (!panel) {
        end();
        return;
    }
    // Starts from the present alpha, so the background doesn't jump; it is gone after 0.1 seconds,
    // while the panel shrinks for 0.4.
    if (background) FadeBackground(*background, background->Alpha(), 0, 0.1);
    HideTween(*panel, kind).Unscaled().OnComplete(end).Start();
}

const Action& PopupAnimations::PlayWindowPartSound() {
    // Static because a reference is returned: all callers share this one action.
    static const Action play = [] { Sounds::Get().Play("WindowPart"); };
    return play;
}

}  // namespace hearth
