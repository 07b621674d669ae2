#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "protocol/ServerResultCode.h"
#include "protocol/record/AwardRecords.h"

// The configuration of prices, gifts and collections.
namespace hearth {

enum class UnlockTriggerKind : std::int32_t { Room, Quest, Level };
BOOST_DESCRIBE_ENUM(UnlockTriggerKind, Room, Quest, Level)

struct PaymentConfigRecord {
    std::int16_t id = 0;
    std::string namePayment, codePayment, paymentTypeKey, iconName, nameKey;
    std::string priceString;    // "CREDITS:5,STARS:1" or "CASH:4.99"
    std::string paymentParams;  // what it gives
    std::string compensationParams;
    bool isActive = false;
    std::string cooldown;  // "DAILY", "30m", or hours
    int requiredLevel = 0;
    std::string paymentId, discount;
    bool shareable = false;

    // Until the next purchase: 0 when there is no rest, below 0 when there is only one purchase.
    int CooldownSeconds() const;
    // OK when a player of this level may buy it now, else why not. `boughtAt` is when it was bought last, 0 for never.
    ServerResultCode WhyNotNow(int level, int boughtAt, std::int64_t now) const;
};
BOOST_DESCRIBE_STRUCT(PaymentConfigRecord, (),
                      (id, namePayment, codePayment, paymentTypeKey, iconName, nameKey, priceString, paymentParams,
                       compensationParams, isActive, cooldown, requiredLevel, paymentId, discount, shareable))

struct InventorySlotPriceRecord {
    int slot = 0, cost = 0;
    Shared<GenericAwardStructure> buySlotPrice;
};
BOOST_DESCRIBE_STRUCT(InventorySlotPriceRecord, (), (slot, cost, buySlotPrice))

struct FortuneWheelSectorRecord {
    std::string type;
    int sector = 0;
    std::string reward;
};
BOOST_DESCRIBE_STRUCT(FortuneWheelSectorRecord, (), (type, sector, reward))

struct FamilyAwardConfigRecord {
    std::string family;
    std::vector<AwardListStructure> awards;  // by level
};
BOOST_DESCRIBE_STRUCT(FamilyAwardConfigRecord, (), (family, awards))

struct FamilyCollectionConfigRecord {
    std::string family;
    int unlockLevel = 0, group = 0, sort = 0;
    std::string award;        // for each item
    std::string familyAward;  // for all of them
};
BOOST_DESCRIBE_STRUCT(FamilyCollectionConfigRecord, (), (family, unlockLevel, group, sort, award, familyAward))

struct GiftMarathonConfigRecord {
    int id = 0;
    std::string unlockTrigger;  // "Level:12,Quest:40"
    int marathonCooldown = 0;
    std::string nextMarathonName;
    int visibleSteps = 0;

    std::map<UnlockTriggerKind, int> triggers;  // made from `unlockTrigger`, and only here
    void ParseTriggers();
};
BOOST_DESCRIBE_STRUCT(GiftMarathonConfigRecord, (),
                      (id, unlockTrigger, marathonCooldown, nextMarathonName, visibleSteps))

}  // namespace hearth
