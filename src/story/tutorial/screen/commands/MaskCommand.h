#pragma once

#include <functional>

#include "story/tutorial/screen/commands/MaskHoles.h"

namespace hearth {

struct MaskSettings {
    double ShadowFadeTime = 1;  // seconds until it is dark
    double Delay = 0;
    InvertMaskShape Shape = InvertMaskShape::Rect;
    bool ResetMove = false;     // the hole doesn't go on gliding to where an earlier stage had it
    bool HideOnFinish = false;  // else it stays dark until the next stage has its own hole
};

// Darkens everything but what the player shall touch, and keeps taps away from there.
class MaskCommand final : public TutorialCommand {
public:
    using Condition = std::function<bool()>;
    using Hole = std::function<MaskHole()>;
    // The hole is asked for anew all the time: what it is around may move.
    MaskCommand(BaseTutorial& owner, MaskSettings settings, Hole hole, Condition condition)
        : TutorialCommand(owner), settings_(settings), hole_(std::move(hole)), condition_(std::move(condition)) {}

    void Begin() override;
    void Finish(bool force) override;

protected:
    bool CheckReady() override;

private:
    void PlaceHole();

    MaskSettings settings_;
    Hole hole_;
    Condition condition_;
    bool isShown_ = false;
};

}  // namespace hearth
