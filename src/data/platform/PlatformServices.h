#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/record/SecretText.h"
#include "engine/system/outside/AccountSignIn.h"

namespace hearth {

// With what the player signs in to the game server: at first an account of the device, later perhaps one of a sign-in
// service.
struct PlatformCredentials {
    SecretText authKey;
    std::string accountId;
    std::int16_t platformId = 0;
};

// What the player's platform has to do with the game server. This is the desktop's, which has accounts of devices only;
// phones have kinds of their own.
class PlatformServices {
public:
    static constexpr std::int16_t DevicePlatformId = 10;

    using OnCredentials = Callback<void(const PlatformCredentials&)>;

    // The kind that the user settings name. The start puts it into the service register.
    static std::shared_ptr<PlatformServices> MakeFromSettings();
    virtual ~PlatformServices() = default;

    // Those that were used last; at first they are made for this device, and kept.
    const PlatformCredentials& Credentials();
    void LoadRememberedCredentials();
    void SaveCredentials(PlatformCredentials credentials);

    virtual std::int16_t PlatformId() const { return DevicePlatformId; }
    virtual std::string DeviceId() const;
    // Of a sign-in service, else empty: whoever knows the name of a device can open its account.
    std::string ShownAccountId();
    virtual const std::string& StoreUrl() const;
    // In the player's browser.
    virtual void OpenStorePage() const;
    void OpenCrossPromotion() const;
    // The player has bound the game to an account of a sign-in service.
    bool IsLinked() const;
    // Asks the player for such an account. Calls back only when there is one.
    virtual void SignIn(OnCredentials) {}
    // Without a question, for whoever has signed in before.
    virtual void SignInAgain(OnCredentials) {}
    // Calls back with the name by which this installation can be called while the game is closed, now or when it is
    // known, and with each new one.
    void WhenTokenReady(Callback<void(const std::string&)> callback) const;
    // Tells it to the game server.
    void RegisterForNotifications();
    // A token that another server gave out is worth nothing to this one.
    bool CheckServerChange() const;

protected:
    // That opens the device's own account.
    virtual SecretText KeyOfDevice(const std::string& id) const;

private:
    bool isRegistering_ = false;
    std::optional<PlatformCredentials> credentials_;
};

}  // namespace hearth
