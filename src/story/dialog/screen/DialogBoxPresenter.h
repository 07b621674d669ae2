/*
 * Passes a dialogue on to the DialogBox among the windows, or to the base class when there is
 * none. It keeps no box of its own but looks it up on each call.
 */
#pragma once

#include "story/dialog/rules/DialogPresenter.h"
#include "story/dialog/screen/DialogBox.h"
#include "ui/popups/Windows.h"

namespace hearth {

// Lets people talk in the dialogue's box of the main menu.
class DialogBoxPresenter final : public DialogPresenter {
public:
    void Show(const DialogBox::Quest& quest, const DialogBox::Line& firstLine, DialogBox::OnClosed onClosed,
              DialogBox::IsLast isLast) override {
        if (const auto box = Windows::Find<DialogBox>())
            box->Show(quest, firstLine, std::move(onClosed), std::move(isLast));
        else
            DialogPresenter::Show(quest, firstLine, std::move(onClosed), std::move(isLast));
    }
    void Close() override {
        // Forced, so the callback given to Show is dropped.
        if (const auto box = Windows::Find<DialogBox>()) box->CloseWindow(true);
    }
};

}  // namespace hearth
