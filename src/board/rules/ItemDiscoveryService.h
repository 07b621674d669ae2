#pragma once

#include "data/resources/ItemResource.h"
#include "engine/base/Event.h"

namespace hearth {

class BoardController;
class CurrentBoardContext;
class PlayerProfile;

// Remembers which kinds of items the player has ever had, on any board.
class ItemDiscoveryService {
public:
    ItemDiscoveryService();
    // From now on it watches the board.
    void Init();

    bool IsDiscovered(const ItemResource& item) const;
    void Discover(const ItemResource& item);

    Event<> Discovered;  // a kind that the player never had before

private:
    BoardController& controller_;
    CurrentBoardContext& board_;
    PlayerProfile& profile_;
};

}  // namespace hearth
