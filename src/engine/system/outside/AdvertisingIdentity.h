#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace hearth {

// The name by which advertisers know this device. The player can have it changed, or keep it to themselves.
class AdvertisingIdentity {
public:
    struct Result {
        std::string id;  // all zeros when it is kept from the game
        bool isTrackingAllowed = false;
    };

    virtual ~AdvertisingIdentity() = default;

    // Answers exactly once and never inside the call.
    virtual void Ask(Callback<void(const Result&)> answer) = 0;
};

}  // namespace hearth
