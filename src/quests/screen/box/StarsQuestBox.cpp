/*
 * Fills the window with stars and rewards, and later plays the rewards out of it. Fill writes the
 * texts and leaves the rewards to SetRewards, which gives experience its own row and the others
 * the rows of rewardItems by index, each with the tooltip of the same index. FlyRewards sends the
 * rows off half a second apart: items through FlyItem, which runs beside it, the others straight
 * into the top menu. It folds the window only after the last row has had its time to leave.
 */
#include "quests/screen/box/StarsQuestBox.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "quests/rules/QuestScene.h"
#include "quests/screen/QuestRequirementListItem.h"
#include "ui/hud/Hud.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/QuestRewardTooltip.h"
#include "ui/widgets/RewardListBuilder.h"

namespace hearth {

HEARTHFOLD_COMPONENT(StarsQuestBox);

namespace {

constexpr double HopSeconds = 0.5, GrowSeconds = 1;  // of a thing, before it flies

// Both ways out of the window end here: FlyItem calls it directly, the others through the callback
// given to DropAward.
void Leave(QuestRequirementListItem& row) {
    row.Object().SetActive(false);
    row.PutBack();
}

// What a box or a chest can hold; nothing for other things.
std::vector<GenericAwardStructure> ContentOf(const ItemResource* item) {
    // Either mark is enough, the reward type or needUnlock. Null must be ruled out first, as the
    // rest reads the item.
    if (!item || (!item->Is<RewardItemResource>() && !item->needUnlock)) return {};
    return RewardListBuilder::GetPossibleRewards({.assetKind = AssetKind::ITEM, .count = 1, .itemId = item->id});
}

}  // namespace

// With 12 stars of 35 it shows "12" and "/35"; when the quest can be completed, a single "35".
void StarsQuestBox::Fill(const QuestResource& quest, bool canComplete) {
    leftText->SetText(std::to_string(GameRegister::Get<PlayerProfile>().Stars()));
    rightText->SetText("/" + std::to_string(quest.requireStars));
    middleText->SetText(std::to_string(quest.requireStars));
    leftText->Object().SetActive(!canComplete);
    rightText->Object().SetActive(!canComplete);
    middleText->Object().SetActive(canComplete);
    SetRewards(quest);
    // FlyRewards switches the layout off, so it must be on again for the next quest shown here.
    rewards->Object().Get<LayoutGroup>()->SetEnabled(true);
}

void StarsQuestBox::SetRewards(const QuestResource& quest) {
    // A copy, since experience is taken out of it below and the quest must keep its rewards.
    std::vector<QuestAward> awards = quest.rewards;
    const auto experience = std::ranges::find(awards, AssetKind::EXPERIENCE, &QuestAward::assetKind);
    exp->PutBack();
    exp->Object().SetActive(experience != awards.end());
    if (experience != awards.end()) exp->SetRewardItem(*experience, experience->count, false, false);
    // Only now, after the last use of the iterator, which erasing makes invalid. The awards left
    // move up, so that index i fits rewardItems.
    std::erase_if(awards, [](const QuestAward& award) { return award.assetKind == AssetKind::EXPERIENCE; });

    openTooltip_.Clear();
    for (std::size_t i = 0; i < rewardItems.size(); ++i) {
        QuestRequirementListItem& row = *rewardItems[i];
        row.PutBack();
        row.Object().SetActive(i < awards.size());
        if (i < awards.size()) row.SetRewardItem(awards[i], awards[i].count, false, false);
        if (i >= tooltips.size()) continue;
        // A row without an award gets empty content too, so its tooltip keeps nothing from the
        // quest before.
        const auto content = i < awards.size() ? ContentOf(row.GetItemResource().get()) : ContentOf(nullptr);
        tooltips[i]->Object().SetActive(false);
        tooltips[i]->Init(content);
        tooltips[i]->button->Object().SetActive(!content.empty());
        if (!content.empty()) openTooltip_.Add(*tooltips[i]);
    }
}

void StarsQuestBox::OnPressed() {
    for (const Ref<QuestRewardTooltip>& tooltip : tooltips)
        if (tooltip->IsActiveAndEnabled()) tooltip->OnHideClick();
}

Routine StarsQuestBox::FlyRewards(std::vector<Ref<QuestRequirementListItem>> rows) {
    // No tooltip can be opened from here on, while its row is flying away.
    for (const Ref<QuestRewardTooltip>& tooltip : tooltips) tooltip->button->Object().SetActive(false);
    FadeTo(*itemsGroup, 0, 0.2).Start();
    co_await Seconds(0.2);
    Hud::Get().MainMenuButtonsController.SetVisible(true);
    co_await Seconds(0.2);
    if (rows.empty()) co_return;

    rewards->Object().Get<LayoutGroup>()->SetEnabled(false);  // those that still wait keep their places
    // Seconds that the slowest row still needs. An item followed by a currency: 1.5, less the
    // pause of 0.5 is 1.0, and max(1.0, 0.5) keeps 1.0 to wait after the loop.
    double untilAllHaveLeft = 0;
    for (const Ref<QuestRequirementListItem>& row : rows) {
        if (row != rows.front()) {
            co_await Seconds(0.5);
            untilAllHaveLeft -= 0.5;
        }
        if (row->back) FadeTo(*row->back, 0, 0.4).Start();
        if (row->GetAssetKind() == AssetKind::ITEM) {
            // Not awaited, so that the next row can start while this one still hops.
            StartRoutine(FlyItem(row));
            untilAllHaveLeft = HopSeconds + GrowSeconds;
            continue;
        }
        ScaleTo(row->image->GetTransform(), 0, 0.2).With(EaseKind::InBack).Start();
        TopMenu::Get().DropAward(row->Award(), row->GetTransform().Position(), {row.Get(), [row] { Leave(*row); }});
        untilAllHaveLeft = std::max(untilAllHaveLeft, 0.5);
    }
    co_await Seconds(untilAllHaveLeft);
    GameRegister::Get<QuestScene>().HideAllMarkers();  // what they ask for is done; after the scene they are back
    ScaleTo(*popupTransform_, {0, 0.5f, 0}, 0.2).With(popUpHideCurve).Start();
    co_await Seconds(0.2);
    // The new level is worth a look, but not for ever.
    for (double waited = 0; waited < 5 && TopMenu::Get().LevelPanelIsAnimating; waited += 0.1) co_await Seconds(0.1);
}

// It hops and grows first. What flies is a copy above all windows: this one closes meanwhile.
Routine StarsQuestBox::FlyItem(Ref<QuestRequirementListItem> row) {
    row->AnimateBounce();
    co_await Seconds(HopSeconds);
    ScaleTo(row->image->GetTransform(), 1.5f, GrowSeconds).With(EaseKind::OutBack).Start();
    co_await Seconds(GrowSeconds);
    const Hud& hud = Hud::Get();
    SceneObject& flying = Instantiate(row->image->Object(), hud.Object().Parent(), {.keepPlace = true});
    TopMenu::FlyCurrency(flying, flying.GetTransform().Position(), hud.mergeMenuButton->GetTransform().Position(), 0.5,
                         {&flying, [&flying] { flying.Destroy(); }});
    // Hidden as soon as the copy is on its way, or the picture would be seen twice.
    Leave(*row);
}

}  // namespace hearth
