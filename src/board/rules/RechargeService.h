#pragma once

#include <cstdint>

#include "core/Ticker.h"
#include "data/model/GridItem.h"

namespace hearth {

class BoardController;
class BoardScreen;
class CurrentBoardContext;
class ProgressSyncService;
class ServerClock;

// Everything on the board that takes its time: generators fill up again, benches finish what they make, one chest at a
// time opens, some generators drop by themselves, bubbles burst. The ends are server times, so it all goes on while the
// game isn't running.
class RechargeService : public ITickable {
public:
    RechargeService();
    // From now on it also reacts to what happens on the board. To be called when the player has a profile.
    void Init();
    void Tick(float deltaTime) override;

    // Opens a closed chest, in its time. Does nothing while another one is opening.
    void StartUnlock(int uid);
    bool IsUnlockRunning() const { return unlockingUid_ >= 0; }
    bool IsUnlocking(int uid) const { return IsUnlockRunning() && uid == unlockingUid_; }
    // None when no chest is opening.
    Shared<GridItem> GetUnlockingItem() const;

private:
    void UpdateUnlock();
    void UpdateTimers();
    void UpdateBench(const Shared<GridItem>& bench);
    void UpdateGenerator(const Shared<GridItem>& generator, int ix);
    void TryAutoDrop(const Shared<GridItem>& generator, int ix);
    void CheckAutoDrops();
    void CheckAutoDropsSoon();
    void OnDragEnded(int uid);
    Shared<GridItem> Find(int uid) const;

    BoardController& controller_;
    CurrentBoardContext& board_;
    ProgressSyncService& sync_;
    ServerClock& clock_;
    int unlockingUid_ = -1;
    bool isListening_ = false;
};

}  // namespace hearth
