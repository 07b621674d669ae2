/*
 * Switches a family's chest between closed, ready and taken, and plays its opening. Show puts
 * every picture back to a known state; AnimateCollectReward starts from there and hands its action
 * on to the flight of the awards.
 */
#include "events/screen/collections/FamilyReward.h"

#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "events/rules/FamilyCollectionsModel.h"
#include "events/screen/ShowEventAwards.h"
#include "ui/widgets/QuestRewardTooltip.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FamilyReward);

void FamilyReward::Show(const FamilyCollectionEntry& family, bool isComplete) {
    // No award alone is not enough: an incomplete family has none either, and keeps its chest with
    // the info sign.
    const bool isTaken = isComplete && !family.HasAward;
    for (const Ref<Image>& image : {chest, done}) {
        // A fade or bounce still running would go on changing the values that are set here.
        Tweens::Get().Stop(*image);
        Tweens::Get().Stop(image->GetTransform());
        image->SetAlpha(1);
        image->GetTransform().SetLocalScale(1);
    }
    chest->Object().SetActive(!isTaken);
    done->Object().SetActive(isTaken);
    info->SetActive(!family.HasAward);
    tooltip->Object().SetActive(false);
    tooltip->Init(RewardPresentation::ParseRewards(family.familyAward));
}

void FamilyReward::AnimateCollectReward(const std::vector<GenericAwardStructure>& awards, Action onDone) {
    done->SetAlpha(0);
    done->Object().SetActive(true);
    if (animator) animator->SetTrigger("Bounce");
    const auto open = [=, this] {
        chest->Object().SetActive(false);
        // The chest is hidden by now, so its alpha can be restored unseen for the next time.
        chest->SetAlpha(1);
        FadeTo(*done, 1, 0.4).Start();
        ShowEventAwards(awards, &chest->GetTransform(), false, onDone);
    };
    // The trigger's animation has 1.2 seconds to play before the chest fades in 0.25, so the
    // awards start after about 1.45 seconds.
    FadeTo(*chest, 0, 0.25).Wait(1.2).OnComplete({this, open}).Start();
}

}  // namespace hearth
