#include "quests/screen/QuestPopup.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "engine/draw/Screen.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "quests/rules/HelpfulGenerator.h"
#include "quests/rules/QuestScene.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hub/MainMenu.h"

namespace hearth {

namespace {

QuestScene& Home() {
    return GameRegister::Get<QuestScene>();
}

}  // namespace

void QuestPopup::ShowHud(bool isVisible, bool isApplied) {
    MainMenu::Get().MainMenuButtonsController.SetVisible(isVisible, isApplied);
}

void QuestPopup::OpenFor(const Shared<QuestResource>& quest, bool hideHud) {
    Sounds::Get().Play("WindowOpen");
    quest_ = quest;
    SetAnimating(false);
    ShowHud(false, hideHud);
    Object().SetActive(true);
}

// All of it stays on the screen; without a place it is in the middle.
void QuestPopup::PopIn(Action onShown) {
    const Vector2 place = Home().PlaceOnScreen(quest_->id).value_or(Screen::Get().Size() * 0.5f);
    popupTransform_->SetLocalScale(1);
    popupTransform_->SetPosition(
        UiUtils::ClampToScreen(*popupTransform_, {place.x, place.y}, Screen::Get().CanvasScale()));
    UiUtils::PopIn(*popupTransform_, std::move(onShown));
}

void QuestPopup::Shrink(Action onDone) {
    if (IsAnimating()) return;
    SetAnimating(true);
    ScaleTo(*popupTransform_, {0, 0.5f, 0}, 0.2)
        .With(popUpHideCurve)
        .OnComplete({this,
                     [this, onDone] {
                         SetAnimating(false);
                         Object().SetActive(false);
                         onDone();
                     }})
        .Start();
}

void QuestPopup::HandleCancelClick() {
    Cancel(Home().MarkerUnderPointer());
}

void QuestPopup::Cancel(int markerUnderPointer) {
    if (!CanClose() || IsAnimating()) return;
    OnPressed();
    Sounds::Get().Play("WindowClose");
    const bool isAnother = markerUnderPointer != 0 && markerUnderPointer != quest_->id;
    Hide([=] {
        ShowHud(true, !isAnother);
        if (isAnother) Home().ClickMarker(markerUnderPointer, false);
    });
}

// There a finger shows what helps with an order.
void QuestPopup::HandleStartClick() {
    if (!CanClose() || IsAnimating()) return;
    OnPressed();
    Sounds::Get().Play("WindowClose");
    ShowHud(true);
    Shrink([] {
        MergeMenu& board = MergeMenu::Get();
        const int cell = FindHelpfulGenerator();
        board.ShowMainBoard(cell < 0 ? nullptr : board.SlotCells.at(static_cast<std::size_t>(cell)));
    });
}

}  // namespace hearth
