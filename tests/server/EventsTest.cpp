/*
 * Plays through the events that take turns on the server: their order, what counts in them, what
 * they pay and what is left when they end. The fixture cuts the tables down to three events in a
 * round of four, restarts the server and brings a player to level 4. Tests then move the clock,
 * log in, sync states built from the profile the player holds, and look at the profile that comes
 * back. A sync can end an event, but in these tests the next one begins at a log-in, so a jump in
 * time is usually followed by one.
 */
#include "server/core/Content.h"
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

constexpr int Fair = 1, BookClub = 2, Lanterns = 3;
// The first one begins with the log-in in the fixture, so a test starts with BookClub running and
// Fair next.
const std::vector<int> Round{BookClub, Fair, BookClub, Lanterns};
// What daily.deal.chest puts into the inbox.
constexpr int ChestFor30Stars = 12001;

class EventsTest : public ServerTest {
protected:
    // The tables have to be cut down before the restart, and the log-in has to follow it, or the
    // player would begin with an event from the full tables.
    EventsTest() : player(*server) {
        LeaveEvents(content, Round);
        Restart();
        player.Login();
        player.LevelUpTo(4);
    }

    // The player comes back when this event, or whichever comes next, is there.
    void WaitFor(int boardId = 0) {
        // Jumps at least once, even if the event asked for is running already, and just once for
        // 0. A board that never gets its turn, for example because of its level, would keep this
        // going for ever.
        do {
            now += 5 * 86400;
            player.Login();
        } while (boardId != 0 && !player.Event(boardId));
    }

    // Earned by one action, on top of whatever the state tells.
    static SyncStateStructure Earning(SyncStateStructure state, AssetKind kind, int count, int when = 0) {
        // Replaces whatever actions the state had by a single merge. The state is a copy, so the
        // caller's own stays as it was. A negative count is something spent.
        state.mergeActions = {
            {.action = MergeActionType::Merge, .balance = {{.assetKind = kind, .count = count}}, .serverTime = when}};
        return state;
    }
    // Level and points.
    std::pair<int, int> Reached(int boardId) const {
        // An event that isn't there gives -1, which can't be taken for one that has just begun
        // with 0 and 0.
        const GameBoardStructure* const event = player.Event(boardId);
        return event ? std::pair(event->level, event->bpExperience) : std::pair(-1, -1);
    }

    // What it takes to get there from the beginning.
    int PointsFor(int boardId, int level) const {
        // Adds up the steps of levels 1 to the one asked for. Points begin at 0 again with each
        // level, so a player who earns this sum and 2 more has reached that level and 2 points.
        const server::Content tables(content);
        int points = 0;
        for (const BoardLevelConfigRecord& row : tables.Board(boardId)->levels)
            if (row.level > 0 && row.level <= level) points += row.experience;
        return points;
    }

    TestPlayer player;
};

// Twelve turns are three whole rounds. Each event has to begin at zero, with nearly its full time
// left, count something and be gone at its finish.
TEST_F(EventsTest, TakeTurnsForEver) {
    std::vector<int> seen;
    for (int turn = 0; turn < 12; ++turn) {
        ASSERT_EQ(player.profile->gameBoards.size(), 1u);
        // A copy, because its finish is needed after the sync, when the player may hold another
        // profile.
        const GameBoardStructure event = player.profile->gameBoards.front();
        seen.push_back(event.boardId);
        EXPECT_EQ(Reached(event.boardId), std::pair(0, 0)) << "it begins anew";
        EXPECT_GT(event.finish - now, (event.boardId == BookClub ? 3 : 4) * 86400 - 10000)
            << "nobody finds it half gone";
        // An event with a board of its own earns points in the state of that board; the other kind
        // collects its currency with merges on the main board.
        if (event.type == GameBoardType::Generic)
            player.Sync({Earning(player.EventState(event.boardId), AssetKind::GameBoardEvent_BpExperience, 12)});
        else
            player.Sync({Earning(player.State(), AssetKind::EVENT_CURRENCY, 1)});
        EXPECT_NE(Reached(event.boardId), std::pair(0, 0));

        // The finish itself no longer belongs to the event. The sync takes it away and starts
        // nothing new; that is left to the log-in below.
        now = event.finish;
        EXPECT_TRUE(player.Sync({player.State()}).profileStructure->gameBoards.empty())
            << "in the middle of play the game would give the same numbers to new items";
        player.Login();
    }
    for (std::size_t turn = 0; turn < seen.size(); ++turn) EXPECT_EQ(seen[turn], Round[turn % 4]);
}

TEST_F(EventsTest, ThereIsOneEachDayForWhoComesAtTheSameHour) {
    const int hour = now;
    for (int day = 1; day <= 15; ++day) {
        SCOPED_TRACE(day);
        // Counted from the first hour each time, so the minutes don't add up: day 3 comes 1800
        // seconds early, day 4 at the full hour. An event about to end must have made room for the
        // next by then.
        now = hour + day * 86400 - day % 4 * 600;  // or a little earlier
        player.Login();
        ASSERT_EQ(player.profile->gameBoards.size(), 1u);
        EXPECT_GT(player.profile->gameBoards.front().finish - now, 3600) << "until the player has gone";
    }
}

TEST_F(EventsTest, OneForALaterLevelIsPassedOver) {
    // The text is without spaces because it has to match the table as the fixture rewrote it.
    hearth::ChangeTable(content, "rules/events.json", R"("boardId":1,"type":1,"fromLevel":1)",
                        R"("boardId":1,"type":1,"fromLevel":6)");
    Restart();
    // BookClub is running and Fair would be next, but it now asks for level 6 and the player has
    // 4. So the BookClub after it moves up, and then Lanterns.
    WaitFor();
    EXPECT_TRUE(player.Event(BookClub)) << "twice in a row";
    WaitFor();
    EXPECT_TRUE(player.Event(Lanterns));
    player.LevelUpTo(6);
    // At level 6 the round starts over with BookClub, and this time Fair gets its turn.
    WaitFor();
    WaitFor();
    EXPECT_TRUE(player.Event(Fair));
}

// The game may send a state of an event that is over, either while another one runs or when the
// same one has come round again. Both are answered without an error that would stop the game, and
// neither may count.
TEST_F(EventsTest, WhatIsLeftFromLastTimeChangesNothing) {
    WaitFor(Fair);
    const Shared<ProfileStructure> old = player.profile;
    WaitFor();
    // A state is built from the profile the player holds, so the old one is put in its place for a
    // moment and the current one put back.
    const SyncStateStructure nowhere = [&] {
        const auto current = std::exchange(player.profile, old);
        const SyncStateStructure state = Earning(player.EventState(Fair), AssetKind::GameBoardEvent_BpExperience, 12);
        player.profile = current;
        return state;
    }();
    EXPECT_TRUE(player.Sync({nowhere}).IsOk()) << "the event is over";
    WaitFor(Fair);
    // This time the old profile stays, as with a game that hasn't heard of the new Fair. Its state
    // has the same board id, an emptied cell 30 and 13 points. The answer must bring the server's
    // profile, with no points and with stars and cell as they were.
    const Shared<ProfileStructure> fresh = std::exchange(player.profile, old);
    SyncStateStructure late = player.EventState(Fair);
    late.mergeGrid[30] = nullptr;
    EXPECT_TRUE(player.Sync({Earning(late, AssetKind::GameBoardEvent_BpExperience, 13)}).profileStructure);
    EXPECT_EQ(Reached(Fair), std::pair(0, 0));
    EXPECT_EQ(player.profile->stars, fresh->stars);
    EXPECT_EQ(player.Event(Fair)->mergeGrid[30] != nullptr, fresh->gameBoards.front().mergeGrid[30] != nullptr);
}

TEST_F(EventsTest, CountWhatWasEarnedAndNotWhatTheGameSays) {
    // The state claims 1000 pages for one merge and has a record that is far ahead. One page is
    // counted, and the record is ignored.
    SyncStateStructure state = Earning(player.State(), AssetKind::EVENT_CURRENCY, 1000, now);
    state.boardLessEventRecord = MakeShared(BoardLessEventRecord{BookClub, 5, 30});
    player.Sync({state});
    EXPECT_EQ(Reached(BookClub), std::pair(0, 1)) << "a merge is a page";

    // With the award of level 4, for a quarter of an hour, it is two.
    state = player.State();
    // As many actions as level 4 takes points, with one page each. The page from before is left
    // over, hence 4 and 1.
    state.mergeActions.assign(static_cast<std::size_t>(PointsFor(BookClub, 4)),
                              {.balance = {{.assetKind = AssetKind::EVENT_CURRENCY, .count = 1}}});
    player.Sync({state});
    EXPECT_EQ(Reached(BookClub), std::pair(4, 1));
    BattlePassAwardRequest award;
    award.boardId = BookClub;
    award.level = 4;
    player.profile = player.Ask<BattlePassAwardResponse>(award).profileStructure;
    ASSERT_EQ(player.profile->buffStates->size(), 1u);
    EXPECT_EQ(player.profile->buffStates->front().expired, now + 900);
    now += 900;
    // What matters is when an action was done, not when it arrives. One second before the end of
    // the award 2 pages still count, from 1 to 3; at the very end only 1 of the 2 does, from 3 to
    // 4.
    player.Sync({Earning(player.State(), AssetKind::EVENT_CURRENCY, 2, now - 1)});
    EXPECT_EQ(Reached(BookClub), std::pair(4, 3));
    player.Sync({Earning(player.State(), AssetKind::EVENT_CURRENCY, 2, now)});
    EXPECT_EQ(Reached(BookClub), std::pair(4, 4));

    WaitFor(Fair);
    // Points from an event's own board aren't cut to one for each action: a single merge brings
    // level 1 and 2 points more. The total of 5000 that the state names is ignored.
    state = Earning(player.EventState(Fair), AssetKind::GameBoardEvent_BpExperience, PointsFor(Fair, 1) + 2);
    state.bpExperience = 5000;
    player.Sync({state});
    EXPECT_EQ(Reached(Fair), std::pair(1, 2));
}

TEST_F(EventsTest, PayWhatWasReachedOnce) {
    WaitFor(Fair);
    player.Sync({Earning(player.EventState(Fair), AssetKind::GameBoardEvent_BpExperience, PointsFor(Fair, 1))});
    // A refusal may come without a profile, and then the player keeps the one from before.
    const auto take = [&](int level, bool expensive) {
        BattlePassAwardRequest request;
        request.boardId = Fair;
        request.level = level;
        request.expensive = expensive;
        const auto response = player.Ask<BattlePassAwardResponse>(request);
        if (response.profileStructure) player.profile = response.profileStructure;
        return response.ResultCode();
    };
    const int energy = player.profile->energy;
    EXPECT_EQ(take(1, false), ServerResultCode::OK);
    EXPECT_EQ(player.profile->energy, energy + 10);
    EXPECT_EQ(take(1, false), ServerResultCode::AWARD_ALREADY_RECEIVED);
    // The second award of a level needs the pass, and it is counted apart from the free one: it
    // can be had after the free one was taken. Level 2 hasn't been reached, so it is refused even
    // with the pass.
    EXPECT_EQ(take(1, true), ServerResultCode::GAME_EVENT_VALIDATION_ERROR);
    EXPECT_TRUE(player.Buy("hearthfold.battle.pass.activate.expensive.rewards.1", AssetKind::CASH, {}, Fair).IsOk());
    EXPECT_EQ(take(1, true), ServerResultCode::OK);
    EXPECT_EQ(take(2, false), ServerResultCode::GAME_EVENT_VALIDATION_ERROR);
}

// An event ends while the player is away. Of two levels only the first one's free award was taken. What the pass adds
// is for whoever has paid it.
TEST_F(EventsTest, WhatWasReachedAndNotTakenComesWithALetter) {
    ReplaceFile(content / "rules/gifts.json", "[]");  // other letters bring crystals, too
    Restart();
    for (const bool hasPass : {true, false}) {
        SCOPED_TRACE(hasPass);
        WaitFor(Fair);
        if (hasPass) player.Buy("hearthfold.battle.pass.activate.expensive.rewards.1", AssetKind::CASH, {}, Fair);
        player.Sync({Earning(player.EventState(Fair), AssetKind::GameBoardEvent_BpExperience, PointsFor(Fair, 2))});
        BattlePassAwardRequest request;
        request.boardId = Fair;
        request.level = 1;
        player.profile = player.Ask<BattlePassAwardResponse>(request).profileStructure;

        // What the letter has to bring: the free award of level 2 and, with the pass, the other
        // awards up to level 2. Rows above that add nothing, and the free award of level 1 is left
        // out because it was taken.
        std::map<AssetKind, int> left;
        const server::Content tables(content);
        for (const BoardLevelConfigRecord& row : tables.Board(Fair)->levels)
            for (const std::string& text : {row.level == 2 ? row.rewards : "", hasPass ? row.expensiveRewards : ""})
                for (const GenericAwardStructure& award : tables.Awards(row.level > 2 ? "" : text))
                    left[award.assetKind] += award.count;

        const int credits = player.profile->credits;
        // The sync ends the event and pays nothing. Only the log-in after it brings the letter.
        now = player.Event(Fair)->finish;
        player.Sync({player.State()});
        EXPECT_EQ(player.profile->credits, credits) << "not in the middle of play";
        const auto letters = player.Login().enterAccount->onLoginRewards;
        const auto letter = std::ranges::find(letters, "gift.event", &LoginRewardStructure::messageLocKey);
        ASSERT_NE(letter, letters.end());
        std::map<AssetKind, int> brought;
        // Kinds are added up before they are compared, so the order in the letter doesn't matter;
        // the size below then asks for one entry of each kind.
        for (const GenericAwardStructure& award : letter->reward) brought[award.assetKind] += award.count;
        EXPECT_EQ(brought, left);
        EXPECT_EQ(letter->reward.size(), left.size()) << "few large ones";
        // Looking up the credits here adds an entry of 0 if there is none, so the two comparisons
        // with the whole map have to come before this.
        EXPECT_EQ(player.profile->credits, credits + left[AssetKind::CREDITS]);
        player.Login();
        EXPECT_EQ(player.profile->credits, credits + left[AssetKind::CREDITS]) << "once";
    }
}

// One letter at a log-in, and none of them a second time.
TEST_F(EventsTest, ALetterTellsOnceWhatEachIsFor) {
    ReplaceFile(content / "rules/gifts.json", R"([
        {"fromLevel": 3, "awards": "CREDITS:5", "messageLocKey": "house"},
        {"duringEvent": 3, "awards": "CREDITS:5", "messageLocKey": "lanterns"},
        {"duringEvent": 1, "awards": "CREDITS:5", "messageLocKey": "fair"}])");
    Restart();
    std::vector<std::pair<int, std::string>> told;
    // Thirty log-ins for three letters. The first turn is Fair, where the first visit brings
    // "house" and the second "fair"; "lanterns" waits for its own event, and all other visits
    // bring nothing.
    for (int turn = 0; turn < 10; ++turn) {
        now += 5 * 86400;
        for (int visit = 0; visit < 3; ++visit) {
            const auto letters = player.Login().enterAccount->onLoginRewards;
            EXPECT_LE(letters.size(), 1u);
            for (const auto& letter : letters)
                told.emplace_back(player.profile->gameBoards.front().boardId, letter.messageLocKey);
        }
    }
    EXPECT_EQ(told,
              (std::vector<std::pair<int, std::string>>{{Fair, "house"}, {Fair, "fair"}, {Lanterns, "lanterns"}}));
}

// So the mornings leave some letters for the other visits of a day. What is news today doesn't wait.
TEST_F(EventsTest, InTheMorningsLettersTakeTurnsWithThePresentOfTheDay) {
    ReplaceFile(content / "rules/gifts.json", R"([
        {"daily": true, "awards": "ENERGY_1", "messageLocKey": "today"},
        {"fromLevel": 3, "awards": "CREDITS:5", "messageLocKey": "house"},
        {"duringEvent": 2, "awards": "CREDITS:5", "messageLocKey": "book"},
        {"type": 1, "awards": "CREDITS:5", "messageLocKey": "sorry"},
        {"fromLevel": 4, "awards": "CREDITS:5", "messageLocKey": "bell"},
        {"fromLevel": 4, "awards": "CREDITS:5", "messageLocKey": "bees"},
        {"fromLevel": 4, "awards": "CREDITS:5", "messageLocKey": "rent"}])");
    Restart();
    std::string told;
    const auto visit = [&] {
        const auto letters = player.Login().enterAccount->onLoginRewards;
        // A visit without a letter leaves a dash, so one that should have brought something shows
        // in the text.
        told += letters.empty() ? "- " : letters.front().messageLocKey + " ";
    };
    for (int day = 1; day <= 8; ++day) {
        now += 86400;
        visit();
        // Day 6 has three visits. The first brings the present of the day, the other two the
        // letters still waiting, "bees" and "rent". After that only the present is left for days 7
        // and 8. The first three letters came on days 1 to 3, before any present.
        if (day == 6) visit(), visit();
    }
    EXPECT_EQ(told, "house book sorry today bell today bees rent today today ");
}

TEST_F(EventsTest, APrizeOfTheDayWaitsOnTheMainBoardWhereverItIsTaken) {
    WaitFor(Fair);
    // Five credits are spent today, before the prize for credits is taken.
    player.Sync({Earning(player.State(), AssetKind::CREDITS, -5, now)});
    const auto inboxes = [&] { return std::pair(player.profile->inbox.size(), player.Event(Fair)->inbox.size()); };
    const auto [main, fair] = inboxes();
    // The purchase names the board of Fair, and still the prize must land in the main inbox while
    // that of the event stays as it is.
    EXPECT_TRUE(player.Buy("daily.quest.credits", AssetKind::FREE, {}, Fair).IsOk());
    EXPECT_EQ(inboxes(), std::pair(main + 1, fair));
}

// The store took the money while the event ran, and the server hears of it when it is over.
TEST_F(EventsTest, APassThatWasPaidForLateOpensTheNextOne) {
    // The receipt is the same each time. Since a receipt counts only once, a refusal must not use
    // it up, or the last try would fail.
    const auto activate = [&] {
        return player.Buy("hearthfold.battle.pass.activate.expensive.rewards.1", AssetKind::CASH, {}, Fair, "receipt")
            .ResultCode();
    };
    WaitFor(Fair);
    now = player.Event(Fair)->finish;
    EXPECT_EQ(activate(), ServerResultCode::GAME_EVENT_VALIDATION_ERROR);
    player.Login();
    ASSERT_TRUE(player.Event(BookClub));
    EXPECT_EQ(activate(), ServerResultCode::GAME_EVENT_VALIDATION_ERROR) << "that one has no pass";
    // The pass was bought for Fair and opens Lanterns, the next event that has one. BookClub in
    // between leaves it unused.
    WaitFor(Lanterns);
    EXPECT_EQ(activate(), ServerResultCode::OK);
    EXPECT_TRUE(player.Event(Lanterns)->hasBattlePass);
}

// The chest for the event's board is paid, the answer lost, and the game plays on, there or on the main board.
TEST_F(EventsTest, APurchaseWhoseAnswerWasLostIsThereOnce) {
    WaitFor(Fair);
    const auto chests = [&] {
        return std::ranges::count(player.Event(Fair)->inbox, ChestFor30Stars, [](const auto& i) { return i->itemId; });
    };
    for (const bool playsOnMainBoard : {true, false}) {
        // Both rounds start from 100 stars, told to the server with a sale, so that one chest for
        // 30 leaves 70.
        player.profile->stars = 100;
        player.Sync({player.State({MergeActionType::Sell})});
        const auto before = chests();
        // The server carries out the purchase, but the player hears nothing of it and goes on with
        // 100 stars and no chest.
        server->Plan({Fault::Kind::LoseAnswer});
        player.Buy("daily.deal.chest", AssetKind::STARS, {}, Fair);
        // This state would undo the purchase if it were taken as it is. The server answers with an
        // error and its own profile instead, whichever board the state is about.
        SyncStateStructure state = playsOnMainBoard ? player.State({MergeActionType::Merge})
                                                    : player.EventState(Fair, {MergeActionType::Merge});
        EXPECT_EQ(player.Sync({state}).ResultCode(), ServerResultCode::SYNC_ERROR) << "so that all of it is taken over";
        EXPECT_EQ(player.profile->stars, 70);
        EXPECT_EQ(chests(), before + 1);
        // The second round buys the same deal on the next day. Fair lasts more than three days, so
        // it is still there.
        now += 86400;
    }
}

}  // namespace
}  // namespace hearth
