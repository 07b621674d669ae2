#include "app/start/CopyOfThisDevice.h"

#include "core/GameRegister.h"
#include "data/platform/PlatformServices.h"
#include "data/store/PlayerProfileRepository.h"
#include "engine/system/Device.h"

namespace hearth {

std::optional<DeviceCopy> CopyOfThisDevice(int profileId, int newerThan) {
    const ProfileStructure& kept = GameRegister::Get<PlayerProfileRepository>().ServerSnapshot();
    if (kept.id != profileId || kept.syncTime <= newerThan) return std::nullopt;
    const PlatformCredentials& credentials = GameRegister::Get<PlatformServices>().Credentials();
    return DeviceCopy{.profile = MakeShared(kept),
                      .device = Device::Get().UniqueId(),
                      .platformId = credentials.platformId,
                      .accountId = credentials.accountId,
                      .key = credentials.authKey};
}

}  // namespace hearth
