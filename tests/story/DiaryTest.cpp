/*
 * Checks that reading a diary moment pays its award once, also when the connection fails, and that
 * moments are listed in the right order. Each run starts with an empty folder and a new server,
 * then completes one quest so that there is one moment to read. Read sends the request, lets the
 * game settle and gives back what the callbacks said, and the totals are then compared with the
 * server's.
 */
#include "story/diary/rules/DiaryService.h"

#include "protocol/message/ProgressMessages.h"
#include "tests/quests/QuestGame.h"

namespace hearth {
namespace {

struct DiaryTest : SyncTest {
    DiaryTest() { Begin(); }
    ~DiaryTest() override { quest.reset(); }
    // A new run of the game, after the first repair.
    void Begin() {
        // The quest helper is built on the game that Start gives, so it goes first. The folder is
        // emptied while neither is alive, and nothing saved reaches the next run.
        quest.reset(), game.reset();
        std::filesystem::remove_all(folder.path);
        OpenServer();
        quest = std::make_unique<QuestGame>(Start());
        // Fetched anew after each start, because a pointer from the run before may not be used any
        // more.
        diary = &GameRegister::Get<DiaryService>();
        diary->SetDiaryResources({{.targetId = 1001, .awardStr = "CREDITS:2"}});
        quest->Gain(AssetKind::STARS, 5);
        quest->Complete(1001);
    }
    // In a word how it went: what the player gets, or no.
    std::string Read(int questId) {
        // Answers are joined together, so a callback that comes twice, or both of them, shows up
        // as "22" or "2no" instead of passing unseen.
        std::string answer;
        diary->MarkRead(
            {questId}, [&](const auto& award) { answer += award ? std::to_string(award->count) : "-"; },
            [&] { answer += "no"; });
        game->Settle();
        game->engine.RunFor(1);
        return answer;
    }

    std::unique_ptr<QuestGame> quest;
    DiaryService* diary;
};

TEST_F(DiaryTest, AMomentIsReadAndPaidOnce) {
    EXPECT_EQ(diary->GetUnreadCount(), 1);
    EXPECT_EQ(diary->GetUnlockedKeys(), std::vector{DiaryKey{1001}});
    const int credits = game->profile.Credits();
    EXPECT_EQ(Read(1003), "no") << "it has not happened";
    EXPECT_EQ(Read(1001), "2");
    EXPECT_EQ(Read(1001), "no");
    EXPECT_EQ(diary->GetUnreadCount(), 0);
    EXPECT_TRUE(diary->IsRead({1001}));
    EXPECT_EQ(game->profile.Credits(), credits + 2);
    ExpectSameAsServer();
}

TEST_F(DiaryTest, WhateverTheServerDoesTheAwardComesOnce) {
    struct {
        Fault::Kind fault;
        const char* first;
        const char* second;  // when the player looks again
    } const cases[] = {
        {Fault::Kind::Fail, "no", "2"},
        {Fault::Kind::LoseAnswer, "no", "no"},  // it was paid the first time, and the album has heard of it
        {Fault::Kind::Repeat, "2", "no"},
    };
    for (const auto& [fault, first, second] : cases) {
        SCOPED_TRACE(EnumName(fault));
        Begin();
        const int credits = game->profile.Credits();
        // Planned after Begin, which opens the server anew and has its own quest to complete
        // first.
        server->Plan({.kind = fault});
        EXPECT_EQ(Read(1001), first);
        game->engine.RunFor(30);  // the connection is found again
        EXPECT_EQ(Read(1001), second);
        EXPECT_TRUE(diary->IsRead({1001}));
        EXPECT_EQ(game->profile.Credits(), credits + 2);
        ExpectSameAsServer();
    }
}

TEST_F(DiaryTest, MomentsStandInTheirOrder) {
    diary->SetDiaryResources({{.targetId = 3, .weight = 2}, {.targetId = 2, .weight = 1}});
    const DiaryEvent done = DiaryEvent::quest_complete;
    // The third value is when it happened and the fourth when it was read, with 0 for not yet.
    // Moment 1 at 40 comes first; 2 and 3 share 50, so the weights 1 and 2 decide. Moment 4 never
    // happened and isn't listed. That leaves 1 and 3 unread.
    const std::vector<DiaryRecordStructure> records = {
        {done, 3, 50, 0}, {done, 2, 50, 60}, {done, 1, 40, 0}, {done, 4, 0, 0}};
    diary->SetDiary(records);
    EXPECT_EQ(diary->GetUnlockedKeys(), (std::vector<DiaryKey>{{1}, {2}, {3}}));
    EXPECT_EQ(diary->GetUnreadCount(), 2);
    int changes = 0;
    diary->DiaryChanged.Add([&] { ++changes; });
    // No diary at all leaves the four records as they are, while an empty one removes them.
    // Listeners hear of a change twice over these two calls.
    diary->SetDiary(std::nullopt);
    EXPECT_EQ(diary->GetRecordCount(), 4);
    diary->SetDiary(std::vector<DiaryRecordStructure>());
    EXPECT_EQ(diary->GetRecordCount(), 0);
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(DiaryKey{42}.Text(), "quest_completed_42");
}

}  // namespace
}  // namespace hearth
