#pragma once

#include "engine/base/Callback.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

// Around the home: leads to the fortune wheel, for those who have reached its level.
class FortuneWheelButton : public Component {
    BOOST_DESCRIBE_CLASS(FortuneWheelButton, (Component), (OnClick), (), ())

public:
    // After the log-in. Until then it isn't seen.
    void Init();
    void OnClick();
    // For the row of windows that greet the player: the button is seen for a moment, then the next one comes.
    static void ShowOfferOnStart(Action showNextPopup);
    // Nothing: the wheel never opens by itself.
    static void TryShowFortuneWheelPopup(const Action&) {}

protected:
    void OnEnabled() override;

private:
    void ShowButton();
    void OnProfileUpdated(bool, bool) { ShowButton(); }
    static bool IsLevelReached();
};

}  // namespace hearth
