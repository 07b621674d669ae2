/*
 * Shows the progress of the day and the time left, and announces the tasks that were finished
 * meanwhile. A completed task only raises hasNewProgress_; it is Rebuild that plans
 * CheckNotifications for a second later. From there ShowNext shows one tooltip after another, each
 * started when the last one hides. isShowingNotification_ keeps a second run from starting in
 * between.
 */
#include "board/screen/daily/DailyQuestTaskCell.h"

#include <algorithm>

#include "board/rules/daily/DailyQuestService.h"
#include "board/screen/daily/DailyNotificationTooltip.h"
#include "board/screen/daily/DailyQuestPopup.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "core/time/DurationFormatter.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/record/Enum.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DailyQuestTaskCell);

namespace {

DailyQuestService& Daily() {
    return GameRegister::Get<DailyQuestService>();
}

}  // namespace

void DailyQuestTaskCell::Init() {
    Daily().TaskCompleted.Add({this, [this] { hasNewProgress_ = true; }});
    Daily().Ticked.Add(this, &DailyQuestTaskCell::UpdateTimer);
}

void DailyQuestTaskCell::OnEnabled() {
    // Raised at each enabling, so that what was completed while the cell was off is looked at too.
    hasNewProgress_ = true;
    UpdateTimer();
}

void DailyQuestTaskCell::OnDisabled() {
    // ShowNext returns without touching this flag when the cell is off. Left raised, it would
    // block the announcements after the next enabling.
    isShowingNotification_ = false;
    tooltip->OnHideClick();
}

void DailyQuestTaskCell::ShowComplete(bool isComplete) {
    complete->SetActive(isComplete);
    progressGroup->SetActive(!isComplete);
}

void DailyQuestTaskCell::Rebuild() {
    const bool isActive = Daily().IsActive();
    // UpdateTimer only switches the cell off, so it takes a Rebuild to bring it back.
    Object().SetActive(isActive);
    if (!isActive) return;
    const auto [total, done] = Daily().CountTasks(false);
    progressText->SetText(Format("{0}/{1}", done, total));
    // With 2 of 5 done and a progressWidth of 100 the bar is 40 wide. No tasks give a full bar
    // instead of a division by zero.
    UiUtils::SetWidth(progressRect, total == 0 ? progressWidth : progressWidth * done / total);
    ShowComplete(Daily().IsMainQuestNext());
    // Several rebuilds within a second plan several checks. The first lowers hasNewProgress_, and
    // the others stop there unless something new was completed.
    if (!complete->IsSelfActive() && IsActiveAndEnabled())
        Wait::ForSeconds(1, {this, &DailyQuestTaskCell::CheckNotifications});
}

void DailyQuestTaskCell::UpdateTimer() {
    if (!IsActiveAndEnabled()) return;
    // The reserve is left out, so the cell disappears before the day is really over.
    const std::int64_t left = Daily().TimeLeft() - DailyQuestService::Reserve;
    timerText->SetText(DurationFormatter::OnTwoLines(DurationFormatter::FormatCountdown(left)));
    if (left < 0) Object().SetActive(false);
}

// Tells what has been done since the last time, one after another.
void DailyQuestTaskCell::CheckNotifications() {
    if (!IsActiveAndEnabled()) return;
    // The exchange stands first, so the flag is lowered even when nothing is pending or a run is
    // already going on.
    const bool isWanted = std::exchange(hasNewProgress_, false) && Daily().HasPendingCompletions();
    if (!isWanted || isShowingNotification_ || tooltip->IsActiveAndEnabled()) return;
    if (!Daily().BuildAnnouncementQueue()) return ShowComplete(false);
    isShowingNotification_ = true;
    ShowNext(true);
}

void DailyQuestTaskCell::ShowNext(bool restart) {
    if (!IsActiveAndEnabled()) return;
    const auto next = Daily().NextAnnouncement(restart);
    const DailyQuestTask* const task = next ? Daily().Find(*next) : nullptr;
    // The run ends in two ways: without a next task it just stops, while a task that has no
    // progress of its own also brings up the complete mark.
    if (!task || !task->progress) {
        isShowingNotification_ = false;
        if (task) ShowComplete(true);
        return;
    }
    const auto [type, required, current] = *task->progress;
    // Progress past the goal is cut, so 7 of 5 reads 5/5. When the tooltip hides, its callback
    // moves the run on.
    tooltip->Show(LocalizedText::Localize(EnumName(*next)), Format("{0}/{1}", std::min(current, required), required), 4,
                  {this, [this] { ShowNext(false); }});
}

void DailyQuestTaskCell::OnClick() {
    tooltip->OnHideClick();
    if (const auto popup = Windows::Find<DailyQuestPopup>()) popup->Show();
}

}  // namespace hearth
