#include "app/StartGame.h"

#include <optional>

#include "app/Options.h"
#include "core/GameSettings.h"
#include "core/logging/MobileLogger.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/frame/Engine.h"
#include "engine/system/Localization.h"
#include "server/LocalServer.h"
#include "services/MainServerData.h"

namespace hearth {

namespace {

// The game server that runs within the game, unless another one is named.
struct OwnServer {
    std::optional<LocalServer> server;
};

MainServer StartServer() {
    LocalServer& server = Engine::Part<OwnServer>().server.emplace(LocalServer::Options{
        .content = ContentFolder() / "server", .data = DataFolder() / "server", .seed = Random::Get().NextSeed()});
    return {.Name = "Local", .Url = server.Url(), .StatsUrl = server.StatsUrl(), .IsProduction = true};
}

MainServer ServerAt(const std::string& url) {
    const std::string folder = url.ends_with('/') ? url : url + "/";
    return {.Name = url, .Url = folder, .StatsUrl = folder + "stats/", .IsProduction = false};
}

}  // namespace

void StartGame(const Options& options) {
    MobileLogger::Open();
    Localization::Get().Load(ContentFolder() / "texts");
    const Maybe<MainServer> ofBuild = MainServerData::LoadedMainServer();
    GameSettings::MainServer = !options.server.empty() ? ServerAt(options.server) : ofBuild ? *ofBuild : StartServer();
    Instantiate(*Templates::Get().Find("start"));
}

}  // namespace hearth
