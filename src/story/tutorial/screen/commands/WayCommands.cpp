/*
 * Leads the player from the home to the board, through an order, and back towards a quest. Each
 * command reads the live state of windows, orders and quests, and CanStart may be looser than
 * CheckReady, so a stage can begin before its hints may appear. TaskCommand also remembers in
 * wasReady_ that its order could once be completed, and its completion depends on that.
 */
#include "story/tutorial/screen/commands/WayCommands.h"

#include <algorithm>

#include "board/screen/MergeMenu.h"
#include "board/screen/tasks/TaskCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/sync/TaskService.h"
#include "engine/ui/Button.h"
#include "quests/rules/QuestManager.h"
#include "quests/screen/cells/MetaCell.h"
#include "ui/hud/Hud.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/popups/Windows.h"

namespace hearth {

namespace {

QuestManager& Quests() {
    return GameRegister::Get<QuestManager>();
}

}  // namespace

bool PlayClickCommand::CanStart() {
    // Without a quest id a free home is enough. With one, that quest must be the latest completed
    // and have been completed in this run, so a later start of the game doesn't set this off
    // again.
    return ScreenStateQuery().IsHomeFree() &&
           (!questId_ || (Quests().IsLatestCompleted(*questId_) && Quests().IsCompletedThisRun(*questId_)));
}

bool PlayClickCommand::CheckReady() {
    return CanStart() && Owner.MainMenuShowed.IsReached(0.2) && IsInterfaceStill();
}

bool PlayClickCommand::CheckCompleted() {
    // The board window alone isn't enough, since it may show another board than the main one.
    return Windows::IsOpen<MergeMenu>() && GameRegister::Get<CurrentBoardContext>().IsMainBoard();
}

TutorialCommand::Targets PlayClickCommand::GetTargets() const {
    return {Hud::Get().mergeMenuButton};
}

// While the server is asked, the screen isn't free, but the stage goes on: only so it hears that the order was taken.
bool TaskCommand::CanStart() {
    return (IsBoardFree() || MergeMenu::Get().TasksPanel->IsTaskCompletion) &&
           GameRegister::Get<TaskService>().CanCompleteTask(taskId_);
}

bool TaskCommand::CheckReady() {
    const bool isReady = IsBoardFree() && GameRegister::Get<TaskService>().CanCompleteTask(taskId_);
    // Once true it stays true, even when the order can no longer be completed.
    wasReady_ = wasReady_ || isReady;
    return isReady;
}

// What the order asks for may also be gone without it.
bool TaskCommand::CheckCompleted() {
    // An order that isn't active yet looks the same as one already taken; wasReady_ tells them
    // apart, or the command would be done before it began.
    return wasReady_ && !GameRegister::Get<TaskService>().IsTaskActive(taskId_);
}

TutorialCommand::Targets TaskCommand::GetTargets() const {
    const std::vector<Ref<TaskCell>>& cards = MergeMenu::Get().TasksPanel->taskCells;
    // Takes the first card that can be completed, as MaskHoles::OnCompletableTask does, so the
    // target and the lit card agree.
    const auto card = std::ranges::find_if(cards, [](const auto& any) { return any->CanComplete(); });
    return card == cards.end() ? Targets() : Targets{&(*card)->completeBtn->Object()};
}

bool MetaCellCommand::CheckReady() {
    return IsBoardFree() && Quests().CanComplete(questId_);
}

// What only lies over the board goes away again.
bool MetaCellCommand::CheckCompleted() {
    // Not being ready any more doesn't count as done: the board must have been left, with the
    // quest still open to completion.
    return MergeMenu::Get().HasLeft() && Quests().CanComplete(questId_) && wasShown_ && !Owner.IsTasksChanged();
}

TutorialCommand::Targets MetaCellCommand::GetTargets() const {
    return {&MergeMenu::Get().TasksPanel->metaCell->Object()};
}

}  // namespace hearth
