#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Button;
class CanvasGroup;
class Image;
class LevelBar;

// Under the board of an event: how far the player is, and the way to the pass.
class BattlePassMenuButton : public Component {
    BOOST_DESCRIBE_CLASS(BattlePassMenuButton, (Component), (OnClick, progress, currency, notificationIcon), (), ())

public:
    Ref<LevelBar> progress;
    Ref<Image> currency;                // what the event counts
    Ref<CanvasGroup> notificationIcon;  // there is something to take

    // Once, by the board's window.
    void Init();
    // As it is now.
    void RefreshUI();
    // From what it shows to so many points more, level by level.
    void AnimateExpGrowth(int gained);
    void OnClick();

protected:
    void OnEnabled() override;

private:
    void ShowNotificationIfClaimable();

    int shownLevel_ = 0, shownExperience_ = 0;
};

}  // namespace hearth
