#pragma once

#include <map>

#include "data/model/GridItem.h"
#include "engine/base/Event.h"

namespace hearth {

class BoardController;
class CurrentBoardContext;
class PlayerProfile;
class ServerClock;

// The bubbles of the board: which merge makes one rise, what it costs to open it, and when it bursts. What is in it
// then becomes a normal item, on a free cell or in the inbox.
class BubbleService {
public:
    BubbleService();
    // Some kinds rise only so often in a run. One that goes on for weeks has them with each log-in.
    void CountAnew() { spawnedThisRun_.clear(); }

    // After a merge. Answers the bubble, or none: that is decided by chance, and each kind keeps its own limits.
    Shared<GridItem> TrySpawnBubble(int ix, const Shared<const ItemResource>& merged);
    // Those whose time has come burst while the player looks on.
    void ExpireBubbles();
    // An older game kept bubbles in the cells of the board. They go away.
    void RemoveBubblesOnBoard();

    void RedeemForCredits(const Shared<GridItem>& bubble);
    // While this is under way no bubble bursts.
    void StartAdRedeem(const Shared<GridItem>& bubble);
    Event<> BubbleRedeemed;

    static bool IsBubble(const Shared<GridItem>& item) { return item && item->isBubble; }
    int SecondsLeft(const Shared<GridItem>& bubble) const;

private:
    bool CanSpawn(const BubbleResource& bubble, const Shared<const ItemResource>& merged) const;
    bool IsUseful(const ItemResource& merged) const;
    void FinishAdRedeem(bool isGiven);

    BoardController& controller_;
    CurrentBoardContext& board_;
    PlayerProfile& profile_;
    ServerClock& clock_;
    std::map<int, std::int64_t> lastSpawnTime_;  // by kind of bubble
    std::map<int, int> spawnedThisRun_;
    int pendingAdBubbleUid_ = -1;
};

}  // namespace hearth
