/*
 * Picks a generator on the main board that helps with an order. FindHelpfulGenerator takes the
 * orders from the smallest first award upwards, and asks FindGenerator for the best generator of
 * each missing item's family. The first order that yields a cell decides the result, and later
 * ones are not looked at.
 */
#include "quests/rules/HelpfulGenerator.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/collections/CollectionUtils.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/TaskService.h"
#include "engine/base/Random.h"

namespace hearth {

namespace {

bool CanGive(const ItemResource& generator, const std::string& family) {
    // Guaranteed items, where there are some, are the whole answer; generatedItems count only
    // without them. The family has to match, not the very item.
    const auto drops =
        generator.guaranteedItems.empty() ? generator.generatedItems.Values() : generator.guaranteedItems;
    return std::ranges::any_of(drops, [&](const GenericAwardStructure& drop) {
        const auto& item = GameRegister::Get<ResourceManager>().GetItem(drop.itemId);
        return item && item->family == family;
    });
}

// A full one before a higher one.
int FindGenerator(const std::string& family) {
    const GridCells& grid = GameRegister::Get<PlayerProfile>().mergeGrid;
    int best = -1;
    std::pair<bool, int> bestRank;
    for (std::size_t cell = 0; cell < grid.size(); ++cell) {
        const Shared<GridItem>& item = grid[cell];
        if (!item || item->isBubble || item->isHidden || item->isLocked) continue;
        const ItemResource& kind = *item->ItemRes;
        if (!kind.IsGenerator() || kind.Is<CurrencyItemResource>() || kind.Is<RewardItemResource>() ||
            !CanGive(kind, family))
            continue;
        // Pairs compare from the left, so a generator with stored items at level 2 beats an empty
        // one at level 7.
        const std::pair rank(item->storedItems > 0, kind.level);
        // On equal rank the earlier cell stays. Without the test of `best`, an empty generator of
        // level 0 would equal the initial bestRank and never be taken.
        if (best >= 0 && rank <= bestRank) continue;
        best = static_cast<int>(cell);
        bestRank = rank;
    }
    return best;
}

}  // namespace

int FindHelpfulGenerator() {
    const TaskService& service = GameRegister::Get<TaskService>();
    std::vector<const QuestTaskStructure*> tasks;
    // The sort below reads awards.front(), so orders without awards must stay out.
    for (const QuestTaskStructure& task : service.ActiveTasks())
        if (!task.awards.empty()) tasks.push_back(&task);
    CollectionUtils::sort(tasks, {}, [](const auto* task) { return task->awards.front().count; });
    for (const QuestTaskStructure* task : tasks) {
        std::vector<int> cells;
        for (const int id : task->requiredItems) {
            const auto& item = GameRegister::Get<ResourceManager>().GetItem(id);
            // An item the player has, or an id without a resource, gives no cell.
            const int cell = item && !service.HasItem(id) ? FindGenerator(item->family) : -1;
            // Two missing items may lead to the same cell. It is then in the list twice and is
            // drawn more often.
            if (cell >= 0) cells.push_back(cell);
        }
        if (!cells.empty())
            return cells[static_cast<std::size_t>(Random::Get().Int(0, static_cast<int>(cells.size())))];
    }
    return -1;
}

}  // namespace hearth
