/*
 * Indexes the items of one configuration by id, key and family, and resolves texts and recipes
 * against these lookups. The constructor works in passes, each needing the one before: index, sort
 * the families, let the items read their texts, mark the parts of generators. Recipes are linked
 * separately, and that can be repeated. A failed lookup gives an empty item, while a list that
 * names an unknown key throws.
 */
#include "data/resources/ItemTable.h"

#include <algorithm>

#include "data/resources/BenchRecipeResource.h"
#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "protocol/record/TableTexts.h"

namespace hearth {

namespace {

// Lookups return references, so a miss needs an object that outlives the call.
const ItemTable::Item none;

template <class Map, class Key>
const ItemTable::Item& Find(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? none : found->second;
}

// Takes the whole list as well, only to quote it in the error.
int IdOf(const ItemTable& items, std::string_view key, std::string_view list) {
    const ItemTable::Item& item = items.GetByKey(key);
    if (!item) throw FormatError("there is no item \"" + std::string(key) + "\" for \"" + std::string(list) + "\"");
    return item->id;
}

[[noreturn]] void ThrowNoNumber(std::string_view number, std::string_view list) {
    throw FormatError("\"" + std::string(number) + "\" is no number in \"" + std::string(list) + "\"");
}

}  // namespace

// items_ holds the same objects as const. The passes that change them go through the parameter
// instead.
ItemTable::ItemTable(const std::vector<Shared<ItemResource>>& items) : items_(items.begin(), items.end()) {
    byId_.reserve(items.size());
    byKey_.reserve(items.size());
    for (const Item& item : items_) {
        if (!byId_.emplace(item->id, item).second)
            throw ArgumentError("two items have the id " + std::to_string(item->id));
        if (!byKey_.emplace(item->Key(), item).second) throw ArgumentError("two items have the key " + item->Key());
        families_[item->family].push_back(item);
    }
    // Levels within a family are distinct here, because the same family and level would have made
    // the same key and thrown above.
    for (auto& [name, family] : families_) std::ranges::sort(family, {}, [](const Item& item) { return item->level; });

    // Initialise looks up other items in this table, so it can't be merged into the loop that
    // fills it.
    for (const Shared<ItemResource>& item : items) {
        item->Initialise(*this);
        if (item->IsBench()) benches_.push_back(item);
    }
    // Whether an item is a generator is known only after its lists were read.
    MarkGeneratorParts(items);
}

void ItemTable::MarkGeneratorParts(const std::vector<Shared<ItemResource>>& items) {
    for (const Shared<ItemResource>& item : items) {
        if (item->IsGenerator()) continue;
        const std::vector<Item>& family = GetFamily(item->family);
        int level = item->level;
        // Climbs the sorted family one level at a time and stops at the first generator. With
        // levels 1, 2 and 3, where 3 is a generator, level 1 passes 2, reaches 3 and is marked.
        // With levels 1, 2 and 4 it gets no further than 2, as a gap ends the climb.
        for (const Item& above : family) {
            if (above->level != level + 1) continue;
            ++level;
            if ((item->IsGeneratorPart = above->IsGenerator())) break;
        }
    }
}

const ItemTable::Item& ItemTable::Get(int id) const {
    return Find(byId_, id);
}

const ItemTable::Item& ItemTable::GetByKey(std::string_view key) const {
    return Find(byKey_, key);
}

const ItemTable::Item& ItemTable::GetOfFamily(std::string_view family, int level) const {
    const std::vector<Item>& items = GetFamily(family);
    const auto found = std::ranges::find(items, level, [](const Item& item) { return item->level; });
    return found == items.end() ? none : *found;
}

const std::vector<ItemTable::Item>& ItemTable::GetFamily(std::string_view family) const {
    static const std::vector<Item> empty;
    const auto found = families_.find(family);
    return found == families_.end() ? empty : found->second;
}

// "mug_1:2,mug_2" gives three awards when expanded, and two with the counts 2 and 1 when kept. A
// count of 0 or less adds nothing when expanded, but is kept as it is otherwise.
std::vector<GenericAwardStructure> ItemTable::ParseItemList(std::string_view text, Counts counts) const {
    std::vector<GenericAwardStructure> awards;
    for (const auto& [key, number] : SplitEntries(text)) {
        GenericAwardStructure award{.assetKind = AssetKind::ITEM, .itemId = IdOf(*this, key, text)};
        const std::optional<int> count = number ? ParseInt(*number) : 1;
        // A missing number has already become 1, so there is a text to quote whenever this fails.
        if (!count) ThrowNoNumber(*number, text);
        if (counts == Counts::Kept) {
            award.count = *count;
            awards.push_back(award);
        } else if (*count > 0) {
            awards.insert(awards.end(), static_cast<std::size_t>(*count), award);
        }
    }
    return awards;
}

// Chances are passed on as written: "mug_1:25,mug_2" hands over 25 and 100, without scaling them
// to a common sum here.
ProbabilisticValue<GenericAwardStructure> ItemTable::ParseWeightedList(std::string_view text) const {
    std::vector<std::pair<GenericAwardStructure, float>> entries;
    for (const auto& [key, number] : SplitEntries(text)) {
        const std::optional<float> chance = number ? ParseFloat(*number) : 100.f;
        if (!chance) ThrowNoNumber(*number, text);
        entries.emplace_back(GenericAwardStructure{.assetKind = AssetKind::ITEM, .itemId = IdOf(*this, key, text)},
                             *chance);
    }
    return ProbabilisticValue<GenericAwardStructure>(std::move(entries));
}

void ItemTable::LinkRecipes(const std::vector<Shared<const BenchRecipeResource>>& recipes) {
    for (const Shared<ItemResource>& bench : benches_) {
        // Emptied first, so that linking again doesn't add the same recipes twice.
        bench->benchRecipes.clear();
        bench->containableItems.clear();
        for (const auto& recipe : recipes) {
            // Recipes keep the order of the given list, not that of the bench's ids. This decides
            // which one comes first and so sets the slots. An id without a recipe is passed over.
            if (!bench->benchRecipeIds.contains(recipe->id)) continue;
            bench->benchRecipes.push_back(recipe);
            for (const GenericAwardStructure& required : recipe->requireItems)
                if (std::ranges::find(bench->containableItems, required.itemId) == bench->containableItems.end())
                    bench->containableItems.push_back(required.itemId);
        }
        DefineCraftSlots(*bench);
    }
}

// For two slots and a first recipe of a mug and a plate, the slots become mug and plate. A second
// recipe of a plate and a mug fits too, since the order isn't compared; one with three ingredients
// or with a spoon makes the flag false.
void ItemTable::DefineCraftSlots(ItemResource& bench) const {
    std::vector<std::string>& families = bench.craftSlotsFamily;
    std::ranges::fill(families, "");
    bench.definedCraftSlotsFamilies = false;
    if (bench.benchRecipes.empty()) return;
    const std::vector<GenericAwardStructure>& pattern = bench.benchRecipes.front()->requireItems;
    // Also keeps the index into the pattern below within its range. The slots stay empty texts.
    if (pattern.size() < families.size()) return;

    // An unknown item gives an empty family instead of reading through an empty pointer.
    const auto familyOf = [&](const GenericAwardStructure& required) {
        const Item& item = Get(required.itemId);
        return item ? item->family : std::string();
    };
    for (std::size_t slot = 0; slot < families.size(); ++slot) families[slot] = familyOf(pattern[slot]);
    const auto hasSlot = [&](const GenericAwardStructure& required) {
        return std::ranges::find(families, familyOf(required)) != families.end();
    };
    bench.definedCraftSlotsFamilies = std::ranges::all_of(bench.benchRecipes, [&](const auto& recipe) {
        return recipe->requireItems.size() == families.size() && std::ranges::all_of(recipe->requireItems, hasSlot);
    });
}

}  // namespace hearth
