#pragma once

#include <vector>

#include "engine/frame/Routine.h"
#include "engine/frame/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "protocol/message/ShopMessages.h"

namespace hearth {

class FortuneWheelSection;

// A disc of eight sectors under a pointer. It begins to turn when a turn is paid, and goes on until the server has said
// what was won; then it comes to rest there. Angles are degrees; the disc turns with the clock, to smaller ones.
class FortuneWheel : public Component {
    BOOST_DESCRIBE_CLASS(FortuneWheel, (Component),
                         (sections, addBulbs, circle, circleSecond, arrow, arrowSecond, wheel), (), ())

public:
    using Result = PurchaseResponse;

    std::vector<Ref<FortuneWheelSection>> sections;  // as the configuration has them; at rest the first is on top
    Ref<SceneObject> circle, circleSecond;           // around the disc: of the free turn, and of any other
    Ref<SceneObject> arrow, arrowSecond;
    Ref<SceneObject> addBulbs;  // more lamps for the second look
    Ref<RectTransform> wheel;   // what turns

    void InitWheel(bool isFreeSpinLook);
    void StartTurn();
    // Comes to rest on what was won. `onSelect` is called when the player has seen it, and then `onFinished`.
    void Turn(const Result& result, Action onFinished, Callback<void(const Result&)> onSelect);
    // Stops at once.
    void OnFail();

protected:
    void OnEnabled() override { InitWheel(freeSpinLook_); }
    void OnLateFrame() override;

private:
    void BeginSpin();
    void TurnWhileWaiting();
    Ref<FortuneWheelSection> FindTarget(const Result& result) const;
    Routine Settle(Ref<FortuneWheelSection> target);

    Transform& Pointer() const { return (freeSpinLook_ ? arrow : arrowSecond)->GetTransform(); }
    void Deflect(float way);
    void LetPointerFall();

    bool freeSpinLook_ = false;
    bool isSpinning_ = false;
    bool isAwaitingResult_ = false;
    float lastAngle_ = 0;      // of the disc, in the frame before
    float tickCountdown_ = 0;  // how far it turns until the next peg strikes the pointer
    int kickFrames_ = 0;       // for which a peg still pushes it
};

}  // namespace hearth
