#pragma once

#include <memory>

#include "engine/base/Error.h"
#include "engine/system/outside/AccountSignIn.h"
#include "engine/system/outside/AdMediation.h"
#include "engine/system/outside/AdvertisingIdentity.h"
#include "engine/system/outside/Analytics.h"
#include "engine/system/outside/CloudServices.h"
#include "engine/system/outside/CrashReports.h"
#include "engine/system/outside/HangWatchdog.h"
#include "engine/system/outside/InstallAttribution.h"
#include "engine/system/outside/PushMessages.h"
#include "engine/system/outside/SocialNetwork.h"
#include "engine/system/outside/StoreGateway.h"
#include "engine/system/outside/Vibrator.h"

namespace hearth {

// Everything that others do for the game. From the start each is its local stand-in (LocalAdMediation,
// LocalServices.h); a platform or a test puts another one in its place before the game asks for it.
//
// Whatever a real one answers or tells comes on the main thread, and never from inside the call that asked for it. The
// game starts also when one fails, is late or says nothing. But two answers must come, since the player waits for them:
// the end of an ad, and that of a purchase.
//
//     OutsideServices::Get().ads->Load(AdKind::Rewarded, unit);
//     OutsideServices::Local<LocalAdMediation>().failingLoads = 1;
struct OutsideServices {
    OutsideServices();
    static OutsideServices& Get();

    std::unique_ptr<CloudServices> cloud;
    std::unique_ptr<AdMediation> ads;
    std::unique_ptr<Analytics> analytics;
    std::unique_ptr<CrashReports> crashes;
    std::unique_ptr<PushMessages> push;
    std::unique_ptr<InstallAttribution> attribution;
    std::unique_ptr<AdvertisingIdentity> identity;
    std::unique_ptr<SocialNetwork> social;
    std::unique_ptr<AccountSignIn> signIn;
    std::unique_ptr<StoreGateway> store;
    std::unique_ptr<HangWatchdog> watchdog;
    std::unique_ptr<Vibrator> vibrator;

    // The stand-in itself, for tests and for screens that show what it pretends. Throws when another one is in place.
    template <class T>
    static T& Local() {
        OutsideServices& all = Get();
        T* found = nullptr;
        const auto look = [&](auto&... service) { ((found = found ? found : dynamic_cast<T*>(service.get())), ...); };
        look(all.cloud, all.ads, all.analytics, all.crashes, all.push, all.attribution, all.identity, all.social,
             all.signIn, all.store, all.watchdog, all.vibrator);
        if (!found) throw NullReferenceError("this service is not the local one");
        return *found;
    }
};

}  // namespace hearth
