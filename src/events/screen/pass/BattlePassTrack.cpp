/*
 * Lays out the levels of a pass as rows with a chest after them, scrolls among them and plays how
 * new levels open. Build comes first: it makes the rows, and picks the one lock line that will
 * move if levels were gained. Unlock then runs the covers, that line and the scrolling side by
 * side, and a Refresh from the caller puts everything into its final state. Refresh and the
 * scrolling work on the rows that the last Build left.
 */
#include "events/screen/pass/BattlePassTrack.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/ScrollView.h"
#include "events/screen/pass/BattlePassChest.h"
#include "events/screen/pass/BattlePassItem.h"
#include "events/screen/pass/BattlePassSide.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BattlePassTrack);

SceneObject& BattlePassTrack::Content() const {
    return scrollRect->Content()->Object();
}

void BattlePassTrack::SetScrolling(bool isOn) {
    scrollRect->StopMoving();
    scrollRect->SetEnabled(isOn);
}

// --- Rows ---

void BattlePassTrack::Build(const Shared<GameBoardParams>& board, const BattlePass::LevelUp& levelUp,
                            Callback<void(BattlePassItem&, bool)> onCollect, Action onChest) {
    // AnimateCollect in the window may have left the list held, so each Build lets it go.
    SetScrolling(true);
    for (const Ref<SceneObject>& row : Content().ChildrenNow()) row->Destroy();
    items_.clear();
    chest_ = nullptr;
    movingLine_ = nullptr;
    if (!board) return;

    const auto add = [&](const SceneObject& original) -> SceneObject& {
        SceneObject& row = Instantiate(original, &Content());
        // Each new row goes before the others, so level 1 ends up as the last child and the chest,
        // added after all levels, as the first.
        row.SetSiblingIndex(0);
        return row;
    };
    for (const BattlePass::Level& level : BattlePass::GetTrack(board->boardId)) {
        BattlePassItem& item = *add(*battlePassItemPrefab).Get<BattlePassItem>();
        item.Init(level, onCollect);
        item.Refresh(*board, levelUp.ShownLevel());
        // The line to move is that of the first row still covered: if level 3 is shown, it is the
        // one of level 4.
        if (levelUp.BeginsOnTrack() && item.Level() == levelUp.ShownLevel() + 1) movingLine_ = item.lockLine;
        items_.push_back(&item);
    }
    if (const auto chest = EventTrack::FurtherLevels(board->boardId); chest && chestPrefab) {
        chest_ = add(*chestPrefab).Get<BattlePassChest>();
        chest_->Init(*chest, std::move(onChest));
        if (!levelUp.EndsBeyond()) {
            RefreshChest(*board);
        } else {
            // New levels that reach past the rows are still to be played, so the chest is drawn as
            // before them: nothing waits in it. If they also begin past the rows, the line to move
            // is the chest's own.
            chest_->Refresh(0, false, !levelUp.BeginsOnTrack());
            if (!levelUp.BeginsOnTrack()) movingLine_ = chest_->lockLine;
        }
    }
    // The places are needed at once: a popup may scroll to a level right after Build, and PlaceOf
    // reads heights and positions.
    RebuildLayout(Content());
}

void BattlePassTrack::Refresh(const GameBoardParams& board) {
    for (const Ref<BattlePassItem>& item : items_) item->Refresh(board, board.level);
    if (chest_) RefreshChest(board);
}

void BattlePassTrack::RefreshChest(const GameBoardParams& board) {
    const int length = static_cast<int>(items_.size());
    // With 30 rows, level 30 gives false and true for the last two, level 31 true and false, and
    // level 29 false for both.
    chest_->Refresh(static_cast<int>(BattlePass::GetWaitingChests(board).size()), length < board.level,
                    length == board.level);
}

// --- Scrolling ---

// With this row where the eye is: 1 at the top, 0 at the end.
float BattlePassTrack::PlaceOf(const Component& row) const {
    // With a content of 2000, a view of 800 and an offset of 180, a row at -780 gives 1 - (780 -
    // 180) / 1200, which is 0.5. Rows near either end are clamped, and a list that fits into the
    // view stays at the top, which also avoids dividing by zero.
    const float room = Content().Rect().Height() - scrollRect->Viewport().Height();
    if (room <= 0) return 1;
    return std::clamp(1 - (std::abs(row.GetTransform().LocalPosition().y) - scrollOffset) / room, 0.0f, 1.0f);
}

void BattlePassTrack::ScrollTo(float place, double seconds, Action onDone) {
    // An earlier scroll and the swing of the player's finger would both pull against the new one.
    Tweens::Get().Stop(*scrollRect);
    scrollRect->StopMoving();
    ScrollYTo(*scrollRect, place, seconds).OnComplete(std::move(onDone)).Start();
}

void BattlePassTrack::ScrollToLevel(int level, double seconds, Action onDone) {
    // Level 0 counts as level 1. A level beyond the rows leads to the end of the list, where the
    // chest is.
    const auto index = static_cast<std::size_t>(std::max(level, 1) - 1);
    if (!items_.empty()) ScrollTo(index < items_.size() ? PlaceOf(*items_[index]) : 0, seconds, std::move(onDone));
}

void BattlePassTrack::ScrollToAvailableReward(const GameBoardParams& board, Action onDone) {
    // A level of 0 means that no row has anything to take. Rows go before the chest, and if
    // neither has something, onDone is called without a scroll.
    if (const int level = BattlePass::FindClaimableLevel(board))
        ScrollToLevel(level, 0.5, std::move(onDone));
    else if (chest_ && !BattlePass::GetWaitingChests(board).empty())
        ScrollTo(0, 0.5, std::move(onDone));
    else
        onDone.CallIfAlive();
}

// --- New levels ---

void BattlePassTrack::MoveLockLine(const BattlePass::LevelUp& levelUp, double seconds) {
    if (!movingLine_ || items_.empty()) return;
    // The way is measured by the first row, so the rows must be of one height. The chest has its
    // own and is added apart.
    float way = items_.front()->Rect().Height() * static_cast<float>(levelUp.RowsForLine());
    if (levelUp.EndsBeyond() && chest_) way += chest_->Rect().Height();
    AnchoredMoveYTo(*movingLine_, movingLine_->AnchoredPosition().y - way, seconds).With(EaseKind::Linear).Start();
}

// levelUp is taken by value because the routine goes on after its caller's argument may be gone.
// From seen 3 to level 6 the rows 4, 5 and 6 are opened in turn.
Routine BattlePassTrack::Unlock(BattlePass::LevelUp levelUp, double seconds, double scrollSeconds) {
    std::vector<IBattlePassLockable*> rows;
    if (levelUp.BeginsOnTrack())
        for (const Ref<BattlePassItem>& item : items_)
            if (item->Level() > levelUp.seen && item->Level() <= levelUp.level) rows.push_back(&*item);
    if (levelUp.EndsBeyond() && chest_) rows.push_back(&*chest_);

    MoveLockLine(levelUp, seconds);
    ScrollToLevel(levelUp.level, scrollSeconds);
    // The level must lie above seen, or this divides by zero. Three levels in 1.5 seconds get 0.5
    // each; if the levels end beyond the rows, the last cover gets half of that, 0.25.
    double step = seconds / (levelUp.level - levelUp.seen);
    for (IBattlePassLockable* const row : rows) {
        if (row == rows.back() && levelUp.EndsBeyond()) step /= 2;
        row->AnimateBackgroundDownEffect(step);
        co_await Seconds(step);
    }
}

Routine BattlePassTrack::OpenPaidSide(int reachedLevel) {
    for (const Ref<BattlePassItem>& item : items_)
        if (item->lockAnimator) item->lockAnimator->Play("action");
    co_await Seconds(0.7);
    // The locks have had 0.7 seconds by now. The routine ends half a second into the motion that
    // starts here, and a reached level of 0 offers nothing.
    for (const Ref<BattlePassItem>& item : items_)
        if (item->Level() <= reachedLevel) item->paid->AnimateOffered();
    co_await Seconds(0.5);
}

}  // namespace hearth
