/*
 * Applies the configuration kept on the device at the start, and later each one that the server
 * pushes. Both ways go through ApplyConfig, which also sets last_, and then tell the listeners of
 * ConfigsReceived. Two versions are compared to learn whether the applied configuration is the one
 * the server named last. A push may also lead to a prompt to restart.
 */
#include "data/sync/ConfigService.h"

#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "core/logging/MobileLogger.h"
#include "data/store/ConfigsTable.h"
#include "data/sync/ApplyConfiguration.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/record/Enum.h"
#include "engine/system/Device.h"
#include "engine/system/Preferences.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "protocol/message/ConfigsPush.h"

namespace hearth {

namespace {

constexpr const char* NoVersion = "0.0.0.1";
constexpr const char* VersionKey = "LastSyncVersionKey";

}  // namespace

// The server's version outlives the run, but nothing is applied yet, so the configuration doesn't
// count as actual before ApplyConfig has run.
ConfigService::ConfigService()
    : appliedVersion_(NoVersion), serverVersion_(Preferences::Get().Text(VersionKey, NoVersion)) {}

void ConfigService::Init() {
    client_.Subscribe<ConfigsPush>({this, &ConfigService::OnConfigsPush});
    const auto kept = GameRegister::Get<ConfigsTable>().GetConfig();
    if (!kept) return;
    ApplyConfig(*kept);
    ConfigsReceived.Raise(*last_);
}

bool ConfigService::IsConfigActual() const {
    return appliedVersion_ != NoVersion && appliedVersion_ == serverVersion_;
}

void ConfigService::OnConfigsPush(const ConfigsPush& push) {
    serverVersion_ = push.configVersion;
    // Remembered even if the push turns out faulty and isn't stored. If 7 is kept and a faulty 8
    // comes, the next start applies 7 but knows of 8, so IsConfigActual answers false.
    Preferences::Get().SetText(VersionKey, serverVersion_);
    Preferences::Get().Save();
    // What is faulty would be missing at the next start, where nothing is left of the one before.
    if (ApplyConfig(push)) GameRegister::Get<ConfigsTable>().Store(push);
    HandleUpdateType(push.type);
    ConfigsReceived.Raise(*last_);
}

bool ConfigService::ApplyConfig(const ConfigsPush& config) {
    const bool isWhole = ApplyConfiguration(config);
    // Set even when a part was faulty; only the returned value tells that.
    appliedVersion_ = config.configVersion;
    isLoaded_ = true;
    last_ = MakeShared<const ConfigsPush>(config);
    return isWhole;
}

// A listener that comes late gets the last configuration at once, so it needn't be there before
// Init.
void ConfigService::Follow(Callback<void(const ConfigsPush&)> listener) {
    if (last_) listener(*last_);
    ConfigsReceived.Add(std::move(listener));
}

void ConfigService::HandleUpdateType(ConfigUpdateType type) {
    const std::string name(EnumName(type));
    if (type == ConfigUpdateType::TRIVIAL)
        MobileLogger::Warning("Received new configs, but the update type is " + name +
                                  ", so ResourceManager was simply updated and game continues",
                              true);
    if (type != ConfigUpdateType::SOFT && type != ConfigUpdateType::FORCED) return;
    MobileLogger::Warning("Received new configs with " + name + "! Restart of app will be required, asking user", true);
    CoroutineManager::Start(RestartPrompt());
}

Routine ConfigService::RestartPrompt() {
    LoadingOverlay& overlay = GameRegister::Get<LoadingOverlay>();
    // Held in a member, so that the hold outlasts this routine.
    waiting_ = overlay.Hold();
    overlay.Show();
    client_.AutoLoadingOverlay = false;
    co_await Seconds(0.1);
    // The result isn't awaited: the question comes three seconds later in any case.
    GameRegister::Get<ProgressSyncService>().SyncNow();
    co_await Seconds(3);
    GameRegister::Get<MessageBoxService>().Show({.title = LocalizedText::Localize("AskRestartApplicationTitle"),
                                                 .text = LocalizedText::Localize("AskRestartApplicationMessage"),
                                                 .onOk = [] { Device::Get().Quit(); },
                                                 .mustBeAnswered = true});
}

}  // namespace hearth
