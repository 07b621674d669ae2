#include <fstream>

#include "SyncGame.h"
#include "engine/base/Files.h"
#include "server/core/AccountStore.h"
#include "server/core/Content.h"
#include "tests/Victim.h"

namespace hearth {
namespace {

namespace fs = std::filesystem;

// Each merge of this play also earns a credit, so that the balance tells how many there were.
const int FirstCredits = server::Content(ContentFolder() / "server").Rules().newPlayer.credits;

fs::path Folder() {
    return std::getenv("HEARTHFOLD_FOLDER");
}

LocalServer::Options ServerOptions() {
    // Noon of one and the same day: the server counts merges by the day.
    const auto now = [start = std::chrono::system_clock::now()] {
        const auto passed = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now() - start);
        return DateTime(std::chrono::sys_days(std::chrono::year(2026) / 6 / 1)) + std::chrono::hours(12) + passed;
    };
    return {.content = ContentFolder() / "server", .data = Folder() / "server", .now = now};
}

// Serves until it is killed, and often badly.
TEST(LongPlayVictim, DISABLED_Serves) {
    LocalServer server(ServerOptions());
    Random chance(std::stoul(std::getenv("HEARTHFOLD_SEED")));
    constexpr Fault::Kind kinds[] = {Fault::Kind::Delay, Fault::Kind::Fail, Fault::Kind::Drop, Fault::Kind::LoseAnswer,
                                     Fault::Kind::Repeat};
    for (int exchange = 1; exchange < 1000; ++exchange)
        if (chance.Int(0, 2) == 0)
            server.Plan({.kind = kinds[chance.Int(0, 5)], .exchange = exchange, .seconds = chance.Unit() * 0.01});
    Victim::Tell(server.Port());
    for (;;) pause();
}

void PlayFrame(SyncGame& game, Random& chance) {
    const int from = chance.Int(0, PlayerProfile::gridSize), to = chance.Int(0, PlayerProfile::gridSize);
    switch (chance.Int(0, 8)) {
        case 0:
            game.Move(from, to);
            break;
        case 1:
            game.sync.SyncNow();
            break;
        case 2:
            game.sync.SyncIfNeedAndThen(nullptr);
            break;
        default:
            if (!game.profile.mergeGrid[static_cast<std::size_t>(from)]) break;
            game.profile.AddCredits(1);
            game.profile.AddObtainedGenerator(game.profile.Credits() / 10);
            game.Merge(from);
    }
    game.sync.RetryRecovery();
    game.engine.RunFrame(0.1);  // without waiting for the server: play goes on during each exchange
}

// Plays until it is killed. Tells the merges that the player has seen, and -1 if any was ever taken back.
TEST(LongPlayVictim, DISABLED_Plays) {
    SetDataFolder(Folder() / "game");
    const std::string url = std::getenv("HEARTHFOLD_URL");
    GameSettings::MainServer = {.Name = "Local", .Url = url, .StatsUrl = url + "stats/"};
    Random chance(std::stoul(std::getenv("HEARTHFOLD_SEED")));
    SyncGame game;
    game.LogIn();
    do PlayFrame(game, chance);
    while (Victim::Tell(std::ranges::count(game.heard, "reverted") ? -1 : game.profile.Credits() - FirstCredits));
}

// Everything goes wrong, and still no merge is lost or counted twice.
TEST(LongPlay, GameAndServerEndWithTheSameBoard) {
    const KeptSettings settings;
    const TestFolder folder;
    setenv("HEARTHFOLD_FOLDER", folder.path.c_str(), 1);
    const char* const rounds = std::getenv("HEARTHFOLD_KILLS");  // more of them for an evening
    const char* const seed = std::getenv("HEARTHFOLD_SEED");
    Random chance(seed ? std::stoul(seed) : 1);
    const auto seedText = [&] {
        return std::map<std::string, std::string>{{"HEARTHFOLD_SEED", std::to_string(chance.Int(0, 1'000'000))}};
    };

    int seen = 0;
    std::optional<Victim> server;
    for (int round = 0; round < (rounds ? std::atoi(rounds) : 12); ++round) {
        if (round % 3 == 0) server.emplace("LongPlayVictim.DISABLED_Serves", seedText());
        if (round % 3 == 0) {
            const std::string port = std::to_string(server->Hear().value());
            const std::string key = ReadFile(Folder() / "server" / "key").value();
            setenv("HEARTHFOLD_URL", ("http://127.0.0.1:" + port + "/" + key + "/").c_str(), 1);
        }
        Victim player("LongPlayVictim.DISABLED_Plays", seedText());
        const int before = seen;
        for (int frames = chance.Int(1, 400); frames > 0; --frames) {
            const std::optional<int> told = player.Hear();
            ASSERT_TRUE(told && *told >= seen) << "round " << round << ": " << told.value_or(-2) << " after " << seen;
            seen = *told;
        }
        usleep(static_cast<useconds_t>(chance.Int(0, 3000)));
        // Sometimes the server goes first.
        if (round % 3 == 2) server->Kill();
        player.Kill();
        while (const std::optional<int> told = player.Hear()) seen = *told;
        ASSERT_GE(seen, before) << "round " << round;
    }
    server.reset();

    // In the end all goes well.
    SetDataFolder(Folder() / "game");
    {
        LocalServer last(ServerOptions());
        GameSettings::MainServer = {.Name = "Local", .Url = last.Url(), .StatsUrl = last.StatsUrl()};
        SyncGame game;
        game.LogIn();
        const int merges = game.profile.Credits() - FirstCredits;
        EXPECT_GE(merges, seen);
        EXPECT_LE(merges, seen + 1);  // the last one may have been saved and not been told
        EXPECT_TRUE(game.records.IsEmpty());

        server::AccountStore accounts(Folder() / "server" / "players");
        server::Account& account = *accounts.Find(game.profile.Id());
        EXPECT_EQ(account.daily.done[ProductType::DailyQuest_MergeItems], merges);
        PlayerProfile theirs;
        theirs.Apply(*account.profile, true);
        EXPECT_EQ(TextOf(game.profile), TextOf(theirs));
    }
}

}  // namespace
}  // namespace hearth
