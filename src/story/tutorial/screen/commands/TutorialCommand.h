#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "story/tutorial/rules/ITutorialCommand.h"
#include "story/tutorial/screen/BaseTutorial.h"

namespace hearth {

// What all commands share: they remember their last answers, so that the others of their stage can follow the main one
// without asking it again.
class TutorialCommand : public ITutorialCommand {
public:
    explicit TutorialCommand(BaseTutorial& owner) : Owner(owner) {}

    bool IsCompleted() final { return LastCompleted = CheckCompleted(); }
    bool IsReady() final { return LastReady = CheckReady(); }
    bool CanStart() override { return false; }
    bool IsSuspended() const final { return isSuspended_; }

    void Prepare() override {}
    void Begin() override {}
    void Finish(bool force) override {}
    void Suspend() final {
        isSuspended_ = true;
        Finish(false);
    }
    void Resume() final {
        isSuspended_ = false;
        Begin();
    }

    // What the player shall touch now: one thing to tap, or one to drag and where to drop it. Empty while there is no
    // such thing.
    using Targets = std::vector<Ref<SceneObject>>;
    virtual Targets GetTargets() const { return {}; }

    bool LastCompleted = false, LastReady = false;

    // The main board is there, and nothing over it.
    static bool IsBoardFree();

protected:
    virtual bool CheckReady() = 0;
    virtual bool CheckCompleted() { return false; }

    // Nothing slides in or out, and no tap is being kept away.
    bool IsInterfaceStill() const;

    BaseTutorial& Owner;

private:
    bool isSuspended_ = false;
};

}  // namespace hearth
