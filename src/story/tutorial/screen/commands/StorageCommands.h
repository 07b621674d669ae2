#pragma once

#include "story/tutorial/screen/commands/TutorialCommand.h"

// Waiting for items that come out of the inbox, of a chest or of the bag.
namespace hearth {

// Until the player has taken something out of the inbox.
class RewardSlotCommand final : public TutorialCommand {
public:
    using TutorialCommand::TutorialCommand;

    bool CanStart() override { return CheckReady(); }
    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    int lastCount_ = 0;
};

// Until a chest is being unlocked. It selects the chest, so that the button for that is there.
class ClickOpenRewardCommand final : public TutorialCommand {
public:
    using TutorialCommand::TutorialCommand;

    bool CanStart() override;
    void Begin() override;
    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    double pointsFrom_ = 0;  // the button has come by then
};

// Until something lies in the bag.
class InventoryStoreCommand final : public TutorialCommand {
public:
    using TutorialCommand::TutorialCommand;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;
};

// Until something was taken out of it, or there is no place for that.
class InventoryRetrieveCommand final : public TutorialCommand {
public:
    using TutorialCommand::TutorialCommand;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    int firstCount_ = -1;
};

}  // namespace hearth
