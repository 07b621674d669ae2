#include <algorithm>

#include "events/screen/marathon/GiftMarathonStepPanel.h"
#include "tools/content/Rules.h"
#include "ui/widgets/RewardsPanel.h"

namespace hearth {

void CheckGifts(Tables& tables) {
    const server::Content& content = tables.content;
    for (const auto& gift : tables.Rows("gifts", tables.rules.gifts)) {
        gift.Expect(Has(content.Awards(gift->awards), AssetKind::ITEM, &GenericAwardStructure::assetKind),
                    "no window opens for a gift without an item");
        gift.Expect(gift->messageEn.empty() == gift->messageRu.empty(), "its letter is there in one language only");
        if (!gift->messageLocKey.empty()) tables.NeedText(gift, gift->messageLocKey);
    }

    const std::size_t room = InLayout<GiftMarathonStepPanel>("marathon_step").rewardsPanel->ShownCells().size();
    std::set<std::string> sold;
    for (const auto& marathon : tables.Rows("marathons", tables.rules.marathons))
        for (const auto& step : marathon.Rows("steps", marathon->steps)) {
            step.Expect(!step->awards.empty(), "it gives nothing");
            tables.NeedRoom(step, step->awards, room);
            if (step->paymentId.empty()) continue;
            step.Expect(sold.insert(step->paymentId).second,
                        "another step is sold as {0} too, and who pays late may get the wrong one", step->paymentId);
            step.Expect(content.Payment(step->paymentId)->paymentTypeKey == "SPECIAL_PACK",
                        "{0} must be a SPECIAL_PACK: whoever buys it in the shop takes a step", step->paymentId);
        }
}

}  // namespace hearth
