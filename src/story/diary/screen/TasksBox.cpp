/*
 * Opens and closes the diary window, chooses its first page, marks unread photos and sends rewards
 * flying to their place on the screen. The page must be chosen before Show, because Show prepares
 * the tabs and they bring the chosen one to the front. The way back to the board is a flag that
 * lasts until the next Hide that goes through.
 */
#include "story/diary/screen/TasksBox.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/rewards/FlyRewards.h"
#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "story/diary/rules/DiaryService.h"
#include "story/diary/screen/DiaryTabPanel.h"
#include "story/diary/screen/QuestsTabPanel.h"
#include "story/diary/screen/TabButton.h"
#include "ui/helpers/Vfx.h"
#include "ui/hud/TopMenu.h"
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
    // During an animation the request is dropped together with onHidden, which is then not called
    // by this window.
    if (IsAnimating()) return;
    returnsToMerge_ = false;
    Close(std::move(onHidden));
}

void TasksBox::HandleCancelClick() {
    // The flag is read while the argument is built, before Hide clears it. A Hide from elsewhere
    // closes without going back to the board.
    Hide(returnsToMerge_ ? Action([] { MergeMenu::Get().ShowMainBoard(); }) : nullptr);
}

void TasksBox::FlyRewards(AssetKind kind, const Image& source) {
    TopMenu& top = TopMenu::Get();
    const Vector3 start = source.GetTransform().Position();
    if (kind == AssetKind::CREDITS) return top.TweenCredits({start.x, start.y});
    if (kind == AssetKind::STARS) return top.TweenStars({start.x, start.y});

    const bool isEnergy = kind == AssetKind::ENERGY, isExperience = kind == AssetKind::EXPERIENCE;
    SceneObject& target = isEnergy       ? top.energyBtn->Object()
                          : isExperience ? *top.experienceIncreaseEffect
                                         : PlaceOfInbox();
    Transform& flying = tweenReward->GetTransform();
    // One picture serves all these flights, so a running one is stopped, and sprite, size, place
    // and scale are set anew.
    Tweens::Get().Stop(flying);
    tweenReward->SetSprite(source.GetSprite());
    tweenReward->Rect().SetSize(source.Rect().Size());
    flying.SetPosition(start);
    flying.SetLocalScale(1);
    flying.Object().SetActive(true);
    // The shrinking takes 0.7 and the flight 0.8, so the picture has reached half its size before
    // it lands.
    if (isEnergy || isExperience) ScaleTo(flying, 0.5f, 0.7).Start();
    MoveTo(flying, target.GetTransform().Position(), 0.8)
        .Snapped()
        .OnComplete({&flying,
                     [=, &flying, &target] {
                         flying.Object().SetActive(false);
                         // Experience ends with its explosion alone, energy with a punch of its
                         // button, and the rest with an effect and a punch at the inbox.
                         if (isExperience) return VfxSpawner::SpawnExpExplosion(target);
                         if (!isEnergy) VfxSpawner::SpawnLevelReward(target);
                         PunchScale(target.GetTransform(), {0.15f, 0.15f, 0.15f}, 0.15, 5, 0.5f).Start();
                     }})
        .Start();
}

void TasksBox::OnFirstActive() {
    GameRegister::Get<DiaryService>().DiaryChanged.Add(this, &TasksBox::UpdateNotice);
}

void TasksBox::OnEnabled() {
    PopupWindow::OnEnabled();
    // Brings the mark up to date on each opening; DiaryChanged does so in between.
    UpdateNotice();
}

void TasksBox::UpdateNotice() {
    const bool isNew = GameRegister::Get<DiaryService>().GetUnreadCount() > 0;
    notice->SetMessageOnRedBubble("!");
    notice->SetActive(isNew);
}

}  // namespace hearth
