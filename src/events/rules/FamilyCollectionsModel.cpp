/*
 * Keeps which items and families have an award waiting and which items were discovered. Build()
 * makes the entries from the configuration; the server's states, pushes and answers then set their
 * flags, and the questions below read them. Groups hold the entries in order for showing, while
 * two maps find them by family name and item id. Both share the same entries, so a flag set
 * through a map is seen in the group.
 */
#include "events/rules/FamilyCollectionsModel.h"

#include <algorithm>
#include <utility>

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/record/AccountRecords.h"

namespace hearth {

namespace {

// The family's own award counts as one: with two items waiting besides, the result is 3.
int CountAwards(const FamilyCollectionEntry& family) {
    return family.HasAward +
           static_cast<int>(std::ranges::count_if(family.Items, [](const auto& item) { return item->HasAward; }));
}

}  // namespace

void FamilyCollectionsModel::Build(const std::vector<FamilyCollectionConfigRecord>& rows) {
    groups_.clear();
    // The old maps are kept until the end, as the flags are copied from them into new entries.
    // Whoever still holds an entry from before has one that no longer changes.
    const auto knownFamilies = std::exchange(families_, {});
    const auto knownItems = std::exchange(items_, {});
    const ItemTable& table = GameRegister::Get<ResourceManager>().Items();
    for (const FamilyCollectionConfigRecord& row : rows) {
        auto group = std::ranges::find(groups_, row.group, &Group::id);
        // The iterator from insert() is used on, as the vector may have moved its groups.
        if (group == groups_.end()) group = groups_.insert(group, {row.group, {}});
        const auto isThis = [&](const auto& family) { return family->family == row.family; };
        // A family named twice in one group is shown once.
        if (std::ranges::any_of(group->families, isThis)) continue;

        const auto family = MakeShared<FamilyCollectionEntry>(FamilyCollectionEntry{row});
        group->families.push_back(family);
        // The map keeps the entry of the first group. One for a later group gets no flags here,
        // and as the server's news reach entries through the maps, none later.
        const bool isFirst = families_.emplace(row.family, family).second;
        if (const auto known = knownFamilies.find(row.family); isFirst && known != knownFamilies.end())
            family->HasAward = known->second->HasAward;
        // A family without an item of level 1 stays in its group, but with no items.
        if (!table.GetOfFamily(row.family, 1)) continue;
        for (const ItemTable::Item& item : table.GetFamily(row.family)) {
            const auto entry = MakeShared<FamilyCollectionItemEntry>(item->id, item->level, item->family);
            family->Items.push_back(entry);
            const auto known = knownItems.find(item->id);
            // Items follow the same rule as families: the first entry is the one in the map, and
            // only it takes over what was known.
            if (!items_.emplace(item->id, entry).second || known == knownItems.end()) continue;
            entry->HasAward = known->second->HasAward;
            entry->IsDiscovered = known->second->IsDiscovered;
        }
    }
    // Once true it stays so, even after an empty list.
    isBuilt_ = isBuilt_ || !rows.empty();
}

void FamilyCollectionsModel::Forget() {
    // Going through the maps is enough, as entries outside them never get a flag.
    for (const auto& [name, family] : families_) family->HasAward = false;
    for (const auto& [id, item] : items_) item->HasAward = item->IsDiscovered = false;
}

// --- What the server says ---

void FamilyCollectionsModel::ApplyStates(const std::vector<FamilyAwardStateStructure>& states,
                                         const FamilyAwardRequest* answered) {
    if (states.empty()) {
        for (const auto& [id, item] : items_) item->HasAward = false;
        return;
    }
    // Before the states, so that they have the last word if they name the same family.
    if (answered) MarkTaken(*answered);
    for (const FamilyAwardStateStructure& state : states) {
        FamilyCollectionEntry* const family = Find(state.family);
        if (!family) continue;
        family->HasAward = state.collectionStatus == CollectionStatus::UNLOCKED;
        for (const auto& item : family->Items) {
            const auto isIn = [&](const std::vector<int>& levels) {
                return std::ranges::find(levels, item->Level) != levels.end();
            };
            item->HasAward = isIn(state.levelAwards);
            // A waiting award implies the discovery. With awards for level 3 and levels 1 and 2
            // already awarded, 1 to 3 are discovered, only 3 has an award, and 4 has neither.
            item->IsDiscovered = item->HasAward || isIn(state.awardedLevels);
        }
    }
}

void FamilyCollectionsModel::ApplyItemUpdate(const FamilyAwardPush& push) {
    FamilyCollectionItemEntry* const item = Find(push.itemId);
    if (!item) return;
    item->HasAward = push.itemAward;
    item->IsDiscovered = true;
    // A push can only add the family's award: without it, one that already waits stays.
    if (push.collectionAward) Find(item->Family)->HasAward = true;
}

// Clears one mark, that of the family or that of the item; the other may still wait. An unknown
// item changes nothing.
void FamilyCollectionsModel::MarkTaken(const FamilyAwardRequest& request) {
    FamilyCollectionItemEntry* const item = Find(request.itemId);
    if (!item) return;
    (request.collection ? Find(item->Family)->HasAward : item->HasAward) = false;
}

// --- Questions ---

FamilyCollectionEntry* FamilyCollectionsModel::Find(std::string_view family) const {
    // The map compares with std::less<>, so a string_view is looked up without making a string of
    // it.
    const auto found = families_.find(family);
    return found == families_.end() ? nullptr : found->second.get();
}
FamilyCollectionItemEntry* FamilyCollectionsModel::Find(int itemId) const {
    const auto found = items_.find(itemId);
    return found == items_.end() ? nullptr : found->second.get();
}

bool FamilyCollectionsModel::IsItemDiscovered(int itemId) const {
    const auto* const item = Find(itemId);
    return item && item->IsDiscovered;
}
bool FamilyCollectionsModel::HasItemAward(int itemId) const {
    const auto* const item = Find(itemId);
    return item && item->HasAward;
}
bool FamilyCollectionsModel::HasCollectionAward(std::string_view family) const {
    const auto* const entry = Find(family);
    return entry && entry->HasAward;
}
bool FamilyCollectionsModel::HasAnyFamilyAward(std::string_view family) const {
    const auto* const entry = Find(family);
    return entry && CountAwards(*entry) > 0;
}
int FamilyCollectionsModel::GetFirstItemId(std::string_view family) const {
    const auto* const entry = Find(family);
    // The first item is the one of the lowest level.
    return entry && !entry->Items.empty() ? entry->Items.front()->ItemId : -1;
}

const std::vector<Shared<FamilyCollectionEntry>>& FamilyCollectionsModel::GetGroupFamilies(int group) const {
    // Lets an unknown group return a reference too. The reference to a known one holds only until
    // the next Build().
    static const std::vector<Shared<FamilyCollectionEntry>> none;
    const auto found = std::ranges::find(groups_, group, &Group::id);
    return found == groups_.end() ? none : found->families;
}

std::vector<int> FamilyCollectionsModel::GetGroupIds() const {
    std::vector<int> ids;
    for (const Group& group : groups_) ids.push_back(group.id);
    return ids;
}

std::vector<int> FamilyCollectionsModel::GetUnlockedGroupIds() const {
    const int level = GameRegister::Get<PlayerProfile>().Level();
    std::vector<int> ids = GetGroupIds();
    std::erase_if(ids, [&](int id) {
        // One family within reach opens the group: at level 5, families for 3 and 8 are enough.
        return std::ranges::none_of(GetGroupFamilies(id), [&](const auto& f) { return f->unlockLevel <= level; });
    });
    return ids;
}

int FamilyCollectionsModel::CountGroupAwards(int group) const {
    int count = 0;
    for (const auto& family : GetGroupFamilies(group)) count += CountAwards(*family);
    return count;
}

int FamilyCollectionsModel::CountAllAwards() const {
    int count = 0;
    // A family in two groups adds its awards once, as its later entry has no flags.
    for (const Group& group : groups_) count += CountGroupAwards(group.id);
    return count;
}

int FamilyCollectionsModel::GetStartGroupId() const {
    const std::vector<int> open = GetUnlockedGroupIds();
    // False sorts before true, so groups with an award come first and the lower id decides among
    // equals. If 1 has none while 2 and 3 have some, the result is 2.
    const auto best = std::ranges::min_element(open, {}, [&](int id) { return std::pair(!HasGroupAward(id), id); });
    return best == open.end() ? -1 : *best;
}

}  // namespace hearth
