#pragma once

#include <sstream>
#include <string>
#include <string_view>
#include <vector>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/ApplyConfiguration.h"
#include "data/sync/TaskService.h"
#include "engine/base/Clock.h"
#include "engine/base/ContentFolder.h"
#include "server/core/Content.h"

// The game's own items and a player in the middle of playing, without any server: for looking at the board, and for
// playing on it in tests.
namespace hearth::SampleBoard {

// What the server sends when it is asked, put into force.
inline void LoadTables(const std::filesystem::path& tables = ContentFolder() / "server") {
    ApplyConfiguration(server::Content(tables).Configs());
    GameSettings::IsVisibleMeta = false;  // there is no home around it
    GameRegister::Get<ServerClock>().SetServerTime(
        std::chrono::floor<std::chrono::seconds>(Clock::Get().Now()).time_since_epoch().count());
}

// "TOOLS_1", "#TOOLS_1" webbed, "?TOOLS_1" webbed and still in its carton, "-" nothing.
inline Shared<GridItem> Make(std::string_view what) {
    if (what == "-") return nullptr;
    const bool isHidden = what.front() == '?', isLocked = isHidden || what.front() == '#';
    const auto& kind = GameRegister::Get<ResourceManager>().GetItemByKey(what.substr(isLocked ? 1 : 0));
    return GameRegister::Get<PlayerProfile>().AssignUid(
        GridItem::Create(kind, {.isLocked = isLocked, .isHidden = isHidden}));
}

// All cells in their order, with blanks between them. What is missing is empty.
inline void Fill(GridCells& cells, const std::string& items) {
    std::istringstream words(items);
    for (Shared<GridItem>& cell : cells) {
        std::string what = "-";
        words >> what;
        cell = Make(what);
    }
}

inline void BeginPlayer(const std::string& board) {
    PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    player.SetLevel(7);
    player.SetExp(40);
    player.SetEnergy(83);
    player.SetStars(126);
    player.SetCredits(54);
    player.inventory.assign(6, nullptr);
    player.mergeGrid.assign(PlayerProfile::gridSize, nullptr);
    Fill(player.mergeGrid, board);
}

// Orders for these items, each with a few stars and something else.
inline void BeginOrders(const std::vector<std::string>& orders) {
    const auto idOf = [](const std::string& key) { return GameRegister::Get<ResourceManager>().GetItemByKey(key)->id; };
    QuestTasksStructure open;
    for (const std::string& items : orders) {
        QuestTaskStructure& order = open.activeTasks.emplace_back();
        order.id = static_cast<int>(open.activeTasks.size());
        std::istringstream words(items);
        for (std::string what; words >> what;) order.requiredItems.push_back(idOf(what));
        const int stars = 3 * static_cast<int>(order.requiredItems.size());
        order.awards = {{.assetKind = AssetKind::STARS, .count = stars},
                        {.assetKind = AssetKind::ITEM, .count = 1, .itemId = idOf("EXP_2")}};
    }
    GameRegister::Get<TaskService>().UpdateActiveTasks(open);
}

}  // namespace hearth::SampleBoard
