/*
 * Fills a row with the progress and reward of a daily task, and plays the handing over of that
 * reward as a routine. Init has to come first: it settles kind_ and amount_, by which
 * StartAnimation chooses between a flight to the inbox and a drop of currency to the top menu. It
 * also sets back what the animation changes, so that a row can be filled again.
 */
#include "board/screen/daily/DailyQuestItem.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/SimpleSlotCell.h"
#include "board/screen/rewards/FlyRewards.h"
#include "core/LocalizedText.h"
#include "engine/animation/Animator.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/record/Enum.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/QuestRewardTooltip.h"
#include "ui/widgets/RewardListBuilder.h"
#include "ui/widgets/RewardPresentation.h"
#include "ui/widgets/TooltipGroup.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DailyQuestItem);

void DailyQuestItem::Init(const DailyQuestTask& task, TooltipGroup& tooltips) {
    type_ = task.productType;
    // The progress is read without a check, so the caller may pass only tasks that have one.
    const auto [kind, required, current] = *task.progress;
    const int shown = std::min(current, required);
    progressQuestText->SetText(Format("{0}/{1}", shown, required));
    // With a maxWidth of 200, 3 of 5 gives a bar of 120, and 7 of 5 is cut to a full one. A goal
    // of zero or less counts as full, which also avoids a division by zero.
    UiUtils::SetWidth(progressQuestRect, required <= 0 ? maxWidth : maxWidth * shown / required);
    taskTitle->SetText(LocalizedText::Localize(EnumName(type_)));
    taskIcon->SetActive(type_ == ProductType::DailyQuest_SpentCredits);

    Tweens::Get().Stop(rewardIcon->GetTransform());
    // FlyToBoard gives this very icon to the flight, so its place and size are set back before the
    // row is used again.
    rewardIcon->GetTransform().SetLocalPosition({});
    rewardIcon->GetTransform().SetLocalScale(1);
    tooltip->Object().SetActive(false);
    ShowDone(task.IsClaimed());

    const auto isOnly = [&](AssetKind one) {
        return std::ranges::all_of(task.awards, [&](const auto& award) { return award.assetKind == one; });
    };
    // all_of is true for an empty list, so a task without awards counts as CREDITS with an amount
    // of 0. Credits together with energy fail both tests and become ITEM.
    kind_ = isOnly(AssetKind::CREDITS)  ? AssetKind::CREDITS
            : isOnly(AssetKind::ENERGY) ? AssetKind::ENERGY
                                        : AssetKind::ITEM;
    amount_ = 0;
    for (const GenericAwardStructure& award : task.awards) amount_ += award.count;
    // In a mixture, the icon and the content of the tooltip come from the first award alone, while
    // the amount is the sum of all.
    const GenericAwardStructure first = task.awards.empty() ? GenericAwardStructure() : task.awards.front();
    rewardIcon->SetSprite(RewardPresentation::GetIcon(first));
    rewardCount->SetText(std::to_string(amount_));
    rewardCount->Object().SetActive(kind_ != AssetKind::ITEM);
    const auto content =
        kind_ == AssetKind::ITEM ? RewardListBuilder::GetPossibleRewards(first) : std::vector<GenericAwardStructure>();
    hasTooltip_ = !content.empty() && !task.IsClaimed();
    tooltip->Init(content);
    tooltip->button->Object().SetActive(hasTooltip_);
    if (hasTooltip_) tooltips.Add(*tooltip);
}

void DailyQuestItem::ShowDone(bool isDone) {
    reward->SetAlpha(isDone ? 0 : 1);
    questDone->SetAlpha(isDone ? 1 : 0);
    card->SetSprite(isDone ? doneCard : openCard);
}

void DailyQuestItem::EnableTooltip(bool isOn) {
    // StartAnimation clears hasTooltip_ for an item, so the tooltip of a reward just taken isn't
    // switched on again when collecting ends.
    if (!hasTooltip_) return;
    tooltip->button->SetInteractable(isOn);
    if (!isOn) tooltip->Object().SetActive(false);
}

Routine DailyQuestItem::StartAnimation() {
    // Shared, because the callback of the drop may outlive this routine. It starts as true, so the
    // ITEM branch, which waits fixed times instead, passes the last wait at once.
    const auto hasArrived = std::make_shared<bool>(true);
    Transform& icon = rewardIcon->GetTransform();
    if (kind_ == AssetKind::ITEM) {
        hasTooltip_ = false;  // whoever has it need not be told what may be in it
        animator->SetTrigger("Bounce");
        co_await Seconds(0.5);
        Sounds::Get().Play("TaskComplete");
        co_await Seconds(1.8);
        FlyToBoard(*rewardIcon, {this, [this] { reward->SetAlpha(0); }});
        co_await Seconds(0.7);
    } else {
        Sounds::Get().Play("TaskComplete");
        co_await Seconds(0.3);
        PunchScale(icon, {0.25f, 0.25f, 0.25f}, 1.5, 4, 1).Start();
        co_await Seconds(1.5);
        *hasArrived = false;
        // A reward of 200 passes only 50 to the drop; the text in the row still shows the whole
        // amount.
        TopMenu::Get().DropCurrency(kind_, icon.Position(), std::min(amount_, 50), [=] { *hasArrived = true; });
        FadeTo(*reward, 0, 0.5).Start();
        co_await Seconds(0.4);
    }
    card->SetSprite(doneCard);
    FadeTo(*questDone, 1, 0.5).Start();
    co_await Until([=] { return *hasArrived; });
}

// The rows and the main reward of the popup both use this, so it touches nothing of a row and
// leaves the rest to onArrived.
void DailyQuestItem::FlyToBoard(Image& icon, Action onArrived) {
    Sounds::Get().Play("RouletteItemFly");
    TopMenu::FlyCurrency(icon.Object(), icon.GetTransform().Position(), PlaceOfInbox().GetTransform().Position(), 0.5,
                         [=] {
                             onArrived.CallIfAlive();
                             MergeMenu::Get().UpdateRewardSlot();
                         });
}

}  // namespace hearth
