#include "protocol/record/ShopConfigRecords.h"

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
