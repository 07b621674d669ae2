#include <gtest/gtest.h>

#include <list>
#include <set>

#include "Resident.h"
#include "WayBack.h"
#include "WhatIsThere.h"
#include "data/sync/GameServerClient.h"
#include "engine/base/TypeName.h"
#include "engine/ui/Text.h"
#include "server/core/AccountStore.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"
#include "ui/hud/TopMenu.h"

namespace hearth {
namespace {

// Somebody who has everything to do at once: an order is ready, a level is reached, an event runs, a box waits.
std::filesystem::path BusyTables(const std::filesystem::path& folder) {
    const std::filesystem::path tables = CopyTables(folder);
    LeaveOneEvent(tables, 1);
    for (const auto& [from, to] : {std::pair(R"("level": 1)", R"("level": 6)"),
                                   {R"("stars": 0)", R"("stars": 500)"},
                                   {R"("energy": 100)", R"("energy": 300)"},
                                   {R"("inbox": "")", R"("inbox": "CHOICE_BOX_1:2")"}})
        ChangeTable(tables, "rules/newPlayer.json", from, to);
    return tables;
}

// A quarter of an hour with a server each of whose answers takes more than a second.
TEST(FarServer, TakesNothingBackThatWasPlayed) {
    const TestFolder folder;
    WholeGame game({.tables = BusyTables(folder.path / "tables")});
    ASSERT_TRUE(game.WaitUntilPlaying());
    Engine::Part<WholeGame::OwnServer>().server->Plan({.kind = Fault::Kind::Delay, .exchange = 0, .seconds = 1.3});

    PlayerProfile& player = GameRegister::Get<PlayerProfile>();
    BoardController& board = GameRegister::Get<BoardController>();
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    // What the player makes gets the next number. An answer that takes it back also brings a lower one.
    int newest = 0, losses = 0;
    const auto note = [&] { newest = std::max(newest, player.gridItemUidSeq); };
    board.OnItemDropped.Add([&](int, int, const auto&, bool, bool) { note(); });
    board.OnItemsMerged.Add([&](int, int, const auto&, bool, int) { note(); });
    sync.ProfileApplied.Add([&] { losses += player.gridItemUidSeq < newest; });
    sync.ProgressReverted.Add([&] { ++losses; });
    sync.PlayLost.Add([&] { ++losses; });
    std::set<std::string> asked;
    GameRegister::Get<GameServerClient>().ExchangeCompleted.Add(
        [&](const GameRequest& request, ServerStatus, int, int) { asked.insert(TypeName(typeid(request))); });

    Resident::Diary diary;
    std::list<Resident> players;  // each looks at everything once more
    for (int i = 0; i < 3; ++i) {
        players.emplace_back(game, diary, Resident::Habits{.energyForEvents = 15}).PlayFor(5);
        EXPECT_TRUE(ReturnToBoard(game));
        Input::Get().PressKey(Key::Back);  // at home the presents begin
        game.Run(5);
    }
    EXPECT_GT(diary.minutes, 14);
    EXPECT_EQ(losses, 0) << diary.Text();
    for (const char* kind :
         {"CompleteTaskRequest", "CompleteQuestRequest", "LevelUpRequest", "PurchaseRequest", "BattlePassAwardRequest",
          "FamilyAwardRequest", "DiaryActionRequest", "ChoiceBoxRequest", "GiftMarathonRequest"})
        EXPECT_TRUE(asked.contains(kind)) << kind << "\n" << diary.Text();

    ASSERT_TRUE(game.WaitUntilServerKnowsAll());
    PlayerProfile theirs;
    theirs.Apply(*server::AccountStore(DataFolder() / "server" / "players").Find(player.Id())->profile, true);
    EXPECT_EQ(WhatIsThere(player), WhatIsThere(theirs));
    const TopMenu& counters = TopMenu::Get();
    EXPECT_EQ(counters.stars->GetText(), std::to_string(player.Stars()));
    EXPECT_EQ(counters.credits->GetText(), std::to_string(player.Credits()));
    EXPECT_EQ(counters.currentEnergyText->GetText(), std::to_string(player.Energy()));
}

}  // namespace
}  // namespace hearth
