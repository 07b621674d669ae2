#pragma once

#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "events/rules/EventTrack.h"
#include "protocol/ServerResultCode.h"
#include "ui/popups/IChainedPopup.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class Animator;
class Button;
class ChestRewardsTooltip;
class PointsBar;
class Text;
struct GenericAwardStructure;

// The window of the event that has no board of its own. It shows how far the player is to the next award, and hands
// over those that are reached, one after the other.
class BoardLessEventPopup : public PopupWindow, public IChainedPopup {
    BOOST_DESCRIBE_CLASS(BoardLessEventPopup, (PopupWindow),
                         (title, currencyIcon, timer, buffTimer, progress, boxFX, screener, rewardsTooltip, animator,
                          ShowRewards, HideRewardsTooltip, OnGoClick, Hide),
                         (), ())

public:
    Ref<Image> title;         // the event's name, drawn for each language
    Ref<Image> currencyIcon;  // what it counts
    Ref<Text> timer, buffTimer;
    Ref<PointsBar> progress;
    Ref<SceneObject> boxFX;  // shines around the award
    Ref<Button> screener;    // takes all taps; while the tooltip is open, one closes that
    Ref<ChestRewardsTooltip> rewardsTooltip;
    Ref<Animator> animator;

    // Nothing happens when there is no such event.
    void Show();
    void Hide();
    void SetTimer(const std::string& text);  // once a second
    void CheckBuff();                        // whether merges count twice for a while

    // What the next level gives.
    void ShowRewards();
    void HideRewardsTooltip();
    void OnGoClick();  // to the board

protected:
    void OnBack() override;
    void OnDisabled() override;

private:
    bool IsClaiming() const;
    void RefreshProgress(bool isAnimated);
    void UpdateBuffTimer();
    Routine FillRoutine(EventTrack::Level level);
    void Claim(int level);
    void OnGiven(const std::vector<GenericAwardStructure>& awards);
    void OnFailed(ServerResultCode code);

    RoutineHandle claiming_;
};

}  // namespace hearth
