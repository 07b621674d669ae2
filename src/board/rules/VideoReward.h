#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "protocol/record/CatalogRecords.h"

namespace hearth {

// Something that the player gets for an item of the board by watching a video.
struct VideoReward {
    std::string paymentKey;
    AdPlacementKind placement{};
    int itemUid = 0;
    // Asked before the video and after it, if there is something that time may bring meanwhile.
    Callback<bool()> hasComeAnyway;
    // Called once, with whether the player got it. By then the server's answer has been applied, or the player was told
    // what went wrong.
    Callback<void(bool)> onEnd;
};

// First the server learns what was played until now, then the video runs, then the server gives the reward.
void EarnByVideo(const VideoReward& reward);

}  // namespace hearth
