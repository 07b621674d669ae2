#pragma once

#include "data/platform/PlatformServices.h"

namespace hearth {

// What phones have in common: a store of their own, and a sign-in service for the player.
class PhonePlatformServices : public PlatformServices {
public:
    // A device that doesn't tell its name gets a new one at each call: only that of the kept credentials stays.
    std::string DeviceId() const override;
    const std::string& StoreUrl() const override;

protected:
    // Takes the taps while the service asks the player, but not for ever.
    static void AskService(Callback<void(const AccountSignIn::Result&)> onAnswer);
};

}  // namespace hearth
