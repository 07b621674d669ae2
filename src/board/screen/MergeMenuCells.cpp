// Cells and their copies, and what the rules ask the board's window for.

#include "board/rules/BoardController.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/bubbles/BubbleKicker.h"
#include "board/screen/choicebox/ChoiceBoxPopup.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/pools/ObjectPool.h"
#include "engine/draw/Screen.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "notices/Toast.h"
#include "ui/helpers/UiUtils.h"
#include "ui/popups/Windows.h"
#include "ui/settings/VibrationFeedback.h"

namespace hearth {

namespace {

constexpr float KickerRadius = 60;

}  // namespace

// Cells are used again and again, so whatever a former use may have left behind is undone here:
// held updates, status, movement, pivot, transparency and the pushing of bubbles.
ItemCell& MergeMenu::SpawnItemCell(SceneObject& parent) {
    ItemCell& cell = ItemCellsPool->Get<ItemCell>(true, &parent);
    cell.StopUpdate = false;
    cell.ResetStatus();
    cell.StopMoving();
    cell.Rect().SetPivot({0.5f, 0.5f});
    cell.CanvasGroup->SetAlpha(1);
    // It may have been a copy before.
    if (const Ref<BubbleKicker> kicker = cell.Object().Get<BubbleKicker>()) kicker->SetKicking(false);
    return cell;
}

void MergeMenu::ReturnItemCell(SceneObject& cell) {
    cell.Get<ItemCell>()->ResetStatus();
    ItemCellsPool->ReturnObject(cell);
}

// The copy hangs in the flying layer, where LandWhatFlies finds it when the window closes or
// changes its board. Whoever asks for it gives it back with ReturnItemCell.
RectTransform& MergeMenu::CreateItemCellCopy() {
    return SpawnItemCell(Flying->Object()).Rect();
}

RectTransform& MergeMenu::CreateItemCellCopy(const Shared<GridItem>& item) {
    RectTransform& copy = CreateItemCellCopy();
    copy.Object().Get<ItemCell>()->UpdateView(item, false);
    return copy;
}

RectTransform& MergeMenu::CreateItemCellCopy(const ItemCell& source) {
    RectTransform& copy = CreateItemCellCopy();
    Image& icon = *copy.Object().Get<ItemCell>()->Icon;
    // The look is taken from the icon, not from the item, so the copy matches what is seen at this
    // moment, even if the source is faded or its icon shifted.
    icon.SetSprite(source.Icon->GetSprite());
    icon.SetAlpha(source.Icon->Alpha());
    icon.Rect().SetSizeDelta(source.Icon->Rect().SizeDelta());
    icon.Rect().SetLocalPosition(source.Icon->Rect().LocalPosition());
    copy.SetSize(source.Rect().Size());
    copy.SetPosition(source.GetTransform().Position());
    // A cell that has been a copy before still has its kicker, so one is added only where there is
    // none. SpawnItemCell switches it off at the next use.
    copy.Object().GetOrAdd<BubbleKicker>()->SetKicking(true, KickerRadius);
    return copy;
}

int MergeMenu::DraggedItemUid() const {
    return GameRegister::Get<ItemDragController>().DraggedUid();
}

void MergeMenu::ReturnDraggingItem() {
    GameRegister::Get<ItemDragController>().ReturnDraggingItem();
}

void MergeMenu::ShowNoSpace() {
    InventoryPanel->ShowNoSpace();
}

void MergeMenu::ShowChoiceBox(const Shared<GridItem>& box) {
    Windows::Find<ChoiceBoxPopup>()->Show(box);
}

Vector3 MergeMenu::SlotPosition(int cell) const {
    // A number that is no cell gives the zero vector, so callers get no sign of it but the
    // position.
    return BoardGridGeometry::IsCell(cell) ? SlotCells[static_cast<std::size_t>(cell)]->GetTransform().Position()
                                           : Vector3();
}

Vector2 MergeMenu::SlotSize() const {
    // In pixels. The first slot stands for all of them, so CreateSlots must have run before.
    return SlotCells.front()->Rect().Size() * Screen::Get().CanvasScale();
}

void MergeMenu::ShowWarning(std::string_view key, int ix) {
    const Ref<ItemCell> cell = CellAt(ix);
    // Without a cell there is nothing to shake, and the text isn't shown either.
    if (!cell) return;
    GameRegister::Get<VibrationFeedback>().Vibrate();
    cell->ShakePosition();

    RectTransform& place = FloatingText->Rect();
    // There is one text for all warnings. If the last one is still rising or fading, its tweens
    // have to stop, or they would go on pulling at the new one.
    Tweens::Get().Stop(place);
    Tweens::Get().Stop(FloatingText->Group());
    FloatingText->Object().SetActive(true);
    FloatingText->SetText(LocalizedText::Localize(key), White);
    // Placed after the text is set, and kept on the screen also for slots at its edge. The rise
    // below starts from this position.
    place.SetPosition(UiUtils::ClampToScreen(place, SlotPosition(ix), Screen::Get().CanvasScale()));
    LocalMoveYTo(place, place.LocalPosition().y + 150, 1.5).Start();
    FloatingText->Group().SetAlpha(1);
    // Waits 0.5 seconds and fades for 0.75, so the text is gone after 1.25, shortly before its
    // rise of 1.5 seconds ends.
    FadeTo(FloatingText->Group(), 0, 0.75).Wait(0.5).Start();
}

}  // namespace hearth
