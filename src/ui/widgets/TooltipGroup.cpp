/*
 * Keeps one tooltip open at a time: it listens to OnShow of each member and closes the others when
 * one appears. Membership and subscription go together, so each is in the list once and is heard
 * once.
 */
#include "ui/widgets/TooltipGroup.h"

#include <algorithm>

#include "engine/sound/Sounds.h"
#include "ui/widgets/BaseTooltip.h"

namespace hearth {

void TooltipGroup::Add(BaseTooltip& tooltip) {
    if (std::ranges::find(tooltips_, Ref(&tooltip)) != tooltips_.end()) return;
    tooltips_.emplace_back(&tooltip);
    tooltip.OnShow.Add(this, &TooltipGroup::OnTooltipShown);
}

void TooltipGroup::Remove(BaseTooltip& tooltip) {
    if (std::erase(tooltips_, Ref(&tooltip)) > 0) tooltip.OnShow.Remove(this, &TooltipGroup::OnTooltipShown);
}

void TooltipGroup::Clear() {
    // The list is emptied before the handlers are taken off; tooltips that are gone are skipped.
    for (const Ref<BaseTooltip>& tooltip : std::exchange(tooltips_, {}))
        if (tooltip) tooltip->OnShow.Remove(this, &TooltipGroup::OnTooltipShown);
}

void TooltipGroup::OnTooltipShown(BaseTooltip& tooltip) {
    Sounds::Get().Play("TooltipOpen");
    // A copy, since closing a tooltip may change the list.
    for (const Ref<BaseTooltip>& other : std::vector(tooltips_)) {
        if (!other || other.Get() == &tooltip) continue;
        other->BeforeHide();
        other->OnHideClick();
        other->AfterHide();
    }
}

}  // namespace hearth
