#pragma once

#include <string>

#include "story/tutorial/rules/TutorialScript.h"

namespace hearth {

// A command that answers what a test says, and writes down what is done with it.
struct ScriptedCommand : ITutorialCommand {
    explicit ScriptedCommand(std::string& heard) : heard(heard) {}

    bool IsCompleted() override { return isCompleted; }
    // One answer after another, the last one for ever.
    bool IsReady() override {
        const bool isReady = ready.front() == '1';
        if (ready.size() > 1) ready.erase(0, 1);
        return isReady;
    }
    bool CanStart() override { return canStart; }
    bool IsSuspended() const override { return isSuspended; }
    void Prepare() override { heard += "prepare "; }
    void Begin() override { heard += "begin "; }
    void Finish(bool force) override { heard += force ? "end " : "pause "; }
    void Suspend() override { isSuspended = true, Finish(false); }
    void Resume() override { isSuspended = false, Begin(); }

    std::string& heard;
    std::string ready = "1";
    bool isCompleted = false, canStart = true, isSuspended = false;
};

}  // namespace hearth
