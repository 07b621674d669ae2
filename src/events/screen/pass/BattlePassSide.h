#pragma once

#include <string_view>
#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace hearth {

class BattlePassReward;
class Button;
class CanvasGroup;
class UITweener;
class WinterEffect;

// Half a row of a pass: what a level gives to everybody, or to those who bought the pass, and the button that takes it.
class BattlePassSide : public Component {
    BOOST_DESCRIBE_CLASS(BattlePassSide, (Component),
                         (rewards, effects, collect, collectGroup, collectTweener, awards, raisedBy), (), ())

public:
    std::vector<Ref<BattlePassReward>> rewards;
    std::vector<Ref<WinterEffect>> effects;  // one over each reward, or none
    Ref<Button> collect;
    Ref<CanvasGroup> collectGroup;
    Ref<UITweener> collectTweener;  // hops while there is something to take
    Ref<RectTransform> awards;      // stands a little higher then
    float raisedBy = 0;

    void Init(std::string_view text, Action onCollect);
    // Taken, to be taken now, or neither yet.
    void Refresh(bool isTaken, bool isOffered);

    // The player has just taken it.
    void AnimateTaken();
    // The pass was bought, and so it can be taken now.
    void AnimateOffered();

private:
    bool isOffered_ = false;
};

}  // namespace hearth
