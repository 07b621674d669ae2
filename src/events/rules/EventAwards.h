#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "protocol/ServerResultCode.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

// Takes the awards of an event's levels: the server gives them, once each.
class EventAwards {
public:
    struct Place {
        int boardId = 0, level = 0;
        bool isPaid = false;  // for those who have the pass
        bool operator==(const Place&) const = default;
    };
    // One of the two is called. By then the player has the awards, but the top bar still waits for whoever shows them.
    // Nothing happens while the same award is on its way.
    void Claim(const Place& place, Callback<void(const std::vector<GenericAwardStructure>&)> onGiven,
               Callback<void(ServerResultCode)> onFailed);
    bool IsAnyOnItsWay(int boardId) const;

private:
    std::vector<Place> onTheirWay_;
};

}  // namespace hearth
