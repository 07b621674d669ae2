#pragma once

#include <algorithm>
#include <map>
#include <set>
#include <tuple>
#include <utility>
#include <vector>

#include "board/rules/BoardController.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/BenchRecipeResource.h"
#include "data/resources/BoosterItemResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/TaskService.h"

namespace hearth {

// What a simulated player makes of the board: what is worth having, and so what to merge, to tap and to sell.
// GreedyPlayer does it by the rules, BoardPlayer with a finger on the screen.
class PlayerPlan {
public:
    using Item = BoardController::Item;
    struct Move {
        int from = -1, to = -1;
        explicit operator bool() const { return from != -1; }
    };

    // Whoever is hasty merges whatever matches, also what an order waits for.
    explicit PlayerPlan(bool isHasty = false) : isHasty_(isHasty) {}

    // Before each decision: what the orders wait for, and what lies under webs.
    void Look() {
        wanted_.clear(), missing_.clear(), webs_.clear();
        for (const QuestTaskStructure& order : tasks_.ActiveTasks()) {
            std::map<int, int> items;
            for (const int id : order.requiredItems) ++items[id], ++wanted_[id];
            std::set<int>& missing = missing_.emplace_back();
            for (const auto& [id, count] : items)
                if (Have(id) < count) AskFor(id, missing);
        }
        for (int cell = 0; cell < BoardGridGeometry::Cells; ++cell)
            if (const Item item = board_.GetItem(cell, true); item && item->isLocked && !item->isHidden)
                ++webs_[item->itemId];
    }

    // Only what can be taken into the hand.
    Item At(int cell) const {
        const Item item = board_.GetItem(cell, true);
        return item && !item->isLocked && !item->isHidden ? item : nullptr;
    }
    std::vector<int> Cells() const {
        std::vector<int> cells;
        for (int cell = 0; cell < BoardGridGeometry::Cells; ++cell)
            if (At(cell)) cells.push_back(cell);
        return cells;
    }
    int FreeCells() const { return static_cast<int>(board_.Geometry().EmptyCells().size()); }

    int Have(int id) const { return tasks_.CountItem(id); }
    // By an order, or by a bench that works for one.
    bool IsWanted(int id) const { return wanted_.contains(id); }
    // So many that nobody asks for.
    int Spare(int id) const { return Have(id) - (IsWanted(id) ? wanted_.at(id) : 0); }
    // It can become something that an order still misses. An event counts every merge.
    bool IsOnTheWay(const ItemResource& kind) const {
        if (!IsMainBoard()) return bool(resources_.GetItemAbove(kind, 1));
        return std::ranges::any_of(missing_, [&](const auto& missing) { return LeadsToOneOf(kind, missing); });
    }
    bool IsForWeb(const ItemResource& kind) const {
        return std::ranges::any_of(webs_, [&](const auto& web) { return LeadsTo(kind, web.first); });
    }

    // The lowest first, but what lies under a web comes free, and opens the boxes beside it.
    Move FindMerge() const {
        Move best;
        int bestScore = 0;
        const bool isFull = FreeCells() == 0;
        for (const int from : Cells()) {
            const Item item = At(from);
            if (!IsFreeToMerge(*item)) continue;
            for (int to = 0; to < BoardGridGeometry::Cells; ++to) {
                const Item other = board_.GetItem(to, true);
                if (to == from || !other || !IsFreeToMerge(*other) || !board_.GetMergeResult(*item, *other)) continue;
                const bool isMissed = !isHasty_ && Spare(item->itemId) < (other->isLocked ? 1 : 2);
                if (isMissed && !isFull) continue;
                const int score = 1000 + 100 * other->isLocked - 500 * isMissed - item->ItemRes->level;
                if (score > bestScore) best = {from, to}, bestScore = score;
            }
        }
        return best;
    }

    // What is gone when it is empty, a sack or a chest, is in the way until then. Else a tap is for one thing: each
    // order has its turn, then what lies under the most webs.
    int FindGenerator() {
        if (FreeCells() == 0) return -1;
        std::vector<int> generators;
        for (const int cell : Cells()) {
            if (!CanGive(*At(cell))) continue;
            if (At(cell)->ItemRes->disposable) return cell;
            generators.push_back(cell);
        }
        if (!IsMainBoard() && !generators.empty())
            return *std::ranges::max_element(generators, {}, [&](int cell) { return At(cell)->ItemRes->level; });
        for (std::size_t i = 0; i <= missing_.size(); ++i) {
            const std::size_t turn = turn_++ % (missing_.size() + 1);
            const int best = turn < missing_.size() ? MostHelpful(generators, missing_[turn]) : ForWebs(generators);
            if (best != -1) return best;
        }
        return -1;
    }

    // What to sell before the board is full: first what can't become anything better, then the cheapest. Of what gives
    // something one is kept, and what is of use until there is no other way.
    int FindSurplus() const {
        const int free = FreeCells();
        if (free > 3) return -1;
        const bool isLastWay = free == 0 && !HasFreeSlot();
        int best = -1;
        std::tuple<bool, bool, int> least;
        for (const int cell : Cells()) {
            const ItemResource& kind = *At(cell)->ItemRes;
            if (kind.sellPrice <= 0 || kind.Is<BoosterItemResource>() || (kind.IsGenerator() && Have(kind.id) < 2))
                continue;
            const bool isUseful = Spare(kind.id) <= 0 || IsOnTheWay(kind) || IsForWeb(kind);
            if (isUseful && !isLastWay) continue;
            const std::tuple value(isUseful, bool(resources_.GetItemAbove(kind, 1)), kind.sellPrice);
            if (best == -1 || value < least) best = cell, least = value;
        }
        return best;
    }

    bool HasFreeSlot() const {
        return std::ranges::count(GameRegister::Get<CurrentBoardContext>().Inventory(), nullptr) > 0;
    }

    // The best thing that it can be used on. Whoever cuts or doubles something small has wasted it.
    Move FindBoosterUse() const {
        for (const int from : Cells()) {
            const auto* const booster = dynamic_cast<const BoosterItemResource*>(At(from)->ItemRes.get());
            if (!booster) continue;
            const bool isForItems = booster->type == BoosterAction::Split || booster->type == BoosterAction::CloneItem;
            Move best;
            int level = isForItems ? 3 : 0;
            for (const int to : Cells())
                if (At(to)->CanApplyBooster(*booster) && At(to)->ItemRes->level > level)
                    best = {from, to}, level = At(to)->ItemRes->level;
            if (best) return best;
        }
        return {};
    }

    // What works by itself needs free cells around it.
    Move FindRoomForHive() const {
        const auto room = [&](int cell) { return board_.Geometry().EmptyNeighbours(cell).size(); };
        const std::vector<int> empty = board_.Geometry().EmptyCells();
        const auto best = std::ranges::max_element(empty, {}, room);
        if (best == empty.end() || room(*best) == 0) return {};
        for (const int cell : Cells())
            if (At(cell)->ItemRes->isAutoDrop && At(cell)->storedItems > 0 && room(cell) == 0) return {cell, *best};
        return {};
    }

private:
    bool IsMainBoard() const { return GameRegister::Get<CurrentBoardContext>().IsMainBoard(); }

    // What can only be baked needs its ingredients, for the best recipe that isn't too good.
    void AskFor(int id, std::set<int>& missing) {
        missing.insert(id);
        for (auto kind = resources_.GetItem(id); kind; kind = resources_.GetItemAbove(*kind, -1)) {
            const auto recipe = resources_.GetRecipeProducing(*kind);
            if (!recipe) continue;
            for (const GenericAwardStructure& part : recipe->requireItems) {
                ++wanted_[part.itemId];
                if (Have(part.itemId) == 0) missing.insert(part.itemId);
            }
            break;
        }
    }

    bool LeadsTo(const ItemResource& kind, int id) const {
        const auto& goal = resources_.GetItem(id);
        return goal->family == kind.family && goal->level >= kind.level;
    }
    bool LeadsToOneOf(const ItemResource& kind, const std::set<int>& ids) const {
        return std::ranges::any_of(ids, [&](int id) { return LeadsTo(kind, id); });
    }
    bool IsFreeToMerge(const GridItem& item) const {
        return board_.CanMerge(&item) && !item.IsUnlocking() && !item.IsOpenedChoiceBox();
    }

    bool CanGive(const GridItem& item) const {
        const ItemResource& kind = *item.ItemRes;
        return kind.IsGenerator() && !kind.isAutoDrop && !kind.IsBench() && !kind.Is<CurrencyItemResource>() &&
               item.StoredItemsTotal() > 0 && (!kind.useEnergy || GameRegister::Get<PlayerProfile>().Energy() > 0);
    }
    // -1 when none of them gives anything for it.
    int MostHelpful(const std::vector<int>& generators, const std::set<int>& missing) const {
        int best = -1;
        double most = 0;
        for (const int cell : generators) {
            double help = 0, all = 0;
            for (const auto& [award, chance] : At(cell)->ItemRes->generatedItems.Entries()) {
                const auto& drop = resources_.GetItem(award.itemId);
                all += static_cast<double>(chance);
                if (LeadsToOneOf(*drop, missing)) help += static_cast<double>(chance) * (1 << (drop->level - 1));
            }
            if (help > most * all) best = cell, most = help / all;
        }
        return best;
    }
    int ForWebs(const std::vector<int>& generators) const {
        int best = -1, most = 0;
        for (const auto& [id, count] : webs_)
            if (const int cell = count > most ? MostHelpful(generators, {id}) : -1; cell != -1)
                best = cell, most = count;
        return best;
    }

    const bool isHasty_;
    const BoardController& board_ = GameRegister::Get<BoardController>();
    const TaskService& tasks_ = GameRegister::Get<TaskService>();
    const ResourceManager& resources_ = GameRegister::Get<ResourceManager>();
    std::map<int, int> wanted_, webs_;    // so many of each item
    std::vector<std::set<int>> missing_;  // items, by order
    std::size_t turn_ = 0;
};

}  // namespace hearth
