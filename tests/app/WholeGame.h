#pragma once

#include <cstdlib>
#include <optional>
#include <string>
#include <vector>

#include "FilmStrip.h"
#include "app/start/ApplicationManager.h"
#include "app/start/CopyOfThisDevice.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "data/store/SyncRecordsTable.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/draw/Window.h"
#include "engine/system/Localization.h"
#include "engine/ui/Input.h"
#include "server/LocalServer.h"
#include "story/tutorial/screen/Tutorial.h"
#include "tests/engine/frame/TestEngine.h"
#include "ui/popups/Windows.h"

namespace hearth {

// The game as its program starts it, beside its own server, with nobody in front of it. What both keep lies in
// DataFolder(): another one after this goes on where it ended.
struct WholeGame : TestEngine {
    // It ends after the game, which would else keep it waiting.
    struct OwnServer {
        std::optional<LocalServer> server;
    };
    // HEARTHFOLD_SCREEN="1920 1080" shows every game on a screen of that size.
    static Vector2 ScreenOfFilms(Vector2 size = {1080, 1920}) {
        if (const char* const wanted = std::getenv("HEARTHFOLD_SCREEN")) std::sscanf(wanted, "%f %f", &size.x, &size.y);
        return size;
    }
    struct Options {
        std::filesystem::path tables = ContentFolder() / "server";
        Vector2 screen = ScreenOfFilms();
        double startsAt = 0;                // seconds after the first of all games
        bool teaches = false;               // else whoever plays knows the game already
        bool isServerElsewhere = false;     // it knows nothing of the device
        std::uint64_t seed = SeedOfPlay();  // another one gives the player another game
    };
    WholeGame() : WholeGame(Options{}) {}
    explicit WholeGame(const Options& options)
        : window(Window::Kind::Hidden, options.screen), teaches(options.teaches) {
        Clock::Get().Advance(options.startsAt);
        Random::Get().Seed(options.seed);
        std::optional<DeviceCopy> device;
        if (!options.isServerElsewhere) device = CopyOfThisDevice();
        LocalServer& server = Engine::Part<OwnServer>().server.emplace(LocalServer::Options{
            .content = options.tables, .data = DataFolder() / "server", .seed = options.seed, .device = device});
        Localization::Get().Load(ContentFolder() / "texts");
        GameSettings::MainServer = {
            .Name = "Local", .Url = server.Url(), .StatsUrl = server.StatsUrl(), .IsProduction = true};
        application = Instantiate(*Templates::Get().Find("start")).GetBelow<ApplicationManager>(true);
    }
    ~WholeGame() { GameSettings::MainServer = {}; }

    void Run(double seconds) {
        for (; seconds > 0; seconds -= Step) {
            engine.RunFor(Step, Step);
            Film();
        }
    }
    bool WaitUntilPlaying(double seconds = 15) {
        for (double waited = 0; waited < seconds && !application->IsPlaying(); waited += 0.1) Run(0.1);
        if (const auto lessons = Windows::Find<Tutorial>(); lessons && !teaches) lessons->Object().SetActive(false);
        if (application->IsPlaying()) Run(1.5);  // the board has come to rest
        return application->IsPlaying();
    }
    // The machine sleeps until so many seconds after the first of all games: its clocks go on, and no frame comes.
    void SleepUntil(double startsAt) {
        Clock::Get().Advance(startsAt - std::chrono::duration<double>(Clock::Get().Now() - firstOfAll).count());
    }
    // The player's finger.
    void Tap(Vector2 place) {
        Input::Get().PressPointer(0, place);
        Run(Step);
        Input::Get().ReleasePointer(0, place);
        Run(Step);
    }
    void Tap(const SceneObject& thing) { Tap(thing.Rect().ToWorld(thing.Rect().LocalBox().Center())); }
    void Tap(const Component& thing) { Tap(thing.Object()); }
    void Drag(Vector2 from, Vector2 to) {
        Input::Get().PressPointer(0, from);
        for (const float share : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
            Run(Step);
            Input::Get().MovePointer(0, Lerp(from, to, share));
        }
        Run(Step);
        Input::Get().ReleasePointer(0, to);
        Run(Step);
    }

    // The server hears of it too.
    static void GainExperience(int count) {
        GameRegister::Get<PlayerProfile>().AddExp(count);
        GameRegister::Get<ProgressSyncService>().RecordAction(
            {.action = MergeActionType::DropFromFactory,
             .balance = {{.assetKind = AssetKind::EXPERIENCE, .count = count}}});
    }
    // The game sends what was played now and then, by itself.
    bool WaitUntilServerKnowsAll() {
        const auto isKnown = [] {
            return !GameRegister::Get<ProgressSyncService>().HasPendingSync() &&
                   GameRegister::Get<SyncRecordsTable>().IsEmpty();
        };
        for (int second = 0; second < 300 && !isKnown(); ++second) Run(1);
        return isKnown();
    }
    // For whoever wants to see how the game looks on the way: HEARTHFOLD_PICTURES names a folder.
    void TakePicture(const std::string& name) {
        if (const char* const folder = std::getenv("HEARTHFOLD_PICTURES"))
            window.SavePicture(std::filesystem::path(folder) / (name + ".png"));
    }

    // A strip of pictures of what happens from here on, until the next one or EndStrip.
    void BeginStrip(const std::string& name) {
        strip.reset();
        if (const char* const folder = std::getenv("HEARTHFOLD_PICTURES")) strip.emplace(window, folder, name);
    }
    void EndStrip() { strip.reset(); }

    // HEARTHFOLD_FILM="60 75 0.1" takes one each tenth of a second from the first minute to a quarter of a minute
    // later.
    void Film() {
        if (strip) strip->Watch();
        const char* const film = std::getenv("HEARTHFOLD_FILM");
        double from = 0, to = 0, every = 0;
        if (!film || std::sscanf(film, "%lf %lf %lf", &from, &to, &every) != 3) return;
        const double now = Clock::Get().Time();
        if (now < std::max(from, nextPicture) || now > to) return;
        nextPicture = now + every - Step / 2;
        TakePicture(Format("film-{0}", 100000 + static_cast<int>(now * 100)));
    }

    static constexpr double Step = 1.0 / 20;

    const DateTime firstOfAll = Clock::Get().Now();
    Window window;
    const bool teaches;
    double nextPicture = 0;
    std::optional<FilmStrip> strip;
    Ref<ApplicationManager> application;
};

}  // namespace hearth
