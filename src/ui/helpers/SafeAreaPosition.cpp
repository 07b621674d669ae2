/*
 * Shifts or shrinks an element by the insets of the safe area. On first activation the starting
 * place is settled, then Fit puts the element there, asks Measure for its corner and compares that
 * with the safe box. Measure counts y from the top of the screen while positions count it from the
 * bottom, which is why Fit subtracts its vertical shifts.
 */
#include "ui/helpers/SafeAreaPosition.h"

#include "engine/content/ComponentType.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(SafeAreaPosition);

void SafeAreaPosition::OnFirstActive() {
    if (activateManually) return;
    // A zero vector stands for "not set", so a place given in the layout is kept.
    if (initialPosition == Vector3()) initialPosition = Rect().Position();
    Fit(Screen::Get().SafeArea());
}

Box SafeAreaPosition::Measure() const {
    const RectTransform& rect = Rect();
    // The corner is reported as (0, 0), so the insets at the left and the top are what such an
    // element answers to.
    if (CorrectPosByStretchSize || SafeStretchSize) return {{}, rect.Size()};
    const Vector3 place = rect.Position(), scale = rect.WorldScale();
    const Vector2 anchored = rect.AnchoredPosition();
    return {{place.x + anchored.x, Screen::Get().Size().y - place.y - anchored.y}, rect.Size() * scale.Flat()};
}

void SafeAreaPosition::Fit(const Box& safe) {
    RectTransform& rect = Rect();
    const Vector2 screen = Screen::Get().Size();
    rect.SetPosition(initialPosition);
    const Vector2 corner = Measure().min;

    // How far it moves, or how much smaller it gets and where it then hangs.
    Vector2 shift, shrink, anchoredShift;
    // The shift is the whole inset, not just the overlap: with safe.min.y 100, a corner at 40 ends
    // at 140 and keeps its distance from the edge.
    if (corner.x < safe.min.x)
        shift.x = anchoredShift.x = safe.min.x;
    else if (corner.x > safe.Max().x)
        shift.x = shrink.x = safe.Max().x - screen.x;
    if (corner.y < safe.min.y)
        shift.y = shrink.y = safe.min.y;
    else if (corner.y > safe.Max().y)
        shift.y = anchoredShift.y = safe.Max().y - screen.y;

    if (SafeStretchSize) {
        const Vector2 anchored = rect.AnchoredPosition();
        rect.SetAnchoredPosition({anchored.x + anchoredShift.x, anchored.y - anchoredShift.y});
        // Taken off the present size, so this relies on Fit running once.
        rect.SetSizeDelta(rect.SizeDelta() - shrink);
    } else {
        rect.SetPosition({initialPosition.x + shift.x, initialPosition.y - shift.y, initialPosition.z});
    }
}

void SafeAreaPosition::UpdateTransform(RectTransform& rect) {
    const float top = rect.Position().y + rect.SizeDelta().y * (1 - rect.Pivot().y);
    const float limit = Screen::Get().SafeArea().Max().y;
    if (top > limit) UiUtils::AddLocalY(rect, limit - top);
}

}  // namespace hearth
