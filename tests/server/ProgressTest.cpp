/*
 * Puts a logged-in player into a chosen situation, sends the server requests and compares result
 * codes, profiles and times with what the rules promise. The fixture's helpers edit player.profile
 * locally and sync it, so that the server works from the same state as the test. HandIn also
 * stores the profile of its answer, so that the next step goes on from there. Tables are changed
 * by rewriting their files, after which the server starts again, and time passes by raising now.
 */
#include <algorithm>

#include "engine/base/Text.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/record/ProfileRecords.h"
#include "server/core/Content.h"
#include "tests/server/TestServer.h"

namespace hearth {
namespace {

class ProgressTest : public ServerTest {
protected:
    ProgressTest() : player(*server) { player.Login(); }

    // Places an item in a cell of the board, replacing whatever was there, and syncs it as the
    // result of a merge. The uid comes from the profile's own sequence, which is raised first so
    // that it doesn't collide with an earlier item. Requests name the item by the uid returned
    // here.
    int Put(std::size_t cell, int itemId, int flags = 0) {
        auto item = MakeShared<GridItemStructure>();
        item->uid = ++player.profile->gridItemUidSeq;
        item->itemId = itemId;
        item->flags = static_cast<std::int8_t>(flags);
        player.profile->mergeGrid[cell] = item;
        player.Sync({player.State({MergeActionType::Merge})});
        return item->uid;
    }

    // The server starts again with repairs of the test's own. The second one opens two more.
    void WriteQuests(const std::string& firstOpens) {
        // The prices and levels let refusals be provoked one at a time: 1001 costs 5 stars, 1002
        // costs 10 and opens two, and 1003 wants level 2 as well. An empty firstOpens makes 1001
        // the end of the chain.
        ReplaceFile(content / "configs/quests.json", R"([
            {"id": 1001, "requiredStars": 5, "requiredLevel": 1, "reward": "EXPERIENCE:5", "unlockQuests": ")" +
                                                         firstOpens + R"(", "unlockedByDefault": true},
            {"id": 1002, "requiredStars": 10, "requiredLevel": 1, "unlockQuests": "1003, 1004"},
            {"id": 1003, "requiredStars": 10, "requiredLevel": 2},
            {"id": 1004, "requiredStars": 10, "requiredLevel": 1}])");
        ReplaceFile(content / "configs/diaryRecords.json",
                    R"([{"diaryEvent": 1, "targetId": 1001, "awardStr": "CREDITS:2", "weight": 1}])");
        Restart();
    }

    // Sets both amounts rather than adding to them, so Own(5, 0) also wipes any experience earned
    // before.
    void Own(int stars, int exp) {
        player.profile->stars = stars;
        player.profile->exp = exp;
        player.Sync({player.State({MergeActionType::Sell})});
    }

    // Makes the order's items appear in cells 30, 31 and so on, with one sync each, and hands them
    // in by uid. Whatever a test has placed in those cells is overwritten. The answer's profile
    // becomes the player's, so several calls can follow one another.
    CompleteTaskResponse HandIn(const QuestTaskStructure& order) {
        CompleteTaskRequest request;
        request.taskId = order.id;
        std::size_t cell = 30;
        for (const int item : order.requiredItems) request.gridItems.push_back(Put(cell++, item));
        const auto response = player.Ask<CompleteTaskResponse>(request);
        EXPECT_TRUE(response.IsOk()) << response.errMessage;
        player.profile = response.profile;
        return response;
    }

    TestPlayer player;
};

TEST_F(ProgressTest, AnOrderTakesWhatItAskedForAndNothingElse) {
    const int tools1 = Put(30, 10201), tools2 = Put(31, 10202), webbed = Put(37, 10202, GridItemStructure::Locked);
    const auto handIn = [&](std::vector<int> uids) {
        CompleteTaskRequest request;
        request.taskId = 1;
        request.gridItems = std::move(uids);
        return player.Ask<CompleteTaskResponse>(request);
    };
    // No item, the wrong item, the right item under a lock, one too many, and the same uid twice.
    // The order wants exactly one free 10202, and after each refusal that item must still lie in
    // cell 31.
    for (const std::vector<int>& wrong : {std::vector<int>{}, {tools1}, {webbed}, {tools2, tools1}, {tools2, tools2}}) {
        const auto refused = handIn(wrong);
        EXPECT_EQ(refused.ResultCode(), ServerResultCode::TASK_COMPLETE_ERROR);
        EXPECT_TRUE(refused.profile->mergeGrid[31]);
        EXPECT_EQ(refused.questTasks->activeTasks.size(), 3u);
    }
    const int stars = player.profile->stars;
    const auto awards = player.Login().enterAccount->questTasks->activeTasks.front().awards;
    // Awards that are items go to the inbox, so its growth has to match their number. Stars are
    // booked on the profile directly.
    const auto items = std::ranges::count(awards, AssetKind::ITEM, &GenericAwardStructure::assetKind);
    const auto waiting = std::ssize(player.profile->inbox);
    const auto done = handIn({tools2});
    EXPECT_TRUE(done.IsOk());
    EXPECT_EQ(done.completedTaskId, 1);
    EXPECT_FALSE(done.profile->mergeGrid[31]);
    EXPECT_EQ(done.profile->stars, stars + 2);
    EXPECT_EQ(std::ssize(done.profile->inbox), waiting + items);
    EXPECT_EQ(done.questTasks->activeTasks.size(), 3u);
    // The new order is appended at the end with the next id: with three orders running and order 1
    // gone, the newcomer is 4.
    EXPECT_EQ(done.questTasks->activeTasks.back().id, 4);
    EXPECT_EQ(handIn({tools2}).ResultCode(), ServerResultCode::TASK_COMPLETE_ERROR);
}

TEST_F(ProgressTest, NobodyWantsTheSameTwiceInARow) {
    for (int done = 0; done < 20; ++done) {
        const auto orders = player.Login().enterAccount->questTasks->activeTasks;
        ASSERT_EQ(orders.size(), 3u);
        const QuestTaskStructure& order = orders[static_cast<std::size_t>(done) % 3];
        const CompleteTaskResponse response = HandIn(order);
        // The replacement stands at the back of the list, so that is the one to compare. Orders up
        // to id 5 are left out of the comparison.
        if (order.id > 5) EXPECT_NE(response.questTasks->activeTasks.back().requiredItems, order.requiredItems);
    }
}

TEST_F(ProgressTest, AllOtherOrdersComeBeforeTheSameIsWantedAgain) {
    // Builds 7 * 7 = 49 orders from pairs of tools, where (1, 2) and (2, 1) count as two. The
    // doubled braces give a single one in the output, and the comma goes before each row but the
    // first.
    std::string rows;
    for (const int first : {1, 2, 3, 4, 5, 6, 7})
        for (const int second : {1, 2, 3, 4, 5, 6, 7})
            rows += Format(R"({0}{{"toLevel": 9, "items": "TOOLS_{1}, TOOLS_{2}", "awards": "STARS:1"}})",
                           rows.empty() ? "" : ",", first, second);
    ReplaceFile(content / "rules/orders.json", R"({"atOnce": 3, "later": [)" + rows + "]}");
    Restart();
    std::vector<std::vector<int>> wanted;
    for (int done = 0; done < 60; ++done) {
        const QuestTaskStructure order = player.Login().enterAccount->questTasks->activeTasks.front();
        wanted.push_back(HandIn(order).questTasks->activeTasks.back().requiredItems);
        // At done = 48 there are 49 entries, the first full round. From then on the last 49 must
        // all differ; at done = 59 these are the entries 11 to 59. The window slides, so an order
        // may not come back early where one round meets the next either.
        if (done >= 48) EXPECT_EQ(std::set(wanted.end() - 49, wanted.end()).size(), 49u) << done;
    }
}

// Its item has been taken out of the tables since.
TEST_F(ProgressTest, AnOrderThatNobodyCanMakeGivesWay) {
    const int item = player.Login().enterAccount->questTasks->activeTasks.at(0).requiredItems.at(0);
    // The server has to be gone before its save is edited, or it could write its own copy over the
    // change.
    server.reset();
    const std::filesystem::path save = folder / "players/1001.json";
    std::string account = *ReadFile(save);
    const std::string wanted = "\"requiredItems\":[";
    // Overwrites the first required item that the save mentions. The cut covers the 17 characters
    // of the key and its bracket plus the digits of the old id, which makes 22 for an id like
    // 10202, and leaves the rest as it was.
    account.replace(account.find(wanted), wanted.size() + std::to_string(item).size(), wanted + "19999");
    ReplaceFile(save, account);
    Restart();
    const auto orders = player.Login().enterAccount->questTasks->activeTasks;
    EXPECT_EQ(orders.size(), 3u);
    for (const QuestTaskStructure& order : orders) EXPECT_NE(order.requiredItems.at(0), 19999);
}

TEST_F(ProgressTest, QuestsCostStarsAndOpenTheNext) {
    WriteQuests("1002");
    const auto complete = [&](int id) {
        CompleteQuestRequest request;
        request.questId = id;
        return player.Ask<CompleteQuestResponse>(request);
    };
    Own(4, 0);
    EXPECT_EQ(complete(1001).ResultCode(), ServerResultCode::NOT_ENOUGH_STARS);
    Own(100, 0);
    // Stars don't help with a quest that isn't open yet: 1003 opens through 1002, which is still
    // to be done.
    EXPECT_EQ(complete(1003).ResultCode(), ServerResultCode::QUEST_COMPLETE_ERROR);
    const auto first = complete(1001);
    EXPECT_TRUE(first.IsOk());
    EXPECT_EQ(first.profile->stars, 95);
    EXPECT_GT(first.profile->exp, 0);
    EXPECT_EQ(first.unlockedQuestIds, std::vector<int>{1002});
    EXPECT_EQ(first.profile->unlockedQuestsParams.size(), 1u);
    EXPECT_EQ(complete(1001).ResultCode(), ServerResultCode::QUEST_COMPLETE_ERROR);
    EXPECT_EQ(complete(1002).unlockedQuestIds, (std::vector<int>{1003, 1004}));
    // After 5 and 10 stars have been paid, 85 are left and 10 are asked for, so the level is all
    // that stands in the way.
    EXPECT_EQ(complete(1003).ResultCode(), ServerResultCode::NOT_ENOUGH_LEVEL);

    // The moment is in the diary, and pays once for being read.
    DiaryActionRequest read;
    read.action = DiaryAction::READ;
    read.diaryEvent = DiaryEvent::quest_complete;
    read.targetId = 1001;
    // Logged in again to get the credits as the server has them after the repairs, which is the
    // base for the CREDITS:2 of the diary table.
    const int credits = player.Login().profileStructure->credits;
    const auto diary = player.Ask<DiaryActionResponse>(read);
    EXPECT_EQ(diary.userProfile->credits, credits + 2);
    EXPECT_NE(diary.diary->at(0).readDate, 0);
    EXPECT_EQ(player.Ask<DiaryActionResponse>(read).ResultCode(), ServerResultCode::AWARD_ALREADY_RECEIVED);
}

TEST_F(ProgressTest, APhotoThatCameLaterIsThereAtTheNextLogin) {
    const auto has = [](const InitialSyncResponse& login) {
        return std::ranges::count(*login.enterAccount->diary, 1001, &DiaryRecordStructure::targetId) > 0;
    };
    // With its target renamed, the record no longer belongs to quest 1001, so completing that
    // quest finds no photo to add.
    ChangeTable("configs/diaryRecords.json", "1001", "99");
    Own(100, 0);
    CompleteQuestRequest request;
    request.questId = 1001;
    ASSERT_TRUE(player.Ask<CompleteQuestResponse>(request).IsOk());
    EXPECT_FALSE(has(player.Login()));
    ChangeTable("configs/diaryRecords.json", "99", "1001");
    // The quest can't be completed again, so the login has to make up for the photo, and the login
    // after it must not add a second one.
    EXPECT_TRUE(has(player.Login()));
    EXPECT_EQ(player.Login().enterAccount->diary->size(), 1u) << "once";
}

TEST_F(ProgressTest, LevelsCostExperienceAndBringItems) {
    LevelUpRequest request;
    request.requestedLevel = 2;
    // Reading the table here lets the test follow its numbers instead of repeating them. The
    // fixture's folder needs this-> because the new variable of the same name already hides it in
    // its own initializer.
    const hearth::server::Content content(this->content);
    const int needed = content.Level(2)->experience;
    Own(0, needed - 1);
    EXPECT_EQ(player.Ask<LevelUpResponse>(request).ResultCode(), ServerResultCode::NOT_ENOUGH_EXPERIENCE);
    // One point more than the price shows that the price is taken off and the rest is kept: exp
    // ends at 1, not at 0.
    Own(0, needed + 1);
    const auto response = player.Ask<LevelUpResponse>(request);
    EXPECT_TRUE(response.IsOk());
    EXPECT_EQ(response.profile->level, 2);
    EXPECT_EQ(response.profile->exp, 1);
    EXPECT_EQ(response.profile->inbox.size(), player.profile->inbox.size() + 3);
    EXPECT_TRUE(response.questTasks && response.productsCatalog);
    // Asking for the level already reached is refused, which keeps a repeated request from
    // bringing the items again.
    EXPECT_EQ(player.Ask<LevelUpResponse>(request).ResultCode(), ServerResultCode::NOT_ENOUGH_LEVEL);
    player.profile = response.profile;
    // Finds the highest level in the table. One beyond it is refused with the same code as a level
    // the player already has.
    int last = 2;
    while (content.Level(last + 1)) ++last;
    player.LevelUpTo(last);
    request.requestedLevel = last + 1;
    EXPECT_EQ(player.Ask<LevelUpResponse>(request).ResultCode(), ServerResultCode::NOT_ENOUGH_LEVEL);
}

TEST_F(ProgressTest, AChoiceBoxOffersTheSameWhenAskedAgain) {
    ChoiceBoxRequest request;
    request.uid = Put(30, 4001);
    // Asks about whatever uid the request holds at the time of the call. The choice is kept in the
    // item's factoryParams, so a second request must show the same five items and not draw new
    // ones.
    const auto offered = [&] {
        return player.Ask<ChoiceBoxResponse>(request).userProfile->mergeGrid[30]->factoryParams->items;
    };
    const std::vector<int> items = offered();
    EXPECT_EQ(items.size(), 5u);
    EXPECT_EQ(offered(), items);
    request.uid = Put(31, 10201);
    EXPECT_EQ(player.Ask<ChoiceBoxResponse>(request).ResultCode(), ServerResultCode::ITEM_NOT_FOUND);
}

TEST_F(ProgressTest, DiscoveriesFillCollections) {
    InitialSyncRequest sync;
    sync.lastSynTime = player.profile->syncTime;
    player.profile->mergeGrid[30] = MakeShared<GridItemStructure>();
    player.profile->mergeGrid[30]->uid = ++player.profile->gridItemUidSeq;
    player.profile->mergeGrid[30]->itemId = 10201;
    sync.syncStates = {player.State({MergeActionType::DropFromFactory})};
    // Sent with Send and not with Sync, because the news of the discovery comes as a second
    // message behind the answer and has to be looked at itself.
    const Messages answer = player.Send(sync);
    ASSERT_EQ(answer.size(), 2u);
    // The cast is to a reference, so a message of another type throws std::bad_cast and fails the
    // test, where a pointer would come out null.
    const auto& push = dynamic_cast<const FamilyAwardPush&>(*answer[1]);
    EXPECT_EQ(push.itemId, 10201);
    EXPECT_TRUE(push.itemAward && !push.collectionAward);

    FamilyAwardRequest take;
    take.itemId = 10201;
    const auto taken = player.Ask<FamilyAwardResponse>(take);
    EXPECT_TRUE(taken.IsOk());
    EXPECT_EQ(taken.availableAwards.at(0).awardedLevels, std::vector<int>{1});
    EXPECT_EQ(player.Ask<FamilyAwardResponse>(take).ResultCode(), ServerResultCode::AWARD_ALREADY_RECEIVED);
    take.collection = true;
    // A collection that isn't complete is refused with the same code as an award already paid. The
    // same request succeeds below, once the other levels have been seen as well.
    EXPECT_EQ(player.Ask<FamilyAwardResponse>(take).ResultCode(), ServerResultCode::AWARD_ALREADY_RECEIVED);

    player.Login();
    // Items 10202 to 10208 pass through the same cell, each replacing the one before. What counts
    // is having seen them, not having them side by side.
    for (int level = 2; level <= 8; ++level) Put(30, 10200 + level);
    EXPECT_TRUE(player.Ask<FamilyAwardResponse>(take).IsOk());
}

// The device's copy doesn't tell what was taken.
TEST_F(ProgressTest, NoAwardComesTwiceWhenBothSavesAreBroken) {
    WriteQuests("");
    player.LevelUpTo(6);
    FamilyAwardRequest discovery;
    discovery.itemId = 10201;
    Put(30, discovery.itemId);
    CompleteQuestRequest repair;
    repair.questId = 1001;
    Own(100, 0);
    player.Ask<CompleteQuestResponse>(repair);
    DiaryActionRequest photo;
    photo.action = DiaryAction::READ;
    photo.diaryEvent = DiaryEvent::quest_complete;
    photo.targetId = repair.questId;
    player.Ask<GiftMarathonResponse>(GiftMarathonRequest());
    player.Buy("marathon.step", AssetKind::FREE);
    player.Ask<FamilyAwardResponse>(discovery);
    player.Ask<DiaryActionResponse>(photo);
    player.Login();

    // What the device can offer once the server's saves are unreadable: its own copy of the
    // profile, and the key that goes with the account.
    device = {.profile = player.profile, .device = "d1", .platformId = 10, .accountId = "DESKTOP-1", .key = player.key};
    server.reset();
    // Both the save and the one before it must exist first. If one were missing, breaking the
    // files would not show that the account comes back from the device.
    for (const char* const file : {"1001.json", "1001.json.before"})
        ASSERT_TRUE(std::filesystem::exists(folder / "players" / file));
    for (const char* const file : {"1001.json", "1001.json.before"}) ReplaceFile(folder / "players" / file, "?");
    Restart();
    player.token.clear();
    const InitialSyncResponse login = player.Login();
    EXPECT_TRUE(login.IsOk());
    EXPECT_TRUE(login.profileStructure->completedQuestIds->contains(repair.questId));
    EXPECT_TRUE(login.enterAccount->onLoginRewards.empty());
    // The profile tells of the repair but not of the awards taken for it, so a restored account
    // has to count them as taken. Otherwise the player could collect them again.
    EXPECT_EQ(player.Ask<FamilyAwardResponse>(discovery).ResultCode(), ServerResultCode::AWARD_ALREADY_RECEIVED);
    EXPECT_EQ(player.Ask<DiaryActionResponse>(photo).ResultCode(), ServerResultCode::AWARD_ALREADY_RECEIVED);
    player.Buy("marathon.step", AssetKind::FREE);
    EXPECT_EQ(player.profile->giftMarathon->visibleSteps.front().step, 2) << "this one costs a video";
}

// The tables may get more quests after somebody has done all there were.
TEST_F(ProgressTest, NewQuestsOpenAtLogin) {
    WriteQuests("");
    Own(5, 0);
    CompleteQuestRequest request;
    request.questId = 1001;
    EXPECT_TRUE(player.Ask<CompleteQuestResponse>(request).unlockedQuestIds.empty());
    EXPECT_TRUE(player.Login().profileStructure->unlockedQuestsParams.empty());

    // Quest 1001 is done and can't be completed again, so a login is the occasion left for opening
    // what it now unlocks.
    WriteQuests("1002");
    ASSERT_EQ(player.Login().profileStructure->unlockedQuestsParams.size(), 1u);
    EXPECT_EQ(player.profile->unlockedQuestsParams.front().id, 1002);
}

TEST_F(ProgressTest, GiftsWaitForThoseWhoComeBack) {
    // Three gifts take turns by the day, and two are tied to a level or a repair. The file is
    // written before WriteQuests is called, whose Restart then loads both tables.
    ReplaceFile(content / "rules/gifts.json", R"([
        {"daily": true, "awards": "ENERGY_2", "messageLocKey": "gift.today"},
        {"daily": true, "awards": "CRYSTALS_2", "messageLocKey": "gift.tulips"},
        {"daily": true, "awards": "SACK_1", "messageLocKey": "gift.wet"},
        {"fromLevel": 3, "awards": "CREDITS:5", "messageLocKey": "gift.houseWarming"},
        {"afterRepair": 1001, "awards": "ENERGY_1", "messageLocKey": "gift.bed"}])");
    WriteQuests("");
    const auto gifts = [](const InitialSyncResponse& response) {
        std::vector<std::string> texts;
        for (const LoginRewardStructure& gift : response.enterAccount->onLoginRewards)
            texts.push_back(gift.messageLocKey);
        return texts;
    };
    const auto things = [&] { return player.profile->inbox.size(); };
    using Texts = std::vector<std::string>;
    EXPECT_EQ(gifts(player.Login()), Texts()) << "the first day";
    now += 86400;
    const std::size_t before = things();
    // The first login books the gift and its answer is lost. The second must show the same letter,
    // yet the inbox may have grown by one item and not by two.
    server->Plan({Fault::Kind::LoseAnswer});
    player.Login();
    EXPECT_EQ(gifts(player.Login()), Texts{"gift.today"}) << "nobody has seen it yet";
    EXPECT_EQ(things(), before + 1);
    EXPECT_EQ(gifts(player.Login()), Texts()) << "one a day";

    player.LevelUpTo(3);
    now += 86400;
    // The gift for level 3 takes the place of the daily one, which doesn't lose its turn: the day
    // after brings gift.tulips, the second in the list.
    EXPECT_EQ(gifts(player.Login()), Texts{"gift.houseWarming"}) << "one window is enough";
    now += 86400;
    EXPECT_EQ(gifts(player.Login()), Texts{"gift.tulips"});
    now += 86400;
    // This day is the turn of gift.wet, the third. Its answer isn't looked at, but the login has
    // to happen for the round to start over on the next day.
    player.Login();
    now += 86400;
    EXPECT_EQ(gifts(player.Login()), Texts{"gift.today"}) << "and again from the first";

    // A game that stays open logs in, loses the answer and goes on.
    now += 86400;
    server->Plan({Fault::Kind::LoseAnswer});
    player.Login();
    player.Sync({player.State({MergeActionType::Sell})});
    EXPECT_TRUE(player.Buy("test.energy", AssetKind::CREDITS).IsOk());
    EXPECT_EQ(gifts(player.Login()), Texts{"gift.tulips"}) << "it has had other answers, but not this one";

    Own(5, 0);
    CompleteQuestRequest repair;
    repair.questId = 1001;
    EXPECT_TRUE(player.Ask<CompleteQuestResponse>(repair).IsOk());
    // A gift for a repair doesn't wait for the next day: gift.tulips has just been shown, and
    // gift.bed follows with no time in between.
    EXPECT_EQ(gifts(player.Login()), Texts{"gift.bed"});
    EXPECT_EQ(gifts(player.Login()), Texts()) << "once";
}

// Somebody does all that there is to do today, takes one of the prizes and comes back on the next day.
TEST_F(ProgressTest, PrizesOfDailyQuestsWaitOverNight) {
    player.LevelUpTo(3);
    for (int i = 0; i < 5; ++i) HandIn(player.Login().enterAccount->questTasks->activeTasks.front());
    EXPECT_TRUE(player.Buy("daily.quest.orders", AssetKind::FREE).IsOk());
    // The division drops the time of day, so this is the start of the next day: 100000 gives (1 +
    // 1) * 86400 = 172800.
    const int midnight = (now / 86400 + 1) * 86400;
    now = midnight + 3600;
    SyncStateStructure evening = player.State(std::vector(60, MergeActionType::Merge));
    // The sync arrives an hour after midnight, but its actions are dated ten seconds before it, so
    // the merges and the 5 credits spent have to count for the day that is over.
    for (MergeActionStructure& action : evening.mergeActions) action.serverTime = midnight - 10;
    evening.mergeActions.front().balance = {{.assetKind = AssetKind::CREDITS, .count = -5}};
    player.Sync({evening});

    const ProfileStructure before = *player.profile;
    const auto letters = player.Login().enterAccount->onLoginRewards;
    const auto letter = std::ranges::find(letters, "gift.dailyQuests", &LoginRewardStructure::messageLocKey);
    ASSERT_NE(letter, letters.end());
    EXPECT_EQ(letter->reward.size(), 3u);
    EXPECT_EQ(player.profile->credits, before.credits + 3);
    EXPECT_EQ(player.profile->stars, before.stars + 7);
    player.Login();
    EXPECT_EQ(player.profile->credits, before.credits + 3) << "once";
}

TEST_F(ProgressTest, TheDaysOwnAwardWaitsForNoTaskOfALaterLevel) {
    SetDailyQuests(content, 5);
    Restart();
    player.LevelUpTo(3);
    for (int i = 0; i < 5; ++i) HandIn(player.Login().enterAccount->questTasks->activeTasks.front());
    const auto takeAward = [&] { return player.Buy("daily.quest.main", AssetKind::FREE).ResultCode(); };
    EXPECT_EQ(takeAward(), ServerResultCode::VALIDATION_ERROR) << "the merges are missing";
    // With five orders and these 60 merges the award is due at level 3. No action here reports
    // credits spent, and the award must not wait for that or for anything a later level would ask.
    player.Sync({player.State(std::vector(60, MergeActionType::Merge))});
    EXPECT_EQ(takeAward(), ServerResultCode::OK);
}

// Whoever gets some after a night has what the night brought as well, also when the answer is lost and the game, which
// counts the night too, plays on.
TEST_F(ProgressTest, EnergyIsAddedToWhatTimeHasBrought) {
    const int start = player.profile->energyUpdateTime;
    for (const bool isAnswerLost : {false, true}) {
        SCOPED_TRACE(isAnswerLost);
        player.profile->energy = 40;
        player.profile->energyUpdateTime = now;
        player.profile->credits = 10;
        player.Sync({player.State({MergeActionType::Sell})});
        // Ten hours are more than enough to fill 40 up to the limit of 100, so the 100 that are
        // bought make 200.
        now += 10 * 3600;
        if (isAnswerLost) server->Plan({Fault::Kind::LoseAnswer});
        player.Buy("test.energy", AssetKind::CREDITS);
        if (isAnswerLost) {
            // The game has missed the answer and counts for itself: 100 after the night, less one
            // for a drop. The server must add the purchase to these 99 and not lose it, which
            // gives 199.
            player.profile->energy = 99;
            player.profile->energyUpdateTime = now;
            player.Sync({player.State({MergeActionType::DropFromFactory})});
        }
        EXPECT_EQ(player.profile->energy, isAnswerLost ? 199 : 200);
    }
    EXPECT_GT(player.profile->energyUpdateTime, start);
}

// Times that are told in 31 bits end in January 2038, and what begins a year before must have an end too.
TEST_F(ProgressTest, TimeGoesOnAfter2038) {
    // Each call starts from 40, so the result shows what the waiting alone has brought. One point
    // comes every 240 seconds up to 100, so two hours bring 30.
    const auto wait = [&](int hours) {
        player.profile->energy = 40;
        player.Sync({player.State({MergeActionType::DropFromFactory})});
        now += hours * 3600;
        return player.Login().profileStructure->energy;
    };
    // Puts the clock one hour before the point that lies 366 days ahead of the end of 31 bits. The
    // first wait of two hours crosses that point and brings nothing; the waits after it count as
    // usual. The sum is made in 64 bits, like the offset itself.
    later = std::int64_t{INT32_MAX} - 366 * 86400 - now - 3600;
    player.Login();
    EXPECT_EQ(wait(2), 40) << "as with any clock that is put back";
    EXPECT_EQ(wait(2), 70);
    EXPECT_EQ(wait(100 * 24), 100);
}

// The game and its server take it for the same.
TEST_F(ProgressTest, AParameterThatIsMissingHasItsDefault) {
    ReplaceFile(content / "configs/parameters.json", "{}");
    Restart();
    TestPlayer newcomer(*server, "DESKTOP-2");
    EXPECT_TRUE(newcomer.Login().enterAccount->showTutorial);
    player.profile->energy = 40;
    player.Sync({player.State({MergeActionType::DropFromFactory})});
    // 3830 seconds hold 15 full periods of 240 and 230 seconds more, so 40 becomes 55. The next
    // ten seconds complete the sixteenth period, provided that the login in between has kept the
    // remainder.
    now += 3600 + 230;
    EXPECT_EQ(player.Login().profileStructure->energy, 55);
    now += 10;
    EXPECT_EQ(player.Login().profileStructure->energy, 56) << "a period that had begun goes on";
}

TEST_F(ProgressTest, APiggyBankFollowsTheTables) {
    player.LevelUpTo(4);
    // Replaced only after level 4 has been reached, so the next login has to bring the player's
    // bank in line with the new borders and payment.
    ReplaceFile(content / "rules/piggyBank.json", R"({"fromLevel": 4, "minBorder": 7, "maxBorder": 9, "byOrder": 4,
                                                      "paymentId": "hearthfold.currency.credits.1"})");
    Restart();
    const PiggyBankStructure bank = *player.Login().profileStructure->piggyBank;
    EXPECT_EQ(bank.paymentId, "hearthfold.currency.credits.1");
    EXPECT_EQ(std::pair(bank.minBorder, bank.maxBorder), std::pair(7, 9));
}

// The machine began with a time long ago, and is set right later.
TEST_F(ProgressTest, AnEmptyBatteryEndsNothing) {
    player.LevelUpTo(6);
    player.Sync({player.State(std::vector(7, MergeActionType::Merge))});
    const GameBoardStructure event = player.Login().profileStructure->gameBoards.at(0);
    const int rightTime = now;
    // One day after the epoch, long before the event and the merges. A login under this clock must
    // not end the event, nor start a new day for the daily quests that would wipe out the 7
    // merges.
    now = 86400;
    player.Login();
    now = rightTime + 3600;
    const auto catalog = player.Login().enterAccount->productsCatalog;
    for (const auto& section : catalog->catalogSections)
        for (const auto& product : section->products)
            if (product->productType == ProductType::DailyQuest_MergeItems)
                EXPECT_EQ(product->productRequirement->current, 7) << "what was done today";
    ASSERT_EQ(player.profile->gameBoards.size(), 1u);
    EXPECT_EQ(player.profile->gameBoards[0].boardId, event.boardId);
    EXPECT_EQ(player.profile->gameBoards[0].finish, event.finish);
}

// The server has done what was asked for, and fails while it writes the answer.
TEST_F(ProgressTest, WhatCouldNotBeAnsweredHasNotHappened) {
    player.profile->exp = 1000;
    player.Sync({player.State({MergeActionType::Sell})});
    // The answer to a level-up carries the shop's catalog, so a price that can't be read lets the
    // level be raised first and the answer fail afterwards.
    hearth::ChangeTable(content, "rules/shop.json", R"("prices": "CREDITS:15")", R"("prices": "NOTHING:15")");
    Restart(true);
    LevelUpRequest request;
    request.requestedLevel = 2;
    EXPECT_EQ(player.Ask<LevelUpResponse>(request).ResultCode(), ServerResultCode::ERROR);
    // Had the raised level stayed in memory, the save that this request causes would carry it to
    // the disk, and the fresh player at the end would find level 2.
    ProfileNameRequest next;
    next.name = "Anna";
    player.Send(next);  // which saves
    hearth::ChangeTable(content, "rules/shop.json", "NOTHING:15", "CREDITS:15");
    Restart();
    EXPECT_EQ(TestPlayer(*server).Login().profileStructure->level, 1);
}

TEST_F(ProgressTest, ALetterMayMakeUpForSomething) {
    ReplaceFile(content / "rules/gifts.json", R"([{"type": 1, "messageLocKey": "sorry",
                                                   "awards": "DoublingEventCurrency:15, DoublingEventCurrency:5"}])");
    Restart();
    EXPECT_EQ(player.Login().enterAccount->onLoginRewards.at(0).type, LoginRewardType::Compensation);
    // The 15 and 5 minutes add up in one buff that ends 20 * 60 seconds from now; the second award
    // doesn't replace the first.
    EXPECT_EQ(player.profile->buffStates->at(0).expired, now + 20 * 60) << "a buff that runs goes on for longer";
}

// It was a year ahead for a while. What waits for the player comes in its usual time all the same.
TEST_F(ProgressTest, AClockThatWasAheadCostsNothing) {
    LeaveEvents(content, {1, 2});
    Restart();
    player.LevelUpTo(6);
    const int rightTime = now;
    // The marathon, the offer and the wheel are all used in this year ahead and get their times
    // from it. Taken at face value, those times would keep them closed for about a year once the
    // clock is right again.
    now += 365 * 86400;
    player.Login();
    player.Ask<GiftMarathonResponse>(GiftMarathonRequest());
    RefreshCatalogRequest offer;
    offer.reason = "instant.energy";
    EXPECT_TRUE(player.Ask<RefreshCatalogResponse>(offer).success);
    EXPECT_TRUE(player.Buy("wheel.advertising.free", AssetKind::FREE).IsOk());
    now = rightTime;
    player.Login();

    now += 86400;
    EXPECT_TRUE(player.Ask<RefreshCatalogResponse>(offer).success);
    EXPECT_TRUE(player.Buy("wheel.advertising.free", AssetKind::FREE).IsOk());
    now += 3 * 86400;
    const int event = player.profile->gameBoards.front().boardId;
    EXPECT_NE(player.Login().profileStructure->gameBoards.front().boardId, event);
    EXPECT_EQ(player.Ask<GiftMarathonResponse>(GiftMarathonRequest()).giftMarathonStructure->id, 2);
}

// Whoever is in one may finish it.
TEST_F(ProgressTest, MarathonsCanBeSwitchedOff) {
    player.LevelUpTo(6);
    player.Ask<GiftMarathonResponse>(GiftMarathonRequest());
    // Changed only after a marathon has begun: -1 means that no new one is offered, while the
    // steps of the running one must still be sold.
    ChangeTable("configs/parameters.json", R"(firstMarathonId": "1")", R"(firstMarathonId": "-1")");
    player.Login();
    EXPECT_TRUE(player.Buy("marathon.step", AssetKind::FREE).IsOk());
    now += 30 * 86400;
    const GiftMarathonStructure last = *player.Login().profileStructure->giftMarathon;
    // The pause counts as over when now reaches expiry plus cooldown, so the server has to keep
    // that sum ahead of the clock. It is formed in 64 bits because a long cooldown could carry it
    // past the range of an int.
    EXPECT_GT(std::int64_t{last.expiryTime} + last.cooldown, now) << "the game would ask after each visit to the board";
    EXPECT_FALSE(player.Ask<GiftMarathonResponse>(GiftMarathonRequest()).IsOk());
}

TEST_F(ProgressTest, TutorialStagesAreKeptOnce) {
    TutorialStageRequest request;
    request.tutorialStage = 1110;
    EXPECT_TRUE(player.Ask<TutorialStageResponse>(request).IsOk());
    const auto again = player.Ask<TutorialStageResponse>(request);
    EXPECT_TRUE(again.IsOk()) << "the game would report it for ever";
    EXPECT_EQ(again.tutorialStages.size(), 1u);
    EXPECT_EQ(player.Login().enterAccount->tutorialStages.at(0).stage, 1110);
}

// The game asks for the next one as soon as the pause is over.
TEST_F(ProgressTest, AMarathonForALaterLevelLetsTheGameWait) {
    // The two files belong together by id, while the successor is found by its name: marathon 1
    // leads to the one called second, which opens at level 3.
    ReplaceFile(content / "rules/marathons.json", R"([
        {"id": 1, "name": "first", "seconds": 60, "steps": [{"stepType": "RARE", "awards": "ENERGY:20"}]},
        {"id": 2, "name": "second", "seconds": 60, "steps": [{"stepType": "RARE", "awards": "ENERGY:20"}]}])");
    ReplaceFile(content / "configs/giftMarathons.json", R"([
        {"id": 1, "unlockTrigger": "Level:1", "marathonCooldown": 60, "nextMarathonName": "second", "visibleSteps": 3},
        {"id": 2, "unlockTrigger": "Level:3", "marathonCooldown": 60, "visibleSteps": 3}])");
    Restart();
    EXPECT_TRUE(player.Ask<GiftMarathonResponse>(GiftMarathonRequest()).IsOk());
    // The 60 seconds of the marathon and the 60 of its cooldown are long over, but the player is
    // too low for the next one. The login has to stretch the pause, and reaching level 3 has to
    // end it at once.
    now += 600;
    const auto isPauseOver = [&] {
        const GiftMarathonStructure& last = *player.profile->giftMarathon;
        return now >= std::int64_t{last.expiryTime} + last.cooldown;
    };
    player.Login();
    EXPECT_FALSE(isPauseOver());
    player.LevelUpTo(3);
    EXPECT_TRUE(isPauseOver());
    EXPECT_EQ(player.Ask<GiftMarathonResponse>(GiftMarathonRequest()).giftMarathonStructure->id, 2);
}

TEST_F(ProgressTest, AMarathonGoesStepByStep) {
    EXPECT_EQ(player.Ask<GiftMarathonResponse>(GiftMarathonRequest()).ResultCode(), ServerResultCode::NOT_ENOUGH_LEVEL);
    player.LevelUpTo(6);
    const auto begun = player.Ask<GiftMarathonResponse>(GiftMarathonRequest());
    ASSERT_TRUE(begun.IsOk()) << begun.errMessage;
    EXPECT_EQ(begun.giftMarathonStructure->visibleSteps.size(), 3u);
    PurchaseRequest step;
    step.productType = ProductType::Marathon;
    step.purchaseKey = "marathon.step";
    const auto first = player.Ask<PurchaseResponse>(step);
    EXPECT_TRUE(first.IsOk());
    EXPECT_EQ(first.awards.at(0).assetKind, AssetKind::ENERGY);
    // The list begins with the step that is next, so taking the first moves step 2 to the front.
    EXPECT_EQ(first.profileStructure->giftMarathon->visibleSteps.front().step, 2);
    EXPECT_FALSE(player.Ask<PurchaseResponse>(step).IsOk());  // the next one costs a video
    // At the very moment of expiry the marathon has ended and its cooldown has just begun, so a
    // request gets neither the old one nor a new one. Two days later the second is given out.
    now = begun.giftMarathonStructure->expiryTime;
    EXPECT_EQ(player.Ask<GiftMarathonResponse>(GiftMarathonRequest()).ResultCode(), ServerResultCode::ILLEGAL_STATE)
        << "a pause comes first";
    now += 86400 * 2;
    EXPECT_EQ(player.Ask<GiftMarathonResponse>(GiftMarathonRequest()).giftMarathonStructure->id, 2);
}

}  // namespace
}  // namespace hearth
