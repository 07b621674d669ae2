/*
 * Fills one prize slot and keeps the key for the collecting step. Init sets the resting picture
 * and its flying copy alike, SetBack hides or shows the resting parts alone, and Clear frees the
 * slot for the next turn.
 */
#include "events/screen/wheel/FortuneWheelReward.h"

#include "core/GameRegister.h"
#include "data/resources/AssetKinds.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/screen/wheel/FortuneWheelSection.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FortuneWheelReward);

void FortuneWheelReward::Init(const RewardKey& key, int times) {
    award_ = key;
    isUsed_ = true;
    Object().SetActive(true);
    SetBack(true);
    // A key of 50 won 3 times gives 150, shown as "+150" for a counted kind; other kinds get their
    // own wording.
    const int count = times * key.count;
    rewardCount->SetText(InfoOf(key.assetKind).isCounted
                             ? Format("+{0}", count)
                             : RewardPresentation::GetCountText({.assetKind = key.assetKind, .count = count}));
    const Ref<Sprite> picture = FortuneWheelSection::GetSprite(key);
    rewardImage->SetSprite(picture);
    rewardTween->SetSprite(picture);
    Transform& flying = rewardTween->GetTransform();
    // A flight still running would go on moving the copy after the reset below, so it is stopped
    // first.
    Tweens::Get().Stop(flying);
    flying.SetLocalPosition({});
    flying.SetLocalScale(1);
}

void FortuneWheelReward::Clear() {
    isUsed_ = false;
    Object().SetActive(false);
    rewardTween->Object().SetActive(false);
}

void FortuneWheelReward::SetBack(bool isShown) {
    for (SceneObject* part : {&rewardImage->Object(), &rewardCount->Object(), &*particle}) part->SetActive(isShown);
    // Reads award_, which is why Init stores the key before it calls this.
    infoButton->SetActive(isShown && award_.assetKind == AssetKind::ITEM);
}

void FortuneWheelReward::OnInfoClick() {
    if (const Shared<const ItemResource>& item = GameRegister::Get<ResourceManager>().GetItem(award_.itemId))
        Hud::Get().ShowMergeOrRewardsBox(item);
}

}  // namespace hearth
