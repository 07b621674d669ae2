#pragma once

#include "protocol/record/AwardRecords.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class DiaryTabPanel;
class NotificationLabel;
class QuestsTabPanel;
class TabsContainer;

// The diary: a page with photos of the story, and one with the repairs.
class TasksBox final : public PopupWindow {
    BOOST_DESCRIBE_CLASS(TasksBox, (PopupWindow),
                         (ShowDiary, ShowQuests, HandleCancelClick, SetReturnToMerge, diaryTabPanel, questsTabPanel,
                          tabsContainer, notice, tweenReward),
                         (), ())

public:
    Ref<DiaryTabPanel> diaryTabPanel;
    Ref<QuestsTabPanel> questsTabPanel;
    Ref<TabsContainer> tabsContainer;
    Ref<NotificationLabel> notice;  // there are photos that the player hasn't seen
    Ref<Image> tweenReward;         // a copy of what flies away; it lies above all windows

    void ShowDiary();
    void ShowQuests();
    void Show(Action onShown = nullptr);  // on the page seen last
    void Hide(Action onHidden = nullptr);
    void HandleCancelClick();
    // When it is closed next, the player is back on the board.
    void SetReturnToMerge() { returnsToMerge_ = true; }

    // What the picture shows flies to where the player finds it. Also for photos that lie in another window.
    void FlyRewards(AssetKind kind, const Image& source);

protected:
    void OnBack() override { HandleCancelClick(); }
    void OnFirstActive() override;
    void OnEnabled() override;

private:
    void UpdateNotice();

    bool returnsToMerge_ = false;
};

}  // namespace hearth
