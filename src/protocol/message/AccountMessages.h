/*
 * Declares requests and responses about profiles, platform accounts, tracking and advertising.
 * Each struct is followed by a Boost.Describe list of its bases and own fields, and code that
 * walks a message sees just what is listed. Two responses carry a profile and switch
 * BringsProgress off by hand.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/record/Record.h"
#include "engine/record/SecretText.h"
#include "protocol/message/GameMessage.h"

// Who plays, on which device, and what the device reports.
namespace hearth {

// Declared by name alone, which is enough for the Shared members below. Code that looks inside one
// needs its record header.
struct ImpressionDataStructure;
struct ProductsCatalogStructure;
struct ProfileStructure;
struct TrackingInfoStructure;

// Its one field of its own kind, registrationId, comes from the base, so the list of own members
// below is empty.
struct PushTokenRequest : RegistrationIdRequest {};
BOOST_DESCRIBE_STRUCT(PushTokenRequest, (RegistrationIdRequest), ())

struct ErrorReportRequest : GameRequest {
    std::string subject, body;
};
// A new field has to be added to this list as well; the compiler does not miss it.
BOOST_DESCRIBE_STRUCT(ErrorReportRequest, (GameRequest), (subject, body))

struct ProfileNameRequest : GameRequest {
    std::string lang, name;
};
BOOST_DESCRIBE_STRUCT(ProfileNameRequest, (GameRequest), (lang, name))

struct ProfileNameResponse : GameResponse {
    std::string lang, name;
};
BOOST_DESCRIBE_STRUCT(ProfileNameResponse, (GameResponse), (lang, name))

// Asks which profile belongs to these credentials.
struct PlatformAccountRequest : GameRequest {
    std::int16_t platformId = 0;
    std::string platformUserId;
    SecretText platformToken;
};
BOOST_DESCRIBE_STRUCT(PlatformAccountRequest, (GameRequest), (platformId, platformUserId, platformToken))

struct PlatformAccountResponse : GameResponse {
    Shared<ProfileStructure> profileStructure;  // none when there is no such profile
};
// BringsProgress would find the Shared<ProfileStructure> member in this list and answer true, so
// it is specialized right after. The specialization has to stand before the first use for this
// type.
BOOST_DESCRIBE_STRUCT(PlatformAccountResponse, (GameResponse), (profileStructure))
template <>  // it is another player's
inline constexpr bool BringsProgress<PlatformAccountResponse> = false;

// Sends the same three credentials as PlatformAccountRequest, with linkProfileId in addition.
struct LinkProfileRequest : GameRequest {
    int linkProfileId = 0;
    std::int16_t platformId = 0;
    std::string platformUserId;
    SecretText platformToken;
};
BOOST_DESCRIBE_STRUCT(LinkProfileRequest, (GameRequest), (linkProfileId, platformId, platformUserId, platformToken))

struct LinkProfileResponse : GameResponse {
    SecretText token;
    Shared<ProfileStructure> profileStructure;
};
// Here too the listed profile would count as progress without the specialization that follows.
BOOST_DESCRIBE_STRUCT(LinkProfileResponse, (GameResponse), (token, profileStructure))
template <>  // the game asks for it anew
inline constexpr bool BringsProgress<LinkProfileResponse> = false;

struct AdvertisingIdRequest : GameRequest {
    std::string advertisingId;
};
BOOST_DESCRIBE_STRUCT(AdvertisingIdRequest, (GameRequest), (advertisingId))

struct AdvertisingIdResponse : GameResponse {};
// Nothing of its own to list; the outcome is in the inherited errCode and errMessage.
BOOST_DESCRIBE_STRUCT(AdvertisingIdResponse, (GameResponse), ())

struct TrackingInfoRequest : GameRequest {
    Shared<TrackingInfoStructure> trackingInfo;
};
BOOST_DESCRIBE_STRUCT(TrackingInfoRequest, (GameRequest), (trackingInfo))

struct TrackingInfoResponse : GameResponse {
    // No profile among its fields, so BringsProgress stays false without a specialization.
    Shared<ProductsCatalogStructure> productsCatalog;
};
BOOST_DESCRIBE_STRUCT(TrackingInfoResponse, (GameResponse), (productsCatalog))

struct AdImpressionRequest : GameRequest {
    Shared<ImpressionDataStructure> impressionData;
};
BOOST_DESCRIBE_STRUCT(AdImpressionRequest, (GameRequest), (impressionData))

}  // namespace hearth
