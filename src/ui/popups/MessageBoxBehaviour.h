#pragma once

#include <deque>

#include "engine/frame/Routine.h"
#include "notices/MessageBoxView.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class Button;
class GuiCloseByClickingOutside;
class Text;

// The box on the screen of MessageBoxService. What is asked while it is open waits its turn: the next one comes within
// a second after the box has closed.
class MessageBoxBehaviour : public PopupWindow, public MessageBoxView {
    BOOST_DESCRIBE_CLASS(MessageBoxBehaviour, (PopupWindow), (HandleOkClick, HandleCancelClick), (),
                         (title_, body_, okBtn_, cancel_, okBtnText_, cancelBtnText_, buttonsContainer_, closeCollider_,
                          exitButton_, background_))

public:
    void Enqueue(MessageBoxRequest request) override;
    void DisableCloseByBackground() override;
    void Hide() override;
    void Withdraw(std::string_view topic) override;
    void ReOpen();  // comes in once more as it is

    // While the box moves, neither button does anything.
    void HandleOkClick();
    void HandleCancelClick();

protected:
    void OnBack() override;
    void OnFirstActive() override;
    void OnDisabled() override;

private:
    Routine CheckQueueEverySecond();
    void CheckQueue();
    void DisplayRequest();

    Ref<Text> title_, body_, okBtnText_, cancelBtnText_;
    Ref<Button> okBtn_, cancel_;
    Ref<SceneObject> buttonsContainer_, closeCollider_, exitButton_;
    Ref<GuiCloseByClickingOutside> background_;

    // The first one is on the screen and stays here until the box is gone, however it went.
    std::deque<MessageBoxRequest> queue_;
};

}  // namespace hearth
