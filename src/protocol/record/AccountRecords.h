/*
 * Holds the records that go with log-in: diary entries, login rewards, family awards, and the
 * account data that gathers them, besides tracking and advertisement data from the device.
 * EnterAccountStructure contains lists of the smaller records, which therefore have to be defined
 * before it. The catalogue is only pointed to through Shared, so that a forward declaration is
 * enough. Maybe marks what can be absent.
 */
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/record/Maybe.h"
#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "protocol/record/AwardRecords.h"
#include "protocol/record/OrderRecords.h"
#include "protocol/record/ProfilePartRecords.h"

// What the server tells at log-in beside the profile, and what it is told about the device.
namespace hearth {

struct ProductsCatalogStructure;

// Starts at 1, so a value-initialized DiaryEvent is 0 and has no name in the list below.
enum class DiaryEvent : std::int32_t { quest_complete = 1 };
BOOST_DESCRIBE_ENUM(DiaryEvent, quest_complete)

enum class CollectionStatus : std::int32_t { LOCKED, UNLOCKED, AWARDED };
// The values run from 0 in the order of progress, and a default status is LOCKED.
BOOST_DESCRIBE_ENUM(CollectionStatus, LOCKED, UNLOCKED, AWARDED)

enum class LoginRewardType : std::int32_t { Gift, Compensation };
BOOST_DESCRIBE_ENUM(LoginRewardType, Gift, Compensation)

// The event and its target together are the record's key.
struct DiaryRecordStructure {
    // quest_complete with target 7 and quest_complete with target 8 are two records; the dates
    // take no part in telling them apart.
    DiaryEvent diaryEvent{};
    int targetId = 0;
    int eventDate = 0;  // 0: has not happened
    // A record with an eventDate and a readDate of 0 has happened and waits to be read.
    int readDate = 0;   // 0: unread
};
BOOST_DESCRIBE_STRUCT(DiaryRecordStructure, (), (diaryEvent, targetId, eventDate, readDate))

struct LoginRewardStructure {
    LoginRewardType type{};
    std::string messageRu, messageEn, messageLocKey;
    // Can hold several awards, or none.
    std::vector<GenericAwardStructure> reward;
};
BOOST_DESCRIBE_STRUCT(LoginRewardStructure, (), (type, messageRu, messageEn, messageLocKey, reward))

struct FamilyAwardStateStructure {
    std::string family;
    CollectionStatus collectionStatus{};
    std::vector<int> levelAwards, awardedLevels;
};
BOOST_DESCRIBE_STRUCT(FamilyAwardStateStructure, (), (family, collectionStatus, levelAwards, awardedLevels))

struct EnterAccountStructure {
    int regDate = 0;
    std::string platformUserId;
    std::vector<TutorialStageStructure> tutorialStages;
    int wipesRemaining = 0;
    // Can be null, as can questTasks below.
    Shared<ProductsCatalogStructure> productsCatalog;
    std::map<std::string, std::string> adCustomEvents;
    int ingameTime = 0;
    std::string country;
    // No list and an empty list are different answers; only the second says that there are no
    // records.
    Maybe<std::vector<DiaryRecordStructure>> diary;
    std::vector<LoginRewardStructure> onLoginRewards;
    std::vector<FamilyAwardStateStructure> familyAwards;
    Shared<QuestTasksStructure> questTasks;
    bool showTutorial = false;
};
BOOST_DESCRIBE_STRUCT(EnterAccountStructure, (),
                      (regDate, platformUserId, tutorialStages, wipesRemaining, productsCatalog, adCustomEvents,
                       ingameTime, country, diary, onLoginRewards, familyAwards, questTasks, showTutorial))

// What is not known travels as null.
struct TrackingInfoStructure {
    // An absent value is not an empty string: leave the Maybe unset for what is not known.
    Maybe<std::string> advertisingId, idfa, appsFlyerId, referenceLink;
};
BOOST_DESCRIBE_STRUCT(TrackingInfoStructure, (), (advertisingId, idfa, appsFlyerId, referenceLink))

// One paid showing of an advertisement.
struct ImpressionDataStructure {
    // Text can be absent here, but the numbers below cannot: a revenue of 0 may be a real zero or
    // one that was never filled in.
    Maybe<std::string> auctionId, adUnit, country, ab, segmentName, placement, adNetwork, instanceName, instanceId;
    double revenue = 0;
    Maybe<std::string> precision;
    double lifetimeRevenue = 0;
    Maybe<std::string> encryptedCPM;
    int conversionValue = 0;
};
BOOST_DESCRIBE_STRUCT(ImpressionDataStructure, (),
                      (auctionId, adUnit, country, ab, segmentName, placement, adNetwork, instanceName, instanceId,
                       revenue, precision, lifetimeRevenue, encryptedCPM, conversionValue))

}  // namespace hearth
