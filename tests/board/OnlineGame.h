/*
 * Runs the whole interface against a LocalServer of its own, on a copy of the tables in a test
 * folder. RealServer lays out the tables and opens the server, then OnlineGame points the settings
 * at its address, wires up the services and lets time run until the first sync is answered. Tests
 * then change the profile or the board through the helpers, which also record an action with the
 * sync service, and look at the panels once the interface has come to rest.
 */
#pragma once

#include "app/SampleBoard.h"
#include "board/screen/MergeMenu.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "board/screen/tasks/TaskCell.h"
#include "board/screen/tasks/TaskItemCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/pools/ObjectPool.h"
#include "data/model/CurrentBoardContext.h"
#include "data/sync/GameServerClient.h"
#include "data/sync/HandshakeService.h"
#include "data/sync/LoadLocalStore.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/TaskService.h"
#include "net/NetworkMonitor.h"
#include "protocol/message/SyncMessages.h"
#include "protocol/record/SyncRecords.h"
#include "server/LocalServer.h"
#include "tests/engine/system/ScriptedDevice.h"
#include "tests/server/TestTables.h"
#include "tests/ui/TestShell.h"
#include "ui/hud/TopMenu.h"

namespace hearth {

// With orders of its own: first for TOOLS_2, for TOOLS_3 and for two of TOOLS_2. It comes before the game, and goes
// after it.
struct RealServer {
    RealServer() {
        CopyTables(tables);
        ReplaceFile(tables / "rules/orders.json", R"({"atOnce": 3, "opening": [
            {"complexity": 0, "items": "TOOLS_2", "awards": "STARS:2, EXP_1"},
            {"complexity": 1, "items": "TOOLS_3", "awards": "STARS:3, EXP_1"},
            {"complexity": 0, "items": "TOOLS_2:2", "awards": "STARS:3, EXP_1"}], "later": [
            {"fromLevel": 1, "toLevel": 99, "complexity": 1, "items": "TOOLS_4", "awards": "STARS:5, EXP_1"}]})");
        Open();
    }
    void Open() { server.emplace(LocalServer::Options{.content = tables, .data = folder.path / "players", .seed = 1}); }

    // Other tables hold from then on.
    void OpenServerAgain(const std::function<void()>& changeTables) {
        // The old server is gone before the files change. The next one gets the same players
        // folder, so only the tables differ.
        server.reset();
        changeTables();
        Open();
    }

    // The order of these members matters: both paths are built from the folder, and the server,
    // declared last, is destroyed first, while its folder still exists.
    TestFolder folder;
    std::filesystem::path tables = folder.path / "tables";
    std::optional<LocalServer> server;
};

// The whole interface beside the real server, with the board; for a new player.
struct OnlineGame : RealServer, TestShell {
    explicit OnlineGame(Vector2 screen = {1080, 1920}) : TestShell(screen) {
        // The base classes are built in the order they are listed, so the server is already open
        // here and can tell its address.
        GameSettings::MainServer = {
            .Name = "Local", .Url = server->Url(), .StatsUrl = server->StatsUrl(), .IsProduction = true};
        GameSettings::IsVisibleMeta = false;
        ScriptedDevice::Use().isDebugBuild = false;  // which would log every message
        LoadLocalStore();
        Ticker& ticker = GameRegister::Get<Ticker>();
        ticker.Add(sync);
        client.Init();
        NetworkMonitor& monitor = GameRegister::Get<NetworkMonitor>();
        monitor.Reset();
        ticker.Add(monitor);
        GameRegister::Get<HandshakeService>().Init();
        sync.Init();
        // The callback holds this local by reference, so the constructor has to wait until it has
        // run. It also hands over the orders, which the menu therefore has when it starts.
        bool isLoggedIn = false;
        sync.SendInitialSync({[&](const InitialSyncResponse& response) {
            tasks.UpdateActiveTasks(*response.enterAccount->questTasks);
            isLoggedIn = true;
        }});
        while (!isLoggedIn) Run(0.1);
        menu->Init();
    }

    // Unlike the first login, this leaves the active orders to the sync itself and only waits for
    // the answer.
    void LogInAgain() {
        bool isDone = false;
        sync.Resync({[&](const InitialSyncResponse&) { isDone = true; }});
        while (!isDone) Run(0.1);
    }
    // Nothing takes the player's taps, and the counters show what there is.
    void ExpectAtRest() {
        // Animations and exchanges still under way get five seconds to end. The counters are then
        // compared with the plain digits of the profile's numbers.
        Run(5);
        EXPECT_FALSE(GameRegister::Get<LoadingOverlay>().IsShown());
        EXPECT_FALSE(menu->screener->IsActive());
        EXPECT_EQ(menu->topMenu->stars->GetText(), std::to_string(player.Stars()));
        EXPECT_EQ(menu->topMenu->credits->GetText(), std::to_string(player.Credits()));
        EXPECT_EQ(menu->topMenu->currentEnergyText->GetText(), std::to_string(player.Energy()));
    }
    void OpenBoard() {
        window.Show(PopupAnimationKind::DownUpBounce, true);
        Run(1);
    }
    // Into a cell or a slot, whatever lies there, as if it had come from play.
    Shared<GridItem> Put(GridCells& cells, std::size_t ix, std::string_view what) {
        // This goes past the rules of the board: whatever lay there is replaced, without a merge.
        // The recorded action names no item.
        cells.at(ix) = SampleBoard::Make(what);
        sync.RecordAction({.action = MergeActionType::DropFromFactory});
        return cells.at(ix);
    }
    void GainExperience(int amount) {
        // The profile and the balance of the action have to change by the same amount, or the
        // record would tell of other experience than the player has.
        player.AddExp(amount);
        sync.RecordAction({.action = MergeActionType::DropFromFactory,
                           .balance = {{.assetKind = AssetKind::EXPERIENCE, .count = amount}}});
    }
    // Null when no card on the strip shows this order.
    Ref<TaskCell> CardOf(int task) const {
        for (const Ref<TaskCell>& card : strip.taskCells)
            if (card->Task().id == task) return card;
        return nullptr;
    }

    GameServerClient& client = GameRegister::Get<GameServerClient>();
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    TaskService& tasks = GameRegister::Get<TaskService>();
    // It has to stay above the strip, which is initialised from it.
    MergeMenu& window = MergeMenu::Get();
    TasksPanel& strip = *window.TasksPanel;
};

}  // namespace hearth
