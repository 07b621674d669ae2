#pragma once

namespace hearth {

// Lets the game's makers know when the game stood still for so long that the player may have taken it for dead.
class AnrSupervisorBridge {
public:
    void StartWatchdog();
    void StopWatchdog();
    // Tells what was noticed since the last call. For every frame.
    void SendReport();
    // Stands still, to see whether it is noticed.
    void GenerateTestAnr();
};

}  // namespace hearth
