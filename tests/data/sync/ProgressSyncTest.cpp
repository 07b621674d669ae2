/*
 * Plays whole runs of the game against a real local server and checks that both end up with the
 * same profile, whatever happens to the exchanges between them. A test usually starts a run,
 * changes the board through Merge or Move, lets a sync go out by hand or by time, and compares
 * with ExpectSameAsServer. Faults are planned on the server beforehand and hit the coming
 * exchanges by number, counted from 1. The runs share the objects in GameRegister, so one must be
 * gone before the next is made, and a reference from Start dies with the next Start.
 */
#include <boost/json/parse.hpp>
#include <boost/mp11/algorithm.hpp>

#include "SyncGame.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/ServerClock.h"
#include "data/store/LocalStore.h"
#include "data/sync/AskServer.h"
#include "engine/base/PendingWork.h"
#include "engine/base/Text.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/message/ShopMessages.h"
#include "server/core/AccountStore.h"
#include "tests/server/TestTables.h"

namespace hearth {
namespace {

using Heard = std::vector<std::string>;

// Indexes 30 and 31, so Move(Box, Free) swaps two neighbouring entries of mergeGrid. Box has to
// hold an item when a game begins, because Merge reads the old uid from it without a check for
// null.
constexpr int Box = 4 * 7 + 2, Free = 4 * 7 + 3;  // cells of the first board

// What a request asks the server to be told first.
struct Question {
    // The callbacks keep a pointer to this Question, so it must outlive the exchange it waits for.
    // The answer stays "waits" until one of the two is called, which lets a test tell a request
    // that is held back from one that was let through or refused.
    std::function<void()> Asked(SyncGame& game) {
        return [this, &game] {
            game.sync.SyncIfNeedAndThen([this] { answer = "go on"; },
                                        [this](ServerResultCode code) { answer = EnumName(code); });
        };
    }
    std::string answer = "waits";
};

TEST_F(SyncTest, TheFirstLoginBringsTheWholeGame) {
    SyncGame& first = Start();
    EXPECT_TRUE(first.login->IsOk());
    EXPECT_GT(first.profile.Id(), 0);
    EXPECT_EQ(first.login->profileStructure->loginCount, 1);
    EXPECT_TRUE(GameRegister::Get<ConfigService>().IsConfigActual());
    EXPECT_TRUE(first.profile.mergeGrid[Box]);
    const int id = first.profile.Id(), uid = first.Merge(Box);
    // One frame is enough to get the merge into the local store. Without it the next run would
    // have nothing newer than the login to show before it reaches the server.
    first.engine.RunFrame(0.02);

    // The old run is let go first, because the assignment alone would build the new one while the
    // old still lived. Start() would not do here: it logs in at once, and the profile is to be
    // read before that.
    game.reset();
    game = std::make_unique<SyncGame>();
    EXPECT_EQ(game->profile.Id(), id);  // before the server has said a word
    EXPECT_EQ(game->UidAt(Box), uid);
    game->LogIn();
    EXPECT_EQ(game->UidAt(Box), uid);
    EXPECT_EQ(game->login->profileStructure->loginCount, 2);
    EXPECT_TRUE(game->heard.empty());
    ExpectSameAsServer();
}

// Each number, flag, text and set that a player has is changed and sent. What is then as it was is the server's alone.
// A new field that play changes is also named in SyncStateStructure, ProgressSyncService::PackState and
// server/requests/Sync.cpp, or the next answer takes it away.
TEST_F(SyncTest, WhatPlayChangesIsStillThereAfterAnExchange) {
    SyncGame& play = Start();
    play.engine.RunFor(2);  // no time may lie ahead of the server's
    ProfileStructure changed = play.profile.ToStructure();
    // Walks the described members of the structure, so a field added there is tested without a
    // change here. Types that none of the three branches names, such as the grid, keep their
    // value.
    boost::mp11::mp_for_each<boost::describe::describe_members<ProfileStructure, boost::describe::mod_any_access>>(
        [&](const auto& field) {
            auto& value = changed.*field.pointer;
            using Value = std::remove_cvref_t<decltype(value)>;
            // A count of 5 becomes 6 and a flag that is false becomes true. A flag that is true
            // stays so, since 2 cast to bool is true again.
            if constexpr (std::is_arithmetic_v<Value>) value = static_cast<Value>(value + 1);
            if constexpr (std::is_same_v<Value, std::string>) value += "1";
            if constexpr (std::is_same_v<Value, Maybe<std::set<int>>>) value = std::set{1};
        });
    play.profile.Apply(changed, true);
    // Gives the exchange a recorded action to carry beside the changed fields. It comes before the
    // snapshot below, so the new uid belongs to what is expected back.
    play.Merge(Box);
    const auto fields = [&] { return boost::json::parse(ToJson(play.profile.ToStructure())).as_object(); };
    const boost::json::object sent = fields();
    play.sync.SyncNow();
    play.Settle();
    std::set<std::string> taken;
    for (const auto& [name, value] : fields())
        if (value != sent.at(name)) taken.insert(name);
    // These are the fields in which the answer overruled the game. A name too many here means that
    // a change made by play was lost on the way; one too few, that the server has begun to accept
    // a value it used to decide itself.
    EXPECT_EQ(taken,
              (std::set<std::string>{"adsViews", "completedQuestIds", "id", "level", "name", "unlockedItemIds"}));
}

TEST_F(SyncTest, SendsAfterAMinuteOrFiftyActions) {
    SyncGame& play = Start();
    // Half a minute passes before the first action, to show that the minute runs from the action
    // and not from the login. The merge at 30 still waits at 89 and is gone by 91.
    play.engine.RunFor(30);
    play.Merge(Box);
    play.engine.RunFor(59);
    EXPECT_EQ(play.records.PendingActionCount(), 1);
    play.engine.RunFor(2);
    EXPECT_TRUE(play.records.IsEmpty());
    // A move records no action and just marks the board as changed, yet the same minute has to
    // send it.
    play.Move(Box, Free);
    play.engine.RunFor(61);
    EXPECT_FALSE(play.sync.HasPendingSync());
    // With 49 actions a second changes nothing; the fiftieth sends them all within the next
    // second, long before the minute is over.
    for (int i = 0; i < 49; ++i) play.Merge(Free);
    play.engine.RunFor(1);
    EXPECT_EQ(play.records.PendingActionCount(), 49);
    play.Merge(Free);
    play.engine.RunFor(1);
    EXPECT_TRUE(play.records.IsEmpty());
    ExpectSameAsServer();
}

TEST_F(SyncTest, WhatIsDoneWhileAnAnswerIsAwaitedGoesOn) {
    SyncGame& play = Start();
    server->Plan({.kind = Fault::Kind::Delay, .seconds = 5});
    play.Merge(Box);
    play.sync.SyncNow();
    play.engine.RunFor(2);
    // Made two seconds into a five second wait, so the answer describes a board without it.
    // Applying that answer must leave the new uid in place and keep the one action for the next
    // exchange.
    const int uid = play.Merge(Box);
    play.Settle();
    EXPECT_EQ(play.UidAt(Box), uid);
    EXPECT_EQ(play.records.PendingActionCount(), 1);

    server->Plan({.kind = Fault::Kind::Delay, .seconds = 5});
    play.sync.SyncNow();
    play.engine.RunFor(2);
    // The harder half: a move leaves no action behind that could show the answer to be out of
    // date. The item must still not jump back to Box.
    play.Move(Box, Free);
    play.Settle();
    EXPECT_EQ(play.UidAt(Free), uid);
    play.engine.RunFor(61);
    ExpectSameAsServer();
}

// The answer lay there when the machine woke, with the time of the evening before.
TEST_F(SyncTest, WhatTimeItIsIsAskedAgainAfterASleep) {
    SyncGame& play = Start();
    for (const int days : {1, 30}) {
        play.Merge(Box);
        play.sync.SyncNow();
        // Lets the server finish without running a frame of the game, so the answer lies unread
        // when the clock jumps by 86400 or 2592000 seconds.
        PendingWork::AwaitTurn(0);
        Clock::Get().Advance(days * 86400.0);
        // The first pass takes the stale answer with its old time; the second leaves room for the
        // exchange that asks again. One second of difference is allowed below.
        play.Settle();
        play.Settle();
        const auto now = Clock::Get().Now().time_since_epoch() / std::chrono::seconds(1);
        EXPECT_NEAR(static_cast<double>(GameRegister::Get<ServerClock>().Now()), static_cast<double>(now), 1) << days;
    }
    EXPECT_TRUE(play.heard.empty());
    ExpectSameAsServer();
}

// A refusal is no lost connection: nothing is tried again, the merge is undone and the player
// hears "reverted" once. Nothing is pending afterwards, but the error stays readable through
// HasSyncError.
TEST_F(SyncTest, TheServersStateWinsWhenItRefuses) {
    SyncGame& play = Start();
    const int before = play.UidAt(Box);
    play.Merge(Box);
    server->RefuseNextSync();
    play.sync.SyncNow();
    play.Settle();
    EXPECT_EQ(play.heard, Heard{"reverted"});
    EXPECT_EQ(play.UidAt(Box), before);
    EXPECT_FALSE(play.sync.HasPendingSync());
    EXPECT_TRUE(play.sync.HasSyncError());
    ExpectSameAsServer();
}

TEST_F(SyncTest, ARequestWaitsUntilTheServerHasAllProgress) {
    SyncGame& play = Start();
    Question first, second, third;
    // With nothing to send the callback runs inside the call itself, before any frame, as the next
    // line expects.
    first.Asked(play)();
    EXPECT_EQ(first.answer, "go on");  // there is nothing to send

    server->Plan({.kind = Fault::Kind::Delay, .seconds = 5});
    play.Merge(Box);
    play.sync.SyncNow();
    // Made after the first exchange left, so the end of that one is not enough for the question.
    // It has to wait for a second exchange that carries this merge, which is why Settle is called
    // twice below.
    play.Merge(Box);
    second.Asked(play)();
    play.engine.RunFor(2);
    EXPECT_EQ(second.answer, "waits");
    const int uid = play.Merge(Box);
    play.Settle();
    play.Settle();
    EXPECT_EQ(second.answer, "go on");
    EXPECT_TRUE(play.records.IsEmpty());
    EXPECT_EQ(play.UidAt(Box), uid);

    server->Plan({.kind = Fault::Kind::Drop});
    play.Merge(Box);
    // Here the waiting request is told of the failure within 0.2 seconds instead of being held
    // until the connection is back. The merge itself is not given up, and the Settle that follows
    // brings it to the server.
    third.Asked(play)();
    play.engine.RunFor(0.2);
    EXPECT_EQ(third.answer, "NET_CONNECT_ERROR");
    play.Settle();
    ExpectSameAsServer();
}

TEST_F(SyncTest, WhoFailsKeepsNobodyElseWaiting) {
    SyncGame& play = Start();
    server->Plan({.kind = Fault::Kind::Delay, .seconds = 1});
    play.Merge(Box);
    play.sync.SyncNow();
    // This waiter stands before the other one and throws when its turn comes. The exception must
    // neither stop the one behind it nor leave the frame loop, where it would fail the test.
    play.sync.SyncIfNeedAndThen([] { throw Error("a window"); }, nullptr);
    Question other;
    other.Asked(play)();
    play.Settle();
    EXPECT_EQ(other.answer, "go on");
}

// Exchange 1 fails and gives "Started", the automatic retry loses its answer and gives
// "StillFailed", and then 30 seconds pass without another try. The player's first retry is
// exchange 3, which fails as well; the second is exchange 4 and gets through.
TEST_F(SyncTest, ALostConnectionIsTriedOnceAndThenWhenThePlayerSays) {
    SyncGame& play = Start();
    for (int i = 1; i <= 3; ++i)
        server->Plan({.kind = i == 2 ? Fault::Kind::LoseAnswer : Fault::Kind::Fail, .exchange = i});
    const int uid = play.Merge(Box);
    play.sync.SyncNow();
    play.engine.RunFor(30);
    EXPECT_EQ(play.heard, (Heard{"Started", "StillFailed"}));
    Question question;
    // Asked while the game waits for the player to retry, a request is refused at once and does
    // not queue up behind the recovery.
    question.Asked(play)();
    EXPECT_EQ(question.answer, "NET_CONNECT_ERROR");
    EXPECT_TRUE(play.sync.RetryRecovery());
    play.engine.RunFor(30);
    EXPECT_TRUE(play.sync.RetryRecovery());
    play.engine.RunFor(30);
    EXPECT_EQ(play.heard, (Heard{"Started", "StillFailed", "StillFailed", "Succeeded"}));
    // There is nothing left to recover, and the return value says so.
    EXPECT_FALSE(play.sync.RetryRecovery());
    EXPECT_EQ(play.UidAt(Box), uid);
    EXPECT_TRUE(play.records.IsEmpty());
    ExpectSameAsServer();
}

TEST_F(SyncTest, ItemsThatWereOnlyMovedStayWhereTheyAre) {
    SyncGame& play = Start();
    // The server has taken the merge but the game doesn't know it, and the retry fails too. So the
    // state that recovery brings later shows the item in Box, while the player has put it in Free.
    server->Plan({.kind = Fault::Kind::LoseAnswer});
    server->Plan({.kind = Fault::Kind::Fail, .exchange = 2});
    const int uid = play.Merge(Box);
    play.sync.SyncNow();
    play.Settle();
    play.Move(Box, Free);  // while a state waits that shows it elsewhere
    play.Settle();
    EXPECT_TRUE(play.sync.RetryRecovery());
    play.Settle();
    EXPECT_EQ(play.UidAt(Free), uid);
    ExpectSameAsServer();

    // And the same over a crash.
    server->Plan({.kind = Fault::Kind::LoseAnswer});
    server->Plan({.kind = Fault::Kind::Fail, .exchange = 2});
    play.Merge(Free);
    play.sync.SyncNow();
    play.Settle();
    play.Move(Free, Box);
    const int moved = play.UidAt(Box);
    // The frame stores the move, and the run then ends with its recovery still open. The next
    // login has to settle the lost answer and still respect the move.
    play.engine.RunFrame(0.02);
    EXPECT_EQ(Start().UidAt(Box), moved);
    ExpectSameAsServer();
}

// The first merge is stored by a frame, the second goes out with no frame after it, and the third
// is made by the next run. If the new run sent again what the server already had, the daily count
// at the end would exceed 3.
TEST_F(SyncTest, WhatWentOutIsKnownAfterACrash) {
    SyncGame& play = Start();
    play.Merge(Box);
    play.engine.RunFrame(0.02);
    play.Merge(Box);
    play.sync.SyncNow();
    PendingWork::AwaitTurn(0);  // the server has counted the merges, and the game hasn't come to the end of its frame
    const int uid = Start().Merge(Box);
    game->sync.SyncNow();
    game->Settle();
    EXPECT_EQ(game->UidAt(Box), uid);
    ExpectSameAsServer();
    server::AccountStore accounts(serverFolder / "players");
    EXPECT_EQ(accounts.Find(game->profile.Id())->daily.done[ProductType::DailyQuest_MergeItems], 3);
}

// At most what the server has not heard yet; when it is the server's own, the last that it has heard. And then the
// player is told.
TEST_F(SyncTest, ADamagedFileCostsLittle) {
    struct {
        const char* file;
        // It is used as an index into seen: 0 is the board before any merge, 1 the one the server
        // was sent, 2 the one known to the device alone. Less than 2 means that play is gone, so
        // the player must be told once.
        int merges;  // of two, of which one was sent
    } const cases[] = {{"preferences.json", 2},        {"ostrel-db/configs.db", 2}, {"ostrel-db/settings.db", 2},
                       {"ostrel-db/journal", 2},       {"ostrel-db/profile.db", 1}, {"ostrel-db/sync_records.db", 1},
                       {"server/players/1001.json", 0}};
    for (const auto& [file, merges] : cases) {
        // An empty optional removes the file, a filled one puts other content in its place.
        for (const std::optional<std::string>& content : {std::optional<std::string>(), {"\1\0rubbish"}}) {
            SCOPED_TRACE(Format("{0} {1}", file, content ? "damaged" : "missing"));
            game.reset();
            server.reset();
            std::filesystem::remove_all(folder.path);
            OpenServer();
            std::vector<int> seen{Start().UidAt(Box)};
            const auto merge = [&] { seen.push_back(game->Merge(Box)); };
            const auto send = [&] {
                game->sync.SyncNow();
                game->Settle();
            };
            merge();
            send();
            merge();
            // Puts the second merge on disk without sending it. Otherwise the cases that expect 2
            // would depend on when a frame happens to write.
            GameRegister::Get<LocalStore>().Flush();
            // Game and server are both closed before the file is touched, so neither can write its
            // own copy over the damage.
            game.reset();
            server.reset();
            std::filesystem::remove(folder.path / file);
            if (content) ReplaceFile(folder.path / file, *content);
            OpenServer();

            EXPECT_EQ(Start().UidAt(Box), seen.at(static_cast<std::size_t>(merges)));
            EXPECT_EQ(game->losses, merges < 2);
            ExpectSameAsServer();
            // Surviving the start is not enough: uids and records must still fit the server's, so
            // one more merge has to go through.
            merge();
            send();
            EXPECT_EQ(game->UidAt(Box), seen.back());
            ExpectSameAsServer();
        }
    }
}

// The device couldn't save, or got an older copy of its files back. What the server has heard since then stands.
TEST_F(SyncTest, ADeviceThatForgotTakesNothingBack) {
    const auto send = [&] {
        game->sync.SyncNow();
        game->Settle();
    };
    const auto sell = [&] {
        // The uid has to be read before the cell is emptied, since UidAt gives 0 for an empty one.
        game->sync.RecordAction({.action = MergeActionType::Sell, .sourceItemUids = {game->UidAt(Box)}});
        game->profile.mergeGrid[Box] = nullptr;
    };
    const struct {
        const char* what;
        std::function<void()> before, after;
    } cases[] = {{"merges", [&] { game->Merge(Box); }, [&] { game->Merge(Box); }},
                 {"moves", [&] { game->Merge(Box); }, [&] { game->Move(Box, Free); }},
                 {"a sale", [&] { game->Merge(Box); }, sell},
                 {"moves alone", [] {}, [&] { game->Move(Box, Free); }}};
    for (const auto& [what, before, after] : cases)
        for (const int exchanges : {1, 3}) {
            SCOPED_TRACE(Format("{0}, {1}", what, exchanges));
            game.reset();
            server.reset();
            std::filesystem::remove_all(folder.path);
            OpenServer();
            Start();
            before();
            GameRegister::Get<LocalStore>().Flush();
            // This copy is the past the device falls back to. It is taken after a flush, so it
            // holds the play of before but nothing of what follows.
            std::filesystem::copy(folder.path / "ostrel-db", folder.path / "copy");
            for (int i = 0; i < exchanges; ++i) {
                // A sale leaves Box empty, and later rounds then have nothing to work on. They
                // still call send, so with 3 exchanges the copy can lie several behind.
                if (game->UidAt(Box)) after();
                send();
            }
            const std::string last = TextOf(game->profile);
            game.reset();
            std::filesystem::remove_all(folder.path / "ostrel-db");
            std::filesystem::rename(folder.path / "copy", folder.path / "ostrel-db");

            EXPECT_EQ(TextOf(Start().profile), last);
            EXPECT_EQ(game->losses, 0);
            ExpectSameAsServer();
        }
}

// Whether it comes to somebody who has played before, or on the very first day.
TEST_F(SyncTest, AFaultyConfigurationOfTheServerCostsNothing) {
    for (const bool isFirstDay : {false, true}) {
        SCOPED_TRACE(isFirstDay);
        game.reset();
        server.reset();
        std::filesystem::remove_all(folder.path);
        OpenServer();
        // Skipped for the first day, where the very first login already meets the faulty table.
        if (!isFirstDay) Start();
        const auto content = CopyTables(folder.path / "content");
        ChangeTable(content, "configs/parameters.json", R"("level.up.auto": "0")", R"("level.up.auto": "no")");
        OpenServer(content, true);
        // The second run begins from what the first has stored under the faulty table, so a bad
        // configuration that was kept would show here.
        for (int run = 0; run < 2; ++run) {
            Start().Merge(Box);
            // Just over the minute, so the merge goes out by itself. The next one is merely stored
            // by a frame and has to come back through the restart.
            game->engine.RunFor(61);
            EXPECT_TRUE(game->records.IsEmpty());
            const int uid = game->Merge(Box);
            game->engine.RunFrame(0.02);
            EXPECT_EQ(Start().UidAt(Box), uid);
            ExpectSameAsServer();
        }
    }
}

// The tests that buy it expect 80 credits more, so a purchase counted twice would show as 160.
Shared<PurchaseRequest> PackOfCrystals() {
    const auto purchase = MakeShared<PurchaseRequest>();
    purchase->purchaseKey = "hearthfold.currency.credits.1";
    purchase->withdrawKind = AssetKind::CASH;
    return purchase;
}

TEST_F(SyncTest, APurchaseWhoseAnswerWasLostCountsOnce) {
    SyncGame& play = Start();
    const int credits = play.profile.Credits();
    server->Plan({.kind = Fault::Kind::LoseAnswer});
    play.client.Send(PackOfCrystals());
    play.engine.RunFor(0.1);
    // The game ends before it learns what became of the purchase, so the new login has to bring
    // the credits. From here on play refers to a run that is gone, and game is used instead.
    Start();
    EXPECT_EQ(game->profile.Credits(), credits + 80);
    EXPECT_TRUE(game->heard.empty());
    ExpectSameAsServer();
}

// Nobody has to read that something failed which only has to wait.
TEST_F(SyncTest, WhoeverGoesOnRightAfterALostAnswerIsServed) {
    SyncGame& play = Start();
    // Each pause is shorter than the second by which the recovery's answer is delayed, so the next
    // purchase falls into the recovery, as IsRecovering confirms.
    for (const double pause : {0.0, 0.02, 0.5}) {
        SCOPED_TRACE(pause);
        server->Plan({.kind = Fault::Kind::LoseAnswer});
        server->Plan({.kind = Fault::Kind::Delay, .exchange = 2, .seconds = 1});  // it asks what became of it
        std::string told;
        const auto ask = [&] {
            AskServer<PurchaseResponse>(
                PackOfCrystals(),
                [&](const PurchaseResponse& response) {
                    play.sync.ApplyProfile(*response.profileStructure, true);
                    told += "served ";
                },
                [&](ServerResultCode) { told += "lost "; });
        };
        ask();
        while (told.empty()) play.engine.RunFor(0.02);
        if (pause > 0) play.engine.RunFor(pause);
        EXPECT_TRUE(play.sync.IsRecovering());
        const int uid = play.Merge(Box);
        ask();
        play.engine.RunFor(5);
        // The first purchase may report its loss, but the second waits for the recovery and is
        // served without a word of failure. The merge made meanwhile stays too.
        EXPECT_EQ(told, "lost served ");
        EXPECT_EQ(play.UidAt(Box), uid);
        ExpectSameAsServer();
    }
}

// A point of energy comes back while the game asks what became of it.
TEST_F(SyncTest, WhatALostAnswerGaveOutlivesWhatTimeDoes) {
    SyncGame& play = Start();
    const int credits = play.profile.Credits();
    server->Plan({.kind = Fault::Kind::LoseAnswer});
    server->Plan({.kind = Fault::Kind::Delay, .exchange = 2, .seconds = 3});
    play.client.Send(PackOfCrystals());
    play.engine.RunFor(2);
    // Two seconds into a recovery whose answer takes three. The point of energy is a change of the
    // game's own, and it must not make the game prefer its state to the one that holds the 80
    // credits.
    play.RestoreEnergy();
    play.Settle();
    play.engine.RunFor(61);
    EXPECT_EQ(play.profile.Credits(), credits + 80);
    ExpectSameAsServer();
}

// A letter has come to the tablet, and the phone hears of it in the middle of a game.
TEST_F(SyncTest, NewsOfAnotherDeviceCostNothing) {
    const auto content = CopyTables(folder.path / "content");
    ReplaceFile(content / "rules/gifts.json", R"([{"awards": "CREDITS:5", "fromLevel": 2, "messageEn": "Hello"}])");
    OpenServer(content);
    const auto tabletGetsLetter = [&] {
        // The tables are changed on disk, so the server is opened again to use them, and the
        // tablet's login fetches the letter. The text is altered afterwards so that the next call
        // brings a second letter: 5 credits, then 10.
        OpenServer(content);
        SamePlayer(*server).Login();
        ChangeTable(content, "rules/gifts.json", R"("Hello)", R"("Hello again, )");
    };
    SyncGame& play = Start();
    const int credits = play.profile.Credits();
    ChangeTable(content, "rules/gifts.json", R"("fromLevel": 2)", R"("fromLevel": 1)");
    tabletGetsLetter();
    play.Merge(Box);
    server->Plan({.kind = Fault::Kind::Delay, .seconds = 3});
    play.sync.SyncNow();
    play.engine.RunFor(1);
    const int uid = play.Merge(Box);
    play.engine.RunFor(5);
    EXPECT_EQ(play.UidAt(Box), uid);
    EXPECT_EQ(play.profile.Credits(), credits + 5);
    ExpectSameAsServer();

    tabletGetsLetter();
    // Gives the question something to send, which is how the phone comes to hear of the second
    // letter. Play that time alone made is not to be reported as lost.
    play.RestoreEnergy();
    Question question;
    question.Asked(play)();
    play.engine.RunFor(1);
    EXPECT_EQ(question.answer, "go on");
    EXPECT_EQ(play.profile.Credits(), credits + 10);
    EXPECT_EQ(play.losses, 0);
    ExpectSameAsServer();
}

// The repair is done already. Nothing else would tell the phone, on which nobody plays on.
TEST_F(SyncTest, ARefusalTellsWhatAnotherDeviceHasDone) {
    SyncGame& play = Start();
    // The stars go to the server with the recorded action, so the tablet finds them there when it
    // pays for the repair.
    play.profile.SetStars(20);
    play.sync.RecordAction({.action = MergeActionType::Sell});
    play.sync.SyncNow();
    play.Settle();
    CompleteQuestRequest repair;
    repair.questId = 1001;
    TestPlayer tablet = SamePlayer(*server);
    tablet.Login();
    EXPECT_TRUE(tablet.Ask<CompleteQuestResponse>(repair).IsOk());
    std::string answer;
    // The handler notes the code and applies no profile. The finished quest must therefore reach
    // the phone through the synchronisation, for which the second Settle leaves time.
    AskServer<CompleteQuestResponse>(
        MakeShared(repair), [&](const auto& response) { answer = EnumName(response.ResultCode()); }, nullptr);
    play.Settle();
    play.Settle();
    EXPECT_EQ(answer, "QUEST_COMPLETE_ERROR");
    EXPECT_TRUE(play.profile.completedQuestIds.contains(1001));
    ExpectSameAsServer();
}

// The phone hears of it while it is open, and at its next start.
TEST_F(SyncTest, WhatWasBegunAnewElsewhereIsNoLoss) {
    for (const bool isOpen : {true, false}) {
        SCOPED_TRACE(isOpen);
        SyncGame& phone = Start();
        phone.Merge(Box);
        phone.sync.SyncNow();
        phone.Settle();
        TestPlayer tablet = SamePlayer(*server);
        tablet.Login();
        WipeProgressRequest wipe;
        wipe.confirmationCode = "1234";
        ASSERT_TRUE(tablet.Ask<WipeProgressResponse>(wipe).IsOk());
        tablet.Login();
        // Play in a house that no longer exists. It has to give way to the new one without
        // counting as a loss.
        phone.Merge(Box);

        int told = 0;
        if (isOpen) {
            phone.sync.BegunAnew.Add([&] { ++told; });
            phone.sync.SyncNow();
            phone.Settle();
        } else {
            phone.engine.RunFrame(0.02);
            game.reset();
            // Built without Start, because the login is what tells of the new beginning and the
            // handler must be attached before it.
            game = std::make_unique<SyncGame>();
            game->sync.BegunAnew.Add([&] { ++told; });
            game->LogIn();
        }
        EXPECT_EQ(told, 1);
        EXPECT_EQ(game->losses, 0);
        ExpectSameAsServer();
        game->Merge(Box);
        game->sync.SyncNow();
        game->Settle();
        // One more exchange shows that the news was taken in and is not told again.
        EXPECT_EQ(told, 1);
        ExpectSameAsServer();
    }
}

// The player hasn't heard of it, and taps on something that was offered in the house that is gone.
TEST_F(SyncTest, NothingIsBoughtForAHouseThatWasBegunAnewElsewhere) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"nothing to tell", [] {}},
        {"something to tell", [&] { game->Merge(Box); }},
        {"the answer that tells of it was lost", [&] {
             // The first exchange doesn't arrive; the second does, but its answer with the news is
             // lost. The purchase then meets a game that is recovering and doesn't know why.
             server->Plan({.kind = Fault::Kind::Drop});
             server->Plan({.kind = Fault::Kind::LoseAnswer, .exchange = 2});
             game->sync.SendProfileName();
             game->engine.RunFor(1);
         }}};
    for (const auto& [what, before] : cases) {
        SCOPED_TRACE(what);
        SyncGame& phone = Start();
        TestPlayer tablet = SamePlayer(*server);
        tablet.Login();
        WipeProgressRequest wipe;
        wipe.confirmationCode = "1234";
        ASSERT_TRUE(tablet.Ask<WipeProgressResponse>(wipe).IsOk());
        // Read after the wipe, so this is the balance of the new house. The phone must end with
        // the same, without the 80 of the purchase.
        const int credits = tablet.Login().profileStructure->credits;

        int told = 0;
        phone.sync.BegunAnew.Add([&] { ++told; });
        before();
        AskServer<PurchaseResponse>(PackOfCrystals(), nullptr, nullptr);
        phone.Settle();
        // Needed where recovery has stopped to wait for the player; the result is ignored because
        // the cases share this line.
        phone.sync.RetryRecovery();
        phone.engine.RunFor(2);
        EXPECT_EQ(told, 1);
        EXPECT_EQ(phone.profile.Credits(), credits);
        ExpectSameAsServer();
    }
}

// It is nobody's business until it fails twice.
TEST_F(SyncTest, AQuestionForNewsMayBeLost) {
    SyncGame& phone = Start();
    const auto tabletMerges = [&] {
        TestPlayer tablet = SamePlayer(*server);
        tablet.Login();
        // Takes the next uid of the tablet's own sequence, so the phone can recognise the other
        // device's item in Box.
        tablet.profile->mergeGrid[Box]->uid = ++tablet.profile->gridItemUidSeq;
        tablet.Sync({tablet.State({MergeActionType::Merge})});
        return tablet.profile->gridItemUidSeq;
    };
    const struct {
        int lost;
        Heard heard;
    } cases[] = {{0, {"reverted"}}, {1, {"reverted"}}, {2, {"Started", "Succeeded", "reverted"}}};
    // The handler below holds a reference to this, so it is reset for each case and not declared
    // anew. With one question lost it must stay false; with two, the third exchange succeeds and
    // the sign has been seen.
    bool isSeen = false;  // the sign of a lost connection
    GameRegister::Get<NetworkMonitor>().StateChanged.Add(
        [&](const NetworkStateEventArgs& state) { isSeen |= !state.reachable; });
    for (const auto& [lost, heard] : cases) {
        SCOPED_TRACE(lost);
        const int uid = tabletMerges();
        for (int i = 1; i <= lost; ++i) server->Plan({.kind = Fault::Kind::Drop, .exchange = i});
        phone.heard.clear();
        isSeen = false;
        phone.sync.AskForNews();
        phone.engine.RunFor(2);
        EXPECT_EQ(phone.heard, heard);
        EXPECT_EQ(isSeen, lost == 2);
        EXPECT_EQ(phone.UidAt(Box), uid);
        EXPECT_EQ(phone.losses, 0);
    }
}

TEST_F(SyncTest, HoweverManyAnswersAreLostTheGameGoesOn) {
    SyncGame& play = Start();
    for (int i = 1; i <= 25; ++i) server->Plan({.kind = Fault::Kind::LoseAnswer, .exchange = i});
    play.Merge(Box);
    play.sync.SyncNow();
    // Makes 23 passes, from 2 to 24, each letting the running exchange end before the next try is
    // asked for.
    for (int i = 2; i < 25; ++i) {
        play.Settle();
        play.sync.RetryRecovery();
    }
    play.Settle();
    // Played on top of all the lost answers. The last retry and the minute after it must bring
    // this uid to the server with no loss reported.
    const int uid = play.Merge(Box);
    play.sync.RetryRecovery();
    play.engine.RunFor(61);
    EXPECT_EQ(play.UidAt(Box), uid);
    EXPECT_EQ(play.losses, 0);
    ExpectSameAsServer();
}

// The server of a game in which an event runs from the first day on.
struct EventSyncTest : SyncTest {
    // The base has already opened a server with the usual tables; it is replaced before the first
    // login, so the player's game begins with the event in it.
    EventSyncTest() {
        const auto content = CopyTables(folder.path / "content");
        LeaveOneEvent(content, 1);
        OpenServer(content);
        Start();
    }
    void MergeOnEventBoard() {
        CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
        // RecordAction is given no board, so the current one decides where the action belongs. It
        // has to go back to 0 at the end, or later merges on the first board would be filed under
        // the event.
        board.BoardId = 1;
        Shared<GridItem>& cart = board.Grid().at(4 * 7 + 2);
        const int source = cart->uid;
        cart = game->profile.AssignUid(GridItem::Create(cart->ItemRes));
        game->sync.RecordAction({.sourceItemUids = {source}});
        board.BoardId = 0;
    }
};

// Three merges on boards 0, 1 and 0 make two states, not three: the last joins the state that
// board 0 already has.
TEST_F(EventSyncTest, EachBoardIsSentWithItsOwnActions) {
    game->Merge(Box);
    MergeOnEventBoard();
    const int uid = game->Merge(Box);
    const auto& states = game->records.SyncStates();
    ASSERT_EQ(states.size(), 2u);
    EXPECT_TRUE(states[0].boardId == 0 && states[0].inventory);
    EXPECT_TRUE(states[1].boardId == 1 && !states[1].inventory) << "an event's board has none";
    game->sync.SyncNow();
    game->Settle();
    EXPECT_EQ(game->UidAt(Box), uid);
    EXPECT_TRUE(game->records.IsEmpty());
    ExpectSameAsServer();
}

// After six days the event is over, which the game learns from an answer that takes five seconds.
// The merge on the event's board falls into that wait and goes with it, while the one on the first
// board stays and nothing is heard as "reverted".
TEST_F(EventSyncTest, TheEndOfAnEventTakesOnlyItsOwnBoard) {
    Clock::Get().Advance(6 * 86400);
    server->Plan({.kind = Fault::Kind::Delay, .seconds = 5});
    game->Merge(Box);
    game->sync.SyncNow();
    game->engine.RunFor(1);
    MergeOnEventBoard();  // the answer that ends it is on its way
    const int uid = game->Merge(Box);
    game->Settle();
    game->sync.SyncNow();
    game->Settle();
    EXPECT_TRUE(game->heard.empty());
    EXPECT_EQ(game->UidAt(Box), uid);
    EXPECT_TRUE(game->profile.gameBoards.empty());
    ExpectSameAsServer();
}

}  // namespace
}  // namespace hearth
