#pragma once

#include "engine/frame/Routine.h"

namespace hearth {

class LimitedOffer;
class Text;

// Writes every second how long it is still to be had, and calls back when it is over.
Routine CountDown(Ref<Text> label, const LimitedOffer& offer, Action onOver);

}  // namespace hearth
