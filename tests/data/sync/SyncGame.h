#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <memory>
#include <optional>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Ticker.h"
#include "data/model/PlayerProfile.h"
#include "data/platform/PlatformServices.h"
#include "data/store/PlayerProfileRepository.h"
#include "data/store/SyncRecordsTable.h"
#include "data/sync/ConfigService.h"
#include "data/sync/HandshakeService.h"
#include "data/sync/LoadLocalStore.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/base/Files.h"
#include "engine/record/Enum.h"
#include "net/NetworkMonitor.h"
#include "protocol/record/ProfileRecords.h"
#include "server/LocalServer.h"
#include "tests/core/KeptSettings.h"
#include "tests/engine/frame/TestEngine.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/net/ScriptedServer.h"
#include "tests/server/TestServer.h"

namespace hearth {

// One run of the game, up to where the player could begin: the local store, the road to the server, the
// synchronisation. Letting go of it is like a crash between two frames.
struct SyncGame : TestEngine {
    SyncGame() {
        ScriptedDevice::Use().isDebugBuild = false;  // which would log every message
        GameRegister::Get<PlayerProfile>();
        LoadLocalStore();
        Ticker& ticker = GameRegister::Get<Ticker>();
        ticker.Add(sync);
        client.Init();
        monitor.Reset();
        ticker.Add(monitor);
        GameRegister::Get<HandshakeService>().Init();
        sync.Init();
        sync.RecoverStatusChanged.Add([this](SyncRecoveryStatus status) { heard.emplace_back(EnumName(status)); });
        sync.ProgressReverted.Add([this] { heard.emplace_back("reverted"); });
        sync.PlayLost.Add([this] { ++losses; });
    }

    // The first synchronisation, for as long as it takes.
    void LogIn() {
        sync.SendInitialSync({[this](const InitialSyncResponse& response) { login = response; }});
        while (!login) engine.RunFor(0.1);
    }
    void Settle() {
        do engine.RunFor(0.1);
        while (client.IsBusy());
    }

    // The smallest play: an item of the board becomes another one with a new uid.
    int Merge(int cell) {
        Shared<GridItem>& item = profile.mergeGrid.at(static_cast<std::size_t>(cell));
        const int old = item->uid;
        item = profile.AssignUid(GridItem::Create(item->ItemRes));
        sync.RecordAction({.sourceItemUids = {old}, .targetItems = {GridItem::ToStructure(item)}});
        return item->uid;
    }
    void Move(int from, int to) {
        std::swap(profile.mergeGrid.at(static_cast<std::size_t>(from)),
                  profile.mergeGrid.at(static_cast<std::size_t>(to)));
        sync.SetNeedsSync();
    }
    // What time alone does.
    void RestoreEnergy() {
        profile.AddEnergy(1);
        sync.RecordAction({.action = MergeActionType::RestoreEnergy});
    }
    int UidAt(int cell) const {
        const auto& item = profile.mergeGrid.at(static_cast<std::size_t>(cell));
        return item ? item->uid : 0;
    }

    GameServerClient& client = GameRegister::Get<GameServerClient>();
    NetworkMonitor& monitor = GameRegister::Get<NetworkMonitor>();
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    SyncRecordsTable& records = GameRegister::Get<SyncRecordsTable>();
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    Maybe<InitialSyncResponse> login;
    std::vector<std::string> heard;
    int losses = 0;  // of which the player was told
};

// Whoever plays here, with another device.
inline TestPlayer SamePlayer(const LocalServer& server, const std::string& device = "tablet") {
    const PlatformCredentials& credentials = GameRegister::Get<PlatformServices>().Credentials();
    TestPlayer player(server, credentials.accountId, device);
    player.key = credentials.authKey;
    return player;
}

// All that game and server must agree on.
inline std::string TextOf(const PlayerProfile& profile) {
    ProfileStructure shown = profile.ToStructure();
    shown.energyUpdateTime = 0;
    shown.lang.clear();
    return ToJson(shown);
}

// The game beside the real server, each with a folder of its own that is gone afterwards.
struct SyncTest : testing::Test {
    explicit SyncTest(const std::filesystem::path& tables = TestTables()) { OpenServer(tables); }
    ~SyncTest() override {
        game.reset();
        server.reset();
    }
    void OpenServer(const std::filesystem::path& content = TestTables(), bool takesSlips = false) {
        server.reset();
        server = std::make_unique<LocalServer>(
            LocalServer::Options{.content = content, .data = serverFolder, .seed = seed, .takesSlips = takesSlips});
        GameSettings::MainServer = {.Name = "Local", .Url = server->Url(), .StatsUrl = server->StatsUrl()};
    }
    // A new run of the game, logged in.
    SyncGame& Start() {
        game.reset();
        game = std::make_unique<SyncGame>();
        game->LogIn();
        return *game;
    }

    // What the server holds of the player. To ask is no log-in, which would bring gifts and events.
    ProfileStructure ServersProfile() const {
        InitialSyncRequest question;
        question.type = SyncType::Recovery;
        return *SamePlayer(*server, ScriptedDevice().uniqueId).Ask<InitialSyncResponse>(question).profileStructure;
    }
    // Both hold the same items in the same places, and the same balances.
    void ExpectSameAsServer() const {
        PlayerProfile theirs;
        theirs.Apply(ServersProfile(), true);
        EXPECT_EQ(TextOf(game->profile), TextOf(theirs));
    }

    // Another one gives the player another game.
    const std::uint64_t seed = SeedOfPlay();
    const KeptSettings settings;
    const TestFolder folder;
    const std::filesystem::path serverFolder = folder.path / "server";
    std::unique_ptr<LocalServer> server;
    std::unique_ptr<SyncGame> game;
};

// The game beside a server that may say anything.
struct ScriptedSyncTest : testing::Test, ScriptedServer {
    const TestFolder folder;
    std::unique_ptr<SyncGame> game = std::make_unique<SyncGame>();
};

}  // namespace hearth
