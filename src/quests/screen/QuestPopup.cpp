/*
 * Opens, places and closes a window that stands by a quest's place. OpenFor must come before
 * PopIn, since it stores the quest by which Place finds the spot. Both ways out, Cancel and
 * HandleStartClick, do nothing while CanClose forbids it or an animation runs. Shrink then
 * switches the object off, and what follows, the HUD, another marker or the board, waits for its
 * callback.
 */
#include "quests/screen/QuestPopup.h"

#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "engine/draw/Screen.h"
#include "engine/scene/TransformTweens.h"
#include "engine/sound/Sounds.h"
#include "quests/rules/HelpfulGenerator.h"
#include "quests/rules/QuestScene.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/Hud.h"

namespace hearth {

namespace {

QuestScene& Home() {
    return GameRegister::Get<QuestScene>();
}

}  // namespace

void QuestPopup::ShowHud(bool isVisible, bool isApplied) {
    Hud::Get().MainMenuButtonsController.SetVisible(isVisible, isApplied);
}

void QuestPopup::OpenFor(const Shared<QuestResource>& quest, bool hideHud) {
    Sounds::Get().Play("WindowOpen");
    quest_ = quest;
    SetAnimating(false);
    ShowHud(false, hideHud);
    Object().SetActive(true);
}

void QuestPopup::OnFirstActive() {
    PopupWindow::OnFirstActive();
    // Added once, at the first activation, and it also hears of changes while the window is
    // closed; hence the check.
    Screen::Get().Resized.Add({this, [this] {
                                   if (Object().IsActive()) Place();
                               }});
}

void QuestPopup::PopIn(Action onShown) {
    Place();
    UiUtils::PopIn(*popupTransform_, std::move(onShown));
}

// Below the quest's place, or above it when there is no room; without a place in the middle. All of it stays on the
// screen.
void QuestPopup::Place() {
    constexpr float PlaceRoom = 230;  // canvas units from the place to the window's edge
    const float unit = Screen::Get().CanvasScale(), height = popupTransform_->Height() * unit;
    Vector2 middle = Screen::Get().Size() * 0.5f;
    if (const std::optional<Vector2> place = Home().PlaceOnScreen(quest_->id)) {
        // y grows upwards. With a unit of 1 and a height of 400 the middle lies 230 + 200 = 430
        // from the place, and the far edge 630, so it fits below from y = 630 on.
        const float way = PlaceRoom * unit + height * 0.5f;
        const bool fitsBelow = place->y >= PlaceRoom * unit + height;
        middle = *place + Vector2(0, fitsBelow ? -way : way);
    }
    popupTransform_->SetPosition(UiUtils::ClampToScreen(*popupTransform_, {middle.x, middle.y}, unit));
}

void QuestPopup::Shrink(Action onDone) {
    // `onDone` is dropped here, not put off: a caller that needs it has to check IsAnimating
    // first.
    if (IsAnimating()) return;
    SetAnimating(true);
    ScaleTo(*popupTransform_, {0, 0.5f, 0}, 0.2)
        .With(popUpHideCurve)
        .OnComplete({this,
                     [this, onDone] {
                         SetAnimating(false);
                         // Off before `onDone`, which may open this very window again for another
                         // quest.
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
    // 0 stands for no marker. In the window of quest 1001, a tap on the marker of 1002 leads on to
    // that quest, while 0 or 1001 just closes.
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
        // A negative cell means that nothing was found, and the board opens without a cell to
        // point at.
        const int cell = FindHelpfulGenerator();
        board.ShowMainBoard(cell < 0 ? nullptr : board.SlotCells.at(static_cast<std::size_t>(cell)));
    });
}

}  // namespace hearth
