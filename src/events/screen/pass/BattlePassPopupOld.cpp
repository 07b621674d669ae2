/*
 * Shows the pass without playing new levels, and switches off the content of rows outside the
 * view. Once the window is in, OnShown sends the board away, scrolls to a reward and then checks
 * the rows; after Init, scrolling leads to the same check. Both ways share checkedAt_, so small
 * moves of the list cost next to nothing.
 */
#include "events/screen/pass/BattlePassPopupOld.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "data/resources/EventBoardsConfig.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "events/screen/pass/BattlePassActivation.h"
#include "events/screen/pass/BattlePassItem.h"
#include "events/screen/pass/BattlePassTrack.h"
#include "events/screen/pass/LevelBar.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BattlePassPopupOld);

namespace {

constexpr float Margin = 10, Threshold = 30;

}  // namespace

void BattlePassPopupOld::Init() {
    track->scrollRect->Scrolled.AddOnce(this, &BattlePassPopupOld::OnScrolled);
}

void BattlePassPopupOld::Show() {
    if (IsActiveAndEnabled() || IsAnimating()) return;
    const Shared<GameBoardParams> board = Board();
    Build({.level = board ? board->level : 0});
    Open({this, &BattlePassPopupOld::OnShown}, PopupAnimationKind::DownUpLineBounce);
}

void BattlePassPopupOld::OnShown() {
    background->Object().SetActive(true);
    MergeMenu::Get().Hide({.staysOnBoard = true});
    const Action update{this, [this] { UpdateVisibleCells(true); }};
    if (const Shared<GameBoardParams> board = Board())
        track->ScrollToAvailableReward(*board, update);
    else
        update();
}

void BattlePassPopupOld::Hide() {
    background->Object().SetActive(false);
    ReturnToBoard(PopupAnimationKind::DownUpBounce, PopupAnimationKind::DownUpLineBounce);
}

void BattlePassPopupOld::RefreshHeader() {
    BattlePassWindow::RefreshHeader();
    const Shared<GameBoardParams> board = Board();
    // While the config has a next level, the bar drawn by the base class stands; only without one
    // is it shown as completed.
    if (!board || GameRegister::Get<EventBoardsConfig>().GetLevel(board->boardId, board->level + 1)) return;
    progress->level->SetText(std::to_string(board->level));
    progress->ShowCompleted();
}

void BattlePassPopupOld::UpdateVisibleCells(bool isForced) {
    const float place = track->scrollRect->Content()->LocalPosition().y;
    // Checked last at 100, the list is passed over at 129 and checked again at 130. A forced check
    // must not stop here, for the list may have hardly moved.
    if (!isForced && std::abs(place - checkedAt_) < Threshold) return;
    checkedAt_ = place;
    const RectTransform& viewport = track->scrollRect->Viewport();
    const Box view = viewport.LocalBox();
    for (const Ref<BattlePassItem>& item : track->Items()) {
        // Row and view are compared in the viewport's space. With a view from -400 to 400, a row
        // whose upper edge is at -410 stays on, and at -411 it goes off. Only its content is
        // switched: the row itself goes on being measured.
        const Box row = item->Rect().LocalBox().Moved(viewport.WorldMatrix().Inverse() * item->Rect().WorldMatrix());
        item->content->SetActive(row.min.y <= view.Max().y + Margin && row.Max().y >= view.min.y - Margin);
    }
}

}  // namespace hearth
