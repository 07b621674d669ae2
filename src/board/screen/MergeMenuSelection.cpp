// What the player has selected on the board, and what is done with it: a second tap, the sale, the inbox.

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/screen/BoardGuest.h"
#include "board/screen/BoardItemAnimator.h"
#include "board/screen/MergeHintController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/infopanel/InfoPanel.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Transform.h"
#include "engine/sound/Sounds.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/CommonButton.h"

namespace hearth {

// Gives null for an index off the board, so the sale code can ask about pendingSellIx_ even while
// it is -1 and get no cell.
Ref<ItemCell> MergeMenu::CellAt(int ix) const {
    return BoardGridGeometry::IsCell(ix) ? SlotCells[static_cast<std::size_t>(ix)]->ItemCell() : nullptr;
}

// Empty slots report -1 as their uid, so a search for -1 finds the first empty slot and not null.
// Pass the uid of a real item.
Ref<SlotCell> MergeMenu::FindSlot(int uid) const {
    const auto slot = std::ranges::find(SlotCells, uid, [](const auto& cell) { return cell->Uid(); });
    return slot == SlotCells.end() ? nullptr : *slot;
}

// A selected bubble goes before the slot. It is looked up by uid on each call, so the result is
// null once it has left the context.
Shared<GridItem> MergeMenu::SelectedItem() const {
    if (selectedBubbleUid_ == -1) return selectedSlot_ ? selectedSlot_->ItemCell()->Item() : nullptr;
    for (const Shared<GridItem>& bubble : GameRegister::Get<CurrentBoardContext>().Bubbles())
        if (bubble && bubble->uid == selectedBubbleUid_) return bubble;
    return nullptr;
}

// The first tap on a slot selects it and a second one uses its item. TurnToItems completes a
// pending sale before either, so the item may be gone by the time UseItem looks.
void MergeMenu::OnSlotClick(int ix) {
    const Ref<SlotCell> slot = SlotCells.at(static_cast<std::size_t>(ix));
    const Ref<ItemCell> cell = slot->ItemCell();
    if (slot->IsEmpty() || cell->Item()->isHidden || cell->StopUpdate) return;
    selectedBubbleUid_ = -1;
    GameRegister::Get<MergeHintController>().Reset();
    TurnToItems();
    Sounds::Get().Play("Click");
    cell->PunchScale();
    tapHintEffect->SetActive(false);
    TasksPanel->metaCell->GiveWay();
    if (selectedSlot_ == slot) {
        InfoPanel->ExpectChange();
        UseItem(ix);
    } else {
        if (selectedSlot_) selectedSlot_->SetSelected(false);
        selectedSlot_ = slot;
        slot->SetSelected(true);
    }
    InfoPanel->UpdateHeader();
}

void MergeMenu::UseItem(int ix) {
    const Shared<GridItem> item = CellAt(ix)->Item();
    if (!item || IsTapBanned(*item)) return;  // none: it was the one that has just been sold
    // With needUnlock set, a tap goes to the unlock only when nothing is stored: 0 stored asks to
    // unlock, 2 stored still taps the generator.
    if (item->ItemRes->needUnlock && item->storedItems <= 0)
        InfoPanel->OnUnlockClick();
    else
        AfterTap(*item, GameRegister::Get<BoardController>().TapGenerator(ix));
}

void MergeMenu::UpdateSelectedSlot(int ix) {
    if (BoardGridGeometry::IsCell(ix)) UpdateSelectedSlot(SlotCells[static_cast<std::size_t>(ix)]);
}

// Moves the selection without drawing the frame: the old slot loses it and the new one waits for
// SetSelectionVisible. A null slot leaves everything as it was.
void MergeMenu::UpdateSelectedSlot(Ref<SlotCell> slot) {
    if (!slot) return;
    selectedBubbleUid_ = -1;
    if (selectedSlot_) selectedSlot_->SetSelected(false);
    selectedSlot_ = slot;
    InfoPanel->UpdateHeader();
}

void MergeMenu::SelectSlot(int ix) {
    UpdateSelectedSlot(ix);
    SetSelectionVisible(true);
}

// With no slot selected it returns before the header is refreshed, so callers that change
// something else, such as SelectBubble, refresh it themselves.
void MergeMenu::RemoveSelection() {
    selectedBubbleUid_ = -1;
    if (!selectedSlot_) return;
    selectedSlot_->SetSelected(false);
    selectedSlot_ = nullptr;
    InfoPanel->UpdateHeader();
}

void MergeMenu::SelectBubble(int uid) {
    RemoveSelection();
    // Set after RemoveSelection, which puts -1 here.
    selectedBubbleUid_ = uid;
    TurnToItems();
    TasksPanel->metaCell->GiveWay();
    InfoPanel->UpdateHeader();
}

// BubbleFloatingCell::Dispose calls this whichever bubble ends, so the selection is dropped only
// if it was this one.
void MergeMenu::OnBubbleDispose(int uid) {
    if (selectedBubbleUid_ == uid) selectedBubbleUid_ = -1;
    InfoPanel->UpdateHeader();
}

// Shows or hides the frame while selectedSlot_ stays. The slot's own isSelected_ follows, so while
// hidden, an item used by double tap answers to a single click again.
void MergeMenu::SetSelectionVisible(bool isVisible) {
    if (selectedSlot_) selectedSlot_->SetSelected(isVisible);
}

void MergeMenu::ClickSelectedSlot() {
    if (selectedSlot_) OnSlotClick(selectedSlot_->Ix());
}

bool MergeMenu::CheckSelectItem(std::string_view family, int level) const {
    if (!selectedSlot_ || selectedSlot_->IsEmpty() || !selectedSlot_->Object().IsActive()) return false;
    const ItemResource& kind = *selectedSlot_->ItemCell()->Item()->ItemRes;
    return kind.family == family && kind.level == level;
}

bool MergeMenu::DropFromBench(int itemId) {
    if (!selectedSlot_ || selectedSlot_->IsEmpty() || itemId == -1) return false;
    for (const Shared<GridItemStructure>& content : selectedSlot_->ItemCell()->Item()->containedItems)
        if (content && content->itemId == itemId)
            return GameRegister::Get<BoardController>().TakeFromBench(selectedSlot_->Ix(),
                                                                      GridItem::FromStructure(content));
    return false;
}

void MergeMenu::OnDragStarted(int) {
    tapHintEffect->SetActive(false);
    TurnToItems();
}

// Turning back to the board ends the chance to undo: a pending sale becomes final here.
void MergeMenu::TurnToItems() {
    SellPendingItem();
    TasksPanel->ForgetNextTap();
}

// --- The sale ---

int MergeMenu::SellingItemUid() const {
    // The uid of what lies in the cell now, which need not be the item put up for sale; compare it
    // with pendingSellUid_ to find out.
    const Ref<ItemCell> cell = CellAt(pendingSellIx_);
    return cell && cell->Item() ? cell->Item()->uid : -1;
}

int MergeMenu::PendingSalePrice() const {
    const Ref<ItemCell> cell = CellAt(pendingSellIx_);
    // With no sale pending both uids are -1 and equal, so the second test is what yields 0 and
    // keeps a null cell from being read.
    return SellingItemUid() == pendingSellUid_ && pendingSellUid_ != -1 ? cell->Item()->ItemRes->sellPrice : 0;
}

// Only puts the item up for sale: it is flagged and hidden, and its place and uid are kept.
// BoardController sells it later in SellPendingItem, and until then UndoSell can take it back.
void MergeMenu::SellItem() {
    if (!selectedSlot_ || selectedSlot_->IsEmpty() || selectedSlot_->ItemCell()->StopUpdate) return;
    ItemCell& cell = *selectedSlot_->ItemCell();
    const Shared<GridItem> item = cell.Item();
    Sounds::Get().Play("Click");
    Sounds::Get().Play("CoinsDrop");
    pendingSellIx_ = selectedSlot_->Ix();
    pendingSellUid_ = item->uid;
    item->isSelling = true;
    cell.Hide(true);
    GameRegister::Get<ProgressSyncService>().SetNeedsSync();
    InfoPanel->UndoBtn->SetInteractable(false);
    const auto onLanded = [this] { InfoPanel->UndoBtn->SetInteractable(true); };
    TopMenu::Get().DropCurrency(AssetKind::STARS, cell.GetTransform().Position(), item->ItemRes->sellPrice,
                                {this, onLanded});
    GameRegister::Get<MergeHintController>().Reset();
    RemoveSelection();
    InfoPanel->UpdateHeader();
    OnItemSell.Raise();
}

// What the question was about: another finger may have selected something else since.
void MergeMenu::OnSaleConfirmed(int uid) {
    const Ref<SlotCell> slot = FindSlot(uid);
    if (!slot || uid == DraggedItemUid()) return;
    UpdateSelectedSlot(slot);
    SellItem();
}

void MergeMenu::SellPendingItem() {
    if (pendingSellIx_ == -1) return;
    const int ix = pendingSellIx_;
    // The server's profile may have put something else there meanwhile.
    const bool isStillThere = SellingItemUid() == pendingSellUid_;
    // Cleared before SellAt, so a nested call finds nothing pending and cannot sell twice. If uid
    // 40 was put up and 57 lies there now, nothing is sold, but the cell is still shown again.
    pendingSellIx_ = pendingSellUid_ = -1;
    if (isStillThere) GameRegister::Get<BoardController>().SellAt(ix);
    CellAt(ix)->Hide(false);
    InfoPanel->UpdateHeader();
    TopMenu::Get().UpdateAllParameters(true, false, false);
}

void MergeMenu::UndoSell() {
    if (pendingSellIx_ == -1) return;
    if (SellingItemUid() != -1) CellAt(pendingSellIx_)->Item()->isSelling = false;
    pendingSellIx_ = pendingSellUid_ = -1;
    TopMenu::Get().OnSaleUndone();
}

void MergeMenu::OnUndoSell() {
    if (pendingSellIx_ == -1) return;
    Sounds::Get().Play("Click");
    const int ix = pendingSellIx_;
    // Has to come before OnSlotClick, whose TurnToItems would otherwise complete the very sale
    // being undone. It also resets pendingSellIx_, hence the copy in ix.
    UndoSell();
    CellAt(ix)->Hide(false);
    // SellItem dropped the selection, so this tap selects the item again and does not use it.
    OnSlotClick(ix);
    InfoPanel->SellBtn->DOFade(0, 1, false);
    OnItemUndoSell.Raise();
}

// --- The inbox ---

void MergeMenu::UpdateRewardSlot() {
    if (TasksPanel->IsRewardSlotStopUpdate) return;
    const int count = static_cast<int>(GameRegister::Get<CurrentBoardContext>().Inbox().size());
    TasksPanel->rewardSlotContainer->Object().SetActive(count > 0);
    if (count == 0) {
        if (RewardSlot->ItemCell()) ReturnItemCell(RewardSlot->ItemCell()->Object());
        RewardSlot->SetItem(nullptr, true);
        return;
    }
    // The slot shows the last entry of the inbox: with 3 entries the index is 2. Init goes first
    // because SetItem hands this index on to the cell.
    RewardSlot->Init(count - 1, {this, &MergeMenu::OnRewardSlotClick});
    Ref<ItemCell> cell = RewardSlot->ItemCell();
    if (!cell) cell = &SpawnItemCell(RewardSlot->Object());
    RewardSlot->SetItem(cell, true);
}

void MergeMenu::ToggleUpdateRewardSlot(bool isOn) {
    if (!RewardSlot->IsEmpty()) RewardSlot->ItemCell()->StopUpdate = !isOn;
    RewardSlot->SetHidden(!isOn);
}

void MergeMenu::OnRewardSlotClick(int) {
    if (!RewardSlot->IsEmpty()) TakePresent(RewardSlot->ItemCell()->Item()->uid);
}

void MergeMenu::TakePresent(int uid) {
    Sounds::Get().Play("ClickRewardSlot");
    SellPendingItem();
    const Vector3 from = RewardSlot->GetTransform().Position();
    const int ix = GameRegister::Get<BoardController>().TakeFromInbox(uid);
    if (ix == -1) return;
    CellAt(ix)->UpdateItemView();
    // The old cell goes back first, so UpdateRewardSlot can spawn one for the next entry, or hide
    // the container if none is left.
    if (RewardSlot->ItemCell()) ReturnItemCell(RewardSlot->ItemCell()->Object());
    RewardSlot->SetItem(nullptr, true);
    UpdateRewardSlot();
    TakeFromRewardSlot.Raise();
    const Ref<SlotCell> slot = SlotCells[static_cast<std::size_t>(ix)];
    const auto onLanded = [slot] { GuiConfigsInfo::Instance().Vfx.SpawnFor(1, "SmokePuffs", slot->Object()); };
    GameRegister::Get<BoardItemAnimator>().FlyToSlot(*slot, from, nullptr, {this, onLanded}, nullptr, true);
}

}  // namespace hearth
