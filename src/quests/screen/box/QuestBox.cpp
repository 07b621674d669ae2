/*
 * Draws the contents of a quest's window and plays how its rewards leave it, while the base class
 * decides when. Fill sets stars, needs, rewards and stages from the quest and the player's
 * profile. FlyRewards shows the check mark, folds the panel and sends all rows off at once, each
 * to the place that TargetOf picks by its worth. A row that has landed is hidden and put back,
 * ready for the next quest.
 */
#include "quests/screen/box/QuestBox.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/SimpleSlotCell.h"
#include "board/screen/rewards/FlyRewards.h"
#include "board/screen/tasks/TaskStageBar.h"
#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/CurrencyItemResource.h"
#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Text.h"
#include "quests/screen/QuestRequirementListItem.h"
#include "ui/helpers/UiUtils.h"
#include "ui/helpers/Vfx.h"
#include "ui/hud/BuffFlight.h"
#include "ui/hud/Hud.h"
#include "ui/hud/TopMenu.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestBox);

namespace {

// What a reward is worth: energy, even when it comes as a thing that lies on the board and gives energy.
AssetKind WorthOf(const QuestRequirementListItem& row) {
    // An item that holds an ENERGY award counts as ENERGY and flies to that counter. The first
    // award that is no item decides; without one the row keeps its own kind.
    const auto& item = row.GetItemResource();
    if (row.GetAssetKind() == AssetKind::ITEM && item && item->Is<CurrencyItemResource>())
        for (const GenericAwardStructure& award : item->guaranteedItems)
            if (award.assetKind != AssetKind::ITEM) return award.assetKind;
    return row.GetAssetKind();
}

// Where a reward flies to, and what is seen there when it lands. Counters only twitch.
struct Target {
    SceneObject& place;
    Action onLanded = nullptr;
};

Target TargetOf(const QuestRequirementListItem& row) {
    const Ref<TopMenu> counters = Hud::Get().topMenu;
    // Without the counters each reward is treated as an item, and so goes to the inbox.
    switch (counters ? WorthOf(row) : AssetKind::ITEM) {
        case AssetKind::CREDITS:
            return {counters->creditsBtn->Object()};
        case AssetKind::STARS:
            return {counters->starsBtn->Object()};
        case AssetKind::ENERGY:
            return {counters->energyBtn->Object()};
        case AssetKind::EXPERIENCE:
            return {counters->levelUpButton->Object(),
                    [=] { VfxSpawner::SpawnExpExplosion(*counters->experienceIncreaseEffect); }};
        case AssetKind::ACTIVATE_BUFF:
            return {BuffFlight::TargetOf(row.Award().itemId)};
        default:
            break;
    }
    SceneObject& inbox = PlaceOfInbox();
    return {inbox, [&inbox] { VfxSpawner::SpawnLevelReward(inbox); }};
}

void Fly(QuestRequirementListItem& row, const Target& target) {
    ScaleTo(row.GetTransform(), row.GetTransform().LocalScale() * 0.5f, 0.7).Start();
    if (row.back) FadeTo(*row.back, 0, 0.8).With(EaseKind::OutExpo).Start();
    Transform& picture = row.image->GetTransform();
    ScaleTo(picture, 2, 0.8).With(EaseKind::OutBack).Start();
    MoveTo(picture, target.place.GetTransform().Position(), 0.8)
        .With(EaseKind::OutBack)
        .Snapped()
        .OnComplete({&row,
                     [&row, onLanded = target.onLanded] {
                         // PutBack comes after the row is hidden, or the picture would be seen
                         // jumping back from the target into the window.
                         onLanded.CallIfAlive();
                         row.Object().SetActive(false);
                         row.PutBack();
                     }})
        .Start();
}

}  // namespace

void QuestBox::Fill(const QuestResource& quest, bool canComplete) {
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    UiUtils::SetLabelText(ownStars, std::to_string(player.Stars()));
    QuestRows::SetRequired(quest, *requirements);
    QuestRows::SetRewards(quest, rewards->Object(), !canComplete);
    // It may still be on from the last completion.
    checkMark->Object().SetActive(false);
    if (!stageBar) return;
    stageBar->Object().SetActive(quest.stages > 1);
    stageBar->SetStages(quest.stages);
    // The stage counts from 1 and the bar from what is done: in stage 2 of 3 the progress is 1.
    stageBar->SetProgress(player.GetQuestStage(quest.id) - 1);
}

// Without the button's row it is lower by that.
void QuestBox::SetCompact(bool isCompact) {
    // Read once, before the first change, so that repeated calls don't add up: a panel of 600 with
    // a row of 100 becomes 500, and is still 500 after a second call.
    if (height_ == 0) height_ = popupTransform_->SizeDelta().y;
    const Ref<SceneObject> buttonRow = completeButton->Object().Parent();
    buttonRow->SetActive(!isCompact);
    UiUtils::SetHeight(popupTransform_, height_ - (isCompact ? buttonRow->Rect().Size().y : 0));
}

Routine QuestBox::FlyRewards(std::vector<Ref<QuestRequirementListItem>> rows) {
    FadeTo(*itemsGroup, 0, 0.2).Start();
    co_await Seconds(0.2);
    checkMark->Object().SetActive(true);
    checkMark->SetTrigger("action2");
    co_await Seconds(0.8);

    Hud& hud = Hud::Get();
    hud.MainMenuButtonsController.SetVisible(true);
    // The panel is still at full size here, so the caller can close it in the usual way. With rows
    // it is folded below, and Show sets the scale and both alphas right again.
    if (rows.empty()) co_return;
    ScaleTo(canvasGroup->GetTransform(), {0, 0.5f, 0}, 0.2).With(popUpHideCurve).Start();
    co_await Seconds(0.2);

    for (const Ref<QuestRequirementListItem>& row : rows) Fly(*row, TargetOf(*row));
    // As long as the flight of a picture in Fly, so the targets twitch when the rewards land.
    co_await Seconds(0.8);
    // The rows are hidden by now, but they keep their kind and item, so TargetOf finds the same
    // places again.
    for (const Ref<QuestRequirementListItem>& row : rows) UiUtils::Punch(TargetOf(*row).place.GetTransform());
    MergeMenu::Get().UpdateRewardSlot();
}

}  // namespace hearth
