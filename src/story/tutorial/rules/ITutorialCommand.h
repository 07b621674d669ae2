#pragma once

namespace hearth {

// One piece of a lesson: a finger, a cloud with words, darkness around a target, or the wait for what the player shall
// do. The first command of a stage is its main one: its tests say when the stage may begin and when it is over. The
// others only help.
//
// TutorialRunner asks and calls all of this, frame by frame.
class ITutorialCommand {
public:
    virtual ~ITutorialCommand() = default;

    virtual bool IsCompleted() = 0;  // the player has done it
    virtual bool IsReady() = 0;      // it can be shown now. Asked twice a frame, and some commands count on that
    virtual bool CanStart() = 0;     // its stage may begin
    virtual bool IsSuspended() const = 0;

    virtual void Prepare() = 0;  // the stage has just become current; nothing is shown yet
    virtual void Begin() = 0;
    // `force` says that the stage is over for good, and not just interrupted or replaced by the next one.
    virtual void Finish(bool force) = 0;
    virtual void Suspend() = 0;
    virtual void Resume() = 0;
};

}  // namespace hearth
