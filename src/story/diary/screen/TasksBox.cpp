#include "story/diary/screen/TasksBox.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "story/diary/rules/DiaryService.h"
#include "story/diary/screen/DiaryTabPanel.h"
#include "story/diary/screen/QuestsTabPanel.h"
#include "story/diary/screen/TabButton.h"
#include "ui/widgets/NotificationLabel.h"

namespace hearth {

HEARTHFOLD_COMPONENT(TasksBox);

void TasksBox::ShowDiary() {
    tabsContainer->SetShowedTab(*diaryTabPanel);
    Show();
}

void TasksBox::ShowQuests() {
    tabsContainer->SetShowedTab(*questsTabPanel);
    Show();
}

void TasksBox::Show(Action onShown) {
    if (IsAnimating()) return;
    tabsContainer->Prepare();
    Open(std::move(onShown));
}

void TasksBox::Hide(Action onHidden) {
    if (IsAnimating()) return;
    returnsToMerge_ = false;
    Close(std::move(onHidden));
}

void TasksBox::HandleCancelClick() {
    Hide(returnsToMerge_ ? Action([] { MergeMenu::Get().ShowMainBoard(); }) : nullptr);
}

void TasksBox::OnFirstActive() {
    GameRegister::Get<DiaryService>().DiaryChanged.Add(this, &TasksBox::UpdateNotice);
}

void TasksBox::OnEnabled() {
    PopupWindow::OnEnabled();
    UpdateNotice();
}

void TasksBox::UpdateNotice() {
    const bool isNew = GameRegister::Get<DiaryService>().GetUnreadCount() > 0;
    notice->SetMessageOnRedBubble("!");
    notice->SetActive(isNew);
}

}  // namespace hearth
