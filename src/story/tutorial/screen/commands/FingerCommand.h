#pragma once

#include <functional>
#include <optional>

#include "engine/base/Vector.h"
#include "story/tutorial/screen/commands/TutorialCommand.h"

namespace hearth {

struct FingerSettings {
    float rotation = 0;  // degrees
    // Where on the target, as shares of it: x from the right edge, y from the lower one. None: its middle.
    std::optional<Vector2> offset = {};
};

// Lets the finger show what to do with the targets of the stage's main command: tap the one, or drag the first to the
// second.
class FingerCommand final : public TutorialCommand {
public:
    using Condition = std::function<bool()>;
    FingerCommand(BaseTutorial& owner, FingerSettings settings, const TutorialCommand& main, Condition condition)
        : TutorialCommand(owner), settings_(settings), main_(main), condition_(std::move(condition)) {}

    void Begin() override;
    void Finish(bool force) override;

protected:
    bool CheckReady() override { return condition_() && !main_.GetTargets().empty(); }

private:
    FingerSettings settings_;
    const TutorialCommand& main_;
    Condition condition_;
    bool isDrag_ = false;
};

// The same for a place in the home.
class MarkerFingerCommand final : public TutorialCommand {
public:
    using Condition = std::function<bool()>;
    using Place = std::function<std::optional<Vector2>()>;  // in pixels
    MarkerFingerCommand(BaseTutorial& owner, FingerSettings settings, Place place, Condition condition)
        : TutorialCommand(owner), settings_(settings), place_(std::move(place)), condition_(std::move(condition)) {}

    void Begin() override;
    void Finish(bool force) override;

protected:
    bool CheckReady() override { return condition_() && place_(); }

private:
    FingerSettings settings_;
    Place place_;
    Condition condition_;
};

}  // namespace hearth
