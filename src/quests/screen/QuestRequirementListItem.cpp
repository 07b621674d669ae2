/*
 * Shows one reward or need in a row, and fills a container's rows for a whole quest. The setters
 * record what the row stands for in kind_, item_, buff_ and count_, from which Award builds the
 * structure that the texts and icons are looked up by. They draw through ShowCount, which first
 * hides the optional marks, so a mark has to be set after it. QuestRows makes no rows: it uses
 * those of the layout and hides the rest.
 */
#include "quests/screen/QuestRequirementListItem.h"

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/frame/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "protocol/record/TableTexts.h"
#include "quests/screen/QuestPopup.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/Hud.h"
#include "ui/widgets/RewardListBuilder.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestRequirementListItem);

namespace {

const GridIconSettingsConfig& Icons() {
    return GuiConfigsInfo::Instance().GridIconSettingsConfig;
}

void SetActive(const Ref<SceneObject>& part, bool isActive) {
    if (part) part->SetActive(isActive);
}

// `i` counts children, also those that are no rows. The rows must therefore be the first children
// if they are to match the rewards from index 0.
template <class Each>
void ForEachRow(SceneObject& container, Each each) {
    for (int i = 0; i < container.ChildCount(); ++i)
        if (const auto row = container.Child(i).Get<QuestRequirementListItem>()) each(i, *row);
}

}  // namespace

// A row that showed something else before shows nothing of it any more.
void QuestRequirementListItem::ShowCount(int count) {
    count_ = count;
    SetActive(doneObject, false);
    SetActive(infoLabel, false);
    SetActive(generator, false);
    // A single thing goes without its number; 3 shows "3". Setters that want the number for 1 as
    // well switch it on again afterwards.
    SetActive(progressObject, count > 1);
    UiUtils::SetLabelText(countText, std::to_string(count));
}

// An item goes before a buff, and 0 is the id of what is neither, such as stars.
GenericAwardStructure QuestRequirementListItem::Award() const {
    return {.assetKind = kind_, .count = count_, .itemId = item_ ? item_->id : buff_ ? buff_->id : 0};
}

void QuestRequirementListItem::SetRewardItem(const QuestAward& award, int count, bool shaded, bool showGenerator) {
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    // Other kinds are looked up by name too, so an award noted as ITEM whose key names a buff is
    // shown as that buff. Only an ITEM without such a buff goes on to the overload for items.
    buff_ = award.assetKind == AssetKind::ACTIVATE_BUFF ? resources.GetBuff(award.itemId)
                                                        : resources.GetBuffByName(award.itemKey);
    if (award.assetKind == AssetKind::ITEM && !buff_) {
        SetRewardItem(resources.GetItemByKey(award.itemKey), count, shaded, showGenerator);
        return;
    }
    // kind_, item_ and the count must be set before Award is asked below, or text and icon would
    // be those of the row's last content.
    kind_ = buff_ ? AssetKind::ACTIVATE_BUFF : award.assetKind;
    item_ = nullptr;
    ShowCount(count);
    if (buff_) UiUtils::SetLabelText(countText, RewardPresentation::GetCountText(Award()));
    const std::string name = RewardPresentation::GetIconKey(Award());
    const Ref<Sprite> grey = shaded ? SpriteStore::GetSprite(name + "_shaded") : nullptr;
    Icons().Show(name, *image, grey);
    image->SetAlpha(1);
    UiUtils::SetEnabled(web, true);
    if (itemName) itemName->Object().SetActive(false);
}

void QuestRequirementListItem::SetRewardItem(const Shared<const ItemResource>& item, int count, bool shaded,
                                             bool showGenerator) {
    kind_ = AssetKind::ITEM;
    buff_ = nullptr;
    if (!item) return;
    item_ = item;
    ShowCount(count);
    Icons().Show(item->iconKey, *image);
    image->SetAlpha(shaded ? 0.5f : 1);
    UiUtils::SetEnabled(web, shaded);
    SetActive(generator, showGenerator && item->IsGenerator() && !item->Is<CurrencyItemResource>());
    if (itemName) itemName->Object().SetActive(true);
    UiUtils::SetLabelText(itemName, item->nameKey, true);
}

void QuestRequirementListItem::SetRequiredItem(const Shared<const ItemResource>& item, int have, int need,
                                               bool showName) {
    item_ = item;
    Icons().Show(item->iconKey, *image);
    ShowCount(need);
    // These replace what ShowCount has set. With 0 of 1 the number 1 is seen although it is a
    // single thing; with 1 of 1 the mark takes its place.
    SetActive(doneObject, have >= need);
    SetActive(progressObject, have < need);
    SetActive(infoLabel, RewardListBuilder::HasFamilyOrIsReward(*item));
    if (itemName) itemName->Object().SetActive(showName);
    UiUtils::SetLabelText(itemName, item->nameKey, true);
}

void QuestRequirementListItem::SetRequiredStars(int need) {
    kind_ = AssetKind::STARS;
    item_ = nullptr;
    Icons().Show("Stars1", *image);
    ShowCount(need);
    // Unlike with items, the number stays beside the mark when there are enough stars.
    SetActive(progressObject, true);
    SetActive(doneObject, GameRegister::Get<PlayerProfile>().Stars() >= need);
}

void QuestRequirementListItem::HandleFamilyClick() {
    // A row outside of a QuestPopup has no window to ask and goes on.
    if (const auto window = Object().GetAbove<QuestPopup>(); window && !window->CanClose()) return;
    if (item_ && RewardListBuilder::HasFamilyOrIsReward(*item_)) Hud::Get().ShowMergeOrRewardsBox(item_);
}

void QuestRequirementListItem::AnimateBounce() {
    if (animator) animator->SetTrigger("Bounce");
}

void QuestRequirementListItem::PutBack() {
    // The tweens stop first, since one still running would overwrite the values set below. What
    // the row stands for is left alone, so its reward can still be asked for after this.
    Tweens::Get().Stop(GetTransform());
    Tweens::Get().Stop(image->GetTransform());
    GetTransform().SetLocalScale(1);
    image->GetTransform().SetLocalPosition({});
    image->GetTransform().SetLocalScale(1);
    if (!back) return;
    Tweens::Get().Stop(*back);
    back->SetAlpha(1);
}

void QuestRows::SetRequired(const QuestResource& quest, SceneObject& container) {
    // Stars are the one need that is shown, so the first row does and the others are hidden.
    ForEachRow(container, [&](int i, QuestRequirementListItem& row) {
        row.Object().SetActive(i == 0);
        if (i == 0) row.SetRequiredStars(quest.requireStars);
    });
}

void QuestRows::SetRewards(const QuestResource& quest, SceneObject& container, bool shaded) {
    ForEachRow(container, [&](int i, QuestRequirementListItem& row) {
        const auto index = static_cast<std::size_t>(i);
        row.PutBack();
        // With 5 rows and 3 rewards, rows 0 to 2 are filled and 3 and 4 hidden. Rewards beyond the
        // last row are not shown.
        row.Object().SetActive(index < quest.rewards.size());
        if (index < quest.rewards.size())
            row.SetRewardItem(quest.rewards[index], quest.rewards[index].count, shaded, false);
    });
}

}  // namespace hearth
