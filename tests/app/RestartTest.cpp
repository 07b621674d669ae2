/*
 * Checks that the board which a player saw last is there again at the next start, after a sudden
 * death of the game and after files were spoilt or lost. The first pair of tests works together:
 * one plays, writes what it saw into the file "seen" and kills its own process, the other opens
 * the same folder and compares. The last test plays two sessions, keeps a copy from between them
 * as the old state, and then harms one file or group at a time. All of them compare the text that
 * WhatIsThere makes of the profile.
 */
#include <gtest/gtest.h>
#include <signal.h>

#include <fstream>

#include "BoardPlayer.h"
#include "WayBack.h"
#include "WhatIsThere.h"
#include "core/GameRegister.h"
#include "tests/Victim.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

namespace fs = std::filesystem;

std::string Now() {
    return WhatIsThere(GameRegister::Get<PlayerProfile>());
}

// Plays for so many changes of the board. When the last one has been drawn, the game is killed, whatever flies.
TEST(RestartVictim, DISABLED_Plays) {
    // GoogleTest passes over names that begin with DISABLED_, so an ordinary run does not kill
    // itself here. The three variables are set by the test below.
    const fs::path folder = std::getenv("HEARTHFOLD_FOLDER");
    SetDataFolder(folder);
    WholeGame game({.startsAt = std::stod(std::getenv("HEARTHFOLD_STARTS_AT"))});
    // Without a game no "seen" is written, and the test that waits for it fails there.
    if (!game.WaitUntilPlaying()) return;
    BoardPlayer player(game);
    std::string seen = Now();
    int changesLeft = std::stoi(std::getenv("HEARTHFOLD_CHANGES"));
    game.engine.At(Phase::EndOfFrame, [&] {
        std::string now = Now();
        if (now == seen) return;
        seen = std::move(now);
        if (--changesLeft > 0) return;
        // The stream is a temporary: it is closed at the end of this statement, so the text is in
        // the file before the kill. SIGKILL runs no destructors and would lose what is still in a
        // buffer.
        std::ofstream(folder / "seen") << seen;
        kill(getpid(), SIGKILL);
    });
    for (;;) player.Play();
}

TEST(Restart, FindsTheBoardAsThePlayerSawItLast) {
    const TestFolder folder;
    double startsAt = 0;
    // All three rounds share the folder, so each victim plays on from where the last check ended:
    // they start at 0, 300 and 600, the checks at 300, 600 and 900.
    for (const int changes : {1, 30, 70}) {
        SCOPED_TRACE(changes);
        Victim victim("RestartVictim.DISABLED_Plays", {{"HEARTHFOLD_FOLDER", folder.path},
                                                       {"HEARTHFOLD_STARTS_AT", std::to_string(startsAt)},
                                                       {"HEARTHFOLD_CHANGES", std::to_string(changes)}});
        EXPECT_FALSE(victim.Hear());  // until it is dead
        startsAt += 300;
        const std::optional<std::string> seen = ReadFile(folder.path / "seen");
        ASSERT_TRUE(seen);
        // Otherwise a victim that died too early would be judged by the file of the round before.
        fs::remove(folder.path / "seen");
        WholeGame game({.startsAt = startsAt});
        ASSERT_TRUE(game.WaitUntilPlaying());
        EXPECT_EQ(Now(), *seen);
    }
}

// Half of it, and then something else.
void Damage(const fs::path& file) {
    const std::string text = ReadFile(file).value();
    std::ofstream(file, std::ios::binary) << text.substr(0, text.size() / 2) << "\x7f\x01 something else";
}

// Of game and server, whatever one has lost the other one knows. A folder that is damaged has come back from an old
// copy.
TEST(Restart, WithADamagedFileFindsTheSameBoardAndPlaysOn) {
    const TestFolder folder;
    const fs::path played = folder.path / "played", old = folder.path / "old";
    SetDataFolder(played);
    std::string board;
    for (const double startsAt : {0, 300}) {
        // Copied before the second game opens, so `old` holds the state after the first session
        // only, while `played` goes on.
        if (startsAt > 0) fs::copy(played, old, fs::copy_options::recursive);
        WholeGame game({.startsAt = startsAt});
        ASSERT_TRUE(game.WaitUntilPlaying());
        BoardPlayer player(game);
        while (player.Done().orders < 1) player.Play();
        // Game and server must agree before their files are copied, or the one that is left could
        // not restore the latest board.
        ASSERT_TRUE(game.WaitUntilServerKnowsAll());
        board = Now();
    }
    std::vector<std::vector<fs::path>> cases{{"server/players/1001.json", "server/players/1001.json.before"},
                                             {"device-id", "preferences.json"},
                                             {"server"},
                                             {"ostrel-db"},
                                             {"ostrel-db", "device-id", "preferences.json"}};
    // Besides the groups above, each file that the game or the server has written is harmed alone.
    for (const auto& file : fs::recursive_directory_iterator(played))
        if (file.is_regular_file()) cases.push_back({fs::relative(file.path(), played)});
    ASSERT_GT(cases.size(), 10u);
    // Each case comes twice: 0 is the first case damaged, 1 the same one missing, 2 the second one
    // damaged.
    for (std::size_t i = 0; i < 2 * cases.size(); ++i) {
        const std::vector<fs::path>& files = cases[i / 2];
        const bool isMissing = i % 2 == 1;
        SCOPED_TRACE(files.front().string() + (files.size() > 1 ? " and another" : "") +
                     (isMissing ? " missing" : " damaged"));
        SetDataFolder(folder.path / "damaged");
        fs::remove_all(DataFolder());
        fs::copy(played, DataFolder(), fs::copy_options::recursive);
        for (const fs::path& file : files) {
            // A folder is removed in both ways and comes back from `old` only when it counts as
            // damaged. The removal has to come first, because a copy without an overwrite option
            // fails on files that exist.
            const bool isFolder = fs::is_directory(played / file);
            if (isFolder || isMissing) fs::remove_all(DataFolder() / file);
            if (isFolder && !isMissing) fs::copy(old / file, DataFolder() / file, fs::copy_options::recursive);
            if (!isFolder && !isMissing) Damage(DataFolder() / file);
        }
        WholeGame game({.startsAt = 600});
        ASSERT_TRUE(game.WaitUntilPlaying());
        EXPECT_EQ(Now(), board);
        ASSERT_TRUE(ReturnToBoard(game));
        BoardPlayer player(game);
        for (int i = 0; i < 15; ++i) player.Play();
        EXPECT_GT(player.Done().merges, 0) << player.Diary();
    }
}

}  // namespace
}  // namespace hearth
