#pragma once

#include "board/screen/BoardGuest.h"

namespace hearth {

class Button;
class CanvasGroup;
class Image;
class LevelBar;

// Under the board of an event: how far the player is, and the way to the pass.
class BattlePassMenuButton : public BoardGuest {
    BOOST_DESCRIBE_CLASS(BattlePassMenuButton, (BoardGuest), (OnClick, progress, currency, notificationIcon), (), ())

public:
    Ref<LevelBar> progress;
    Ref<Image> currency;                // what the event counts
    Ref<CanvasGroup> notificationIcon;  // there is something to take

    void Rebuild() override;
    // From what it shows to so many points more, level by level.
    void AnimateExpGrowth(int gained);
    void OnClick();

protected:
    void OnFirstActive() override;
    void OnEnabled() override;

private:
    void ShowNotificationIfClaimable();

    int shownLevel_ = 0, shownExperience_ = 0;
};

}  // namespace hearth
