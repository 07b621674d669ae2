#pragma once

#include <string>

#include "engine/record/Shared.h"

namespace hearth {

struct ProfileStructure;

// What the game on this device has of its player. The server that runs within the game goes on from it where it has
// lost something itself.
struct DeviceCopy {
    Shared<ProfileStructure> profile;  // as a server sent it last; none when there is no game here
    std::string server;                // that server's address
    std::string device;
    int platformId = 0;  // of the account that the device signs in with
    std::string accountId, key;
};

}  // namespace hearth
