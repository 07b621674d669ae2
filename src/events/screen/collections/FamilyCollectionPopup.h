#pragma once

#include "ui/popups/PopupWindow.h"

namespace hearth {

class FamilyCollectionArea;
class NotificationLabel;
class TabsContainer;

// The album behind the home's collection button: a page with the families that the player collects, and one with the
// photos of the diary.
class FamilyCollectionPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(FamilyCollectionPopup, (PopupWindow),
                         (tabsContainer, familyCollectionArea, collectionNotification, diaryNotification, lockCollider,
                          Hide),
                         (), ())

public:
    Ref<TabsContainer> tabsContainer;
    Ref<FamilyCollectionArea> familyCollectionArea;
    Ref<NotificationLabel> collectionNotification, diaryNotification;
    Ref<SceneObject> lockCollider;  // takes all taps

    void Show();  // the page that was seen last
    void ShowFamilies();
    void Hide() { Close(); }
    // While an award is being handed over, the window stays open.
    void LockScreen(bool isLocked) { lockCollider->SetActive(isLocked); }

protected:
    void OnBack() override;
    void OnFirstActive() override;
    void OnEnabled() override;

private:
    void UpdateNotifications();
};

}  // namespace hearth
