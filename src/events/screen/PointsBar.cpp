/*
 * Shows points as the width of a bar and as text, either at once or growing over time.
 */
#include "events/screen/PointsBar.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PointsBar);

float PointsBar::WidthOf(int points, int needed) const {
    // With a full width of 394, 28 of 50 gives about 221, and 60 of 50 stays at 394. The first
    // case also keeps the division away from zero.
    return needed <= 0 ? fullWidth
                       : std::min(fullWidth, fullWidth / static_cast<float>(needed) * static_cast<float>(points));
}

void PointsBar::SetLabel(int points, int needed) {
    label->SetText(Format("{0}/{1}", points, needed));
}

void PointsBar::Show(int points, int needed) {
    // A Grow still running would overwrite the width and the label set here.
    Tweens::Get().Stop(*this);
    UiUtils::SetWidth(bar, WidthOf(points, needed));
    SetLabel(points, needed);
}

Tween PointsBar::Grow(int from, int to, int needed, double seconds) {
    return Progress(*this, seconds, [=, this](float share) {
        UiUtils::SetWidth(bar, std::lerp(WidthOf(from, needed), WidthOf(to, needed), share));
        // Fractions are cut off: halfway from 0 to 5 the label says 2.
        SetLabel(static_cast<int>(std::lerp(static_cast<float>(from), static_cast<float>(to), share)), needed);
    });
}

}  // namespace hearth
