/*
 * Drives one half of a row, its awards and the button that takes them. Init fills the places, and
 * Refresh sets the state at once. AnimateTaken and AnimateOffered reach much the same looks over a
 * second, and a Refresh after them settles the rest, such as whether the button can be pressed.
 */
#include "events/screen/pass/BattlePassSide.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "events/screen/pass/BattlePassReward.h"
#include "events/screen/pass/WinterEffect.h"
#include "ui/widgets/RewardPresentation.h"
#include "ui/widgets/UITweener.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BattlePassSide);

void BattlePassSide::Init(std::string_view text, Action onCollect) {
    const std::vector<GenericAwardStructure> given = RewardPresentation::ParseRewards(text);
    // Goes over the places, not the awards: with three places and two awards the third is switched
    // off.
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        rewards[i]->Object().SetActive(i < given.size());
        if (i < given.size()) rewards[i]->Init(given[i]);
    }
    // Otherwise a second Init would leave the former listener in, and one press would call both.
    collect->Clicked.Clear();
    collect->Clicked.Add(std::move(onCollect));
}

void BattlePassSide::Refresh(bool isTaken, bool isOffered) {
    for (const Ref<BattlePassReward>& reward : rewards) reward->Refresh(isTaken);
    // An effect goes with the reward of the same index, so there must not be more effects than
    // rewards. Init has settled which places are in use.
    for (std::size_t i = 0; i < effects.size(); ++i)
        effects[i]->Object().SetActive(!isTaken && rewards[i]->Object().IsSelfActive());
    awards->SetAnchoredPosition({awards->AnchoredPosition().x, isOffered ? raisedBy : 0});
    collect->Object().SetActive(isOffered);
    collect->SetInteractable(isOffered);
    collectGroup->SetAlpha(1);
    // The tween starts only when the offer has changed, so that repeated refreshes do not begin it
    // anew.
    if (std::exchange(isOffered_, isOffered) != isOffered && Object().IsActive())
        collectTweener->TweenWithDelay(UITweenType::TweenVerticalDownUp, 1);
}

void BattlePassSide::AnimateTaken() {
    for (const Ref<BattlePassReward>& reward : rewards) reward->AppearAnim();
    for (const Ref<WinterEffect>& effect : effects) effect->Object().SetActive(false);
    AnchoredMoveYTo(*awards, 0, 1).Start();
    collect->SetInteractable(false);
    FadeTo(*collectGroup, 0, 1).Start();
}

void BattlePassSide::AnimateOffered() {
    collectGroup->SetAlpha(0);
    collect->Object().SetActive(true);
    AnchoredMoveYTo(*awards, raisedBy, 1).Start();
    // Waiting and fading take half a second each and end together with the move. isOffered_ is
    // left alone, so the next Refresh still sees a change and starts the tweener.
    FadeTo(*collectGroup, 1, 0.5).Wait(0.5).Start();
}

}  // namespace hearth
