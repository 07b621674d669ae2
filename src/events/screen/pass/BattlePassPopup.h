#pragma once

#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "events/screen/pass/BattlePassWindow.h"

namespace hearth {

class LevelUpBattlePass;

// What lies above and below the banner goes on in its colours.
struct BattlePassSkin {
    std::string of;  // the name of the event's skin
    Color sky, ground;
};
BOOST_DESCRIBE_STRUCT(BattlePassSkin, (), (of, sky, ground))

// The pass of the event that is played. First it plays the levels that were gained since it was last seen.
class BattlePassPopup : public BattlePassWindow {
    BOOST_DESCRIBE_CLASS(BattlePassPopup, (BattlePassWindow),
                         (banner, counts, sky, ground, skins, title, levelUpBattlePass, topBarPlace, backBtnRect,
                          scrollWhenLevelupFactor, delayForFocusOnLastShownLevel, delayForFocusOnAwailableReward),
                         (), ())

public:
    Ref<Image> banner, counts;  // how the event looks, and what it counts
    Ref<Image> sky, ground;
    std::vector<BattlePassSkin> skins;
    Ref<Text> title;
    Ref<LevelUpBattlePass> levelUpBattlePass;
    Ref<SceneObject> topBarPlace;    // on while the board is away
    Ref<RectTransform> backBtnRect;  // comes in last

    // In seconds, but for the factor on the pace of the banner.
    double scrollWhenLevelupFactor = 1.2, delayForFocusOnLastShownLevel = 0.6, delayForFocusOnAwailableReward = 1;

    void Show() override;
    // Back to the board. The first time only when all has been shown.
    void Hide() override;
    // The event is over: to the home, or to the main board where there is none.
    void HideCore();
    void DrawAhead() override;

protected:
    void RefreshHeader() override;
    void OnDisabled() override;

private:
    Routine OpenRoutine();
    Routine PlayLevelUp();

    BattlePass::LevelUp levelUp_;
    bool isReady_ = false;
    bool isPlayingLevelUp_ = false;
};

}  // namespace hearth
