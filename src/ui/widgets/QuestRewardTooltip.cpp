/*
 * Opens and closes the tooltip from one button and adds a closing sound to the base class's
 * hiding.
 */
#include "ui/widgets/QuestRewardTooltip.h"

#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "ui/widgets/TooltipItem.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestRewardTooltip);

void QuestRewardTooltip::Toggle() {
    // A click does nothing while IsShowing is set, or while an active tooltip has IsHiding set.
    if (!IsShowing && !IsActiveAndEnabled())
        Show(rewards_);
    else if (!IsShowing && !IsHiding)
        OnHideClick();
}

void QuestRewardTooltip::AddRewardCell(const GenericAwardStructure& reward) {
    AddCell(reward).Object().SetSiblingIndex(0);  // the best is named last, and seen first
}

void QuestRewardTooltip::OnHideClick() {
    // Asked before the base hides it, so that closing an inactive tooltip makes no sound.
    if (Object().IsActive() && !isSilent_) Sounds::Get().Play("TooltipClose");
    DailyTooltip::OnHideClick();
}

}  // namespace hearth
