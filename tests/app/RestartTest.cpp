#include <gtest/gtest.h>
#include <signal.h>

#include <fstream>

#include "BoardPlayer.h"
#include "WayBack.h"
#include "WhatIsThere.h"
#include "core/GameRegister.h"
#include "notices/MessageBoxService.h"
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
    const fs::path folder = std::getenv("HEARTHFOLD_FOLDER");
    SetDataFolder(folder);
    WholeGame game({.startsAt = std::stod(std::getenv("HEARTHFOLD_STARTS_AT"))});
    if (!game.WaitUntilPlaying()) return;
    BoardPlayer player(game);
    std::string seen = Now();
    int changesLeft = std::stoi(std::getenv("HEARTHFOLD_CHANGES"));
    game.engine.At(Phase::EndOfFrame, [&] {
        std::string now = Now();
        if (now == seen) return;
        seen = std::move(now);
        if (--changesLeft > 0) return;
        std::ofstream(folder / "seen") << seen;
        kill(getpid(), SIGKILL);
    });
    for (;;) player.Play();
}

TEST(Restart, FindsTheBoardAsThePlayerSawItLast) {
    const TestFolder folder;
    double startsAt = 0;
    for (const int changes : {1, 30, 70}) {
        SCOPED_TRACE(changes);
        Victim victim("RestartVictim.DISABLED_Plays", {{"HEARTHFOLD_FOLDER", folder.path},
                                                       {"HEARTHFOLD_STARTS_AT", std::to_string(startsAt)},
                                                       {"HEARTHFOLD_CHANGES", std::to_string(changes)}});
        EXPECT_FALSE(victim.Hear());  // until it is dead
        startsAt += 300;
        const std::optional<std::string> seen = ReadFile(folder.path / "seen");
        ASSERT_TRUE(seen);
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

TEST(Restart, WithADamagedFileTakesTheServersBoardAndPlaysOn) {
    const TestFolder folder;
    const fs::path played = folder.path / "played";
    SetDataFolder(played);
    std::string board;
    {
        WholeGame game;
        ASSERT_TRUE(game.WaitUntilPlaying());
        BoardPlayer player(game);
        while (player.Done().orders < 2) player.Play();
        ASSERT_TRUE(game.WaitUntilServerKnowsAll());
        board = Now();
    }
    std::vector<std::pair<fs::path, bool>> files;
    for (const auto& file : fs::recursive_directory_iterator(played))
        if (file.is_regular_file())
            for (const bool isMissing : {false, true}) files.emplace_back(fs::relative(file.path(), played), isMissing);
    ASSERT_GT(files.size(), 20u);
    for (const auto& [file, isMissing] : files) {
        SCOPED_TRACE(file.string() + (isMissing ? " is missing" : " is damaged"));
        SetDataFolder(folder.path / "damaged");
        fs::remove_all(DataFolder());
        fs::copy(played, DataFolder(), fs::copy_options::recursive);
        isMissing ? void(fs::remove(DataFolder() / file)) : Damage(DataFolder() / file);
        WholeGame game({.startsAt = 600});
        ASSERT_TRUE(game.WaitUntilPlaying());
        // When it is the server's own, the save before the last goes on, and the player is told.
        if (file.filename() == "1001.json")
            EXPECT_TRUE(GameRegister::Get<MessageBoxService>().IsShown());
        else
            EXPECT_EQ(Now(), board);
        ASSERT_TRUE(ReturnToBoard(game));
        BoardPlayer player(game);
        for (int i = 0; i < 15; ++i) player.Play();
        EXPECT_GT(player.Done().merges, 0) << player.Diary();
    }
}

}  // namespace
}  // namespace hearth
