#pragma once

#include "engine/system/outside/AdvertisingIdentity.h"

namespace hearth {

// Tells the game server by what name advertisers know this device, if the player lets them.
class AdvertisingIdProvider {
public:
    // After the player was asked; what they say later counts at once. The server hears of it once it knows the player.
    void Start();

private:
    void Ask();
    void OnKnown(const AdvertisingIdentity::Result& identity);
};

}  // namespace hearth
