#include "protocol/record/ShopConfigRecords.h"

#include <algorithm>

#include "engine/record/Enum.h"
#include "engine/base/Text.h"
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
    std::string_view rest = unlockTrigger;
    while (!rest.empty()) {
        const std::string_view piece = rest.substr(0, rest.find(','));
        rest.remove_prefix(std::min(rest.size(), piece.size() + 1));
        const std::size_t colon = piece.find(':');
        if (colon == piece.npos) continue;
        const auto kind = ParseEnum<UnlockTriggerKind>(Trim(piece.substr(0, colon)), Letters::AnyCase);
        const auto number = ParseInt(piece.substr(colon + 1));
        if (kind && number) triggers.emplace(*kind, *number);
    }
}

}  // namespace hearth
