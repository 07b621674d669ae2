/*
 * Declares two pushes by which the server sets up the client: one with switches, timeouts and
 * tracking options, the other with the lowest accepted version.
 */
#pragma once

#include <string>

#include "engine/record/Record.h"
#include "protocol/message/GameMessage.h"

namespace hearth {

struct ServerSettingsPush : ServerPush {
    int serverTime = 0;
    bool enableBinary = false;
    // The value decides its own unit: 30 is thirty seconds, 179 is still seconds, but 180 is 180
    // milliseconds, and 30000 is thirty seconds again.
    int httpConnectTimeout = 0, httpTimeout = 0;  // seconds below 180, else milliseconds
    // With 1024, a message of 1023 bytes goes as it is and one of 1024 is compressed. The default
    // of 0 switches compression off.
    int uncompressedThresholdInBytes = 0;         // from this size on messages are compressed; 0 or less: never
    int networkMonitorInterval = 0;
    bool serverPingEnabled = false;
    int serverPingTimeout = 0;
    std::string connectionReportUrl;
    bool fbTrackAllStatistic = false, fbTrackRevenue = false, firebaseTrackAllStatistic = false,
         firebaseTrackRevenue = false;
    std::string netIncomeCoeff;
    int fbExtraTrackingFlags = 0, appsFlyerExtraTrackingFlags = 0, firebaseExtraTrackingFlags = 0;
    int hideAdsFrom = 0, stateOfDailyPigForDonater = 0;
};
BOOST_DESCRIBE_STRUCT(ServerSettingsPush, (ServerPush),
                      (serverTime, enableBinary, httpConnectTimeout, httpTimeout, uncompressedThresholdInBytes,
                       networkMonitorInterval, serverPingEnabled, serverPingTimeout, connectionReportUrl,
                       fbTrackAllStatistic, fbTrackRevenue, firebaseTrackAllStatistic, firebaseTrackRevenue,
                       netIncomeCoeff, fbExtraTrackingFlags, appsFlyerExtraTrackingFlags, firebaseExtraTrackingFlags,
                       hideAdsFrom, stateOfDailyPigForDonater))

struct VersionPush : ServerPush {
    // With 12, a client of version 11 is too old and one of version 12 is accepted.
    int version = 0;  // the lowest that the server accepts
};
BOOST_DESCRIBE_STRUCT(VersionPush, (ServerPush), (version))

}  // namespace hearth
