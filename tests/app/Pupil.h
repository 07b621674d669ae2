#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "tests/app/WholeGame.h"

namespace hearth {

class TutorialView;

// Somebody who has never played: looks at the finger on the screen, waits until it has shown what to do, and then drags
// the same way or taps what lies in the light. People who talk are listened to.
class Pupil {
public:
    explicit Pupil(WholeGame& game);

    // One gesture, or a moment in which nothing is shown.
    void FollowFinger();
    // The stages that were taught since the start, each once, in their order.
    const std::vector<int>& Learnt() const { return learnt_; }
    // Hears of each stage once its finger has shown what to do.
    std::function<void(int stage)> LooksAt;

private:
    void Watch(double seconds);
    Vector2 WhatIsLitAt(Vector2 place) const;
    void DoWhatWasLearnt();  // goes to the board, and hands in orders there

    WholeGame& game_;
    Tutorial& lessons_;
    const TutorialView& view_;
    std::vector<int> learnt_;
};

}  // namespace hearth
