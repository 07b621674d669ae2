/*
 * Shows one item that an order asks for. SetItem looks the item up, UpdateCell counts how many the
 * player has, and Tick works out the sale badge from that count; it runs at the end of UpdateCell
 * and whenever the card ticks. The check mark and the tap are for orders that still lack
 * something.
 */
#include "board/screen/tasks/TaskItemCell.h"

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/TaskService.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/Hud.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TaskItemCell);

namespace {

bool IsSoldCheaply(int itemId) {
    const PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    const auto sale = player.GetCatalogSection(CatalogSectionId::FlashSale);
    // At the very moment of expiryTime the sale is already over.
    if (!sale || GameRegister::Get<ServerClock>().Now() >= sale->expiryTime) return false;
    const Shared<ProductStructure> product = player.FindFlashSaleProduct(itemId).product;
    return product && !product->IsSoldOut();
}

}  // namespace

void TaskItemCell::SetItem(int itemId, const QuestTaskStructure& task) {
    // An unknown id leaves item_ empty. The cell then counts 0, is never on sale and ignores taps.
    item_ = GameRegister::Get<ResourceManager>().GetItem(itemId);
    GuiConfigsInfo::Instance().GridIconSettingsConfig.Show(item_ ? item_->iconKey : "", *Icon);
    UpdateCell(task);
}

void TaskItemCell::UpdateCell(const QuestTaskStructure& task) {
    const TaskService& tasks = GameRegister::Get<TaskService>();
    const bool canComplete = tasks.CanComplete(task);
    availableCount_ = item_ ? tasks.CountItem(item_->id) : 0;
    Check->SetActive(!canComplete && EnoughItems());
    // Off for a complete order, so that a tap meant to hand it in isn't caught here.
    ClickableArea->SetPointerTarget(!canComplete);
    // After the new count, on which the sale depends.
    Tick();
}

void TaskItemCell::Tick() {
    isOnSale_ = item_ && !EnoughItems() && IsSoldCheaply(item_->id);
    Sale->SetActive(isOnSale_);
}

void TaskItemCell::SetBackComplete(bool isComplete) {
    backImage->SetSprite(isComplete ? backCompleteSprite : backDefaultSprite);
}

void TaskItemCell::ShowDelivered() {
    Sounds::Get().Play("ItemToInventory");
    // Set without counting; the next UpdateCell decides anew.
    Check->SetActive(true);
    Tweens::Get().Stop(GetTransform());
    // A second delivery may come during the punch of the first and would otherwise start from a
    // swollen size.
    GetTransform().SetLocalScale(1);
    PunchScale(GetTransform(), {0.15f, 0.15f, 0.15f}, 0.3).Start();
}

void TaskItemCell::ShowMissing() {
    PunchPosition(Icon->GetTransform(), {10, 0, 0}, 0.4, 11).Start();
}

void TaskItemCell::OnPointerClick(const PointerEvent& event) {
    if (!item_ || event.isMistaken) return;
    Sounds::Get().Play("Click");
    Hud::Get().ShowMergeOrRewardsBox(item_);
}

}  // namespace hearth
