#pragma once

#include "data/resources/QuestResource.h"
#include "engine/frame/Ease.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

// A window that opens beside a quest's place in the home, which stays to be seen. A tap beside it closes it, and opens
// that of another quest when it hits that one's marker.
class QuestPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(QuestPopup, (PopupWindow), (HandleCancelClick, HandleStartClick, popUpHideCurve), (), ())

public:
    Ease popUpHideCurve = EaseKind::InBack;

    // Not while a quest is being completed: then nothing may open over the window either.
    virtual bool CanClose() const { return true; }
    void HandleCancelClick();
    // To the board.
    void HandleStartClick();

protected:
    void OnFirstActive() override;
    // `hideHud` clears the edges of the screen meanwhile.
    void OpenFor(const Shared<QuestResource>& quest, bool hideHud);
    void PopIn(Action onShown);
    // The player has pressed something.
    virtual void OnPressed() {}
    void OnBack() override { Cancel(0); }

    void Shrink(Action onDone);
    virtual void Hide(Action onHidden) { Shrink(std::move(onHidden)); }
    static void ShowHud(bool isVisible, bool isApplied = true);

    Shared<QuestResource> quest_;

private:
    void Place();
    void Cancel(int markerUnderPointer);
};

}  // namespace hearth
