#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <optional>
#include <span>

#include "app/Look.h"
#include "app/Options.h"
#include "app/StartGame.h"
#include "core/GameRegister.h"
#include "data/sync/GameServerClient.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/base/Clock.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/FolderLock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Window.h"
#include "engine/frame/Engine.h"
#include "engine/sound/Mixer.h"
#include "engine/system/Application.h"
#include "engine/system/Localization.h"
#include "engine/ui/InputScript.h"
#include "server/core/AccountStore.h"
#include "server/core/TablePlaces.h"
#include "ui/settings/LanguagePanel.h"

using namespace hearth;

namespace {

// The text for what a player can meet; empty for the rest.
const char* ReasonFor(const std::exception& error) {
    if (dynamic_cast<const FolderTakenError*>(&error)) return "AlreadyRunning";
    if (IsDiskFull(DataFolder())) return "DiskFull";
    if (dynamic_cast<const server::DamagedSaveError*>(&error)) return "SaveUnreadable";
    if (dynamic_cast<const FileError*>(&error)) return "FilesOutOfReach";
    if (dynamic_cast<const server::TableError*>(&error) || dynamic_cast<const FormatError*>(&error))
        return "FilesDamaged";
    return "";
}

// Somebody who clicked on an icon sees no terminal.
void ShowWhyNot(const std::exception& error) {
    Engine engine;
    Localization& texts = Localization::Get();
    texts.Load(ContentFolder() / "texts");
    LanguagePanel::ApplyStoredOrDevice();
    // The texts may be what is damaged.
    const auto text = [&](const char* term, const char* otherwise) {
        return texts.Has(term) ? texts.Translate(term, error.what()) : otherwise;
    };
    Window::ShowProblem(text("CantStart", "Hearthfold"), text(ReasonFor(error), error.what()));
}

// A closed terminal ends the game like any other request to end, unless it was started to outlive that.
void HeedClosedTerminal() {
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

// Another device goes on with what this one has told. Without a connection nobody waits for long.
void TellServer(Window& window) {
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    sync.SyncStarting.Raise();  // a sale that could still be taken back counts now
    for (const double end = Clock::Get().RealTime() + 2; Clock::Get().RealTime() < end; window.RunFrame()) {
        sync.SyncNow();
        if (!GameRegister::Get<GameServerClient>().IsBusy()) return;
    }
}

// All is saved, and a sound server that hangs would keep the program for ever.
void LeaveWithinASecond() {
    std::signal(SIGALRM, [](int) { std::_Exit(0); });
    alarm(1);
}

void Run(const Options& options) {
    HeedClosedTerminal();
#ifdef NDEBUG
    PrintOnlyProblems();
#endif
    if (options.seed) Random::Get().Seed(*options.seed);
    if (!options.dataFolder.empty())
        SetDataFolder(options.dataFolder);
    else if (!options.isHeadless && options.look.empty())
        SetDataFolder(HomeDataFolder());
    if (options.isHeadless) Clock::Get().Hold(Clock::Get().Now(), Clock::Get().ZoneOffset());

    Engine engine;
    Window window(options.isHeadless ? Window::Kind::Hidden : Window::Kind::Shown, options.window);
    if (!options.isHeadless) Mixer::Get().UseDevice();
    std::optional<InputScript> script;
    if (!options.script.empty()) {
        const std::optional<std::string> text = ReadFile(options.script);
        if (!text) throw Error("there is no script " + options.script.string());
        script.emplace(*text, options.script.string(), [&](const auto& file) { window.SavePicture(file); });
    }

    if (options.look.empty())
        StartGame(options);
    else
        Look(options.look);

    const double end = options.seconds.value_or(options.isHeadless && !script ? 1 : 0) - 1e-6;
    bool isPlaying = script.has_value();
    while (!Application::Get().IsQuitAsked()) {
        if (isPlaying) isPlaying = script->Step();
        if (options.EndsByItself() && !isPlaying && Clock::Get().UnscaledTime() >= end) break;
        window.RunFrame();
    }
    if (!options.picture.empty()) window.SavePicture(options.picture);
    if (options.look.empty()) TellServer(window);
    Application::Get().End();
    if (!options.isHeadless) LeaveWithinASecond();
}

}  // namespace

int main(int count, char** arguments) {
    std::optional<Options> options;  // whoever gives wrong ones sits at a terminal
    try {
        options = Options::Read(std::span(arguments + 1, arguments + count));
        if (options->isHelpAsked)
            std::fputs(Options::Help(), stdout);
        else
            Run(*options);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "Hearthfold: %s\n", error.what());
        if (options && !options->EndsByItself()) ShowWhyNot(error);
        return 1;
    }
}
