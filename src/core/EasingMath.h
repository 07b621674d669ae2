#pragma once

#include "engine/frame/Ease.h"

namespace hearth::EasingMath {

// Single points of the engine's curves, for movements that are worked out by hand: from the share of the time to the
// share of the way.
inline float EaseInOutSine(float t) {
    return Ease(EaseKind::InOutSine)(t);
}
inline float EaseInBack(float t) {  // below 0 at first: it draws back before it goes
    return Ease(EaseKind::InBack)(t);
}
inline float EaseOutQuart(float t) {
    return Ease(EaseKind::OutQuart)(t);
}

}  // namespace hearth::EasingMath
