#pragma once

#include <memory>
#include <vector>

#include "engine/base/Vector.h"

namespace hearth {

// How a movement spends its time. The names say where the calm part lies: "Out" begins fast and ends gently.
enum class EaseKind {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
};

// A curve drawn by hand: points by rising x, passed through smoothly; flat before the first and after the last.
struct Curve {
    std::vector<Vector2> points;

    float At(float x) const;
};

class Ease {
public:
    Ease(EaseKind kind = EaseKind::OutQuad) : kind_(kind) {}
    Ease(Curve curve);

    // From the share of the time that has passed to the share of the way.
    float operator()(float time) const;

private:
    EaseKind kind_ = EaseKind::Linear;
    std::shared_ptr<const Curve> curve_;
};

}  // namespace hearth
