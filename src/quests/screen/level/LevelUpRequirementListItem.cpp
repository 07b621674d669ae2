/*
 * Shows an award as one icon and remembers what it was for the click. Awards of kind ITEM are
 * looked up by key and handed to the overload for items; the other kinds take the sprite of a
 * currency. The counts passed in aren't shown.
 */
#include "quests/screen/level/LevelUpRequirementListItem.h"

#include "core/GameRegister.h"
#include "data/resources/AwardText.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Image.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hub/AppMenu.h"
#include "ui/hub/MainMenu.h"
#include "ui/widgets/RewardListBuilder.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(LevelUpRequirementListItem);

void LevelUpRequirementListItem::SetRewardItem(const QuestAward& award, int count, bool shaded, bool showGenerator) {
    if (award.assetKind == AssetKind::ITEM) {
        SetRewardItem(GameRegister::Get<ResourceManager>().GetItemByKey(award.itemKey), count, shaded, showGenerator);
        return;
    }
    kind_ = award.assetKind;
    // Clears an item set earlier, or a click on the currency would still open that item's family.
    item_ = nullptr;
    const std::string name(RewardPresentation::GetCurrencyIconKey(kind_));
    const Ref<Sprite> grey = shaded ? SpriteStore::GetSprite(name + "_shaded") : nullptr;
    // Without a grey sprite of its own, a shaded currency falls back to the plain one.
    image->SetSprite(grey ? grey : SpriteStore::GetSprite(name));
    // The overload for items may have left it at 0.5.
    image->SetAlpha(1);
}

void LevelUpRequirementListItem::SetRewardItem(const Shared<const ItemResource>& item, int, bool shaded, bool) {
    kind_ = AssetKind::ITEM;
    item_ = item;
    image->SetSprite(item ? item->IconSprite() : nullptr);
    image->SetAlpha(shaded ? 0.5f : 1);
}

// Unlike the overload above, this needs an item that isn't null, since its iconKey is read
// unchecked.
void LevelUpRequirementListItem::SetRequiredItem(const Shared<const ItemResource>& item, int, int, bool) {
    item_ = item;
    image->SetSprite(GuiConfigsInfo::Instance().GridIconSettingsConfig.GetIconSetting(item->iconKey).icon);
}

void LevelUpRequirementListItem::HandleFamilyClick() {
    if (item_ && RewardListBuilder::HasFamilyOrIsReward(*item_))
        GameRegister::Get<AppMenu>().MainMenu->ShowMergeOrRewardsBox(item_);
}

}  // namespace hearth
