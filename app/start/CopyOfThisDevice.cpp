/*
 * Gathers the server address, the device and platform identity and, where there is one, the kept
 * profile into a single value for the server inside the game.
 */
#include "app/start/CopyOfThisDevice.h"

#include "core/GameRegister.h"
#include "data/platform/PlatformServices.h"
#include "data/store/PlayerProfileRepository.h"
#include "engine/record/Json.h"
#include "engine/system/Device.h"
#include "engine/system/Preferences.h"

namespace hearth {

DeviceCopy CopyOfThisDevice() {
    const PlayerProfileRepository& kept = GameRegister::Get<PlayerProfileRepository>();
    // Made anew from the settings instead of taken from the register, so this doesn't depend on
    // InitializeServices having registered the platform services.
    const PlatformCredentials credentials = PlatformServices::MakeFromSettings()->Credentials();
    DeviceCopy copy{.server = kept.Server(),
                    .device = Device::Get().UniqueId(),
                    .platformId = credentials.platformId,
                    .accountId = credentials.accountId,
                    .key = credentials.authKey};
    // An older game has not written it there.
    if (copy.server.empty()) copy.server = Preferences::Get().Text("auth.server");
    // Nothing that the server's threads would share with the game.
    if (const ProfileStructure& profile = kept.ServerSnapshot(); profile.id != 0 && profile.syncTime != 0)
        copy.profile = MakeShared(FromJson<ProfileStructure>(ToJson(profile)));
    // Without an id or a time of synchronisation the profile stays unset.
    return copy;
}

}  // namespace hearth
