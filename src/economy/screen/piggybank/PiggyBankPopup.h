#pragma once

#include <string_view>

#include "ui/popups/IChainedPopup.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class Text;

// Shows how full the piggy bank is. The player buys what is in it, or goes to the board to fill it.
class PiggyBankPopup : public PopupWindow, public IChainedPopup {
    BOOST_DESCRIBE_CLASS(PiggyBankPopup, (PopupWindow),
                         (minText, maxText, currentText, description, takeText, minIcon, maxIcon, cloud, takeButton,
                          pig, progress, fullWidth, OnClick, Hide),
                         (), ())

public:
    Ref<Text> minText, maxText, currentText, description, takeText;
    Ref<RectTransform> minIcon, maxIcon, cloud, takeButton;  // appear one after another
    Ref<Image> pig;
    Ref<RectTransform> progress;
    float fullWidth = 0;  // of the bar

    // Nothing happens while the player has none.
    void Show();
    // By itself, once when it has become full. False when there is nothing to show.
    static bool ShowIfFull();
    void OnClick();
    void Hide();

    // How it looks with so much in it. Something is seen in its bar as soon as there is something.
    static std::string_view PictureOf(int amount);
    static float BarWidth(int amount, float full, float least);

protected:
    void OnBack() override { Hide(); }
    void OnDisabled() override;

private:
    void Fill();
    void AnimateIcons();
    void GoToBoard();
};

}  // namespace hearth
