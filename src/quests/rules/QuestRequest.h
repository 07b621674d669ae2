#pragma once

#include <functional>

#include "data/resources/QuestResource.h"
#include "engine/base/Callback.h"

namespace hearth {

// The completion of a quest, on whichever board it stands. The two questions are asked again at each step, since what
// the player has may change on the way.
struct QuestRequest {
    Shared<QuestResource> quest;
    int boardId = 0;
    std::function<bool()> canComplete, isCompleted;

    // Asks the server, after it has heard of all that the player did, and takes over what it answers. Tells whether the
    // quest is completed now; why the server refused, the player has read by then.
    void Send(Callback<void(bool)> onComplete) const;
};

}  // namespace hearth
