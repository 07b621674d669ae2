#pragma once

#include "protocol/record/AccountRecords.h"
#include "ui/popups/IChainedPopup.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class RewardsPanel;
class Text;

// A letter with presents: from somebody in the village, or from the makers, who make up for something. It gives
// nothing: the player has all of it already.
class CompensationPopup : public PopupWindow, public IChainedPopup {
    BOOST_DESCRIBE_CLASS(CompensationPopup, (PopupWindow), (title, message, rewardsPanel, screener, Hide), (), ())

public:
    Ref<Text> title, message;
    Ref<RewardsPanel> rewardsPanel;
    Ref<SceneObject> screener;  // takes all taps while things fly

    static bool IsLetter(const LoginRewardStructure& record);
    void Show(const LoginRewardStructure& record);
    // What came with it flies home.
    void Hide();

protected:
    void OnBack() override { Hide(); }

private:
    Routine Leave();
    void OnLeft();
};

}  // namespace hearth
