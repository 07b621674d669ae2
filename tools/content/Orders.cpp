/*
 * Checks the orders from two sides: whether a player can make what an order asks for at the level
 * it begins, and whether the orders together serve each level and the best items. CheckOrders
 * makes one EndlessItems, which works out what the start board and the level rewards lead to, and
 * hands it to CheckOrder for each row. The checks after that look at the later orders as a whole.
 * What is wrong is told at the row it concerns.
 */
#include <algorithm>
#include <bit>
#include <map>

#include "board/screen/tasks/TaskCell.h"
#include "engine/record/Enum.h"
#include "protocol/record/InitialGridCell.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

using server::OrderTemplate;
using Order = TableRow<OrderTemplate>;

constexpr TaskComplexity drawn[] = {TaskComplexity::SupEasy, TaskComplexity::Easy, TaskComplexity::Medium};

// Both ends belong to it: 3 to 5 holds at 3, 4 and 5. With fromLevel above toLevel no level fits.
bool IsAskedAt(const OrderTemplate& order, int level) {
    return order.fromLevel <= level && level <= order.toLevel;
}

// The items that a player of a level can make as many of as the energy lasts: what the generators give that the start
// and the level rewards are enough for, and everything above.
class EndlessItems {
public:
    explicit EndlessItems(const Tables& tables) : content_(tables.content) {}

    // Find runs once for a level, since try_emplace says whether the entry is new. The reference
    // stays good when other levels are added, as a std::map doesn't move its entries.
    const std::set<int>& At(int level) {
        const auto [items, isNew] = byLevel_.try_emplace(level);
        if (isNew) items->second = Find(level);
        return items->second;
    }

    // Of an item that isn't among them.
    std::string WhyNot(const ItemConfigRecord& wanted, int level) const {
        // Looks for a generator that would lead to the wanted item but that the given pieces don't
        // reach, and names the first one found.
        std::map<std::string, int> parts = PartsAt(level);
        const auto isWanted = [&](int id) {
            const ItemConfigRecord& made = *content_.Item(id);
            return made.family == wanted.family && made.level <= wanted.level;
        };
        for (const ItemConfigRecord& generator : *content_.Configs().items) {
            // The highest tier the pieces merge into: 5 pieces give 3, as a third tier takes 4.
            // With no pieces it is 0, and the generator is passed over.
            const int best = std::bit_width(static_cast<unsigned>(parts[generator.family]));
            if (generator.disposable || best == 0 || best >= generator.level) continue;
            std::vector<int> made;
            for (const auto& [id, chance] : content_.WeightedItems(generator.generatedItemsStr)) made.push_back(id);
            for (const int recipe : generator.benchRecipes)
                std::ranges::copy(content_.ItemIds(content_.Recipe(recipe)->resultItemsStr), std::back_inserter(made));
            if (std::ranges::any_of(made, isWanted))
                return Format("it takes {0}, and what is given before makes {1}_{2} at most", generator.key,
                              generator.family, best);
        }
        // Also said when such a generator exists but not one piece of its family is given.
        return "no generator for it is given before";
    }

private:
    // By family, in pieces of the first tier.
    std::map<std::string, int> PartsAt(int level) const {
        std::map<std::string, int> parts;
        // Two of a tier make one of the next, so an item of level n is worth 2 to the power of n -
        // 1 pieces: level 1 is 1, level 4 is 8.
        const auto add = [&](const ItemConfigRecord& item) { parts[item.family] += 1 << (item.level - 1); };
        for (const auto& row : content_.Rules().newPlayer.board)
            for (const std::string& text : row)
                if (const auto cell = InitialGridCell::Parse(text); cell && !cell->isHidden)
                    add(*content_.Item(cell->key));
        // Rewards count from level 2 on, so at level 1 there is only the board.
        for (const LevelConfigRecord& row : *content_.Configs().levels)
            if (row.level > 1 && row.level <= level)
                for (const int id : content_.ItemIds(row.rewards)) add(*content_.Item(id));
        return parts;
    }

    // Generators come before benches, because a recipe counts only when all it needs is in items
    // already.
    std::set<int> Find(int level) const {
        std::map<std::string, int> parts = PartsAt(level);
        std::set<int> items;
        // Climbs the family from this item up. It stops at the top, or at an item that is in
        // already, since all above that one is in too.
        const auto addChain = [&](int id) {
            for (const ItemConfigRecord* item = content_.Item(id); item && items.insert(item->id).second;)
                item = content_.ItemOf(item->family, item->level + 1);
        };
        for (const auto& [family, pieces] : parts) {
            const ItemConfigRecord* const best = content_.ItemOf(family, std::bit_width(static_cast<unsigned>(pieces)));
            if (!best || best->disposable) continue;
            for (const auto& [id, chance] : content_.WeightedItems(best->generatedItemsStr)) addChain(id);
        }
        // A bench must be within reach itself: one of level 3 takes 4 pieces of its family. A
        // family that was never given counts as 0 here.
        for (const ItemConfigRecord& bench : *content_.Configs().items) {
            if (bench.benchRecipes.empty() || parts[bench.family] < 1 << (bench.level - 1)) continue;
            for (const int id : bench.benchRecipes) {
                const std::vector<int> needed = content_.ItemIds(content_.Recipe(id)->requireItemsStr);
                if (std::ranges::all_of(needed, [&](int item) { return items.contains(item); }))
                    for (const int made : content_.ItemIds(content_.Recipe(id)->resultItemsStr)) addChain(made);
            }
        }
        return items;
    }

    // Only borrowed, so the Tables must outlive this.
    const server::Content& content_;
    std::map<int, std::set<int>> byLevel_;
};

// The level is the first one at which the order can come, when the player has been given least.
void CheckOrder(Tables& tables, const Order& order, EndlessItems& endless, int level) {
    const TaskCell& card = InLayout<TaskCell>("task_cell");
    const std::vector<int> items = tables.content.ItemIds(order->items);
    order.Expect(!items.empty(), "it asks for nothing");
    order.Expect(items.size() <= card.itemCells.size(), "it asks for {0} items, and its card shows {1}", items.size(),
                 card.itemCells.size());
    order.Expect(std::set(items.begin(), items.end()).size() == items.size(),
                 "it asks twice for the same, and would look ready as soon as there is one");
    for (const int id : items)
        if (!endless.At(level).contains(id) && tables.IsFirst("generator of " + tables.content.Item(id)->family))
            order.Add("nobody can make " + tables.content.Item(id)->key +
                      " by then: " + endless.WhyNot(*tables.content.Item(id), level));

    const auto awards = tables.content.Awards(order->awards);
    const std::size_t gifts = std::ranges::count(awards, AssetKind::ITEM, &GenericAwardStructure::assetKind);
    order.Expect(Has(awards, AssetKind::STARS, &GenericAwardStructure::assetKind), "it gives no stars");
    // One kind of item has room besides moreRewards: with 2 cells there, 3 kinds pass.
    order.Expect(gifts <= card.moreRewards.size() + 1, "it gives {0} kinds of items, and its card shows {1}", gifts,
                 card.moreRewards.size() + 1);
    order.Expect(std::ranges::find(drawn, order->complexity) != std::end(drawn),
                 "complexity must be 0, 1 or 2: there is always one order of each");
}

void CheckEachLevel(Tables& tables) {
    const server::Content& content = tables.content;
    std::set<std::string> crafted;
    for (const BenchRecipeConfigRecord& recipe : *tables.configs.benchRecipes)
        for (const int id : content.ItemIds(recipe.resultItemsStr)) crafted.insert(content.Item(id)->family);
    for (const auto& level : tables.Rows("levels", *tables.configs.levels)) {
        // These hold complexities, not orders: five Easy orders that need a bench count as one, an
        // Easy and a Medium one as two, which is told.
        std::set<TaskComplexity> asked, waiting;
        for (const OrderTemplate& order : tables.rules.orders.later) {
            if (!IsAskedAt(order, level->level)) continue;
            asked.insert(order.complexity);
            for (const int id : content.ItemIds(order.items))
                if (crafted.contains(content.Item(id)->family)) waiting.insert(order.complexity);
        }
        for (const TaskComplexity complexity : drawn)
            level.Expect(asked.contains(complexity), "orders.json has none of complexity {0} for this level",
                         static_cast<int>(complexity));
        // A bench is slow: when two of the open orders wait for it, nothing is near.
        level.Expect(waiting.size() <= 1, "orders of more than one complexity need a bench at this level");
    }
}

// The best tools give nothing of the lowest tiers any more.
void CheckLateOrders(const Tables& tables, const std::vector<Order>& orders) {
    const server::Content& content = tables.content;
    std::map<std::string, int> lowest;
    for (const ItemConfigRecord& tool : *tables.configs.items) {
        if (!tool.useEnergy || content.ItemOf(tool.family, tool.level + 1)) continue;
        for (const auto& [id, chance] : content.WeightedItems(tool.generatedItemsStr)) {
            const ItemConfigRecord& given = *content.Item(id);
            // emplace keeps an entry that is there, and min lowers it: of tiers 3 and 2 from two
            // tools, 2 stays.
            int& level = lowest.emplace(given.family, given.level).first->second;
            level = std::min(level, given.level);
        }
    }
    // Orders that end before the last level are left out. A family that none of these tools gives
    // starts at 0 here, so it passes.
    for (const Order& order : orders)
        if (order->toLevel >= tables.configs.levels->back().level)
            for (const int id : content.ItemIds(order->items))
                order.Expect(content.Item(id)->level >= lowest[content.Item(id)->family],
                             "the best generators give no {0} any more", content.Item(id)->key);
}

// canBeMade is what a player of the last level can make, so a best item that is out of reach isn't
// missed.
void CheckBestItems(Tables& tables, const std::set<int>& canBeMade) {
    std::set<int> wanted;
    for (const OrderTemplate& order : tables.rules.orders.later)
        for (const int id : tables.content.ItemIds(order.items)) wanted.insert(id);
    for (const auto& item : tables.Rows("items", *tables.configs.items))
        if (item->id >= 10000 && canBeMade.contains(item->id) && !tables.content.ItemOf(item->family, item->level + 1))
            item.Expect(wanted.contains(item->id), "no order asks for {0}, the best of its family", item->key);
}

}  // namespace

void CheckOrders(Tables& tables) {
    EndlessItems endless(tables);
    const TablePlace orders = tables.In("orders");
    const auto opening = orders.Rows("opening", tables.rules.orders.opening);
    for (const Order& order : opening) CheckOrder(tables, order, endless, 1);
    constexpr const char* taught[] = {"TOOLS_2", "TOOLS_3"};
    // The place counts as much as the items, and the whole text must match. The size is looked at
    // first, so a missing order is told and not read.
    for (std::size_t i = 0; i < std::size(taught); ++i)
        orders.In("opening").Expect(i < opening.size() && opening[i]->items == taught[i],
                                    "the tutorial needs order {0} to ask for {1}", i + 1, taught[i]);

    const auto later = orders.Rows("later", tables.rules.orders.later);
    for (const Order& order : later) {
        order.Expect(order->fromLevel <= order->toLevel, "it is never asked for: fromLevel {0}, toLevel {1}",
                     order->fromLevel, order->toLevel);
        CheckOrder(tables, order, endless, order->fromLevel);
    }
    CheckEachLevel(tables);
    CheckLateOrders(tables, later);
    CheckBestItems(tables, endless.At(tables.configs.levels->back().level));
}

}  // namespace hearth
