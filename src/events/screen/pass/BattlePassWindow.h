#pragma once

#include <vector>

#include "events/rules/BattlePass.h"
#include "protocol/ServerResultCode.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class BattlePassActivation;
class BattlePassItem;
class BattlePassTrack;
class LevelBar;
class Text;

// What the windows of a pass have in common: the track of the event that is played, from which the player takes the
// awards, and the way to get the pass. They take the board's place and lead back to it.
class BattlePassWindow : public PopupWindow {
    BOOST_DESCRIBE_CLASS(BattlePassWindow, (PopupWindow), (Hide, timer, progress, track, activation), (), ())

public:
    Ref<Text> timer;
    Ref<LevelBar> progress;
    Ref<BattlePassTrack> track;
    Ref<BattlePassActivation> activation;

    virtual void Show() = 0;
    virtual void Hide() = 0;

protected:
    // Asked anew each time: the server's answers replace it.
    static Shared<GameBoardParams> Board();
    void Build(const BattlePass::LevelUp& levelUp);
    void Refresh();
    virtual void RefreshHeader();
    void ReturnToBoard(PopupAnimationKind boardKind, PopupAnimationKind kind);

    void OnBack() override { Hide(); }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void UpdateTimer();
    void Claim(BattlePassItem& cell, bool isPaid);
    void OnFailed(ServerResultCode code);
    void ClaimChestReward();
    Routine AnimateCollect(Ref<BattlePassItem> cell, bool isPaid);
    void OnCollected();
    Routine PlayActivation();
};

}  // namespace hearth
