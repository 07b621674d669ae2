/*
 * Completes quests against a test server and checks that the profile, the home and the server
 * agree afterwards. A QuestGame plays the client: stars are gained and recorded, Complete asks the
 * server and then shows the change, and what was heard is compared in its order. The later cases
 * pull these steps apart: faults in an exchange, a change that is agreed but not yet shown, and
 * progress that is taken back. Each run has its own game, so whatever was fetched from
 * GameRegister must be fetched again after Begin.
 */
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "quests/rules/FirstDialogController.h"
#include "tests/quests/QuestGame.h"
#include "tests/server/TestTables.h"

namespace hearth {
namespace {

using Heard = std::vector<std::string>;

// Holds the running QuestGame, which keeps a reference to the game that Start returns. It
// therefore has to go before that game does.
struct QuestTest : SyncTest {
    QuestTest() { Begin(); }
    ~QuestTest() override { quest.reset(); }
    // A new run of the game; or its first.
    QuestGame& Begin() {
        // Without this the old QuestGame would still live while Start makes the next game, as an
        // assignment drops the old value only after the new one is built.
        quest.reset();
        quest = std::make_unique<QuestGame>(Start());
        return *quest;
    }
    std::unique_ptr<QuestGame> quest;
};

TEST_F(QuestTest, TheStoryOpensWithTheWordsOfItsFirstQuest) {
    int calls = 0;
    // Each call makes a new controller, so it can't be the controller that remembers whether the
    // words were spoken.
    const auto speak = [&] { FirstDialogController().ShowFirstDialog([&] { ++calls; }); };
    speak();
    EXPECT_EQ(quest->heard, Heard{"AppearDialogClosed 1001"});
    quest->Gain(AssetKind::STARS, 5);
    quest->Complete(1001);
    speak();
    // The count covers both calls, so just one of them has run the callback.
    EXPECT_EQ(calls, 1) << "later there is nothing to say";
}

// From the first to the last, each as soon as it can be done. Game and server agree after each, and so does the next
// run of the game.
TEST_F(QuestTest, TheWholeStory) {
    // The story is played with the shipped tables, so the run has to begin again after the server
    // has opened with them.
    OpenServer(ShippedTables());
    QuestGame* now = &Begin();
    std::set<int> done;
    const ResourceManager* resources = &GameRegister::Get<ResourceManager>();
    while (!now->quests.GetQuests().empty()) {
        const Shared<QuestResource> next = now->quests.GetQuests().front();
        if (next->requiredLevel > resources->MaxLevel()) break;  // never opens
        SCOPED_TRACE(next->id);
        now->RaiseLevelTo(next->requiredLevel);
        // Every round starts without stars, so the level alone must not be enough.
        EXPECT_FALSE(now->quests.CanComplete(next->id));
        // Gains just what is missing. With none left and 5 required that is 5, and completing the
        // quest must bring the count back to 0.
        now->Gain(AssetKind::STARS, next->requireStars - now->play.profile.Stars());
        EXPECT_TRUE(now->quests.CanComplete(next->id));
        now->heard.clear();
        ASSERT_EQ(now->Complete(next->id), "yes");
        const std::string id = std::to_string(next->id);
        Heard expected = {"QuestCompletedAndQuestBoxHide " + id, "marker " + id + " goes", "completed " + id,
                          "markers shown"};
        // A quest's closing dialog has the quest's number times 100, so 1001 looks for 100100. If
        // there is one, it is heard second, before the marker goes.
        if (resources->GetDialog(next->id * 100)) expected.insert(expected.begin() + 1, "FinishDialogClosed " + id);
        EXPECT_EQ(now->heard, expected);
        done.insert(next->id);
        EXPECT_EQ(now->play.profile.completedQuestIds, done);
        EXPECT_EQ(now->play.profile.Stars(), 0);
        EXPECT_TRUE(now->quests.IsLatestCompleted(next->id));
        for (const int unlocked : next->UnlockQuestsId()) EXPECT_TRUE(now->quests.IsUnlocked(*now->Quest(unlocked)));
        EXPECT_FALSE(now->home.blocked.Any());
        EXPECT_TRUE(now->home.hud);
        EXPECT_FALSE(now->quests.IsCompletingQuest);
        // Among the quests that are open now, at least one must bring somebody into the house.
        EXPECT_TRUE(std::ranges::any_of(now->quests.GetQuests(), [&](const auto& open) {
            return !now->people.GetCharactersToAppear(open->id).empty();
        })) << "nobody is at home";
        // After 4, 8, 12 and so on the game starts anew, so the story also has to go on from what
        // was saved. The pointers to the old run are replaced with it.
        if (done.size() % 4 == 0) {
            ExpectSameAsServer();
            now = &Begin();
            resources = &GameRegister::Get<ResourceManager>();
        }
    }
    // The loop may end early at a level that can't be reached, so this makes sure that it has
    // played a real part of the story.
    EXPECT_GE(done.size(), 10u);
}

// The first exchange tells the server what the player did, the second asks.
TEST_F(QuestTest, WhateverTheServerDoesTheQuestIsCompletedOnce) {
    // A failed exchange leaves the quest open, so the second tap completes it. If only the answer
    // to the second exchange is lost, the server has already done it: the player hears no, the
    // game learns of it later, and another tap gets no again. A repeated exchange must not charge
    // twice.
    struct {
        Fault::Kind fault;
        int exchange;
        const char* first;   // what the player hears
        const char* second;  // after another tap
    } const cases[] = {
        {Fault::Kind::Fail, 1, "no", "yes"},       {Fault::Kind::Fail, 2, "no", "yes"},
        {Fault::Kind::LoseAnswer, 1, "no", "yes"}, {Fault::Kind::LoseAnswer, 2, "no", "no"},
        {Fault::Kind::Repeat, 2, "yes", "no"},
    };
    for (const auto& [fault, exchange, first, second] : cases) {
        SCOPED_TRACE(std::string(EnumName(fault)) + " " + std::to_string(exchange));
        // The QuestGame goes first because it refers to the game, and both go before their folder
        // is emptied. Each case then starts from nothing.
        quest.reset(), game.reset();
        std::filesystem::remove_all(folder.path);
        OpenServer();
        Begin();
        quest->Gain(AssetKind::STARS, 12);
        const int stars = game->profile.Stars();
        server->Plan({.kind = fault, .exchange = exchange});
        EXPECT_EQ(quest->Complete(1001), first);
        game->engine.RunFor(30);  // the connection is found again
        EXPECT_EQ(quest->Complete(1001), second);
        EXPECT_TRUE(quest->quests.IsCompleted(1001));
        // Quest 1001 costs 5 stars, and they are paid once, however many taps and exchanges it
        // took.
        EXPECT_EQ(game->profile.Stars(), stars - 5);
        ExpectSameAsServer();
    }
}

// The room is repaired before the player's eyes, also when the server says something else meanwhile.
TEST_F(QuestTest, TheChangeWaitsForThePlayer) {
    FakeQuestObjects& gate = quest->home.Build(1001);
    quest->Gain(AssetKind::STARS, 5);
    // The empty callback leaves out PlayCompletion, which QuestGame::Complete would call. So the
    // quest is done, but its change is still to be shown.
    quest->quests.CompleteQuest(quest->Quest(1001), [](bool) {});
    game->Settle();
    game->sync.SetNeedsSync();
    game->sync.SyncNow();
    game->Settle();
    EXPECT_TRUE(quest->quests.IsCompleted(1001));
    EXPECT_FALSE(gate.Object().IsSelfActive()) << "its window is still open";

    quest->heard.clear();
    quest->quests.PlayCompletion(quest->Quest(1001));
    // The fake object takes 2 seconds to come. After 1 second input is blocked and nothing is
    // there yet; after 2.5 seconds it stands and input is free.
    game->engine.RunFor(1);
    EXPECT_TRUE(quest->home.blocked.Any());
    EXPECT_FALSE(gate.Object().IsSelfActive());
    game->engine.RunFor(1.5);
    EXPECT_TRUE(gate.Object().IsSelfActive());
    EXPECT_FALSE(quest->home.blocked.Any());
    EXPECT_TRUE(quest->home.hud);
    // SceneModified is heard here because an object was built for the quest. The story test builds
    // none and doesn't hear it.
    EXPECT_EQ(quest->heard, (Heard{"QuestCompletedAndQuestBoxHide 1001", "marker 1001 goes", "completed 1001",
                                   "SceneModified 1001", "FinishDialogClosed 1001", "markers shown"}));
}

TEST_F(QuestTest, AServerWithAnOlderSaveTakesTheRepairsBack) {
    FakeQuestObjects& gate = quest->home.Build(1001);
    FakeQuestObjects& porch = quest->home.Build(1002);
    porch.dependsOn.push_back(&gate);
    quest->Gain(AssetKind::STARS, 20);
    // The stars must reach the server before its folder is copied, or the older save would have
    // none and the quest couldn't be completed again at the end.
    game->sync.SyncNow();
    game->Settle();
    // The server is closed before its files are copied and, further down, before they are
    // exchanged.
    server.reset();
    std::filesystem::copy(serverFolder, folder.path / "saved", std::filesystem::copy_options::recursive);
    OpenServer();
    ASSERT_EQ(quest->Complete(1001), "yes");
    ASSERT_EQ(quest->Complete(1002), "yes");
    // Longer than the 2 seconds in which a fake object appears, so both repairs are visible before
    // they are taken back.
    game->engine.RunFor(3);
    ASSERT_TRUE(porch.Object().IsSelfActive());

    server.reset();
    // The newer save has to be gone first, since a folder can't be renamed onto one that still has
    // something in it.
    std::filesystem::remove_all(serverFolder);
    std::filesystem::rename(folder.path / "saved", serverFolder);
    OpenServer();
    game->sync.SetNeedsSync();
    game->sync.SyncNow();
    game->engine.RunFor(30);
    EXPECT_FALSE(quest->quests.IsCompleted(1001));
    EXPECT_FALSE(gate.Object().IsSelfActive());
    EXPECT_FALSE(porch.Object().IsSelfActive());
    EXPECT_TRUE(quest->quests.CanComplete(1001));
}

// Its awards were still flying, and the home waited for its change.
TEST_F(QuestTest, ARepairThatIsTakenBackUnseenHoldsNothingUp) {
    quest->Gain(AssetKind::STARS, 5);
    quest->quests.CompleteQuest(quest->Quest(1001), [](bool) {});
    game->Settle();
    ASSERT_TRUE(quest->quests.IsCompleted(1001));
    bool hasHomeChanged = false;
    // The listener is added after the completion, so only what the revert causes is counted.
    quest->quests.Invalidated.Add([&] { hasHomeChanged = true; });
    // Does by hand what an older save would do: the quest is no longer completed, and then
    // everybody is told.
    game->profile.completedQuestIds.clear();
    game->sync.ProgressReverted.Raise();
    EXPECT_TRUE(hasHomeChanged);
    EXPECT_FALSE(quest->quests.IsChangeToCome(1001));
}

// The board of an event has quests of its own, for the same stars.
TEST_F(QuestTest, AnEventsQuestsAreCompletedOnItsBoard) {
    const std::filesystem::path tables = CopyTables(folder.path / "tables");
    LeaveOneEvent(tables, 1);
    OpenServer(tables);
    Begin();
    // Fetched after Begin, because the run before it had services of its own.
    CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    const BoardQuestService& service = GameRegister::Get<BoardQuestService>();
    EXPECT_TRUE(service.ActiveQuests().empty()) << "on the main board";
    board.BoardId = 1;
    quest->Gain(AssetKind::STARS, 20);
    // Keeps the quest itself, as the list of active quests changes once it is completed.
    const auto first = service.ActiveQuests().front();
    const int stars = game->profile.Stars();
    std::string answer;
    GameRegister::Get<BoardQuestService>().CompleteQuest(first, [&](bool isDone) { answer = isDone ? "yes" : "no"; });
    game->Settle();
    EXPECT_EQ(answer, "yes");
    EXPECT_EQ(game->profile.Stars(), stars - first->requireStars);
    EXPECT_TRUE(service.IsCompleted(*first));
    EXPECT_FALSE(service.ActiveQuests().empty()) << "it has unlocked others";
    // A board's quest must not be entered among those of the main story.
    EXPECT_TRUE(game->profile.completedQuestIds.empty());
}

}  // namespace
}  // namespace hearth
