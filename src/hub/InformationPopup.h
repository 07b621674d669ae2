#pragma once

#include "engine/ui/Term.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

// Explains one thing, such as where stars come from, and has a button that leads there: to the board, or to the window
// of the player's level. The edges of the screen are cleared meanwhile.
class InformationPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(InformationPopup, (PopupWindow), (Show, Hide, Click, GoToLevel, text), (), (showingOnMeta_))

public:
    Ref<Term> text;  // its "{0}" is filled in by whoever shows the window

    // Not while the board or the shop, or itself, is on the move.
    void Show();
    void Hide();
    void Click();
    void GoToLevel();

protected:
    void OnBack() override { Hide(); }

private:
    void OpenNow();
    void LeaveFor(Action next);

    bool showingOnMeta_ = false;  // belongs to the home: what covers that is closed first
};

}  // namespace hearth
