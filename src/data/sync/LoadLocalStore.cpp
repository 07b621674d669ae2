#include "data/sync/LoadLocalStore.h"

#include "core/GameRegister.h"
#include "core/logging/AnalyticsService.h"
#include "core/logging/MobileLogger.h"
#include "data/store/PlayerProfileRepository.h"
#include "data/store/SettingsTable.h"
#include "data/sync/ConfigService.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

namespace {

template <class Step>
void Try(Step step) {
    try {
        step();
    } catch (const std::exception& error) {
        GameRegister::Get<AnalyticsService>().LogException("DAO ERROR", error);
        MobileLogger::Error("DAO ERROR", error, true);
    }
}

}  // namespace

void LoadLocalStore() {
    // First: what the configuration says of them is newer.
    Try([] { GameRegister::Get<SettingsTable>().ApplyToSettings(); });
    ConfigService& configs = GameRegister::Get<ConfigService>();
    Try([&] { configs.Init(); });
    // An item is nothing without its kind: when no configuration was kept, the profile waits for the server's.
    configs.Follow([](const ConfigsPush&) {
        PlayerProfileRepository& player = GameRegister::Get<PlayerProfileRepository>();
        if (!player.IsLoaded()) Try([&] { player.Load(); });
    });
}

}  // namespace hearth
