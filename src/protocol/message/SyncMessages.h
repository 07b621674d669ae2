/*
 * Declares the messages that log the player in, carry progress to the server and back, wipe it,
 * and record tutorial stages. InitialSyncRequest sends the stored states with the stamp of the
 * last profile, and the response brings a profile, the account data and the list of processed
 * states. One push tells the day from registration.
 */
#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "engine/record/Record.h"
#include "protocol/message/GameMessage.h"
#include "protocol/record/ProfilePartRecords.h"
#include "protocol/record/SyncRecords.h"

// Log-in, and the way of the player's progress to the server and back.
namespace hearth {

struct EnterAccountStructure;
struct ProfileStructure;
struct TrackingInfoStructure;

// Regular is 0 and therefore the default, even in InitialSyncRequest, so any other type has to be
// set.
enum class SyncType : std::int32_t { Regular, Handshake, Recovery, Initial };
BOOST_DESCRIBE_ENUM(SyncType, Regular, Handshake, Recovery, Initial)

struct InitialSyncRequest : GameRequest {
    SyncType type{};
    int lastSynTime = 0;  // the stamp of the last profile that came, 0 for none
    std::string configVersion;
    // The order matters: append new states at the end.
    std::vector<SyncStateStructure> syncStates;  // oldest first, until they are confirmed
    std::string clientLocalTime;                 // "yyyy-MM-dd HH:mm:ss"
    Shared<TrackingInfoStructure> trackingInfo;
};
BOOST_DESCRIBE_STRUCT(InitialSyncRequest, (GameRequest),
                      (type, lastSynTime, configVersion, syncStates, clientLocalTime, trackingInfo))

struct InitialSyncResponse : GameResponse {
    // Either of the two can be null, so test each before use.
    Shared<ProfileStructure> profileStructure;
    Shared<EnterAccountStructure> enterAccount;
    std::vector<int> processedSynStateRecords;
    int serverTime = 0;
};
BOOST_DESCRIBE_STRUCT(InitialSyncResponse, (GameResponse),
                      (profileStructure, enterAccount, processedSynStateRecords, serverTime))

struct WipeProgressRequest : GameRequest {
    std::string confirmationCode;
};
BOOST_DESCRIBE_STRUCT(WipeProgressRequest, (GameRequest), (confirmationCode))

struct WipeProgressResponse : GameResponse {};
// Has no fields of its own; what it tells is in the inherited part.
BOOST_DESCRIBE_STRUCT(WipeProgressResponse, (GameResponse), ())

struct TutorialStageRequest : GameRequest {
    int boardId = 0, tutorialStage = 0;
    // A set holds each outcome once and in sorted order, so neither repeats nor the order of
    // events can be read from it.
    std::set<StageOutcome> stageOutcomes;
};
BOOST_DESCRIBE_STRUCT(TutorialStageRequest, (GameRequest), (boardId, tutorialStage, stageOutcomes))

struct TutorialStageResponse : GameResponse {
    std::vector<TutorialStageStructure> tutorialStages;
};
BOOST_DESCRIBE_STRUCT(TutorialStageResponse, (GameResponse), (tutorialStages))

struct DayFromRegistrationPush : ServerPush {
    int dayFromReg = 0;
};
BOOST_DESCRIBE_STRUCT(DayFromRegistrationPush, (ServerPush), (dayFromReg))

}  // namespace hearth
