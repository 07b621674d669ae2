/*
 * Opens the game's page in the store app and signs the player in through the account service,
 * handing the credentials to a callback.
 */
#include "data/platform/AndroidPlatformServices.h"

#include "core/logging/MobileLogger.h"
#include "data/platform/UserSettings.h"
#include "engine/system/Device.h"

namespace hearth {

void AndroidPlatformServices::OpenStorePage() const {
    Device::Get().OpenLink("market://details?id=" + UserSettings::Get().applicationId);
}

void AndroidPlatformServices::SignIn(OnCredentials onCredentials) {
    if (IsLinked()) return;
    if (signedIn_) return onCredentials(*signedIn_);
    AskService([=, this](const AccountSignIn::Result& result) {
        if (result.outcome != AccountSignIn::Outcome::Success)
            return MobileLogger::Log("no sign-in: " + (result.error.empty() ? "cancelled" : result.error));
        // Kept for the rest of the run, so the next SignIn answers at once. A failed attempt keeps
        // nothing.
        signedIn_ = {.authKey = result.token, .accountId = result.accountId, .platformId = PlatformId()};
        onCredentials(*signedIn_);
    });
}

}  // namespace hearth
