/*
 * Checks the letters with gifts and the marathons, whose steps may be sold, against their windows
 * and the tables they refer to. CheckGifts goes through the gifts in the order of their table,
 * which matters for those that belong to an event. Then come the sizes of the marathon windows,
 * and last the marathons with their steps. What is remembered from row to row finds letters with
 * the same words and steps with the same payment.
 */
#include <algorithm>

#include "events/screen/marathon/GiftMarathonStepPanel.h"
#include "events/screen/presents/CompensationPopup.h"
#include "tools/content/Rules.h"
#include "ui/widgets/RewardsPanel.h"

namespace hearth {

void CheckGifts(Tables& tables) {
    const server::Content& content = tables.content;
    // The room is counted in the layout itself, so a window with more cells allows more awards
    // without a change here.
    const std::size_t letterRoom = InLayout<CompensationPopup>("letter").rewardsPanel->ShownCells().size();
    // True once a letter was passed that is neither daily nor bound to an event. In the order
    // daily, event 3, plain, event 5, only the letter of event 5 is told of.
    bool isAnotherFirst = false;
    for (const auto& gift : tables.Rows("gifts", tables.rules.gifts)) {
        tables.NeedRoom(gift, gift->awards, letterRoom);
        gift.Expect(Has(content.Awards(gift->awards), AssetKind::ITEM, &GenericAwardStructure::assetKind),
                    "no window opens for a gift without an item");
        tables.NeedLevel(gift, gift->fromLevel);
        // Zero stands for no event, as it does for no repair further down, so only other numbers
        // are looked up.
        gift.Expect(gift->duringEvent == 0 || Has(tables.rules.events, gift->duringEvent, &server::EventBoard::boardId),
                    "there is no event {0}", gift->duringEvent);
        gift.Expect(gift->duringEvent == 0 || !isAnotherFirst,
                    "other letters stand before it, and it would come when the event is well under way");
        isAnotherFirst |= gift->duringEvent == 0 && !gift->daily;
        gift.Expect(gift->afterRepair == 0 || Has(*tables.configs.quests, gift->afterRepair, &QuestConfigRecord::id),
                    "there is no quest {0}", gift->afterRepair);
        // Level, repair and event must all be zero, since any of them would be something to wait
        // for.
        gift.Expect(!gift->daily || (gift->fromLevel == 0 && gift->afterRepair == 0 && gift->duringEvent == 0),
                    "a daily one waits for nothing");
        gift.Expect(!gift->Letter().empty(), "it has no words");
        // Both may be empty, for a letter can have its words from messageLocKey instead.
        gift.Expect(gift->messageEn.empty() == gift->messageRu.empty(), "its letter is there in one language only");
        if (!gift->messageLocKey.empty()) tables.NeedText(gift, gift->messageLocKey);
        // The order of the conditions matters: a daily letter or one without words never gets to
        // IsFirst, so it can't take the words from a later one.
        gift.Expect(gift->daily || gift->Letter().empty() || tables.IsFirst("letter " + gift->Letter()),
                    "another letter has these words, and only one of the two comes");
    }

    for (const auto& config : tables.Rows("giftMarathons", *tables.configs.giftMarathons))
        config.Expect(config->visibleSteps == 3 || config->visibleSteps == 6,
                      "there is a window for 3 steps and one for 6, none for {0}", config->visibleSteps);
    const std::size_t room = InLayout<GiftMarathonStepPanel>("marathon_step").rewardsPanel->ShownCells().size();
    // Kept over all marathons, so the same payment in two different ones is found as well.
    std::set<std::string> sold;
    for (const auto& marathon : tables.Rows("marathons", tables.rules.marathons)) {
        const std::string id = std::to_string(marathon->id);
        // Marathon 7 needs the text "Marathon7" and the pictures "marathon_7" and
        // "marathon_7Mini".
        tables.NeedText(marathon, "Marathon" + id);
        tables.NeedPicture(marathon, "ui/events", "marathon_" + id);
        tables.NeedPicture(marathon, "ui/events", "marathon_" + id + "Mini");
        for (const auto& step : marathon.Rows("steps", marathon->steps)) {
            step.Expect(!step->awards.empty(), "it gives nothing");
            step.Expect(step->stepType == "RARE" || step->stepType == "EPIC" || step->stepType == "LEGENDARY",
                        "stepType must be RARE, EPIC or LEGENDARY");
            tables.NeedRoom(step, step->awards, room);
            // What follows is about selling. A step without a payment is done here, but its awards
            // and type were checked like the others.
            if (step->paymentId.empty()) continue;
            // The insertion fails for a payment that is there already, so the second step is told
            // of, not the first.
            step.Expect(sold.insert(step->paymentId).second,
                        "another step is sold as {0} too, and whoever pays late may get the wrong one",
                        step->paymentId);
            step.Expect(content.Payment(step->paymentId)->paymentTypeKey == "SPECIAL_PACK",
                        "{0} must be a SPECIAL_PACK: whoever buys it in the shop takes a step", step->paymentId);
        }
    }
}

}  // namespace hearth
