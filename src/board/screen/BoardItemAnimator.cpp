/*
 * Turns the events of the board controller into tweens, effects and sounds. A handler finds the
 * slot or cell by index or uid, takes the thing under the finger if there may be one, and mostly
 * ends in FlyToSlot or Fly. Those hide the real cell where needed, move a copy, and in the arrival
 * action give the copy back and show the cell again. The board has changed before a handler runs
 * while the cells may still show the old state, so the old picture must be copied before
 * UpdateItemView, and positions in the strip read before its Rebuild.
 */
#include "board/screen/BoardItemAnimator.h"

#include <algorithm>
#include <map>

#include "board/screen/ItemDragController.h"
#include "board/screen/MergeHintController.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/bubbles/BubbleFloatingCell.h"
#include "board/screen/bubbles/BubblesLayer.h"
#include "board/screen/inventory/InventoryMenu.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/AssetKinds.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/settings/VibrationFeedback.h"
#include "ui/widgets/CommonCell.h"

namespace hearth {

namespace {

// A piece of a merge is gone after 0.13 s, while the new item takes 0.7 s to settle in ShowMerged,
// so the two overlap and the place does not look empty.
constexpr double SlideSeconds = 0.3, PullSeconds = 0.13;
// Levels above this share the last sound: level 5 plays Match5, level 11 plays Match8.
constexpr int HighestMergeSound = 8;

Vfx& Effects() {
    return GuiConfigsInfo::Instance().Vfx;
}
// Below the items and above the slots.
void SpawnOver(const SlotCell& slot, double seconds, std::string_view effect, float scale = 0) {
    Effects().SpawnFor(seconds, effect, slot.GetTransform().Position(), *slot.Object().Parent(), scale);
}
// Made to be passed as `onSlam`, so the effect comes when the thing touches the ground and not
// when the slot is chosen.
Action Slam(const SlotCell& slot) {
    return {&slot, [&slot] { SpawnOver(slot, 1, "Slam"); }};
}
// It is better than it would have been.
void ShowBoost(const SlotCell& slot, std::string_view colour = "") {
    // The colour is a suffix of both effect names: "_blue" gives BoostedFXSlam_blue and
    // BoostedFXLabel_blue, an empty one the plain pair. The slam goes under the slot's parent, the
    // label under the item cell's parent.
    SpawnOver(slot, 1.7, "BoostedFXSlam" + std::string(colour), 1.6f);
    Effects().SpawnFor(1.7, "BoostedFXLabel" + std::string(colour), slot.GetTransform().Position(),
                       *slot.ItemCell()->Object().Parent(), 1.6f);
}

}  // namespace

BoardItemAnimator::BoardItemAnimator() {
    using Self = BoardItemAnimator;
    // The parameters of each handler follow those of its event. RefreshCell and FlyBubbleContent
    // are bound directly but are also called from elsewhere, so they must not rely on being inside
    // an event.
    BoardController& board = GameRegister::Get<BoardController>();
    board.OnDropRejected.Add(this, &Self::OnDropRejected);
    board.OnItemsMerged.Add(this, &Self::OnItemsMerged);
    board.OnItemMoved.Add(this, &Self::OnItemMoved);
    board.OnDroppedFromInventory.Add(this, &Self::OnDroppedFromInventory);
    board.OnCellChanged.Add(this, &Self::RefreshCell);
    board.OnCellsRevealed.Add(this, &Self::OnCellsRevealed);
    board.OnItemDropped.Add(this, &Self::OnItemDropped);
    board.OnCurrencyDropped.Add(this, &Self::OnCurrencyDropped);
    board.OnMovedToInventory.Add(this, &Self::OnMovedToInventory);
    board.OnMovedFromInventory.Add(this, &Self::OnMovedFromInventory);
    board.OnInventorySlotsSwapped.Add(this, &Self::OnInventorySlotsSwapped);
    board.OnEnergySpent.Add(this, &Self::OnEnergySpent);
    board.OnBubbleSpawned.Add(this, &Self::OnBubbleSpawned);
    board.OnBubbleReleased.Add(this, &Self::FlyBubbleContent);
    board.OnItemPutOnBench.Add(this, &Self::OnItemPutOnBench);
    board.OnBoosterApplied.Add(this, &Self::OnBoosterApplied);
}

MergeMenu& BoardItemAnimator::Window() const {
    return MergeMenu::Get();
}
float BoardItemAnimator::InboxScale() const {
    // A copy in flight and the inbox slot may have different world scales. The quotient is the
    // local scale at which a copy lands looking as large as what lies in the inbox: with 0.6 there
    // and 1.2 in the air it is 0.5.
    return Window().RewardSlot->GetTransform().WorldScale().x / Window().Flying->GetTransform().WorldScale().x;
}
SlotCell& BoardItemAnimator::Slot(int ix) const {
    // The index must be one of the board. A -1, which OnItemDropped gets for the inbox, turns into
    // a huge number in the cast and at() throws, so such values have to be sorted out before.
    return *Window().SlotCells.at(static_cast<std::size_t>(ix));
}
ItemCell& BoardItemAnimator::Cell(int ix) const {
    return *Slot(ix).ItemCell();
}
Ref<RectTransform> BoardItemAnimator::TakeDragged() const {
    // May be null, for a move need not come from a finger. Whoever takes the thing has to see that
    // it gets back to the pool, either directly or by handing it to FlyToSlot as the copy.
    return GameRegister::Get<ItemDragController>().TakeDraggingItem();
}

// --- Ways through the air ---

void BoardItemAnimator::Fly(RectTransform& thing, Vector3 to, Action onArrive, Action onSlam, float scale) {
    // The way and the hop are two tweens that run side by side. The hop lasts 0.18 + 0.18 + 0.18 +
    // 0.135 = 0.675 s, so `onSlam` comes 0.225 s before `onArrive`. A change to one duration
    // shifts this gap.
    MoveTo(thing, {to.x, to.y}, 0.9).With(EaseKind::OutQuart).OnComplete(std::move(onArrive)).Start();
    // It grows towards the player and rises off its shadow's place, then falls and bounces once.
    const float middle = thing.Pivot().x;
    // The final sizes are multiples of `scale`, but the first growth to 1.75 is not: a copy bound
    // for a small inbox still rises as high as any other and shrinks on its way down.
    Sequence(thing)
        .Then(ScaleTo(thing, 1.75f, 0.18).With(EaseKind::OutCirc))
        .Together(PivotTo(thing, {middle, 0}, 0.18).With(EaseKind::OutCirc))
        .Then(ScaleTo(thing, 0.75f * scale, 0.18).With(EaseKind::InSine))
        .Together(PivotTo(thing, {0.5f, 0.5f}, 0.18).With(EaseKind::InSine))
        .Then(ScaleTo(thing, 1.1f * scale, 0.18).With(EaseKind::OutSine))
        .Then(ScaleTo(thing, scale, 0.135).With(EaseKind::InSine))
        .OnComplete(std::move(onSlam))
        .Start();
}

void BoardItemAnimator::Slide(RectTransform& thing, Vector3 to, Action onArrive) {
    // What comes from the finger may still be in a tween or enlarged. Without the stop an older
    // tween could pull against this one, and the scale would stay as it was, since only the
    // position is moved here.
    Tweens::Get().Stop(thing);
    thing.SetLocalScale(1);
    MoveTo(thing, to, SlideSeconds).OnComplete(std::move(onArrive)).Start();
}

void BoardItemAnimator::Punch(Transform& thing) {
    // A second punch may come while the first still runs. Starting again from 1 keeps the scale
    // from drifting; it also ends whatever other tween this transform had.
    Tweens::Get().Stop(thing);
    thing.SetLocalScale(1);
    PunchScale(thing, {0.1f, 0.1f, 0.1f}, 0.4, 3).Start();
}

void BoardItemAnimator::FlyToSlot(SlotCell& slot, Vector3 from, Ref<RectTransform> copy, Action onArrive, Action onSlam,
                                  bool isFlight) {
    MergeMenu& window = Window();
    const Ref<ItemCell> cell = slot.ItemCell();
    // The item may be gone again, or there was none, as for the source of a plain move. The given
    // copy still has to go back, and the caller's arrival still runs, but `onSlam` does not.
    if (slot.IsEmpty()) {
        if (copy) window.ReturnItemCell(copy->Object());
        onArrive.CallIfAlive();
        return;
    }
    // A given copy keeps the picture it had when it was made; a new one shows the item that is in
    // the cell now.
    if (!copy) copy = &window.CreateItemCellCopy(cell->Item());
    copy->SetPosition(from);
    // Hidden until the copy arrives, otherwise the item would be seen twice. The arrival action is
    // what shows it again, so each way out below has to run it.
    cell->Hide(true);
    const Action arrive{&window, [&window, copy, cell, onArrive = std::move(onArrive)] {
                            const ItemCell& flown = *copy->Object().Get<ItemCell>();
                            // The effect is taken over while the copy is still ours; once
                            // returned, the pool may give it to somebody else. Both must be reward
                            // boxes for this, as the cell may hold something different by now.
                            if (flown.HasRewardBoxEffect() && cell->IsRewardBox()) cell->CopyRewardBoxEffect(flown);
                            window.ReturnItemCell(copy->Object());
                            cell->Hide(false);
                            onArrive.CallIfAlive();
                        }};
    const Vector3 to = slot.GetTransform().Position();
    // A slide has no moment of touching the ground, so `onSlam` is dropped there.
    isFlight ? Fly(*copy, to, arrive, std::move(onSlam)) : Slide(*copy, to, arrive);
}

void BoardItemAnimator::FlyItemIcon(int itemId, Vector3 from, Vector3 to, Action onArrive) {
    // For an unknown id `onArrive` is not called either, so nothing that must happen may hang on
    // it alone.
    if (const Shared<const ItemResource>& kind = GameRegister::Get<ResourceManager>().GetItem(itemId))
        FlyIcon(kind->IconSprite(), 140, from, to, std::move(onArrive), InboxScale());
}

void BoardItemAnimator::FlyIcon(const Ref<Sprite>& sprite, float size, Vector3 from, Vector3 to, Action onArrive,
                                float scale) {
    // A cell from the pool serves as a mere carrier of the sprite. Its picture, alpha, size and
    // place are all set here, because an earlier user may have left them different.
    RectTransform& copy = Window().CreateItemCellCopy();
    Image& icon = *copy.Object().Get<ItemCell>()->Icon;
    icon.SetSprite(sprite);
    icon.SetAlpha(1);
    icon.Rect().SetSizeDelta({size, size});
    icon.Rect().SetLocalPosition({});
    copy.SetPosition(from);
    const auto arrive = [this, &copy, onArrive = std::move(onArrive)] {
        Window().ReturnItemCell(copy.Object());
        onArrive.CallIfAlive();
    };
    Fly(copy, to, {&copy, arrive}, nullptr, scale);
}

// --- Drops ---

void BoardItemAnimator::OnItemsMerged(int fromIx, int toIx, const ItemKind& result, bool isFromInventory,
                                      int eventPoints) {
    GameRegister::Get<VibrationFeedback>().Vibrate();
    // The level is that of the result, so two items of level 2 that make one of level 3 play
    // Match3.
    Sounds::Get().Play(Format("Match{0}", std::min(result->level, HighestMergeSound)));
    // For an item out of the inventory `fromIx` is not looked up on the board; the strip is drawn
    // anew instead.
    if (isFromInventory)
        Window().InventoryPanel->Rebuild();
    else
        Cell(fromIx).UpdateItemView();
    SlotCell& slot = Slot(toIx);
    // Must come before UpdateItemView: the second piece is a copy of what the cell still shows,
    // which is the old item. Afterwards it would already be a picture of the result.
    PullTogether(slot, TakeDragged());
    slot.ItemCell()->ResetStatus();
    slot.ItemCell()->UpdateItemView();
    ShowMerged(slot);
    Window().SelectSlot(toIx);
    if (eventPoints > 0) FlyEventPoints(slot, eventPoints);
}

// The two that were there meet in the middle and vanish into each other, while the new one grows out of them.
void BoardItemAnimator::PullTogether(SlotCell& slot, Ref<RectTransform> dragged) {
    MergeMenu& window = Window();
    const Vector3 middle = slot.GetTransform().Position();
    for (const Ref<RectTransform>& piece :
         {dragged, Ref<RectTransform>(&window.CreateItemCellCopy(*slot.ItemCell()))}) {
        // Without a drag there is only the copy from the cell, and it shrinks on the spot.
        if (!piece) continue;
        Tweens::Get().Stop(*piece);
        MoveTo(*piece, middle, PullSeconds).With(EaseKind::InQuad).Start();
        // Moving and shrinking take equally long, so the end of the one can return the piece for
        // both.
        ScaleTo(*piece, 0.3f, PullSeconds)
            .With(EaseKind::InQuad)
            .OnComplete({&window, [&window, piece] { window.ReturnItemCell(piece->Object()); }})
            .Start();
    }
}

void BoardItemAnimator::ShowMerged(SlotCell& slot) {
    if (slot.IsEmpty()) return;
    ItemCell& cell = *slot.ItemCell();
    const ItemResource& kind = *cell.Item()->ItemRes;
    cell.StopMoving();
    // A lasting generator with a store shows its timer instead of growing from nothing, and gets
    // no merge effect.
    if (kind.IsGenerator() && kind.maxStoredItems > 0 && !kind.disposable) return cell.AnimateTimer();
    Transform& place = cell.GetTransform();
    place.SetLocalScale(0);
    Sequence(place).Then(ScaleTo(place, 1.2f, 0.5)).Then(ScaleTo(place, 1, 0.2)).Start();
    SpawnOver(slot, 1, "MergeObjects");
}

void BoardItemAnimator::FlyEventPoints(const SlotCell& slot, int points) {
    const Ref<CommonCell> cell = Window().TasksPanel->boardLessEventCell;
    const auto arrive = [this, cell] {
        // Points of several merges can land within 0.3 s of each other; each punch starts anew
        // from the normal size.
        Tweens::Get().Stop(cell->GetTransform());
        cell->GetTransform().SetLocalScale(1);
        PunchScale(cell->GetTransform(), {0.15f, 0.15f, 0.15f}, 0.3).Start();
        VfxSpawner::SpawnExpExplosion(cell->Object());
        EventPointsArrived.Raise();
    };
    // One point has its own picture, every other number shares the second one.
    FlyIcon(SpriteStore::GetSprite(points == 1 ? "MainBoardEventCurrency" : "MainBoardEventCurrency_x2"), 80,
            slot.GetTransform().Position(), cell->GetTransform().Position(), {cell.Get(), arrive});
}

void BoardItemAnimator::OnItemMoved(int fromIx, int toIx) {
    // The other item of a swap, as its cell still shows it.
    MergeMenu& window = Window();
    ItemCell &from = Cell(fromIx), &to = Cell(toIx);
    Ref<RectTransform> swapped;
    // After the move the source slot is filled only if this was a swap. Then its new item is still
    // pictured in the target cell, so the copy is made from there, before ResetStatus and Hide
    // touch it.
    if (!Slot(fromIx).IsEmpty()) swapped = &window.CreateItemCellCopy(to);
    for (ItemCell* cell : {&from, &to}) {
        cell->ResetStatus();
        cell->Hide(true);
    }
    const Action show{&from, [&from] { from.Hide(false); }};
    // In a plain move from 3 to 7 slot 3 is empty, `swapped` is null and `show` runs at once. In a
    // swap the other item slides from 7 to 3 first.
    FlyToSlot(Slot(fromIx), Slot(toIx).GetTransform().Position(), swapped, show, nullptr, false);
    const Ref<RectTransform> dragged = TakeDragged();
    // Without a finger, the item starts from its old slot.
    const Vector3 start = dragged ? dragged->Position() : Slot(fromIx).GetTransform().Position();
    const Action settle{&to, [this, &to] { Punch(to.GetTransform()); }};
    FlyToSlot(Slot(toIx), start, dragged, settle, nullptr, false);
    window.SelectSlot(toIx);
}

void BoardItemAnimator::OnDropRejected(int ix, bool isFromInventory) {
    const Ref<RectTransform> dragged = TakeDragged();
    // Here `ix` counts places of the inventory, not of the board, so it must not reach Slot. The
    // strip's own cell is tweened and the dragged copy just vanishes.
    if (isFromInventory) {
        Window().InventoryPanel->TweenCell(ix);
        if (dragged) Window().ReturnItemCell(dragged->Object());
        return;
    }
    if (dragged) FlyToSlot(Slot(ix), dragged->Position(), dragged, nullptr, nullptr, false);
    Window().SelectSlot(ix);
}

void BoardItemAnimator::OnDroppedFromInventory(int, int ix, int swappedUid) {
    ItemCell& cell = Cell(ix);
    cell.ResetStatus();
    const Ref<RectTransform> dragged = TakeDragged();
    FlyToSlot(Slot(ix), dragged ? dragged->Position() : Window().InventoryPanel->GetTransform().Position(), dragged,
              nullptr, nullptr, false);
    // Rebuilt before the tween, so that it meets the cell as it is after the exchange.
    Window().InventoryPanel->Rebuild();
    Window().InventoryPanel->TweenCellByUid(swappedUid);
    Window().SelectSlot(ix);
}

void BoardItemAnimator::OnMovedToInventory(int) {
    Sounds::Get().Play("ItemToInventory");
    Punch(Window().InventoryPanel->GetTransform());
}

void BoardItemAnimator::OnMovedFromInventory(int uid) {
    const Ref<SlotCell> slot = Window().FindSlot(uid);
    if (!slot) return;
    InventoryPanel& strip = *Window().InventoryPanel;
    // Read before Rebuild, after which the strip may no longer have a cell for this item.
    const Vector3 from = strip.GetItemCellPos(uid);
    strip.Rebuild();
    // Under the open inventory window no flight is shown; the cell simply appears.
    if (Windows::IsOpen<InventoryMenu>())
        slot->ItemCell()->Hide(false);
    else
        FlyToSlot(*slot, from, nullptr, nullptr, Slam(*slot));
}

void BoardItemAnimator::OnInventorySlotsSwapped(int a, int b) {
    if (const Ref<RectTransform> dragged = TakeDragged()) Window().ReturnItemCell(dragged->Object());
    for (const int slot : {a, b}) {
        Window().InventoryPanel->UpdateCell(slot);
        Window().InventoryPanel->TweenCell(slot);
    }
}

void BoardItemAnimator::RefreshCell(int ix) {
    ItemCell& cell = Cell(ix);
    cell.ResetStatus();
    cell.UpdateItemView();
    // The selection is taken away here, so a handler that wants another slot selected has to call
    // SelectSlot after this method.
    if (Slot(ix).IsEmpty()) return Window().RemoveSelection();
    if (GameRegister::Get<BoardController>().ConsumePlacedFromInventory(ix))
        Effects().SpawnFor(3, "Glow", *cell.GlowEffectContainer);
    Punch(cell.GetTransform());
}

void BoardItemAnimator::OnItemPutOnBench(int fromIx, int benchIx) {
    GameRegister::Get<ItemDragController>().CancelDrag();
    RefreshCell(fromIx);
    RefreshCell(benchIx);
    // Comes after both refreshes, because the emptied source cell removes the selection.
    Window().SelectSlot(benchIx);
    Punch(Cell(benchIx).GetTransform());
}

void BoardItemAnimator::OnBoosterApplied(int boosterIx, int targetIx, BoosterAction, bool isFromBoard) {
    Sounds::Get().Play("NewFurniture");
    GameRegister::Get<ItemDragController>().CancelDrag();
    // A booster from the inventory has no cell on the board. One from the board leaves its slot
    // either empty, which is refreshed, or already filled again, which is hidden until the
    // newcomer arrives.
    if (!isFromBoard)
        Window().InventoryPanel->Rebuild();
    else if (!Slot(boosterIx).IsEmpty())
        Slot(boosterIx).Hide(true);  // something is on its way to the place that became free
    else
        RefreshCell(boosterIx);
    Window().SelectSlot(targetIx);
    ShowBoost(Slot(targetIx));
    Punch(Cell(targetIx).GetTransform());
}

// --- New things ---

void BoardItemAnimator::OnItemDropped(int fromIx, int toIx, const ItemKind& kind, bool isBoosted, bool isGradeUp) {
    Sounds::Get().Play(kind->family == "TILE" && kind->level == 1 ? "LampBreak" : "ItemOut");
    if (toIx == -1) return FlyToInbox(fromIx);
    SlotCell& slot = Slot(toIx);
    Action slam = Slam(slot);
    // If an item is both boosted and of a higher grade, the blue effect wins.
    if (isBoosted || isGradeUp) slam = {&slot, [&slot, isGradeUp] { ShowBoost(slot, isGradeUp ? "_blue" : ""); }};
    // The source keeps its old look until the item has landed, or changes at once if the target
    // slot is empty.
    const auto showSource = [this, fromIx] { Cell(fromIx).UpdateItemView(); };
    FlyToSlot(slot, Slot(fromIx).GetTransform().Position(), nullptr, {&slot, showSource}, slam);
}

void BoardItemAnimator::FlyToInbox(int fromIx) {
    MergeMenu& window = Window();
    // The slot is updated first and then hidden, so that the new item is not seen before its copy
    // lands. On arrival it is updated again, as the inbox may have changed during the 0.9 s.
    window.UpdateRewardSlot();
    window.RewardSlot->SetHidden(true);
    // The rules must have put the item into the inbox already: the last entry is taken as the new
    // one, and back() needs a list that is not empty.
    RectTransform& copy = window.CreateItemCellCopy(GameRegister::Get<CurrentBoardContext>().Inbox().back());
    copy.SetPosition(Slot(fromIx).GetTransform().Position());
    const auto arrive = [&window, &copy] {
        window.ReturnItemCell(copy.Object());
        window.RewardSlot->SetHidden(false);
        window.UpdateRewardSlot();
    };
    Fly(copy, window.RewardSlot->GetTransform().Position(), {&window, arrive}, nullptr, InboxScale());
}

void BoardItemAnimator::OnCurrencyDropped(AssetKind kind, int count, int ix) {
    Cell(ix).UpdateItemView();
    // Kinds without a counter have no place to fly to; for them only the source cell is refreshed.
    if (InfoOf(kind).hasCounter) TopMenu::Get().DropCurrency(kind, Slot(ix).GetTransform().Position(), count);
}

void BoardItemAnimator::OnEnergySpent(int) {
    // The amount spent is ignored; the total is read from the profile, so several events in a row
    // still end at the right number.
    UiUtils::PunchText(*TopMenu::Get().currentEnergyText, std::to_string(GameRegister::Get<PlayerProfile>().Energy()));
}

void BoardItemAnimator::OnCellsRevealed(const std::vector<int>& uids) {
    const CurrentBoardContext& current = GameRegister::Get<CurrentBoardContext>();
    // Only cells that are found take up time: of three uids with the second missing, the others
    // open after 0 and 0.5 s.
    double delay = 0;
    for (const int uid : uids) {
        const Ref<SlotCell> slot = Window().FindSlot(uid);
        if (!slot) continue;
        slot->ItemCell()->StopUpdate = true;  // still in its carton
        // `board` is a copy of the id as it is now, while `current` is a reference that is read
        // when the time has come. The comparison thus notices a change of board in between.
        const auto reveal = [this, slot, &current, board = current.BoardId] {
            if (current.BoardId == board) Reveal(slot);  // else this one is leaving
        };
        Wait::ForSeconds(delay, {slot.Get(), reveal});
        delay += 0.5;
    }
}

void BoardItemAnimator::Reveal(const Ref<SlotCell>& slot) {
    ItemCell& cell = *slot->ItemCell();
    if (!cell.StopUpdate) return;  // the board was drawn anew meanwhile, perhaps another one
    Effects().SpawnFor(3, "BoxDestruction", cell.Icon->GetTransform().Position(), *cell.Object().Parent());
    // The flag has to fall before the view is updated, and it also keeps a second call from
    // revealing the same cell again.
    cell.StopUpdate = false;
    cell.ResetStatus();
    cell.UpdateItemView();
    cell.StopMoving();
    Transform& transform = cell.GetTransform();
    transform.SetLocalScale(0.5f);
    // The cell waits 0.2 s at half size under the burst, then grows for 1 s.
    ScaleTo(transform, 1, 1)
        .Wait(0.2)
        .With(EaseKind::OutBack)
        .OnComplete({&cell, [&cell] { cell.UpdateItemView(); }})
        .Start();
    Sounds::Get().Play("BoxGrid", {.delay = 0.125});
    GameRegister::Get<MergeHintController>().Reset();
}

// --- Bubbles ---

void BoardItemAnimator::OnBubbleSpawned(int ix, Vector3 target, const Shared<GridItem>& bubble) {
    BubbleFloatingCell& view = Window().BubblesLayer->CreateBubbleCell(bubble->uid);
    view.GetTransform().SetPosition(Slot(ix).GetTransform().Position());
    // Saved at the start and again on arrival, so that the place the bubble keeps is the target
    // and not the slot it came from.
    view.SavePosition();
    const auto arrive = [&view] {
        view.SavePosition();
        // Put behind its siblings, so that the effect does not cover the bubble.
        if (const auto slam = Effects().SpawnFor(1, "Slam", view.GetTransform().Position(), *view.Object().Parent()))
            slam->SetSiblingIndex(0);
    };
    Fly(view.Rect(), target, {&view, arrive});
}

void BoardItemAnimator::FlyBubbleContent(int uid, const Shared<GridItem>& item) {
    if (!item) return;
    MergeMenu& window = Window();
    const Ref<BubbleFloatingCell> view = window.BubblesLayer->GetBubbleCell(uid);
    // If the bubble's view is already gone, the flight starts from the origin.
    const Vector3 from = view ? view->GetTransform().Position() : Vector3();
    // The item lies either on the board or, if no slot has it, in the inbox.
    if (const Ref<SlotCell> slot = window.FindSlot(item->uid))
        return FlyToSlot(*slot, from, nullptr, nullptr, Slam(*slot));

    window.UpdateRewardSlot();
    const Ref<ItemCell> waiting = window.RewardSlot->ItemCell();
    // The inbox slot may show another item than this one; that stays visible while the copy is on
    // its way.
    if (waiting && waiting->Item() == item) waiting->Hide(true);
    RectTransform& copy = window.CreateItemCellCopy(item);
    copy.SetPosition(from);
    const auto arrive = [&window, &copy, waiting] {
        window.ReturnItemCell(copy.Object());
        if (waiting) waiting->Hide(false);
    };
    Fly(copy, window.RewardSlot->GetTransform().Position(), {&window, arrive}, nullptr, InboxScale());
}

// --- For events ---

void BoardItemAnimator::RippleFromCell(int ix) {
    // Slots of equal distance share a ring, and the map sorts the rings by the squared distance,
    // which gives the same order as the distance itself. With rings at 1, 2, 4 and 5 the delays
    // are 0, 0, 0.035 and 0.07 s. A ring counts even if its slots are empty, so gaps do not hurry
    // the wave.
    std::map<int, std::vector<Ref<SlotCell>>> rings;  // the nearest first
    for (const Ref<SlotCell>& slot : Window().SlotCells)
        if (slot->Ix() != ix) rings[BoardGridGeometry::DistanceSquared(slot->Ix(), ix)].push_back(slot);
    int number = 0;
    for (const auto& [distance, ring] : rings) {
        const double delay = 0.035 * std::max(number++ - 1, 0);  // the two nearest jump at once
        for (const Ref<SlotCell>& slot : ring) {
            if (slot->IsEmpty()) continue;
            ItemCell& cell = *slot->ItemCell();
            cell.StopMoving();
            PunchPosition(cell.GetTransform(), {0, 50, 0}, 0.3, 2)
                .With(EaseKind::InCirc)
                .Wait(delay)
                .OnStart({&cell, [&cell] { Effects().SpawnFor(0.75, "FastGlow", *cell.RewardBoxEffectContainer); }})
                .Start();
        }
    }
}

Ref<RectTransform> BoardItemAnimator::CreateStyledCopy(const ItemCell& cell, std::string_view spritePrefix,
                                                       int slotIx) {
    // Nothing here returns this copy to the pool; that is left to the caller.
    RectTransform& copy = Window().CreateItemCellCopy(cell);
    copy.SetPosition(Slot(slotIx).GetTransform().Position());
    const Shared<GridItem> item = cell.Item();
    // An empty cell gives the suffix -1. If there is no sprite of the name, the copy keeps the
    // picture of the cell.
    const std::string name = std::string(spritePrefix) + std::to_string(item ? item->ItemRes->level : -1);
    if (const Ref<Sprite> sprite = SpriteStore::GetSprite(name)) copy.Object().Get<ItemCell>()->Icon->SetSprite(sprite);
    return &copy;
}

}  // namespace hearth
