/*
 * Switches a small photo between missing, unread with its award on show, and read, and marks the
 * chosen one. Click only answers while source is on, so a missing photo can't be chosen.
 */
#include "story/diary/screen/DiarySmallPhoto.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DiarySmallPhoto);

void DiarySmallPhoto::SetMissing() {
    source->Object().SetActive(false);
    rewardPlate->Object().SetActive(false);
    undefined->Object().SetActive(true);
}

void DiarySmallPhoto::Set(bool isRead, const Ref<Sprite>& photo, const Ref<Sprite>& award) {
    source->SetSprite(photo);
    source->Object().SetActive(true);
    undefined->Object().SetActive(false);
    reward->SetSprite(award);
    // The flight of an award scales the icon and fades the plate, so both are put back here.
    reward->GetTransform().SetLocalScale(1);
    rewardPlate->SetAlpha(1);
    rewardPlate->Object().SetActive(!isRead);
}

void DiarySmallPhoto::Select(bool isSelected) {
    select->Object().SetActive(isSelected);
    unselect->Object().SetActive(!isSelected);
    // Ends what still moves, so the punch doesn't start from a size in between.
    Tweens::Get().Complete(GetTransform());
    if (isSelected)
        PunchScale(GetTransform(), {0.05f, 0.05f, 0}, 0.3).Start();
    else
        ScaleTo(GetTransform(), 1, 0.3).Start();
}

}  // namespace hearth
