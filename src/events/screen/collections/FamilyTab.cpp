/*
 * Draws one group's tab and reports a tap on it through the callback given to Init. Update moves
 * the selection mark and counts the group's awards, and the mark itself is the only record of
 * being selected.
 */
#include "events/screen/collections/FamilyTab.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "events/rules/FamilyCollectionService.h"
#include "ui/widgets/NotificationLabel.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FamilyTab);

void FamilyTab::Init(int group, const Ref<Sprite>& sprite, bool isUnlocked, Callback<void(int)> onSelect) {
    group_ = group;
    onSelect_ = std::move(onSelect);
    icon->SetSprite(sprite);
    canvasGroup->SetAlpha(isUnlocked ? 1 : 0.5f);
    canvasGroup->SetInteractable(isUnlocked);
}

void FamilyTab::Update(int selectedGroup) {
    back->SetActive(group_ == selectedGroup);
    notify->SetCountOnRedBubble(GameRegister::Get<FamilyCollectionService>().Model().CountGroupAwards(group_));
}

void FamilyTab::OnClick() {
    // Selecting the shown group again would rebuild its page and scroll it back, so the tap is
    // ignored without a sound.
    if (back->IsSelfActive()) return;
    Sounds::Get().Play("Click");
    onSelect_(group_);
}

}  // namespace hearth
