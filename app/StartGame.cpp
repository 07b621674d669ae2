/*
 * Brings the game up in a fixed order: folder lock, log, texts, language, server, first layout.
 * The address of the server comes from the options or, if they name none, from MainServerData;
 * when that yields nothing, StartServer runs a LocalServer within the process. Lock and server are
 * kept in parts of the Engine, because both are needed long after StartGame has returned.
 */
#include "app/StartGame.h"

#include <optional>

#include "app/Options.h"
#include "app/start/CopyOfThisDevice.h"
#include "core/GameSettings.h"
#include "core/logging/MobileLogger.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/base/FolderLock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/draw/Window.h"
#include "engine/frame/Engine.h"
#include "engine/system/Localization.h"
#include "server/LocalServer.h"
#include "services/rules/MainServerData.h"
#include "ui/settings/LanguagePanel.h"

namespace hearth {

namespace {

// Empty until StartGame takes the lock. A local variable there would give it up on return.
struct OwnFolder {
    std::optional<FolderLock> lock;
};

// The game server that runs within the game, unless another one is named.
struct OwnServer {
    std::optional<LocalServer> server;
};

// When the server can't read its save.
bool IsDeviceCopyWanted() {
    // The question needs texts and language, so StartGame loads both before it starts the server.
    const auto text = [](const char* term) { return Localization::Get().Translate(term); };
    return Window::Ask(text("Attention"), text("SaveDamaged"), text("SaveDamagedGoOn"), text("cancel"));
}

MainServer StartServer(bool canAsk) {
    // It could keep nothing of what the player does, and the game would take that for a lost connection.
    if (IsDiskFull(DataFolder()))
        throw FileError("the disk is full, and the game could not be saved in " + DataFolder().string());
    LocalServer::Options server{.content = ContentFolder() / "server",
                                .data = DataFolder() / "server",
                                .seed = Random::Get().NextSeed(),
                                .device = CopyOfThisDevice()};
    // A run that ends by itself may have nobody to answer, so it gets no question that could hold
    // it up.
    if (canAsk) server.isDeviceCopyWanted = IsDeviceCopyWanted;
    // The server moves into its part first and is asked for its addresses there. The result holds
    // only those, so the server has to live on in the part.
    const LocalServer& own = Engine::Part<OwnServer>().server.emplace(std::move(server));
    return {.Name = "Local", .Url = own.Url(), .StatsUrl = own.StatsUrl(), .IsProduction = true};
}

}  // namespace

void StartGame(const Options& options) {
    // Comes first, so that a second game on the same folder fails here, before a local server is
    // started on the save.
    Engine::Part<OwnFolder>().lock.emplace(DataFolder());
    MobileLogger::Open();
    Localization::Get().Load(ContentFolder() / "texts");
    LanguagePanel::ApplyStoredOrDevice();
    const Maybe<MainServer> elsewhere = options.server.empty()
                                            ? MainServerData::LoadedMainServer()
                                            : MainServerData{.url = options.server}.Choose(PlatformKind::Desktop);
    GameSettings::MainServer = elsewhere ? *elsewhere : StartServer(!options.EndsByItself());
    const Ref<SceneObject> start = Templates::Get().Find("start");
    // Checked here because the reference is followed in the next line.
    if (!start) throw FormatError("without the layout \"start\" there is no game");
    Instantiate(*start);
}

}  // namespace hearth
