/*
 * Copies the settings that the server pushes into the global GameSettings, where others such as
 * GameServerClient read them. Most values are stored as they come, while the two HTTP timeouts are
 * first brought to milliseconds and checked. Listeners of SettingsReceived are called after the
 * last value is stored.
 */
#include "data/sync/HandshakeService.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/sync/GameServerClient.h"
#include "engine/base/Log.h"
#include "engine/system/Device.h"
#include "protocol/message/MessageTypes.h"
#include "protocol/message/ServerSettingsPush.h"

namespace hearth {

namespace {

// The server writes short times in seconds and long ones in milliseconds.
int ToMilliseconds(int value) {
    // 30 is read as seconds and becomes 30000; 180 and above, such as 15000, stays as it is.
    return value < 180 ? value * 1000 : value;
}

// In less than a second hardly an answer comes, and the game would never hear of a better time.
void SetTimeout(int& setting, int value) {
    // 1 becomes 1000 and is taken. 0 and negative values stay below 1000 after the conversion, so
    // the former timeout remains.
    const int milliseconds = ToMilliseconds(value);
    if (milliseconds >= 1000) setting = milliseconds;
}

}  // namespace

// Has to be called before the first log-in, or its settings find no handler here.
void HandshakeService::Init() {
    GameRegister::Get<GameServerClient>().Subscribe<ServerSettingsPush>({this, &HandshakeService::OnServerSettings});
}

void HandshakeService::OnServerSettings(const ServerSettingsPush& push) {
    GameSettings::EnableBinary = push.enableBinary;
    SetTimeout(GameSettings::HttpConnectTimeout, push.httpConnectTimeout);
    SetTimeout(GameSettings::HttpTimeout, push.httpTimeout);
    GameSettings::UncompressedThresholdInBytes = push.uncompressedThresholdInBytes;
    GameSettings::NetworkMonitorInterval = push.networkMonitorInterval;
    GameSettings::ServerPingEnabled = push.serverPingEnabled;
    GameSettings::ServerPingTimeout = push.serverPingTimeout;
    GameSettings::FbTrackAllStatistic = push.fbTrackAllStatistic;
    GameSettings::FbTrackRevenue = push.fbTrackRevenue;
    GameSettings::FirebaseTrackAllStatistic = push.firebaseTrackAllStatistic;
    GameSettings::FirebaseTrackRevenue = push.firebaseTrackRevenue;
    GameSettings::SetNetIncomeCoeffAsString(push.netIncomeCoeff);
    GameSettings::FbExtraTrackingFlags = push.fbExtraTrackingFlags;
    GameSettings::AppsFlyerExtraTrackingFlags = push.appsFlyerExtraTrackingFlags;
    GameSettings::FirebaseExtraTrackingFlags = push.firebaseExtraTrackingFlags;
    GameSettings::ConnectionReportUrl = push.connectionReportUrl;
    // Raised last, so that a listener may read any of the settings from GameSettings.
    SettingsReceived.Raise(push);
    if (Device::Get().IsDebugBuild()) LogMessage("HANDSHAKE COMPLETED: " + MessageText(push));
}

}  // namespace hearth
