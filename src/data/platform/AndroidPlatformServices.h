#pragma once

#include "data/platform/PhonePlatformServices.h"

namespace hearth {

// The player signs in with a mail address. It is asked for once in a run.
class AndroidPlatformServices : public PhonePlatformServices {
public:
    std::int16_t PlatformId() const override { return 11; }
    void OpenStorePage() const override;
    void SignIn(OnCredentials onCredentials) override;

private:
    std::optional<PlatformCredentials> signedIn_;
};

}  // namespace hearth
