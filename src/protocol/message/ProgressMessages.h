/*
 * Declares what travels when the player completes quests and orders, levels up, reads the diary or
 * collects awards. Requests name the thing by number, and the responses bring back new state: a
 * profile in each, and in some also awards, orders or a catalogue. Each struct is followed by a
 * Boost.Describe list of its bases and fields, from which its record description is made, so the
 * two have to be changed together.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/record/Record.h"
#include "protocol/message/GameMessage.h"
#include "protocol/record/AccountRecords.h"

// Quests, levels, orders, the diary, and the awards for them.
namespace hearth {

// Forward declarations are enough here, since these two are only held through Shared.
struct ProductsCatalogStructure;
struct ProfileStructure;

enum class DiaryAction : std::int32_t { GET, READ };
// A new enumerator has to be added to this list too, or it has no name in the description.
BOOST_DESCRIBE_ENUM(DiaryAction, GET, READ)

struct CompleteQuestRequest : GameRequest {
    int boardId = 0, questId = 0;
};
BOOST_DESCRIBE_STRUCT(CompleteQuestRequest, (GameRequest), (boardId, questId))

struct CompleteQuestResponse : GameResponse {
    // Shared can be null, so test it before reading the profile.
    Shared<ProfileStructure> profile;
    std::vector<int> unlockedQuestIds;
};
BOOST_DESCRIBE_STRUCT(CompleteQuestResponse, (GameResponse), (profile, unlockedQuestIds))

struct LevelUpRequest : GameRequest {
    int requestedLevel = 0;
};
BOOST_DESCRIBE_STRUCT(LevelUpRequest, (GameRequest), (requestedLevel))

struct LevelUpResponse : GameResponse {
    // Three separate parts, and each of them can be null without the others.
    Shared<ProfileStructure> profile;
    Shared<ProductsCatalogStructure> productsCatalog;
    Shared<QuestTasksStructure> questTasks;
};
BOOST_DESCRIBE_STRUCT(LevelUpResponse, (GameResponse), (profile, productsCatalog, questTasks))

struct CompleteTaskRequest : GameRequest {
    int taskId = 0;
    // A vector keeps order and duplicates; nothing here makes the uids unique.
    std::vector<int> gridItems;  // the uids of what is handed in
};
BOOST_DESCRIBE_STRUCT(CompleteTaskRequest, (GameRequest), (taskId, gridItems))

struct CompleteTaskResponse : GameResponse {
    int completedTaskId = 0;
    // Awards and prices have the same form, so an entry can also stand for a change of a balance.
    std::vector<GenericAwardStructure> transactions;
    Shared<ProfileStructure> profile;
    Shared<QuestTasksStructure> questTasks;
};
BOOST_DESCRIBE_STRUCT(CompleteTaskResponse, (GameResponse), (completedTaskId, transactions, profile, questTasks))

struct DiaryActionRequest : GameRequest {
    DiaryAction action{};
    // The default is 0, which is no named DiaryEvent, so the event has to be set; action, by
    // contrast, starts as GET.
    DiaryEvent diaryEvent{};
    int targetId = 0;
};
BOOST_DESCRIBE_STRUCT(DiaryActionRequest, (GameRequest), (action, diaryEvent, targetId))

struct DiaryActionResponse : GameResponse {
    // Absent and empty differ: Maybe can hold no list at all, or a list without records.
    Maybe<std::vector<DiaryRecordStructure>> diary;
    std::vector<GenericAwardStructure> awards;
    // The profile is called profile, userProfile or profileStructure, depending on the message.
    // The names are part of the description and appear in the log, so they are not
    // interchangeable.
    Shared<ProfileStructure> userProfile;
};
BOOST_DESCRIBE_STRUCT(DiaryActionResponse, (GameResponse), (diary, awards, userProfile))

// The only push without an id.
struct DiaryPush : NetMessage {
    DiaryEvent diaryEvent{};
    int targetId = 0;
    Maybe<std::vector<DiaryRecordStructure>> diary;  // all of it; none says nothing of it
};
// The base named here has to be the real one. As it is NetMessage, code that takes a ServerPush
// does not get this message.
BOOST_DESCRIBE_STRUCT(DiaryPush, (NetMessage), (diaryEvent, targetId, diary))

struct BattlePassAwardRequest : GameRequest {
    int level = 0, boardId = 0;
    bool expensive = false;  // from the paid track
};
BOOST_DESCRIBE_STRUCT(BattlePassAwardRequest, (GameRequest), (level, boardId, expensive))

struct BattlePassAwardResponse : GameResponse {
    std::vector<GenericAwardStructure> awards;
    Shared<ProfileStructure> profileStructure;
};
BOOST_DESCRIBE_STRUCT(BattlePassAwardResponse, (GameResponse), (awards, profileStructure))

struct FamilyAwardRequest : GameRequest {
    int itemId = 0;
    // itemId is sent in both cases.
    bool collection = false;  // the award for the whole family, not for the one item
};
BOOST_DESCRIBE_STRUCT(FamilyAwardRequest, (GameRequest), (itemId, collection))

struct FamilyAwardResponse : GameResponse {
    std::vector<FamilyAwardStateStructure> availableAwards;
    std::vector<GenericAwardStructure> awards;
    Shared<ProfileStructure> profileStructure;
};
BOOST_DESCRIBE_STRUCT(FamilyAwardResponse, (GameResponse), (availableAwards, awards, profileStructure))

struct FamilyAwardPush : ServerPush {
    int itemId = 0;
    // Both can be true in one push. The award states themselves are not in it; FamilyAwardResponse
    // has them.
    bool itemAward = false, collectionAward = false;  // which became available
};
BOOST_DESCRIBE_STRUCT(FamilyAwardPush, (ServerPush), (itemId, itemAward, collectionAward))

struct ChoiceBoxRequest : GameRequest {
    int uid = 0;
};
BOOST_DESCRIBE_STRUCT(ChoiceBoxRequest, (GameRequest), (uid))

struct ChoiceBoxResponse : GameResponse {
    Shared<ProfileStructure> userProfile;
};
BOOST_DESCRIBE_STRUCT(ChoiceBoxResponse, (GameResponse), (userProfile))

struct SkinRequest : GameRequest {
    int requestedSkin = 0;
};
BOOST_DESCRIBE_STRUCT(SkinRequest, (GameRequest), (requestedSkin))

struct SkinResponse : GameResponse {
    Shared<ProfileStructure> userProfile;
};
BOOST_DESCRIBE_STRUCT(SkinResponse, (GameResponse), (userProfile))

}  // namespace hearth
