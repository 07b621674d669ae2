#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/record/Record.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/CatalogRecords.h"
#include "protocol/record/ProfileRecords.h"

// What the server keeps of a player: the profile as the game gets it, and what is the server's alone.
namespace hearth::server {

// An account of a device or of a sign-in service that opens this profile. Its key is only known by its digest.
struct PlatformLink {
    int platformId = 0;
    std::string userId, keyDigest;
};
BOOST_DESCRIBE_STRUCT(PlatformLink, (), (platformId, userId, keyDigest))

struct UserToken {
    std::string digest, device;
};
BOOST_DESCRIBE_STRUCT(UserToken, (), (digest, device))

// A profile that was sent under this time.
struct SyncStamp {
    int time = 0;
    std::string device;
    std::set<int> plainRecords;  // the states without actions that came back on it, by their recordId
    std::string lastState;       // the digest of the last state that did
    bool missesNews = false;     // the device got nothing but the profile since another one had played
    bool missesTime = false;     // another one has told since what time did
};
BOOST_DESCRIBE_STRUCT(SyncStamp, (), (time, device, plainRecords, lastState, missesNews, missesTime))

// What an answer changed beside the player's own play. The answer may have been lost.
struct ServerChange {
    int time = 0;  // of the profile that the answer carried
    int stars = 0, credits = 0, energy = 0, exp = 0;
    std::vector<int> takenUids;      // items, and bubbles that were opened
    std::map<int, GridItems> given;  // by the board on which they lay
    GridItems changed;               // as they are now, such as a generator that was filled
    std::string paidByVideo;         // the purchase key, until it was asked for once more
    std::string device;              // to which the answer went
    bool isMissed = false;           // by that device

    bool operator==(const ServerChange&) const = default;
};
BOOST_DESCRIBE_STRUCT(ServerChange, (),
                      (time, stars, credits, energy, exp, takenUids, given, changed, paidByVideo, device, isMissed))

// Enough to tell a state that comes again from a new one, and one of another device from both.
struct SyncHistory {
    std::vector<SyncStamp> stamps;           // oldest first
    std::vector<ServerChange> changes;       // the newest; a device may have missed some
    std::vector<std::string> appliedStates;  // digests of states with actions, oldest first
};
BOOST_DESCRIBE_STRUCT(SyncHistory, (), (stamps, changes, appliedStates))

struct OrderState {
    std::vector<QuestTaskStructure> active;
    int opening = 0;  // how many of the fixed first orders were given out
    int lastId = 0;
    std::vector<std::string> recent;  // what was wanted so far, each once, the newest at the end
};
BOOST_DESCRIBE_STRUCT(OrderState, (), (active, opening, lastId, recent))

struct ShopState {
    std::map<std::string, int> bought;        // by product
    std::map<std::string, int> boughtPeriod;  // the day on which it was counted, 0 for what counts for ever
    std::map<std::string, int> offerPayments;
    std::map<std::string, int> offeredSince;  // by product, of those that come and go
    int totalAdsViews = 0;
    std::vector<int> flashSale;  // item ids
    int flashSaleEnds = 0;
    int flashSaleRefreshes = 0, flashSaleDay = 0;  // for advertisements, on that day
    int moneyPurchases = 0;
    std::set<std::string> receipts;  // of what was paid for with real money, and given
    std::string lastPurchase;        // by which device, of what, and its number
    int instantOfferFrom = 0, instantOfferEnds = 0;
};
BOOST_DESCRIBE_STRUCT(ShopState, (),
                      (bought, boughtPeriod, offerPayments, offeredSince, totalAdsViews, flashSale, flashSaleEnds,
                       flashSaleRefreshes, flashSaleDay, moneyPurchases, receipts, lastPurchase, instantOfferFrom,
                       instantOfferEnds))

// What the player has done on a day.
struct DailyCounts {
    int day = 0;
    std::map<ProductType, int> done;  // by its task
};
BOOST_DESCRIBE_STRUCT(DailyCounts, (), (day, done))

// Events take turns, one at a time.
struct EventTurn {
    int next = 0;   // in rules/events.json, of the one that comes next
    int since = 0;  // the first profile that shows it was sent under this time
};
BOOST_DESCRIBE_STRUCT(EventTurn, (), (next, since))

struct GiftsGiven {
    int day = 0;   // of the last log-in
    int next = 0;  // of the daily ones, in turn
    std::set<std::string> letters;
    bool hasLetterComeLast = false;  // not a daily one
    // The log-in that told of Account::loginRewards last: the time of its profile, and the device while nobody knows
    // whether it has the answer.
    int shownSince = 0;
    std::string shownTo;
    // Earned and not given yet: the day, or the event, was over before they were taken.
    std::vector<GenericAwardStructure> prizes, eventPrizes;
};
BOOST_DESCRIBE_STRUCT(GiftsGiven, (), (day, next, letters, hasLetterComeLast, shownSince, shownTo, prizes, eventPrizes))

struct Account {
    Shared<ProfileStructure> profile;
    int registered = 0;
    int lastSeen = 0, playedSeconds = 0;
    std::vector<PlatformLink> links;
    std::vector<UserToken> tokens;
    SyncHistory history;
    OrderState orders;
    ShopState shop;
    DailyCounts daily;
    std::vector<TutorialStageStructure> tutorialStages;
    std::vector<DiaryRecordStructure> diary;
    std::vector<FamilyAwardStateStructure> collections;
    std::vector<LoginRewardStructure> loginRewards;  // given, but perhaps not seen yet
    GiftsGiven gifts;
    int wipes = 0, wipeDay = 0;
    int begunAnew = 0;  // the time of the last profile before that: a device that still has one hasn't heard
    std::set<std::string> devicesToHear;  // of that, before they may buy or earn anything
    int marathonStep = 0;
    EventTurn event;
};
BOOST_DESCRIBE_STRUCT(Account, (),
                      (profile, registered, lastSeen, playedSeconds, links, tokens, history, orders, shop, daily,
                       tutorialStages, diary, collections, loginRewards, gifts, wipes, wipeDay, begunAnew,
                       devicesToHear, marathonStep, event))

}  // namespace hearth::server
