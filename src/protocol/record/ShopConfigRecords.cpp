#include "protocol/record/ShopConfigRecords.h"

#include <algorithm>
#include <limits>

#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(PaymentConfigRecord)
IMPLEMENT_RECORD(InventorySlotPriceRecord)
IMPLEMENT_RECORD(FortuneWheelSectorRecord)
IMPLEMENT_RECORD(FamilyAwardConfigRecord)
IMPLEMENT_RECORD(FamilyCollectionConfigRecord)
IMPLEMENT_RECORD(GiftMarathonConfigRecord)

int PaymentConfigRecord::CooldownSeconds() const {
    constexpr std::int64_t hour = 3600, day = 86400;
    static constexpr std::pair<char, std::int64_t> units[] = {{'s', 1}, {'m', 60}, {'h', hour}, {'d', day}};
    const std::string_view text = Trim(cooldown);
    if (EqualsIgnoreCase(text, "ONCE")) return -day;
    if (EqualsIgnoreCase(text, "DAILY")) return day;
    std::int64_t rest = ParseInt(text).value_or(0) * hour;
    for (const auto& [letter, seconds] : units)
        if (text.ends_with(letter)) rest = ParseInt(text.substr(0, text.size() - 1)).value_or(0) * seconds;
    return static_cast<int>(std::min<std::int64_t>(rest, std::numeric_limits<int>::max()));
}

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
        if (kind && number) triggers.emplace(*kind, *number);
    }
}

}  // namespace hearth
