#pragma once

#include <cstdint>
#include <string>

#include "engine/record/Record.h"

namespace hearth {

enum class PlatformKind { Desktop, Android, Ios };
BOOST_DESCRIBE_ENUM(PlatformKind, Desktop, Android, Ios)

// What a build of the game is set up with: content/settings/UserSettings.xml.
struct UserSettings {
    PlatformKind platform = PlatformKind::Desktop;
    std::string platformId;  // an account name for this machine, in place of one made from its id
    std::string deviceAccountKey = "hearth-device-01";  // with which every device signs in to its own account
    std::string storeUrl;                               // where a newer version is to be had, and the game can be rated
    std::string testStoreUrl;                           // the same for a phone that plays on a server for tests
    std::string applicationId;                          // by which a phone's store knows the game
    std::string crossPromotionUrl;                      // of the makers' other game
    std::int64_t seasonEnd = 0;                         // in seconds since 1970
    bool isAdMediationDebug = false, isAttributionDebug = false, isAnrSupervisorDebug = false;
    bool isProductionQuests = true;

    static const UserSettings& Get();
};
BOOST_DESCRIBE_STRUCT(UserSettings, (),
                      (platform, platformId, deviceAccountKey, storeUrl, testStoreUrl, applicationId, crossPromotionUrl,
                       seasonEnd, isAdMediationDebug, isAttributionDebug, isAnrSupervisorDebug, isProductionQuests))

}  // namespace hearth
