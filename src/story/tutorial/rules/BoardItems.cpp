/*
 * Searches the grid of the current board for the items a lesson speaks of. Apart from the search
 * by uid, the searches share one filter that walks the grid in order; callers add a test and take
 * the first match, the number or the best. Nothing is kept between calls, so an answer holds only
 * for the board of that moment.
 */
#include "story/tutorial/rules/BoardItems.h"

#include <algorithm>
#include <array>

#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"

namespace hearth::BoardItems {

namespace {

// `test` runs last, after the check for an empty cell, so it may dereference the item.
template <class Test>
std::vector<Item> Filter(Test test) {
    std::vector<Item> found;
    for (const Item& item : GameRegister::Get<CurrentBoardContext>().Grid())
        if (item && !item->isHidden && !item->isBubble && !item->IsUnlocking() && test(item)) found.push_back(item);
    return found;
}

std::vector<Item> AllUnlocked(std::string_view family, int level) {
    return Filter([&](const Item& item) { return !item->isLocked && IsOf(item, family, level); });
}

}  // namespace

bool IsOf(const Item& item, std::string_view family, int level) {
    return item->ItemRes->family == family && item->ItemRes->level == level;
}

bool HasUid(int uid) {
    return PlaceOf(uid, GameRegister::Get<CurrentBoardContext>().Grid()) != -1;
}

std::pair<Item, Item> FindMergePair(std::string_view family, int level) {
    const std::vector<Item> all = Filter([&](const Item& item) { return IsOf(item, family, level); });
    // The dragged item must be free of webs, so two locked ones make no pair. Locked, locked, free
    // gives the third dragged onto the first; free, locked gives the first onto the second.
    const auto free = std::ranges::find(all, false, [](const Item& item) { return item->isLocked; });
    if (all.size() < 2 || free == all.end()) return {};
    const Item& first = all.front();
    return first->isLocked ? std::pair(*free, first) : std::pair(first, all[1]);
}

Item FindUnlocked(std::string_view family, int level) {
    const std::vector<Item> all = AllUnlocked(family, level);
    return all.empty() ? nullptr : all.front();
}

int CountUnlocked(std::string_view family, int level) {
    return static_cast<int>(AllUnlocked(family, level).size());
}

std::vector<Item> FindBoosters() {
    return Filter([](const Item& item) { return !item->isLocked && item->ItemRes->Is<BoosterItemResource>(); });
}

Item FindBoosterTarget(const BoosterItemResource& booster, const std::vector<std::string>& families) {
    std::array<Item, 3> best;
    for (const Item& item : Filter([&](const Item& any) { return !any->isLocked && any->CanApplyBooster(booster); })) {
        const ItemResource& kind = *item->ItemRes;
        // The index is the rank: 0 for a generator of a wanted family, 1 for no generator, 2 for
        // other generators. The first filled place wins below, whatever the levels in the later
        // ones.
        Item& place = best[!kind.IsGenerator() ? 1 : std::ranges::count(families, kind.family) > 0 ? 0 : 2];
        // Strictly higher, so the earlier cell wins among equals.
        if (kind.level > (place ? place->ItemRes->level : 0)) place = item;
    }
    const auto found = std::ranges::find_if(best, [](const Item& item) { return bool(item); });
    return found == best.end() ? nullptr : *found;
}

}  // namespace hearth::BoardItems
