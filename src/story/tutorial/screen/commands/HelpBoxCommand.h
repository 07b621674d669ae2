#pragma once

#include <functional>

#include "engine/scene/Transform.h"
#include "story/tutorial/screen/commands/MaskHoles.h"

namespace hearth {

// Which line of the anchor and which one of the cloud come to the same height: 0 is the lower edge, 1 the upper one.
struct HelpBoxAlignment {
    float anchorLevel = 0.5f, boxLevel = 0.5f;
};

struct HelpBoxSettings {
    Ref<RectTransform> anchor;
    HelpBoxAlignment alignment;
    double delay = 0;  // seconds
};

// Shows the cloud with the stage's words: where its anchor says, or as near as it can be there without covering what
// the player shall touch.
class HelpBoxCommand final : public TutorialCommand {
public:
    using Condition = std::function<bool()>;
    using Hole = std::function<MaskHole()>;
    // `isOnScreen` tells whether the screen that the stage belongs to is seen, `isWanted` whether the words fit the
    // moment. One that is kept stays from one stage to the next on the same screen, and glides to its new place.
    HelpBoxCommand(BaseTutorial& owner, HelpBoxSettings settings, Hole hole, bool isKept, Condition isOnScreen,
                   Condition isWanted)
        : TutorialCommand(owner),
          settings_(settings),
          hole_(std::move(hole)),
          isKept_(isKept),
          isOnScreen_(std::move(isOnScreen)),
          isWanted_(std::move(isWanted)) {}

    void Begin() override;
    void Finish(bool force) override;

protected:
    bool CheckReady() override { return isOnScreen_() && isWanted_(); }

private:
    Vector3 GetPlace() const;
    void Show(Vector3 place);

    HelpBoxSettings settings_;
    Hole hole_;
    bool isKept_;
    Condition isOnScreen_, isWanted_;
    int turn_ = 0;  // what was begun in an earlier one doesn't count any more
};

}  // namespace hearth
