/*
 * Switches between the main board and the board of the running event. Rebuild and OnClick both ask
 * anew which event runs and which board is current, so nothing about them is stored in the cell.
 * The time is given from outside through SetTime.
 */
#include "events/screen/ToggleBoardCell.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/rules/GameEventService.h"
#include "ui/helpers/EventPictures.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ToggleBoardCell);

namespace {

Shared<GameBoardParams> EventBoard() {
    return GameRegister::Get<GameEventService>().GetActiveEventBoard(GameBoardType::Generic);
}

}  // namespace

void ToggleBoardCell::Rebuild() {
    const Shared<GameBoardParams> board = EventBoard();
    Object().SetActive(bool(board));
    if (!board) return;
    const bool isOnMainBoard = GameRegister::Get<CurrentBoardContext>().IsMainBoard();
    eventBoardIcon->SetSprite(EventPictures::Points(*board));
    // Exactly one of the two icons is seen, that of the board to which a tap leads.
    eventBoardIcon->Object().SetActive(isOnMainBoard);
    mainBoardIcon->SetActive(!isOnMainBoard);
}

void ToggleBoardCell::SetTime(const std::string& text) {
    timer->SetText(text);
}

void ToggleBoardCell::OnClick() {
    MergeMenu& window = MergeMenu::Get();
    // While a task is being completed the tap is dropped, without even a sound.
    if (window.TasksPanel->IsTaskCompletion) return;
    Sounds::Get().Play("Click");
    const Shared<GameBoardParams> board = EventBoard();
    // Settled before the window is hidden, so it can't depend on what closing does to the current
    // board. If the event has ended since the cell was drawn, the way leads to the main board.
    const bool goesToEvent = board && GameRegister::Get<CurrentBoardContext>().IsMainBoard();
    window.Hide({.staysOnBoard = true});
    window.Show(goesToEvent ? board->boardId : CurrentBoardContext::MainBoardId, PopupAnimationKind::DownUpBounce);
}

}  // namespace hearth
