/*
 * Lets an automatic player play for ten minutes of game time on two screen shapes and expects it
 * to have done enough of each kind of thing. Meanwhile no drag may be left unfinished, and no line
 * graver than a warning may be logged. Finally the game's profile is compared with the one saved
 * by the server.
 */
#include <gtest/gtest.h>

#include "BoardPlayer.h"
#include "WhatIsThere.h"
#include "board/screen/ItemDragController.h"
#include "core/GameRegister.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "server/core/AccountStore.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

// The shipped ones, in which bubbles are no matter of luck, and orders give experience: this player restores no home.
std::filesystem::path MakeTables(const std::filesystem::path& folder) {
    std::filesystem::copy(ContentFolder() / "server", folder, std::filesystem::copy_options::recursive);
    ReplaceFile(folder / "configs/bubles.json",
                R"([{"id": 1, "minLevel": 3, "initialItemLevel": 3, "initialSpawnChance": 1, "concurrentLimit": 1,
                     "expireSeconds": 60, "cooldownSeconds": 45, "burstAwardStr": "COINS_1"}])");
    const std::string orders = *ReadFile(folder / "rules/orders.json");
    // Puts the experience in front of what an order gives already: "COINS_5" would become "EXP_2,
    // COINS_5".
    ReplaceFile(folder / "rules/orders.json", Replace(orders, "\"awards\": \"", "\"awards\": \"EXP_2, "));
    return folder;
}

// The shipped tables must bring all of this early, and a long phone and a tablet must have room for it.
TEST(Play, TheFirstTenMinutesShowEverythingThatTheBoardCanDo) {
    for (const Vector2 screen : {Vector2{1080, 2400}, {1536, 2048}}) {
        SCOPED_TRACE(screen.x);
        const TestFolder folder;
        std::string errors;
        // Listens from before the game is built, so errors during its start count too.
        const LogListener listener([&](const LogLine& line) {
            if (line.kind != LogKind::Message && line.kind != LogKind::Warning) errors += line.message + "\n";
        });
        // The width is added to the seed, so the two screens are played with different luck, yet
        // the same again for the same SeedOfPlay.
        WholeGame game({.tables = MakeTables(folder.path / "tables"),
                        .screen = screen,
                        .seed = SeedOfPlay() + static_cast<std::uint64_t>(screen.x)});
        ASSERT_TRUE(game.WaitUntilPlaying());
        BoardPlayer player(game);
        const ItemDragController& drag = GameRegister::Get<ItemDragController>();
        for (const double end = Clock::Get().Time() + 600; Clock::Get().Time() < end;) {
            player.Play();
            ASSERT_FALSE(drag.IsDragging || drag.DraggingItem) << player.Diary();
        }
        // Without this wait the account read below could lack the last actions.
        ASSERT_TRUE(game.WaitUntilServerKnowsAll());

        SCOPED_TRACE(player.Diary());
        const BoardPlayer::Counts& done = player.Done();
        EXPECT_GE(done.merges, 30);
        EXPECT_GE(done.generatorTaps, 10);
        EXPECT_GE(done.orders, 3);
        EXPECT_GE(done.levels, 1);
        EXPECT_GE(done.boosters, 1);
        EXPECT_GE(done.crafts, 1);
        EXPECT_GE(done.salesUndone, 1);
        EXPECT_GE(done.bubbles, 1);
        EXPECT_GE(done.putAside, 1);
        EXPECT_GE(done.takenBack, 1);
        EXPECT_EQ(errors, "");

        const PlayerProfile& ours = GameRegister::Get<PlayerProfile>();
        server::AccountStore accounts(folder.path / "server" / "players");
        PlayerProfile theirs;
        // Applied to a blank profile, so that both sides are compared in the same form.
        theirs.Apply(*accounts.Find(ours.Id())->profile, true);
        EXPECT_EQ(WhatIsThere(ours), WhatIsThere(theirs));
    }
}

}  // namespace
}  // namespace hearth
