/*
 * Turns one configured sector into a picture with a number or a jackpot title, and keeps its keys
 * for matching it with a result. GetSprite also serves the prize slots, so both show the same
 * picture.
 */
#include "events/screen/wheel/FortuneWheelSection.h"

#include "data/resources/AssetKinds.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/SpriteStore.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FortuneWheelSection);

namespace {

constexpr float IconScale = 0.75f, SelectedScale = 1.1f;

}  // namespace

void FortuneWheelSection::Init(const FortuneWheelSectorRecord& record) {
    const std::vector<RewardKey> rewards = KeysOf(RewardPresentation::ParseRewards(record.reward));
    if (rewards.empty()) return;
    sector_ = record.sector;
    rewardKeys_ = rewards;
    const bool isJackpot = rewards.size() == 3;
    // The sector number and keys are stored by now, so they can be read even when the number of
    // rewards is neither one nor three and the look stays unchanged.
    if (!isJackpot && rewards.size() != 1) return;
    const bool hasNumber = !isJackpot && InfoOf(rewards[0].assetKind).isCounted;
    icon->SetSprite(isJackpot ? SpriteStore::GetSprite("jackpot") : GetSprite(rewards[0]));
    icon->SetNativeSize();
    icon->GetTransform().SetLocalScale(IconScale);
    count->SetText(hasNumber ? std::to_string(rewards[0].count) : "");
    count->Object().SetActive(!isJackpot);
    jackpotTitle->SetActive(isJackpot);
}

void FortuneWheelSection::SelectSection() {
    Transform& picture = icon->GetTransform();
    // Swells from 0.75 to 1.1 and returns to the size Init gave, in 0.55 seconds.
    Sequence(picture).Then(ScaleTo(picture, SelectedScale, 0.25)).Then(ScaleTo(picture, IconScale, 0.3)).Start();
}

Ref<Sprite> FortuneWheelSection::GetSprite(const RewardKey& key) {
    const std::string name = RewardPresentation::GetIconKey(key.itemId, key.assetKind);
    // The wheel's own picture comes first; the common one serves where there is none.
    const Ref<Sprite> own = SpriteStore::GetSprite(name + "_wheel");
    return own ? own : SpriteStore::GetSprite(name);
}

}  // namespace hearth
