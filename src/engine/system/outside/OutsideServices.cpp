#include "engine/system/outside/OutsideServices.h"

#include "engine/frame/Engine.h"
#include "engine/system/outside/FrameWatchdog.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/LocalServices.h"

namespace hearth {

// Only creates them. The watchdog, for one, has no thread until somebody calls its Start.
OutsideServices::OutsideServices()
    : cloud(std::make_unique<LocalCloudServices>()),
      ads(std::make_unique<LocalAdMediation>()),
      analytics(std::make_unique<LocalAnalytics>()),
      crashes(std::make_unique<LocalCrashReports>()),
      push(std::make_unique<LocalPushMessages>()),
      attribution(std::make_unique<LocalInstallAttribution>()),
      identity(std::make_unique<LocalAdvertisingIdentity>()),
      social(std::make_unique<LocalSocialNetwork>()),
      signIn(std::make_unique<LocalAccountSignIn>()),
      store(std::make_unique<LocalStoreGateway>()),
      watchdog(std::make_unique<FrameWatchdog>()),
      vibrator(std::make_unique<NoVibrator>()) {}

OutsideServices& OutsideServices::Get() {
    return Engine::Part<OutsideServices>();
}

}  // namespace hearth
