/*
 * Checks that a deed such as a purchase or an order counts exactly once, even if the game is
 * stopped at any moment and started again. The fixture makes tables in which little is left to
 * chance, and plays up to the point before the deed. The test does the deed once undisturbed and
 * notes the belongings as a text. Then each round copies the same beginning, cuts several runs
 * short, and lets a last run finish: its belongings must equal that text, and the server's saved
 * profile must agree with the game's.
 */
#include <gtest/gtest.h>

#include <map>

#include "Finger.h"
#include "WayBack.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "events/rules/GameEventService.h"
#include "protocol/record/ProfileRecords.h"
#include "server/core/AccountStore.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/server/TestTables.h"

namespace hearth {
namespace {

namespace fs = std::filesystem;

// All that the player has, wherever it lies.
std::string BelongingsOf(const PlayerProfile& player) {
    // Counts by kind over board, bag and inbox together, so moving an item changes nothing while
    // merging two does. The map is sorted, which makes texts of equal belongings equal.
    std::map<std::string, int> items;
    for (const GridCells* cells : {&player.mergeGrid, &player.inventory, &player.inbox})
        for (const Shared<GridItem>& item : *cells)
            if (item) ++items[item->ItemRes->Key()];
    std::string text = Format("level {0}, experience {1}, stars {2}, credits {3}, energy {4}\n", player.Level(),
                              player.Exp(), player.Stars(), player.Credits(), player.Energy());
    for (const auto& [key, count] : items) text += Format("{0} {1}\n", count, key);
    for (const int quest : player.completedQuestIds) text += Format("quest {0}\n", quest);
    for (const Shared<GameBoardParams>& board : player.gameBoards)
        text += Format("event {0} at level {1}, {2} awards taken{3}\n", board->boardId, board->level,
                       board->battlePassAwardStates ? board->battlePassAwardStates->size() : 0,
                       board->hasBattlePass ? ", with its pass" : "");
    if (player.giftMarathon) text += Format("presents left {0}\n", player.giftMarathon->visibleSteps.size());
    if (player.piggyBank) text += Format("piggy bank {0}\n", player.piggyBank->currentAmount);
    return text;
}
// Reads the profile of the game that is running now, so a WholeGame must be alive.
std::string Belongings() {
    return BelongingsOf(GameRegister::Get<PlayerProfile>());
}

// Something that the player wants, and the buttons on the way to it.
struct Deed {
    // Also becomes the last part of the test's name, where GoogleTest takes only letters, digits
    // and underscores, and no name twice.
    const char* name;
    std::vector<std::string> way;
    // Followed back to its beginning: "piggy" needs the order, which needs the level, so the level
    // is done first, then the order.
    const Deed* first = nullptr;  // what must have been done
    // Called after the earlier deeds are done, right before this one is due.
    void (*prepare)() = nullptr;
    int event = 2;            // runs meanwhile
    bool comesAgain = false;  // can be had as often as the player likes: the finger rests when it has it once
};
void PrintTo(const Deed& deed, std::ostream* out) {
    *out << deed.name;
}

// Gives the points to the event service and records them with the merge as well. No item on the
// board is touched.
void GainEventPoints() {
    for (int i = 0; i < 40; ++i) {
        GameRegister::Get<GameEventService>().AddBoardLessEventPoints();
        GameRegister::Get<ProgressSyncService>().RecordAction(
            {.action = MergeActionType::Merge, .balance = {{.assetKind = AssetKind::EVENT_CURRENCY, .count = 1}}});
    }
}

void MergeAllDay() {
    for (int i = 0; i < 60; ++i)
        GameRegister::Get<ProgressSyncService>().RecordAction({.action = MergeActionType::Merge});
}

// Must stay above the deeds: globals of one file are initialised in order, and the deeds copy
// these strings.
const std::string GoHome = "Row/Back", GoToBoard = "BottomLeft/Play";

const Deed Repair{
    .name = "repair", .way = {GoToBoard, "MetaCell", "QuestBox/Panel/Frame/Sheet/Items/Button"}, .comesAgain = true},
    Level{"level",
          {GoToBoard, "TopMenu/Row/LevelUp", "LevelUpBox/Panel/LevelUp"},
          nullptr,
          [] { WholeGame::GainExperience(50); }},
    Order{"order", {GoToBoard, "Complete"}, &Level};
const Deed AllDeeds[] = {
    Repair,
    {"photo", {GoHome, "Repairs", "PhotosTab"}, &Repair},
    Order,
    Level,
    {"race", {"RaceButton/Plate", "RaceCell"}, nullptr, GainEventPoints},
    {"wheel", {GoHome, "WheelButton/Plate", "WheelPopup/Panel/Free", "WheelPopup/Panel/Take"}},
    {"present", {GoToBoard, GoHome, "MarathonButton", "Step1/Take"}},
    {.name = "energy",
     .way = {"TopMenu/Row/EnergyPlace/Energy", "EnergyPurchaseMenu/Panel/Cells/energy_purchase_cell"},
     .comesAgain = true},
    {.name = "video",
     .way = {"TopMenu/Row/EnergyPlace/Energy", "EnergyPurchaseMenu/Panel/Cells/1"},
     .comesAgain = true},
    {"sale", {"TopMenu/Row/Credits", "FlashSale/Cells/flash_sale_cell/Price"}},
    {"prize", {GoToBoard, "DailyCell"}, nullptr, MergeAllDay},
    {.name = "money", .way = {"TopMenu/Row/Credits", "Crystals/Cells/0"}, .comesAgain = true},
    {"pass", {GoToBoard, "ToggleBoard", "BattlePass/Plate", "Pass/Panel/Activation/Buy"}, nullptr, nullptr, 1},
    {"piggy", {GoHome, "PiggyBankButton/Plate", "PiggyBankPopup/Panel/Take"}, &Order},
};

double Now() {
    return Clock::Get().UnscaledTime();
}

struct DeedsTest : testing::TestWithParam<Deed> {
    DeedsTest() {
        // The changes below go into a copy of the tables that belongs to this test alone.
        CopyTables(tables);
        LeaveOneEvent(tables, GetParam().event);
        ChangeTable(tables, "rules/newPlayer.json", R"("level": 1)", R"("level": 6)");
        ChangeTable(tables, "rules/newPlayer.json", R"("stars": 0)", R"("stars": 500)");
        ChangeTable(tables, "rules/newPlayer.json", R"("energy": 100)", R"("energy": 500)");
        ReplaceFile(tables / "rules/gifts.json", "[]");  // a letter for the new level would wait at the next start
        // With a single sector every spin brings the same, so the belongings of different runs can
        // be compared.
        ReplaceFile(tables / "configs/fortuneWheelsConfig.json",
                    R"([{"type": "main", "sector": 3, "reward": "CREDITS:5"}])");
        // One order at a time and one choice for each, for the same reason.
        ReplaceFile(tables / "rules/orders.json", R"({"atOnce": 1, "opening": [
            {"complexity": 0, "items": "TOOL_BOX_1", "awards": "STARS:2, EXP_1"}], "later": [
            {"fromLevel": 1, "toLevel": 99, "complexity": 1, "items": "TOOLS_4", "awards": "STARS:5, EXP_1"}]})");
        // The piggy deed is prepared with a single order, and byOrder equals minBorder.
        ReplaceFile(tables / "rules/piggyBank.json", R"({"fromLevel": 2, "minBorder": 4, "maxBorder": 11,
            "byOrder": 4, "paymentId": "hearthfold.piggy.bank.1"})");
        ReplaceFile(tables / "configs/giftMarathons.json",
                    R"([{"id": 1, "unlockTrigger": "Level:6", "visibleSteps": 1}])");
        ReplaceFile(tables / "rules/marathons.json", R"([{"id": 1, "name": "porch", "seconds": 86400, "steps": [
            {"stepType": "RARE", "awards": "ENERGY:20"}]}])");
        // This first game saves into the folder that BeginAgain copies. It ends with the
        // constructor, so nothing writes there while the test runs.
        SetDataFolder(begun);
        WholeGame game({.tables = tables});
        // EXPECT, since ASSERT returns from the function and can't be used in a constructor.
        EXPECT_TRUE(game.WaitUntilPlaying());
        Prepare(game, GetParam());
        EXPECT_TRUE(game.WaitUntilServerKnowsAll());
    }
    static void Prepare(WholeGame& game, const Deed& deed) {
        if (deed.first) {
            Prepare(game, *deed.first);
            Do(game, *deed.first);
        }
        if (deed.prepare) deed.prepare();
    }
    // Until nothing changes any more. Answers how long that took.
    static double Do(WholeGame& game, const Deed& deed) {
        // The deed counts as done when the belongings differ from these and then stay the same for
        // ten seconds. If they change after 3 s and 7 s, the loop ends after 17 s and the answer
        // is 7.
        const std::string before = Belongings();
        std::string last = before;
        Finger finger(game, deed.way);
        const double start = Now();
        for (double changedAt = start;;) {
            // Otherwise the finger goes on after success, so a deed that wrongly counts twice
            // shows as another change. One that never settles runs into the limit of 100 s.
            const bool rests = deed.comesAgain && last != before;
            rests ? game.Run(0.5) : finger.Go();
            if (Now() > start + 100) {
                game.TakePicture(deed.name);
                ADD_FAILURE() << deed.name << " can't be done, or again and again";
                return 0;
            }
            if (std::string next = Belongings(); next != last) {
                last = std::move(next);
                changedAt = Now();
            }
            if (last != before && Now() > changedAt + 10) return changedAt - start;
        }
    }
    static void DisturbServer(Random& chance) {
        constexpr Fault::Kind kinds[] = {Fault::Kind::Delay, Fault::Kind::Fail, Fault::Kind::Drop,
                                         Fault::Kind::LoseAnswer, Fault::Kind::Repeat};
        // The draws come from the same source as the moments of the kills, so one seed repeats
        // both.
        for (int exchange = 1; exchange < 20; ++exchange)
            if (chance.Int(0, 3) == 0)
                Engine::Part<WholeGame::OwnServer>().server->Plan(
                    {kinds[chance.Int(0, 5)], exchange, chance.Unit() * 5});
    }
    // The player's game as it was before the deed.
    void BeginAgain() {
        // No game may be running here, as its folder is deleted and replaced.
        SetDataFolder(folder.path / "game");
        fs::remove_all(DataFolder());
        fs::copy(begun, DataFolder(), fs::copy_options::recursive);
    }

    const TestFolder folder;
    const fs::path tables = folder.path / "tables", begun = folder.path / "begun";
};

// HEARTHFOLD_KILLS=200 for an evening, HEARTHFOLD_SEED for others.
TEST_P(DeedsTest, AreDoneOnceHoweverOftenTheGameIsKilled) {
    const char *const kills = std::getenv("HEARTHFOLD_KILLS"), *const seed = std::getenv("HEARTHFOLD_SEED");
    // Without a seed the test makes the same choices each time.
    Random chance(seed ? std::stoull(seed) : 1);
    std::string after;
    double seconds = 0;
    {
        // The undisturbed run gives what all others are measured by. The braces end it before the
        // folder is needed again.
        BeginAgain();
        WholeGame game({.tables = tables, .startsAt = 600});
        ASSERT_TRUE(game.WaitUntilPlaying());
        seconds = Do(game, GetParam());
        after = Belongings();
    }
    const auto play = [&](WholeGame& game, double howLong) {
        Finger finger(game, GetParam().way);
        for (double left = howLong; left > WholeGame::Step; left -= 0.5) {
            // Compares with the final result, not with the start as Do does: an earlier run may
            // have done the deed already.
            const bool rests = GetParam().comesAgain && Belongings() == after;
            rests ? game.Run(std::min(0.5, left)) : finger.Go(std::min(0.5, left));
        }
    };
    // By default round 0 has a good server and round 1 a bad one.
    for (int round = 0; round < (kills ? std::atoi(kills) : 2) && !HasFailure(); ++round) {
        BeginAgain();
        std::string told = Format("round {0}{1}", round, round % 2 == 1 ? " with a bad server" : "");
        double startsAt = 600;
        // Each run starts 300 s later than the one before: with three runs at 600, 900 and 1200,
        // the last game starts at 1500.
        for (int runs = chance.Int(1, 4); runs > 0; --runs, startsAt += 300) {
            // The kill is the end of this object's scope, whatever is under way then.
            WholeGame game({.tables = tables, .startsAt = startsAt});
            ASSERT_TRUE(game.WaitUntilPlaying()) << told;
            if (round % 2 == 1) DisturbServer(chance);
            // Sometimes it is only the server that does badly.
            const double moment = chance.Int(0, 4) == 0 ? 40 : chance.Unit() * (seconds + 1);
            told += Format(", killed after {0} s", moment);
            play(game, moment);
        }
        SCOPED_TRACE(told);
        WholeGame game({.tables = tables, .startsAt = startsAt});
        ASSERT_TRUE(game.WaitUntilPlaying());
        // Up to 100 s to finish what the kills left undone.
        for (int i = 0; i < 10 && Belongings() != after; ++i) play(game, 10);
        play(game, 10);  // whoever has it all can't have it twice
        EXPECT_EQ(Belongings(), after);
        EXPECT_TRUE(ReturnToBoard(game));
        EXPECT_TRUE(game.WaitUntilServerKnowsAll());
        PlayerProfile theirs;
        const int id = GameRegister::Get<PlayerProfile>().Id();
        // Read from the server's own files into an empty profile. The temporary store lives until
        // the end of the statement, as long as the found account is used.
        theirs.Apply(*server::AccountStore(DataFolder() / "server" / "players").Find(id)->profile, true);
        EXPECT_EQ(BelongingsOf(theirs), Belongings());  // on the way home a marathon of presents may have begun
        if (HasFailure()) game.TakePicture(GetParam().name);
    }
}

INSTANTIATE_TEST_SUITE_P(All, DeedsTest, testing::ValuesIn(AllDeeds),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
}  // namespace hearth
