/*
 * Finds experience that would still be given to players at the last level, where it has no effect.
 * CheckLastLevel chooses the sources that such players can still reach and hands their awards to a
 * single LateAwards. That opens the awards, and the items among them, down to what the innermost
 * box gives. It remembers opened boxes over all sources, so a box that many of them give is told
 * of once.
 */
#include <algorithm>

#include "tools/content/Rules.h"

namespace hearth {

namespace {

using Item = TableRow<ItemConfigRecord>;

// Looks for experience in what players get who have no use for it any more.
class LateAwards {
public:
    explicit LateAwards(Tables& tables) : tables_(tables), items_(tables.Rows("items", *tables.configs.items)) {}

    // Takes pointers to the fields that hold awards and looks at them in the given order, row by
    // row. For bubbles that is awardStr and then burstAwardStr of the same row.
    template <class Record, class... Fields>
    void LookAt(const std::vector<TableRow<Record>>& rows, Fields... awards) {
        for (const TableRow<Record>& row : rows) (Get(row, std::invoke(awards, *row)), ...);
    }

    void Get(const TablePlace& place, const std::string& awards) {
        for (const GenericAwardStructure& award : tables_.content.Awards(awards)) {
            ExpectUse(place, award);
            // An award that is an item goes on to the other Get, which comes back here with what
            // the item holds. So boxes in boxes are followed to any depth.
            if (award.assetKind == AssetKind::ITEM) Get(place, award.itemId);
        }
    }

private:
    void ExpectUse(const TablePlace& place, const GenericAwardStructure& award) {
        place.Expect(award.assetKind != AssetKind::EXPERIENCE,
                     "whoever is at level {0}, the last one, gets this too, and experience does nothing there",
                     tables_.configs.levels->back().level);
    }

    void Get(const TablePlace& place, int itemId) {
        // The item must be in the table, for the result is used without asking whether it was
        // found.
        const Item& item = *std::ranges::find(items_, itemId, [](const Item& each) { return each->id; });
        // Currencies aren't remembered in opened_. The mistake is told at the place that gives
        // them, so each such place is told of.
        if (item->Class() == ItemClass::Currency) {  // a balance; one that gives an item is told of by CheckItems
            for (const auto& award : tables_.content.Awards(item->guaranteedItemsStr)) ExpectUse(place, award);
            return;
        }
        // What a box gives is told of the box, once.
        if (!opened_.insert(itemId).second) return;
        // From here on the item itself is the place, so what is wrong inside stands at its own
        // row. It was remembered before being opened, which also ends the search if two boxes give
        // each other.
        Get(item, item->guaranteedItemsStr);
        // All possible results are followed, however small their chance.
        for (const auto& [id, chance] : tables_.content.WeightedItems(item->generatedItemsStr)) Get(item, id);
    }

    Tables& tables_;
    const std::vector<Item> items_;
    // Numbers of the items opened so far. With a new LateAwards for each source, the same box
    // would be told of again and again.
    std::set<int> opened_;
};

}  // namespace

// Repairs, albums, letters and what the shop has only once aren't here: they come long before.
void CheckLastLevel(Tables& tables) {
    // Takes the last row for the highest level, so the table must be sorted by level and not be
    // empty.
    const int last = tables.configs.levels->back().level;
    const server::Shop& shop = tables.rules.shop;
    LateAwards late(tables);
    late.Get(tables.Rows("levels", *tables.configs.levels).back(), tables.configs.levels->back().rewards);
    // An order counts if it still comes at the last level. If that is 50, one up to 49 is left out
    // and one up to 50 is looked at.
    for (const auto& order : tables.In("orders").Rows("later", tables.rules.orders.later))
        if (order->toLevel >= last) late.Get(order, order->awards);
    // Daily gifts come at any level. Others count only if they begin at the last level or later,
    // as those before it were already given.
    for (const auto& gift : tables.Rows("gifts", tables.rules.gifts))
        if (gift->daily || gift->fromLevel >= last) late.Get(gift, gift->awards);
    for (const auto& product : tables.In("shop").Rows("products", shop.products))
        if (product->section != CatalogSectionId::Default) late.Get(product, product->content);
    // There is one such offer and no table of them, so its place is given by its path instead of a
    // row.
    late.Get(tables.In("shop.instantOffer.content"), shop.instantOffer.content);
    for (const auto& payment : tables.Rows("payments", *tables.configs.payments))
        if (payment->isActive) late.Get(payment, payment->paymentParams);
    late.LookAt(tables.Rows("fortuneWheelsConfig", *tables.configs.fortuneWheelsConfig),
                &FortuneWheelSectorRecord::reward);
    late.LookAt(tables.Rows("bubles", *tables.configs.bubles), &BubbleConfigRecord::awardStr,
                &BubbleConfigRecord::burstAwardStr);
    // The steps are taken as rows of their marathon, so that a mistake points to the step. The
    // levels of the boards below are handled the same way.
    for (const auto& marathon : tables.Rows("marathons", tables.rules.marathons))
        late.LookAt(marathon.Rows("steps", marathon->steps), &server::MarathonStep::awards);
    for (const auto& board : tables.Rows("gameBoardConfigs", *tables.configs.gameBoardConfigs))
        late.LookAt(board.Rows("levels", board->levels), &BoardLevelConfigRecord::rewards,
                    &BoardLevelConfigRecord::expensiveRewards);
}

}  // namespace hearth
