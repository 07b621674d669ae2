/*
 * Shows one offered item and reports taps on it to the owner given in SetItem. The cell doesn't
 * decide whether it is picked: OnSelectClick only hands itself over, and the owner answers with
 * ToggleSelection and SetEnabled. Those two animate different parts, the back with its check and
 * the group, so they can run at the same time. SetItem stops these tweens and restores the plain
 * look, which lets a cell serve the next box.
 */
#include "board/screen/choicebox/ChoiceRewardCell.h"

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "ui/hud/Hud.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ChoiceRewardCell);

void ChoiceRewardCell::SetItem(int itemId, Callback<void(ChoiceRewardCell&)> onSelect) {
    onSelect_ = std::move(onSelect);
    // An id without a resource leaves item_ null: the icon is empty, ItemId gives -1 and a tap on
    // the info shows nothing.
    item_ = GameRegister::Get<ResourceManager>().GetItem(itemId);
    icon->SetSprite(item_ ? item_->IconSprite() : nullptr);
    // An earlier choice may still be fading.
    Tweens::Get().Stop(back->GetTransform());
    Tweens::Get().Stop(*check);
    Tweens::Get().Stop(*group);
    back->SetSprite(commonSprite);
    back->GetTransform().SetLocalScale(1);
    check->SetAlpha(0);
    group->SetAlpha(1);
    btn->SetInteractable(true);
}

void ChoiceRewardCell::ToggleSelection(bool isSelected) {
    back->SetSprite(isSelected ? selectedSprite : commonSprite);
    Tweens::Get().Stop(back->GetTransform());
    ScaleTo(back->GetTransform(), isSelected ? 1.05f : 1, 0.3)
        .With(isSelected ? EaseKind::OutBack : EaseKind::InBack)
        .Start();
    Tweens::Get().Stop(*check);
    FadeTo(*check, isSelected ? 1 : 0, 0.3).Start();
}

void ChoiceRewardCell::SetEnabled(bool isEnabled) {
    Tweens::Get().Stop(*group);
    FadeTo(*group, isEnabled ? 1 : 0.7f, 0.3).Start();
    btn->SetInteractable(isEnabled);
}

void ChoiceRewardCell::OnSelectClick() {
    Sounds::Get().Play("Click");
    onSelect_.CallIfAlive(*this);
}

void ChoiceRewardCell::OnInfoClick() {
    Sounds::Get().Play("Click");
    if (item_) Hud::Get().ShowMergeOrRewardsBox(item_);
}

}  // namespace hearth
