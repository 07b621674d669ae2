#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/record/SecretText.h"

namespace hearth {

// With what the player signs in to the game server: at first an account of the device, later perhaps one of a sign-in
// service.
struct PlatformCredentials {
    SecretText authKey;
    std::string accountId;
    std::int16_t platformId = 0;
};

// What the player's platform has to do with the game server. This is the desktop's, which has accounts of devices only.
class PlatformServices {
public:
    static constexpr std::int16_t DevicePlatformId = 10, SignInPlatformId = 11;

    // Those that were used last; at first they are made for this device, and kept.
    const PlatformCredentials& Credentials();
    void LoadRememberedCredentials();
    void SaveCredentials(PlatformCredentials credentials);

    std::int16_t PlatformId() const { return DevicePlatformId; }
    std::string DeviceId() const;
    // Of a sign-in service, else empty: who knows the name of a device can open its account.
    std::string ShownAccountId();
    const std::string& StoreUrl() const;
    // In the player's browser.
    void OpenStorePage() const;
    void OpenCrossPromotion() const;
    // The player has bound the game to an account of a sign-in service.
    bool IsLinked() const;
    // Asks the player for such an account. Calls back only when there is one. Takes the taps meanwhile, but not for
    // ever.
    void SignIn(Callback<void(const PlatformCredentials&)> onCredentials);
    // Tells the game server how this installation can be called back while the game is closed, once that is known.
    void RegisterForNotifications();
    // A token that another server gave out is worth nothing to this one.
    bool CheckServerChange() const;

private:
    bool isRegistering_ = false;
    std::optional<PlatformCredentials> credentials_;
};

}  // namespace hearth
