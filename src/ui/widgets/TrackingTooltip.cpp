/*
 * Shows a tooltip over a moving element and places it anew in each late frame. A timer may hide
 * it, and both the timer and a tap go through OnHideClick, which lets only the first of them
 * through.
 */
#include "ui/widgets/TrackingTooltip.h"

#include <algorithm>

#include "engine/content/ComponentType.h"
#include "engine/draw/Screen.h"
#include "engine/sound/Sounds.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TrackingTooltip);

void TrackingTooltip::ShowFor(double seconds, Action onHidden) {
    // The timer of an earlier showing would otherwise close this one too early.
    autoHide_.Stop();
    SetHiddenCallback(std::move(onHidden));
    Sounds::Get().Play("ClickRewardSlot");
    Show();
    Follow();
    if (seconds > 0 && IsActiveAndEnabled())
        autoHide_ = StartRoutine(Routine::From([=, this]() -> Routine {
            co_await Seconds(seconds);
            OnHideClick();
        }));
}

void TrackingTooltip::OnHideClick() {
    if (!IsHiding && IsActiveAndEnabled()) BaseTooltip::OnHideClick();
}

// Whoever leaves the screen meanwhile doesn't find it there again.
void TrackingTooltip::OnDisabled() {
    Object().SetActive(false);
    BaseTooltip::OnDisabled();
}

void TrackingTooltip::Follow() {
    if (!track || !track->Object().IsActive()) return;
    const Vector2 top = track->ToWorld({track->LocalBox().Center().x, track->LocalBox().Max().y});
    GetTransform().SetPosition({top.x, top.y, GetTransform().Position().z});
    if (!back) return;
    // In its own measure, since it may just be growing out of nothing.
    const float pixels = Screen::Get().CanvasScale(), width = Screen::Get().Size().x / pixels;
    // On a screen 1000 wide, with the target at 50 and a body of 300, the middle is held at 150,
    // so the body shifts by 100. The half is capped by the screen, which keeps the clamp's bounds
    // in order.
    const float x = top.x / pixels, half = std::min(back->Width(), width) * 0.5f;
    UiUtils::SetLocalX(back, std::clamp(x, half, width - half) - x);
}

}  // namespace hearth
