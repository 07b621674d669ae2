#pragma once

#include "data/platform/PhonePlatformServices.h"

namespace hearth {

// The player is known by the name that the device's game service gives to players, such as "G:1234".
class IosPlatformServices : public PhonePlatformServices {
public:
    std::int16_t PlatformId() const override { return 14; }
    void OpenStorePage() const override {}
    void SignIn(OnCredentials onCredentials) override;
    void SignInAgain(OnCredentials onCredentials) override;

protected:
    SecretText KeyOfDevice(const std::string& id) const override;

private:
    void OnAnswer(const AccountSignIn::Result& result, const OnCredentials& onCredentials) const;
};

}  // namespace hearth
