#pragma once

#include <cstdint>

#include "engine/frame/Routine.h"
#include "engine/frame/Tween.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace hearth {

enum class UITweenType : std::uint8_t { None = 0, TweenVerticalDownUp = 10 };
BOOST_DESCRIBE_ENUM(UITweenType, None, TweenVerticalDownUp)

// Lets a hint hop between two marks of the layout until it is stopped; then it is back at the first.
class UITweener : public Component {
    BOOST_DESCRIBE_CLASS(UITweener, (Component),
                         (DefaultTweenType, startPosition, movePosition, moveSpeed, tweenDelay, loops, tweenOnEnable,
                          tweenType, startingTweenDelay, addToPool),
                         (), ())

public:
    UITweenType DefaultTweenType = UITweenType::None;  // what DoTweenLast begins: the last one
    Ref<RectTransform> startPosition, movePosition;
    float moveSpeed = 0.65f;  // seconds for each way
    float tweenDelay = 0.25f;
    int loops = -1;  // for ever
    bool tweenOnEnable = false;
    UITweenType tweenType = UITweenType::None;  // what begins then
    float startingTweenDelay = 0;
    bool addToPool = false;  // UITweenerGroup stops and restarts it with the others

    // Nothing happens while it hops already.
    void TweenWithDelay(UITweenType type, float delay);
    void DoTweenLast() { TweenWithDelay(DefaultTweenType, startingTweenDelay); }
    void Tween(UITweenType type);
    void TweenVerticalDownUp();
    void Stop();

    void AddToPoll();
    void RemoveFromPoll();

protected:
    void OnFirstActive() override;
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }

private:
    Routine TweenLater(UITweenType type, float delay);

    TweenHandle hop_;
};

}  // namespace hearth
