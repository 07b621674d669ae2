#include "GreedyPlayer.h"

#include <algorithm>

#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/EventBoardsConfig.h"
#include "protocol/message/ProgressMessages.h"

namespace hearth {

namespace {

constexpr double TapSeconds = 1, DragSeconds = 1.6, OrderSeconds = 6, LevelSeconds = 12, QuestSeconds = 15;

bool IsCurrency(const GridItem& item) {
    return item.ItemRes->Is<CurrencyItemResource>();
}

}  // namespace

GreedyPlayer::GreedyPlayer(ShippedGame& play, bool restores) : play_(play), restores_(restores) {
    play.controller.OnEnergySpent.Add([this](int amount) { Now().energy += amount; });
}

// --- Time ---

void GreedyPlayer::PassTime(double seconds, double step) {
    play_.run.engine.RunFor(seconds, step);
    for (const auto& [cell, item] : FreeItems()) FirstSeen.try_emplace(item->ItemRes->family, played_ / 60);
}

void GreedyPlayer::Spend(double seconds) {
    played_ += seconds;
    Now().minutes += seconds / 60;
    PassTime(seconds, seconds / 2);
}

// --- What there is ---

std::vector<std::pair<int, GreedyPlayer::Item>> GreedyPlayer::FreeItems() const {
    std::vector<std::pair<int, Item>> items;
    for (int cell = 0; cell < BoardGridGeometry::Cells; ++cell)
        if (const Item item = play_.controller.GetItem(cell, true); item && !item->isLocked && !item->isHidden)
            items.emplace_back(cell, item);
    return items;
}

void GreedyPlayer::LookAtOrders() {
    wanted_.clear();
    for (const QuestTaskStructure& task : play_.tasks.ActiveTasks()) {
        openSince_.try_emplace(task.id, played_);
        for (const int id : task.requiredItems) ++wanted_[id];
    }
    // What is missing and can only be baked needs its ingredients, for the best recipe that isn't too good.
    for (const auto& [id, count] : std::map(wanted_)) {
        if (Have(id) >= count) continue;
        for (auto item = play_.resources.GetItem(id); item; item = play_.resources.GetItemAbove(*item, -1)) {
            const auto recipe = play_.resources.GetRecipeProducing(*item);
            if (!recipe) continue;
            for (const GenericAwardStructure& required : recipe->requireItems) ++wanted_[required.itemId];
            break;
        }
    }
}

std::string GreedyPlayer::Text(const QuestTaskStructure& order) const {
    std::string text;
    for (const int id : order.requiredItems) text += (text.empty() ? "" : " ") + play_.resources.GetItem(id)->Key();
    return text;
}

// Where it came to an end.
std::string GreedyPlayer::Describe() const {
    std::string text = "level " + std::to_string(play_.profile.Level()) + ", orders:";
    for (const QuestTaskStructure& task : play_.tasks.ActiveTasks()) text += " (" + Text(task) + ")";
    for (int cell = 0; cell < BoardGridGeometry::Cells; ++cell) {
        const Item item = play_.controller.GetItem(cell, true);
        text += (cell % BoardGridGeometry::Columns == 0 ? "\n" : " ") + (item ? (item->isHidden   ? "?"
                                                                                 : item->isLocked ? "#"
                                                                                                  : "") +
                                                                                    item->ItemRes->Key()
                                                                              : "-");
    }
    return text + "\ninbox " + std::to_string(play_.profile.inbox.size());
}

// --- What to do ---

bool GreedyPlayer::PlayTo(int level) {
    while (play_.profile.Level() < level) {
        if (Act()) continue;
        // Something may still be on its way: a recharge, a craft, energy.
        Wait();
        if (Now().waited > 60 * 24 * 3) {
            Why = Describe();
            return false;
        }
    }
    return true;
}

bool GreedyPlayer::Act() {
    LookAtOrders();
    return LevelUp() || HandIn() || Restore() || TakeCurrency() || Merge() || Bake() || UseBooster() || OpenBox() ||
           TakeFromInbox() || MakeRoom() || MoveHive() || Tap();
}

bool GreedyPlayer::LevelUp() {
    if (!play_.LevelUp()) return false;
    Spend(LevelSeconds);
    return true;
}

bool GreedyPlayer::Restore() {
    if (!restores_) return false;
    for (const QuestParamsStructure& quest : play_.profile.UnlockedQuestsParams()) {
        if (quest.requiredLevel > play_.profile.Level() || quest.requiredStars > play_.profile.Stars()) continue;
        const auto request = MakeShared<CompleteQuestRequest>();
        request->questId = quest.id;
        play_.run.sync.ApplyProfile(*play_.Ask<CompleteQuestResponse>(request).profile, true);
        ++Now().quests;
        Spend(QuestSeconds);
        return true;
    }
    return false;
}

bool GreedyPlayer::HandIn() {
    for (const QuestTaskStructure& task : play_.tasks.ActiveTasks()) {
        std::vector<int> uids;
        for (const int id : task.requiredItems)
            for (const GridItemHolder& holder : play_.tasks.GetItemHolders(id))
                if (std::ranges::find(uids, holder.Item->uid) == uids.end()) {
                    uids.push_back(holder.Item->uid);
                    break;
                }
        if (uids.size() != task.requiredItems.size()) continue;
        const int id = task.id;
        const std::string items = Text(task);
        int isDone = -1;
        play_.tasks.CompleteTask(task, uids, [&](bool isAccepted) { isDone = isAccepted; });
        while (isDone == -1) play_.run.engine.RunFor(0.05, 0.05);
        if (!isDone) continue;
        ++Now().orders;
        Spend(OrderSeconds);
        if (FirstOrder < 0) FirstOrder = played_ / 60;
        const double open = (played_ - openSince_[id]) / 60;
        Now().openTime += open;
        if (open > Now().longest) {
            Now().longest = open;
            Now().longestOrder = items;
        }
        return true;
    }
    return false;
}

bool GreedyPlayer::TakeCurrency() {
    for (const auto& [cell, item] : FreeItems()) {
        if (!IsCurrency(*item)) continue;
        play_.controller.TapGenerator(cell);
        Spend(TapSeconds);
        return true;
    }
    return false;
}

// The lowest first; what is webbed before what is free, because it opens the board.
bool GreedyPlayer::Merge() {
    std::pair<int, int> best{-1, -1};
    int bestScore = 0;
    const auto free = FreeItems();
    for (const auto& [from, item] : free) {
        if (!play_.controller.CanMerge(item.get()) || item->IsUnlocking() || item->IsOpenedChoiceBox()) continue;
        const int have = static_cast<int>(
            std::ranges::count_if(free, [&](const auto& other) { return other.second->itemId == item->itemId; }));
        for (int to = 0; to < BoardGridGeometry::Cells; ++to) {
            const Item target = play_.controller.GetItem(to, true);
            if (to == from || !target || !play_.controller.CanMerge(target.get()) ||
                !play_.controller.GetMergeResult(*item, *target) || target->IsUnlocking())
                continue;
            if (Wanted(item->itemId) > have - (target->isLocked ? 1 : 2)) continue;
            const int score = 100 - item->ItemRes->level * 2 + target->isLocked;
            if (score <= bestScore) continue;
            best = {from, to};
            bestScore = score;
        }
    }
    if (bestScore == 0) return false;
    play_.controller.DropOnCell(best.first, true, best.second);
    ++Now().merges;
    Spend(DragSeconds);
    return true;
}

bool GreedyPlayer::Bake() {
    for (const auto& [cell, bench] : FreeItems()) {
        if (!bench->IsBench()) continue;
        if (bench->IsBenchCrafted() && FreeCells() > 0) {
            play_.controller.TapGenerator(cell);
            Spend(TapSeconds);
            return true;
        }
        if (bench->IsBenchCrafting() || !bench->guaranteedItems.empty()) continue;
        for (const auto& recipe : bench->ItemRes->benchRecipes) {
            // Only what an order made it wish for.
            std::vector<int> cells;
            for (const GenericAwardStructure& required : recipe->requireItems)
                for (const auto& [from, item] : FreeItems())
                    if (item->itemId == required.itemId && Wanted(item->itemId) > 0) {
                        cells.push_back(from);
                        break;
                    }
            if (cells.size() != recipe->requireItems.size()) continue;
            for (const int from : cells) {
                play_.controller.DropOnCell(from, true, cell);
                Spend(DragSeconds);
            }
            return true;
        }
    }
    return false;
}

bool GreedyPlayer::UseBooster() {
    const auto items = FreeItems();
    for (const auto& [from, item] : items) {
        const auto* const booster = dynamic_cast<const BoosterItemResource*>(item->ItemRes.get());
        if (!booster || booster->type == BoosterAction::Split) continue;
        int target = -1, level = 0;
        for (const auto& [to, other] : items)
            if (other->CanApplyBooster(*booster) && other->ItemRes->level > level) {
                target = to;
                level = other->ItemRes->level;
            }
        if (target == -1 || (booster->type == BoosterAction::CloneItem && level < 4)) continue;
        play_.controller.DropOnCell(from, true, target);
        Spend(DragSeconds);
        return true;
    }
    return false;
}

bool GreedyPlayer::OpenBox() {
    for (const auto& [cell, item] : FreeItems()) {
        const ItemResource& kind = *item->ItemRes;
        if (kind.needUnlock && item->storedItems <= 0) {
            if (play_.recharge.IsUnlockRunning()) continue;
            play_.recharge.StartUnlock(item->uid);
            Spend(TapSeconds);
            return true;
        }
        if (kind.Is<ChoiceRewardBoxResource>()) {
            const auto request = MakeShared<ChoiceBoxRequest>();
            request->uid = item->uid;
            play_.run.sync.ApplyProfile(*play_.Ask<ChoiceBoxResponse>(request).userProfile, true);
            std::vector<int> chosen;
            for (const GenericAwardStructure& award : play_.controller.GetItem(cell, true)->guaranteedItems)
                if (std::ssize(chosen) < kind.dropsPerRecharge) chosen.push_back(award.itemId);
            play_.controller.OpenChoiceBox(cell, chosen);
            Spend(LevelSeconds);
            return true;
        }
        const bool isGift = kind.disposable && !IsCurrency(*item) && item->StoredItemsTotal() > 0;
        if (isGift && FreeCells() > 1 && play_.controller.TapGenerator(cell)) {
            Spend(TapSeconds);
            return true;
        }
    }
    return false;
}

bool GreedyPlayer::TakeFromInbox() {
    if (FreeCells() < 3 || play_.controller.TakeFromInbox() == -1) return false;
    Spend(TapSeconds);
    return true;
}

// Something is still missing that this can become.
bool GreedyPlayer::IsOnTheWay(const ItemResource& item) const {
    return std::ranges::any_of(wanted_, [&](const auto& wish) {
        const auto& goal = play_.resources.GetItem(wish.first);
        return goal->family == item.family && goal->level >= item.level && Have(wish.first) < wish.second;
    });
}

double GreedyPlayer::Usefulness(const GridItem& generator) const {
    double useful = 0, all = 0;
    for (const auto& [award, chance] : generator.ItemRes->generatedItems.Entries()) {
        const auto& drop = play_.resources.GetItem(award.itemId);
        all += static_cast<double>(chance);
        if (IsOnTheWay(*drop)) useful += static_cast<double>(chance) * (1 << (drop->level - 1));
    }
    return all > 0 ? useful / all : 0;
}

bool GreedyPlayer::Tap() {
    if (FreeCells() == 0) return false;
    int best = -1;
    double bestUse = 0;
    bool isNeeded = false;
    for (const auto& [cell, item] : FreeItems()) {
        const ItemResource& kind = *item->ItemRes;
        if (!kind.IsGenerator() || kind.isAutoDrop || kind.disposable || IsCurrency(*item)) continue;
        double use = Usefulness(*item);
        if (use == 0) continue;
        use += 0.001 * kind.level;
        isNeeded = true;
        if (item->StoredItemsTotal() <= 0 || use <= bestUse) continue;
        best = cell;
        bestUse = use;
    }
    if (best == -1) return false;
    if (play_.profile.Energy() == 0) {
        if (FirstEnergyShortage < 0 && isNeeded) FirstEnergyShortage = played_ / 60;
        return false;
    }
    if (!play_.controller.TapGenerator(best)) return false;
    ++Now().taps;
    Spend(TapSeconds);
    return true;
}

// Before the board is full: a hive needs free cells around it.
bool GreedyPlayer::MakeRoom() {
    if (FreeCells() >= 8) return false;
    int worst = -1, worstPrice = 1'000'000;
    for (const auto& [cell, item] : FreeItems()) {
        const int price = item->ItemRes->sellPrice;
        if (price <= 0 || item->ItemRes->IsGenerator() || price >= worstPrice) continue;
        if (Wanted(item->itemId) > 0 || IsOnTheWay(*item->ItemRes)) continue;
        worst = cell;
        worstPrice = price;
    }
    if (worst != -1) {
        play_.controller.SellAt(worst);
        Spend(DragSeconds);
        return true;
    }
    if (FreeCells() > 0 || std::ranges::count(play_.profile.inventory, nullptr) == 0) return false;
    for (const auto& [cell, item] : FreeItems()) {
        if (item->ItemRes->IsGenerator() || item->IsBench()) continue;
        play_.controller.MoveToInventory(cell, -1);
        Spend(DragSeconds);
        return true;
    }
    return false;
}

// One that is full and stands in a corner without a free cell.
bool GreedyPlayer::MoveHive() {
    const BoardGridGeometry& geometry = play_.controller.Geometry();
    for (const auto& [from, item] : FreeItems()) {
        if (!item->ItemRes->isAutoDrop || item->storedItems == 0 || !geometry.EmptyNeighbours(from).empty()) continue;
        const std::vector<int> cells = geometry.EmptyCells();
        const auto best =
            std::ranges::max_element(cells, {}, [&](int cell) { return geometry.EmptyNeighbours(cell).size(); });
        if (best == cells.end() || geometry.EmptyNeighbours(*best).empty()) continue;
        play_.controller.DropOnCell(from, true, *best);
        Spend(DragSeconds);
        return true;
    }
    return false;
}

// A person comes back when there is enough to go on with.
void GreedyPlayer::Wait() {
    const double seconds = play_.profile.Energy() == 0 ? 20 * EnergyService::GetRestorePeriod() : 10;
    Now().waited += seconds / 60;
    PassTime(seconds, std::min(seconds, 120.0));
}

}  // namespace hearth
