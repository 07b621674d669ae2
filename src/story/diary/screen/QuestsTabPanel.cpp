/*
 * Fits the window to the height of its rows and lets them draw together whenever the page is
 * enabled. Enabling measures the full height, each step of the animation sets the spacing and then
 * fits the window to it, and disabling restores the full height so that the next measurement
 * starts from it again.
 */
#include "story/diary/screen/QuestsTabPanel.h"

#include <algorithm>

#include "engine/content/ComponentType.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/LineLayoutGroup.h"
#include "quests/screen/list/QuestList.h"
#include "story/diary/screen/TasksBox.h"
#include "ui/helpers/UiUtils.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestsTabPanel);

void QuestsTabPanel::Prepare() {
    list->CloseWindow = [](Action onClosed) { Windows::Find<TasksBox>()->Hide(std::move(onClosed)); };
    Spread(1);
}

void QuestsTabPanel::OnEnabled() {
    Tweens::Get().Stop(*this);
    Spread(1);
    fullHeight_ = window->Height();
    Progress(*this, 0.4, [this](float share) {
        Spread(1 - share);
        FitWindow();
    }).Start();
}

void QuestsTabPanel::OnDisabled() {
    SetWindowHeight(fullHeight_);
}

void QuestsTabPanel::FitWindow() {
    constexpr float Least = 400;
    const bool isAllDone = list->Object().ChildCount() == 0;
    allDone->Object().SetActive(isAllDone);
    // The rows must be laid out anew before their height is read, because Spread has just changed
    // the spacing.
    RebuildLayout(list->Object());
    const float frame = window->Height() - view->Height();
    SetWindowHeight(std::clamp((isAllDone ? *allDone : list->Rect()).Height() + frame, Least, fullHeight_));
}

// Its upper edge, on which the tabs stand, stays where it is: the pivot is the middle of the screen.
void QuestsTabPanel::SetWindowHeight(float height) {
    UiUtils::SetHeight(window, height);
    // With a full height of 1000, a window of 500 gets pivot 0: its top is 500 above the pivot, as
    // before.
    window->SetPivot({0.5f, 1 - fullHeight_ / 2 / height});
}

void QuestsTabPanel::Spread(float share) {
    verticalLayoutGroup->SetSpacing(10 + 50 * share);
    Padding padding = verticalLayoutGroup->GetPadding();
    padding.top = 32 + 25 * share;
    verticalLayoutGroup->SetPadding(padding);
}

}  // namespace hearth
