/*
 * Tells from the player's level, the top bar's CanLevelUp flag and the level window how far a
 * level-up has come. The first command ends as soon as that window offers the next level; the
 * second goes on from there and keeps the level at which it first saw the offer. That memory is
 * written in CheckCompleted, so the completion check has to run while the offer is still open.
 */
#include "story/tutorial/screen/commands/LevelCommands.h"

#include "board/screen/level/LevelUpBox.h"
#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "engine/animation/Animator.h"
#include "story/dialog/screen/DialogBox.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/MergeButton.h"

namespace hearth {

namespace {

int Level() {
    return GameRegister::Get<PlayerProfile>().Level();
}

// The level's window stands there and offers the next one.
bool IsOffered() {
    const auto box = Windows::Find<LevelUpBox>();
    // box is used only after IsOpen has confirmed it, so the order of these terms matters.
    return Windows::IsOpen(box) && !box->IsAnimating() && TopMenu::Get().CanLevelUp;
}

}  // namespace

bool ClickLevelCommand::CanStart() {
    return TopMenu::Get().CanLevelUp && Level() == level_;
}

bool ClickLevelCommand::CheckReady() {
    return CanStart() && !Windows::IsOpen<DialogBox>() && ScreenStateQuery().IsScreenFree(BoardScope::Any) &&
           IsInterfaceStill();
}

bool ClickLevelCommand::CheckCompleted() {
    // A level already gained counts too: with level_ 4, a player at 5 is done even if the window
    // was never seen open.
    return IsOffered() || level_ < Level();
}

TutorialCommand::Targets ClickLevelCommand::GetTargets() const {
    return {&TopMenu::Get().giftAnimator->Object()};
}

bool LevelUpCommand::CheckReady() {
    if (!TopMenu::Get().CanLevelUp) return false;
    const auto box = Windows::Find<LevelUpBox>();
    const ScreenStateQuery screen;
    if (Windows::IsOpen(box))
        return IsOffered() && !screen.IsBlockingOverlayShown() && !screen.IsItemFamilyBoxOpen() &&
               !Owner.CanvasObserver.Changed && box->levelUpButton->IsInteractable() && (!condition_ || condition_());
    return allowOnMainScreen_ && !Owner.CameraObserver.IsMoving() && screen.IsScreenFree(BoardScope::Main) &&
           IsInterfaceStill();
}

bool LevelUpCommand::CheckCompleted() {
    if (condition_) return false;
    // Set only once. If the offer is first seen at level 4, reading 5 later ends the command, and
    // so does CanLevelUp going off.
    if (startLevel_ == -1 && IsOffered()) startLevel_ = Level();
    return startLevel_ != -1 && (startLevel_ < Level() || !TopMenu::Get().CanLevelUp);
}

}  // namespace hearth
