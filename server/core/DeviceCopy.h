#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/record/Shared.h"

namespace hearth {

struct ProfileStructure;

// What a device has of a player, for when the server's own save can't be read.
struct DeviceCopy {
    Shared<ProfileStructure> profile;  // as the server sent it last
    std::string device;
    int platformId = 0;  // of the account that it signs in with
    std::string accountId, key;
};

// Answers the copy of this player, when it is newer than that time and the player wants to go on from it.
using AskDevice = std::function<std::optional<DeviceCopy>(int profileId, int newerThan)>;

}  // namespace hearth
