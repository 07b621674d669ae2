/*
 * Shows one award with its picture, its count and whether it was taken. Init must come first, for
 * Refresh and OnClickInfo go by the item_ it sets; AppearAnim fades to the look that Refresh gives
 * a taken award.
 */
#include "events/screen/pass/BattlePassReward.h"

#include "core/GameRegister.h"
#include "data/resources/AssetKinds.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BattlePassReward);

namespace {

constexpr float TakenAlpha = 0.5f;
constexpr double FadeSeconds = 1;

}  // namespace

void BattlePassReward::Init(const GenericAwardStructure& award) {
    // Null for an award that is not an item: it then has no info button, and OnClickInfo does
    // nothing.
    item_ = award.assetKind == AssetKind::ITEM ? GameRegister::Get<ResourceManager>().GetItem(award.itemId) : nullptr;
    icon->SetSprite(RewardPresentation::GetIcon(award));
    count->SetText(InfoOf(award.assetKind).isCounted ? std::to_string(award.count)
                                                     : RewardPresentation::GetCountText(award));
}

void BattlePassReward::Refresh(bool isTaken) {
    icon->SetAlpha(isTaken ? TakenAlpha : 1);
    info->Object().SetActive(item_ && !isTaken);
    done->Object().SetActive(isTaken);
}

void BattlePassReward::AppearAnim() {
    FadeTo(*icon, TakenAlpha, FadeSeconds).Start();
    info->Object().SetActive(false);
    // The mark is made clear before it is switched on, so that the fade runs from 0 and not from
    // an earlier alpha.
    done->SetAlpha(0);
    done->Object().SetActive(true);
    FadeTo(*done, 1, FadeSeconds).Start();
}

void BattlePassReward::OnClickInfo() {
    if (item_) Hud::Get().ShowMergeOrRewardsBox(item_);
}

}  // namespace hearth
