#pragma once

#include "engine/base/Event.h"

namespace hearth {

// The program as the player's machine sees it: in front or behind other windows, shown or put away, and at its end.
class Application {
public:
    Application();
    static Application& Get();

    // The player turned to another window, and came back.
    Event<> FocusLost, FocusGained;
    // The window was put away, and is back.
    Event<> Paused, Resumed;
    // The last words: everything still stands, and nothing of the game is called afterwards.
    Event<> Quitting;
    // After Paused and after Quitting, when everybody has done what leaving asks for: now it is saved.
    Event<> Saving;

    bool IsPaused() const { return isPaused_; }

    // Whether frames go on while the game has no focus or is put away.
    bool RunsInBackground() const { return runsInBackground_; }
    void SetRunsInBackground(bool runs) { runsInBackground_ = runs; }

    // What only loading needed goes back to the machine. Takes some milliseconds.
    void ReturnMemory() const;

    // Asks for the end; the frame goes on to its own.
    void Quit() { isQuitAsked_ = true; }
    bool IsQuitAsked() const { return isQuitAsked_; }

    // For the window, or a script in its place.
    void SetFocus(bool hasFocus);
    void SetPaused(bool isPaused);
    // For whoever runs the frames, after the last one and before the engine is freed: tells everybody, then saves the
    // preferences. Without this call the engine ends as in a crash.
    void End();

private:
    bool hasFocus_ = true;
    bool isPaused_ = false;
    bool runsInBackground_ = false;
    bool isQuitAsked_ = false;
    bool hasEnded_ = false;
};

}  // namespace hearth
