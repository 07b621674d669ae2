#pragma once

#include <string>

#include "engine/record/Record.h"

namespace hearth {

// By what the outside services know the game: content/settings/ServiceKeys.xml. Whoever builds the game for a store
// puts the real ones there; those in the repository only suit the local stand-ins.
struct ServiceKeys {
    std::string adMediationKey;
    std::string rewardedAdUnit, interstitialAdUnit, bannerAdUnit;
    std::string attributionKey, storeApplicationId;

    static const ServiceKeys& Get();
};
BOOST_DESCRIBE_STRUCT(ServiceKeys, (),
                      (adMediationKey, rewardedAdUnit, interstitialAdUnit, bannerAdUnit, attributionKey,
                       storeApplicationId))

}  // namespace hearth
