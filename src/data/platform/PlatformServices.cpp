/*
 * Chooses the services for the configured platform and keeps the credentials for the game server.
 * Credentials are taken from memory, else from the preferences, else made from the device's name
 * and key and saved, so that later calls find the same account. Subclasses change the name, the
 * key and the store address through virtual methods, while the order of these steps stays here.
 * The rest opens links and hands the notification token to the game server.
 */
#include "data/platform/PlatformServices.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/logging/AnalyticsService.h"
#include "core/logging/MobileLogger.h"
#include "core/logging/ShownUrl.h"
#include "data/model/PlayerProfile.h"
#include "data/platform/AndroidPlatformServices.h"
#include "data/platform/IosPlatformServices.h"
#include "data/platform/UserSettings.h"
#include "data/sync/GameServerClient.h"
#include "engine/system/Device.h"
#include "engine/system/Preferences.h"
#include "protocol/message/AccountMessages.h"

namespace hearth {

namespace {

constexpr const char* PlatformKey = "auth.platform.id";
constexpr const char* AccountKey = "auth.platform.userId";
constexpr const char* TokenKey = "auth.platform.token";

}  // namespace

// Copies the configured account name into GameSettings first, because DeviceId reads it from there
// when the first credentials are made.
std::shared_ptr<PlatformServices> PlatformServices::MakeFromSettings() {
    GameSettings::PlatformId = UserSettings::Get().platformId;
    switch (UserSettings::Get().platform) {
        case PlatformKind::Android:
            return std::make_shared<AndroidPlatformServices>();
        case PlatformKind::Ios:
            return std::make_shared<IosPlatformServices>();
        default:
            return std::make_shared<PlatformServices>();
    }
}

// The reference points into credentials_. LoadRememberedCredentials resets that, so a caller must
// copy whatever it needs beyond such a call.
const PlatformCredentials& PlatformServices::Credentials() {
    if (!credentials_) LoadRememberedCredentials();
    if (!credentials_) {
        // Asked once and used for both key and account: a phone may give another name at the next
        // call, and the two would no longer belong together.
        const std::string id = DeviceId();
        SaveCredentials({.authKey = KeyOfDevice(id), .accountId = id, .platformId = DevicePlatformId});
    }
    return *credentials_;
}

void PlatformServices::LoadRememberedCredentials() {
    const Preferences& preferences = Preferences::Get();
    PlatformCredentials remembered{.authKey = preferences.Text(TokenKey),
                                   .accountId = preferences.Text(AccountKey),
                                   .platformId = static_cast<std::int16_t>(preferences.Int(PlatformKey))};
    // What was in memory goes in any case. A platform of 0 or an empty text means that nothing
    // usable is kept, and Credentials then makes an account of the device.
    credentials_.reset();
    if (remembered.platformId != 0 && !remembered.accountId.empty() && !remembered.authKey.empty())
        credentials_ = std::move(remembered);
}

void PlatformServices::SaveCredentials(PlatformCredentials credentials) {
    Preferences& preferences = Preferences::Get();
    // The preferences are written before the move below, which may leave the texts empty.
    preferences.SetInt(PlatformKey, credentials.platformId);
    preferences.SetText(AccountKey, credentials.accountId);
    preferences.SetText(TokenKey, credentials.authKey);
    credentials_ = std::move(credentials);
}

SecretText PlatformServices::KeyOfDevice(const std::string&) const {
    return UserSettings::Get().deviceAccountKey;
}

// A configured name is used as it is, without the prefix; a machine with the id "42" is otherwise
// called "DESKTOP-42".
std::string PlatformServices::DeviceId() const {
    return GameSettings::PlatformId.empty() ? "DESKTOP-" + Device::Get().UniqueId() : GameSettings::PlatformId;
}

std::string PlatformServices::ShownAccountId() {
    return Credentials().platformId == DevicePlatformId ? "" : Credentials().accountId;
}

const std::string& PlatformServices::StoreUrl() const {
    return UserSettings::Get().storeUrl;
}

void PlatformServices::OpenStorePage() const {
    Device::Get().OpenLink(StoreUrl());
}
void PlatformServices::OpenCrossPromotion() const {
    Device::Get().OpenLink(UserSettings::Get().crossPromotionUrl);
}

// Goes by the player's profile, not by the credentials kept here.
bool PlatformServices::IsLinked() const {
    return !GameRegister::Get<PlayerProfile>().platformUserId.empty();
}

void PlatformServices::RegisterForNotifications() {
    // The flag is never cleared, so one object registers once. A second callback could send the
    // same token twice.
    if (std::exchange(isRegistering_, true)) return;
    WhenTokenReady([](const std::string& token) {
        MobileLogger::Log("RegisterForNotify");
        const auto request = MakeShared<PushTokenRequest>();
        request->registrationId = token;
        request->quiet = true;
        GameRegister::Get<GameServerClient>().Send(request);
    });
}

void PlatformServices::WhenTokenReady(Callback<void(const std::string&)> callback) const {
    // What belongs to the platform alone may have left it here before the game began: that one counts in this run.
    if (const std::string left = Preferences::Get().Text("NotifyToken"); !left.empty()) return callback(left);
    GameRegister::Get<AnalyticsService>().WhenTokenReady(std::move(callback));
}

// Only compares and logs: neither the credentials nor the remembered address change here.
bool PlatformServices::CheckServerChange() const {
    const std::string current = GameSettings::MainServerUrl(), previous = Preferences::Get().Text("auth.server");
    if (current == previous) return false;
    MobileLogger::Warning("CLEARED remembered auth token: detected last server mismatch - current " +
                          ShownUrl(current) + " differs from previous " + ShownUrl(previous));
    return true;
}

}  // namespace hearth
