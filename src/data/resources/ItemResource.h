#pragma once

#include <set>
#include <string>
#include <vector>

#include "core/random/ProbabilisticValue.h"
#include "engine/base/Ref.h"
#include "engine/record/Shared.h"
#include "protocol/record/AwardRecords.h"
#include "protocol/record/ItemConfigRecords.h"

namespace hearth {

class ItemTable;
class Sprite;
struct BenchRecipeResource;

// A kind of item, such as the third mug: its row of the configuration, and what follows from it. All items of the kind
// share it. A new configuration brings new resources; the old ones live on for as long as something points to them.
struct ItemResource : ItemConfigRecord {
    explicit ItemResource(ItemConfigRecord row);
    virtual ~ItemResource() = default;

    // Of the C++ class for the row's ItemClass.
    static Shared<ItemResource> FromConfigRecord(ItemConfigRecord row);

    // Reads the texts of the row. They name other items, so all of them must be in the table by then. Throws
    // FormatError for a text that names an unknown item or a broken number.
    virtual void Initialise(const ItemTable& items);

    template <class Resource>
    bool Is() const {
        return dynamic_cast<const Resource*>(this) != nullptr;
    }

    const std::string& Key() const { return key; }  // "mug_3"
    bool IsGenerator() const;
    bool IsBench() const { return !benchRecipeIds.empty(); }
    bool IsTopPrize() const;  // a currency or a gift that can't be merged any further
    int BubblePrice() const;  // players who have paid before may see another one
    Ref<Sprite> IconSprite() const;

    int rechargeTimeSec = 0;
    ProbabilisticValue<GenericAwardStructure> generatedItems;
    // In their order. Three mugs stand there thrice, each without a count.
    std::vector<GenericAwardStructure> guaranteedItems;
    std::vector<GenericAwardStructure> dropOnMerged, dropOnDisposed;
    std::vector<std::string> applicableBoosters;  // families
    bool IsGeneratorPart = false;                 // merged further, it becomes a generator
    bool UseOnDoubleTap = false;

    // Of a bench. The list of recipes hides the row's, which holds their ids.
    std::set<int> benchRecipeIds;
    std::vector<Shared<const BenchRecipeResource>> benchRecipes;
    std::vector<int> containableItems;          // what any of them needs
    std::vector<std::string> craftSlotsFamily;  // one for each slot; empty texts when there is no common order
    bool definedCraftSlotsFamilies = false;     // every recipe keeps to these families
};

// A box that was given as a reward.
struct RewardItemResource : ItemResource {
    using ItemResource::ItemResource;
};

}  // namespace hearth
