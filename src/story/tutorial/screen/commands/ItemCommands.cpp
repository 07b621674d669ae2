/*
 * Tells for merges, generator taps and boosters when a stage can run, when it is done and which
 * slots the finger and the cloud refer to. MergeCommand and BoosterCommand look up their slots in
 * CheckReady and keep them for GetTargets, which therefore shows the result of the last check.
 * TapCommand searches afresh each time.
 */
#include "story/tutorial/screen/commands/ItemCommands.h"

#include "board/rules/BoardController.h"
#include "core/GameRegister.h"
#include "story/tutorial/rules/BoardItems.h"

namespace hearth {

namespace {

TutorialCommand::Targets TargetsOf(const TutorialBoardHelper::SlotPair& slots) {
    if (!slots.first) return {};
    return {&slots.first->Object(), &slots.second->Object()};
}

}  // namespace

void GuardingCommand::Prepare() {
    if (rule_) Owner.ItemBlocker.AddRule(*rule_);
}

// Clears the whole ItemBlocker, not just this command's rule; a command without a rule leaves it
// alone.
void GuardingCommand::Finish(bool) {
    if (rule_) Owner.ItemBlocker.ClearRules();
}

bool MergeCommand::CheckReady() {
    if (!ScreenStateQuery().IsBoardFree(scope_)) return false;
    // Two items of one level make one of the next, so a result of level 3 needs a pair of level 2.
    slots_ = TutorialBoardHelper::FindMergeSlots(result_.family, result_.level - 1);
    return bool(slots_.first);
}

bool MergeCommand::CheckCompleted() {
    return TutorialBoardHelper::HasUsableItem(result_.family, result_.level);
}

TutorialCommand::Targets MergeCommand::GetTargets() const {
    return TargetsOf(slots_);
}

bool TapCommand::CheckReady() {
    // On a full board nothing comes out, and what makes room must not be forbidden.
    return ScreenStateQuery().IsBoardFree(scope_) && GameRegister::Get<BoardController>().Geometry().HasEmptyCell() &&
           BoardItems::FindUnlocked(generator_.family, generator_.level) && !CheckCompleted();
}

bool TapCommand::CheckCompleted() {
    return BoardItems::CountUnlocked(product_.family, product_.level) >= count_;
}

TutorialCommand::Targets TapCommand::GetTargets() const {
    const auto slot = TutorialBoardHelper::FindSlot(BoardItems::FindUnlocked(generator_.family, generator_.level));
    // With no unlocked generator FindSlot gets null and returns null, which ends as an empty list.
    return slot ? Targets{&slot->Object()} : Targets();
}

bool BoosterCommand::CheckReady() {
    if (!ScreenStateQuery().IsBoardFree(scope_)) return false;
    slots_ = TutorialBoardHelper::FindBoosterSlots(families_);
    return bool(slots_.first);
}

void BoosterCommand::Begin() {
    // The uid is kept because the slots may change later, and it is what CheckCompleted looks for.
    if (!LastCompleted && slots_.first) boosterUid_ = slots_.first->ItemCell()->Item()->uid;
}

bool BoosterCommand::CheckCompleted() {
    // The booster is used up when its uid has left the board. While the uid is -1 none was noted,
    // and nothing can be completed.
    return boosterUid_ != -1 && !BoardItems::HasUid(boosterUid_);
}

TutorialCommand::Targets BoosterCommand::GetTargets() const {
    return TargetsOf(slots_);
}

}  // namespace hearth
