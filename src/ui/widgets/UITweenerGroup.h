#pragma once

#include <vector>

#include "engine/base/Ref.h"

namespace hearth {

class UITweener;

// Hints of several places that a screen stops and restarts together.
class UITweenerGroup {
public:
    // One that was added twice counts twice.
    void Add(UITweener& tweener);
    // Stops it first. Whether it was there.
    bool Remove(UITweener& tweener);
    void StopAll();
    void RestartAll();

private:
    std::vector<Ref<UITweener>> tweeners_;
};

}  // namespace hearth
