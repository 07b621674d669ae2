/*
 * Opens the album window and keeps the red bubbles of its two pages up to date. The bubbles follow
 * the events of both services and are also set whenever the window is enabled. The lock set
 * through LockScreen holds back taps and the back key until it is lifted.
 */
#include "events/screen/collections/FamilyCollectionPopup.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/screen/collections/FamilyCollectionArea.h"
#include "story/diary/rules/DiaryService.h"
#include "story/diary/screen/TabButton.h"
#include "ui/widgets/NotificationLabel.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FamilyCollectionPopup);

void FamilyCollectionPopup::Show() {
    if (IsAnimating()) return;
    // A lock that is still on from the last time would make the window impossible to close.
    LockScreen(false);
    tabsContainer->Prepare();
    Open();
}

void FamilyCollectionPopup::ShowFamilies() {
    // The tab is chosen before Show, which prepares the container and opens the window.
    tabsContainer->SetShowedTab(*familyCollectionArea);
    Show();
}

void FamilyCollectionPopup::OnBack() {
    // The collider only catches taps, so the back key has to ask for the lock itself.
    if (!lockCollider->IsSelfActive()) Hide();
}

void FamilyCollectionPopup::OnFirstActive() {
    GameRegister::Get<FamilyCollectionService>().AwardsChanged.Add(this, &FamilyCollectionPopup::UpdateNotifications);
    GameRegister::Get<DiaryService>().DiaryChanged.Add(this, &FamilyCollectionPopup::UpdateNotifications);
}

void FamilyCollectionPopup::OnEnabled() {
    PopupWindow::OnEnabled();
    UpdateNotifications();
}

void FamilyCollectionPopup::UpdateNotifications() {
    collectionNotification->SetCountOnRedBubble(GameRegister::Get<FamilyCollectionService>().Model().CountAllAwards());
    diaryNotification->SetCountOnRedBubble(GameRegister::Get<DiaryService>().GetUnreadCount());
}

}  // namespace hearth
