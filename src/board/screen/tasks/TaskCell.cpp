/*
 * Fills the card of an order and keeps it in step with what the player has. SetTask stores the
 * order and draws it as not ready; UpdateTask has the item cells count again, asks the board
 * context whether all is there, and is the one place that can set canComplete_ to true.
 * ShowComplete turns the answer into backgrounds and the button. A tap on the button or on the
 * card ends in the panel's CompleteTask.
 */
#include "board/screen/tasks/TaskCell.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TaskItemCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "data/model/CurrentBoardContext.h"
#include "data/resources/ResourceManager.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/Text.h"
#include "notices/PopupMessage.h"
#include "ui/helpers/GuiConfigsInfo.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TaskCell);

namespace {

constexpr float NarrowWidth = 320, WideWidth = 460;

}  // namespace

// The card counts as not ready after this, even if the player has everything, so UpdateTask has to
// follow.
void TaskCell::SetTask(const QuestTaskStructure& task) {
    task_ = task;
    canComplete_ = false;
    UpdateRequirements();
    UpdateRewards();
    // After UpdateRequirements, since it paints just the item cells that are switched on, by what
    // they have counted.
    ShowComplete(false);
    taskIdDebug->Object().SetActive(GameSettings::MainServer.IsTest());
    taskIdDebug->SetText("ID: " + std::to_string(task_.id));
}

void TaskCell::UpdateRequirements() {
    // Five items with four cells show the first four; task_ still holds all five for the check in
    // UpdateTask.
    const std::size_t shown = std::min(task_.requiredItems.size(), itemCells.size());
    for (std::size_t i = 0; i < itemCells.size(); ++i) {
        itemCells[i]->Object().SetActive(i < shown);
        if (i < shown) itemCells[i]->SetItem(task_.requiredItems[i], task_);
    }
    body->SetSize({shown < 3 ? NarrowWidth : WideWidth, body->Height()});
}

void TaskCell::UpdateRewards() {
    // Off until an award of stars is found, so that a reused card doesn't keep the stars of its
    // last order.
    SceneObject& stars = *rewardStars->Object().Parent();
    stars.SetActive(false);
    std::vector<Ref<Sprite>> items;
    for (const GenericAwardStructure& award : task_.awards) {
        if (award.assetKind == AssetKind::STARS) {
            stars.SetActive(true);
            rewardStars->SetText("+" + std::to_string(award.count));
        } else if (award.assetKind == AssetKind::ITEM) {
            const auto& item = GameRegister::Get<ResourceManager>().GetItem(award.itemId);
            if (item) items.push_back(item->IconSprite());
        }
    }
    std::vector<Ref<Image>> places{rewardChest};
    places.insert(places.end(), moreRewards.begin(), moreRewards.end());
    for (const Ref<Image>& place : places) {
        place->Object().SetActive(!items.empty());
        if (items.empty()) continue;
        // Taken from the end: of items A, B and C the chest shows C, the next place B and the
        // third A. Places left over are switched off, and items left over aren't shown.
        place->SetSprite(items.back());
        items.pop_back();
    }
    RebuildLayout(*rewardChest->Object().Parent());
}

std::vector<Ref<TaskItemCell>> TaskCell::ShownItems() const {
    std::vector<Ref<TaskItemCell>> shown;
    // Asks for each cell's own switch, so it also works while something above the card is off.
    for (const Ref<TaskItemCell>& cell : itemCells)
        if (cell->Object().IsSelfActive()) shown.push_back(cell);
    return shown;
}

void TaskCell::ShowComplete(bool isComplete) {
    backImage->SetSprite(isComplete ? backCompleteSprite : backDefaultSprite);
    backImage->SetAlpha(1);
    // A cell that has its item gets the complete back even while others are missing.
    for (const Ref<TaskItemCell>& cell : ShownItems()) cell->SetBackComplete(isComplete || cell->EnoughItems());
    // On other boards a ready card looks complete but has no button, and OnPointerClick shows a
    // message instead.
    completeBtn->Object().SetActive(isComplete && GameRegister::Get<CurrentBoardContext>().IsMainBoard());
    completeBtn->GetTransform().SetLocalScale(1);
}

bool TaskCell::UpdateTask() {
    if (!IsActiveAndEnabled()) return false;
    const std::vector<Ref<TaskItemCell>> items = ShownItems();
    // Must be read before the cells count again. After SetTask they have already counted, so a new
    // card whose items are all there doesn't celebrate.
    const bool wasMissing = std::ranges::any_of(items, [](const auto& cell) { return !cell->EnoughItems(); });
    for (const Ref<TaskItemCell>& cell : items) cell->UpdateCell(task_);
    // A punch cut short would leave the card at an odd size, hence the reset.
    Tweens::Get().Stop(GetTransform());
    GetTransform().SetLocalScale(1);
    canComplete_ = GameRegister::Get<CurrentBoardContext>().AreTaskItemsAvailable(task_);
    ShowComplete(canComplete_);
    UpdateRewards();
    // True just once per change: when the last missing item arrives, the first call says true, the
    // next one false, as nothing was missing before it.
    if (!wasMissing || !canComplete_) return false;

    GuiConfigsInfo::Instance().Vfx.SpawnFor(1, "TaskItemSparks", Object());
    PunchScale(GetTransform(), {0.25f, 0.25f, 0.25f}, 0.5).Start();
    return true;
}

void TaskCell::Tick() {
    for (const Ref<TaskItemCell>& cell : itemCells)
        if (cell->IsActiveAndEnabled()) cell->Tick();
}

bool TaskCell::IsOnSale() const {
    // Cells that are switched off may still remember a sale from an earlier order, so they don't
    // count.
    return std::ranges::any_of(itemCells,
                               [](const auto& cell) { return cell->IsActiveAndEnabled() && cell->IsOnSale(); });
}

void TaskCell::CompleteClick() {
    MergeMenu::Get().TasksPanel->CompleteTask(*this);
}

// The whole card is as good as its button.
void TaskCell::OnPointerClick(const PointerEvent& event) {
    if (event.isMistaken) return;
    // The button is on only for a complete order on the main board, so it decides for the whole
    // card.
    if (completeBtn->Object().IsActive())
        CompleteClick();
    else if (!GameRegister::Get<CurrentBoardContext>().IsMainBoard())
        GameRegister::Get<PopupMessage>().Show(LocalizedText::Localize("OrdersOnMainBoard"));
}

}  // namespace hearth
