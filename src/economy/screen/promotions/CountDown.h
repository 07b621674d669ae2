#pragma once

#include "engine/frame/Routine.h"

namespace hearth {

class LimitedOffer;
class Text;

// Writes every second how long it is still to be had, and calls back when it is over. The last so many seconds are
// counted one by one.
Routine CountDown(Ref<Text> label, const LimitedOffer& offer, Action onOver, int countedOneByOne = 3600);

}  // namespace hearth
