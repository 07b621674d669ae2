/*
 * Implements the shop's records, decides whether a purchase is open to a player, and turns a
 * marathon's trigger text into a map.
 */
#include "protocol/record/ShopConfigRecords.h"

#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/record/ImplementRecord.h"
#include "protocol/record/TableTexts.h"

namespace hearth {

IMPLEMENT_RECORD(PaymentConfigRecord)
IMPLEMENT_RECORD(InventorySlotPriceRecord)
IMPLEMENT_RECORD(FortuneWheelSectorRecord)
IMPLEMENT_RECORD(FamilyAwardConfigRecord)
IMPLEMENT_RECORD(FamilyCollectionConfigRecord)
IMPLEMENT_RECORD_IN_PART(GiftMarathonConfigRecord)

int PaymentConfigRecord::CooldownSeconds() const {
    // A text that yields no cooldown counts as no rest.
    return ParseCooldown(cooldown).value_or(0);
}

// The rest is checked before the level. Bought at 1000 with a rest of 1800, it is refused up to
// 2799 and open from 2800; the sum is 64-bit so that it can't overflow an int.
ServerResultCode PaymentConfigRecord::WhyNotNow(int level, int boughtAt, std::int64_t now) const {
    const int rest = CooldownSeconds();
    if (boughtAt != 0 && (rest < 0 || now < boughtAt + std::int64_t{rest})) return ServerResultCode::ALREADY_PURCHASED;
    return level < requiredLevel ? ServerResultCode::NOT_ENOUGH_LEVEL : ServerResultCode::OK;
}

void GiftMarathonConfigRecord::ParseTriggers() {
    triggers.clear();
    for (const std::string_view piece : Split(unlockTrigger, ',')) {
        const std::vector<std::string_view> parts = Split(piece, ':');
        if (parts.size() != 2) continue;
        const auto kind = ParseEnum<UnlockTriggerKind>(Trim(parts[0]), Letters::AnyCase);
        const auto number = ParseInt(parts[1]);
        // Malformed pieces are skipped, and emplace keeps the first of a kind: "Level:12,Level:20"
        // gives 12.
        if (kind && number) triggers.emplace(*kind, *number);
    }
}

}  // namespace hearth
