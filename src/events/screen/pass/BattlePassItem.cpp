/*
 * Shows one level of a pass with its free and its paid side, and the cover over a level not yet
 * reached. Init ties the row to a level and must come before Refresh, which works out the whole
 * state anew from the board and the level shown as reached.
 */
#include "events/screen/pass/BattlePassItem.h"

#include "engine/animation/Animator.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/screen/pass/BattlePassSide.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BattlePassItem);

void BattlePassItem::Init(const EventTrack::Level& level, Callback<void(BattlePassItem&, bool)> onCollect) {
    level_ = level.level;
    levelText->SetText(std::to_string(level_));
    // Both sides share one callback, and the flag tells which of them was tapped.
    free->Init(level.rewards, {this, [this, onCollect] { onCollect(*this, false); }});
    paid->Init(level.expensiveRewards, {this, [this, onCollect] { onCollect(*this, true); }});
}

void BattlePassItem::Refresh(const GameBoardParams& board, int shownLevel) {
    // With 3 as the shown level, level 3 is open, and level 4 is locked and carries the lock line.
    isLocked_ = shownLevel < level_;
    const auto refresh = [&](bool isPaid, bool isOpen) {
        const bool isTaken = isOpen && EventTrack::IsTaken(board, level_, isPaid);
        Side(isPaid)->Refresh(isTaken, isOpen && !isTaken);
    };
    refresh(false, !isLocked_);
    refresh(true, !isLocked_ && board.hasBattlePass);
    if (lockAnimator) lockAnimator->Object().SetActive(!board.hasBattlePass);
    // A slide or fade still running would otherwise go on changing the cover and the badge after
    // they are set here.
    Tweens::Get().Stop(*lockBackground);
    lockBackground->SetAnchoredPosition({});
    lockBackground->Object().SetActive(isLocked_);
    Tweens::Get().Stop(*lockBadge);
    lockBadge->SetAlpha(isLocked_ ? 1 : 0);
    lockLine->Object().SetActive(level_ == shownLevel + 1);
}

void BattlePassItem::AnimateBackgroundDownEffect(double seconds) {
    AnchoredMoveYTo(*lockBackground, -lockBackground->Height(), seconds).With(EaseKind::Linear).Start();
    FadeTo(*lockBadge, 0, seconds).Start();  // the number stays where it is
}

}  // namespace hearth
