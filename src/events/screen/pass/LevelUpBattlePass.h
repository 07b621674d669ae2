#pragma once

#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "ui/popups/IPopupWindow.h"

namespace hearth {

class Text;

// Announces the level that was reached, before the track unlocks it.
class LevelUpBattlePass : public Component, public IPopupWindow {
    BOOST_DESCRIBE_CLASS(LevelUpBattlePass, (Component), (levelText, LevelUpShowDelay), (), ())

public:
    Ref<Text> levelText;
    // In seconds: the pace of all that the player sees of new levels.
    double LevelUpShowDelay = 1;

    // Ends when the level could be read.
    Routine Show(int level);
    void Hide();

    Component& GetMainWindow() override { return *this; }
    Ref<RectTransform> GetPopupTransform() override { return &Rect(); }
};

}  // namespace hearth
