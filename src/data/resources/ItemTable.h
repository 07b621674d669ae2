#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/resources/ItemResource.h"

namespace hearth {

// All kinds of items of one configuration.
class ItemTable {
public:
    using Item = Shared<const ItemResource>;

    ItemTable() = default;
    // Reads the texts of all items once every one of them can be found. Throws when an id or a key comes twice
    // (ArgumentError) or a text can't be understood (FormatError).
    explicit ItemTable(const std::vector<Shared<ItemResource>>& items);

    // Each of these gives none when there is no such item.
    const Item& Get(int id) const;
    const Item& GetByKey(std::string_view key) const;
    const Item& GetOfFamily(std::string_view family, int level) const;

    const std::vector<Item>& All() const { return items_; }  // as configured
    // By level. Empty for an unknown family.
    const std::vector<Item>& GetFamily(std::string_view family) const;

    // "mug_1:2,mug_2". With Expanded an entry with a count of 2 becomes two awards without a count.
    enum class Counts { Expanded, Kept };
    std::vector<GenericAwardStructure> ParseItemList(std::string_view text, Counts counts = Counts::Expanded) const;
    // "mug_1:25,mug_2": keys with their chances, 100 where there is none.
    ProbabilisticValue<GenericAwardStructure> ParseWeightedList(std::string_view text) const;

    // Tells each bench what it can craft. The recipes' own lists must have been read before.
    void LinkRecipes(const std::vector<Shared<const BenchRecipeResource>>& recipes);

private:
    struct TextHash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    template <class Value>
    using ByText = std::unordered_map<std::string, Value, TextHash, std::equal_to<>>;

    void MarkGeneratorParts(const std::vector<Shared<ItemResource>>& items);
    // Each slot takes the family that the first recipe has in its place.
    void DefineCraftSlots(ItemResource& bench) const;

    std::vector<Item> items_;
    std::unordered_map<int, Item> byId_;
    ByText<Item> byKey_;
    ByText<std::vector<Item>> families_;
    std::vector<Shared<ItemResource>> benches_;
};

}  // namespace hearth
