#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/record/Record.h"
#include "engine/record/Shared.h"

// Items as they stand on a board, in the inventory, in the inbox and in bubbles.
namespace hearth {

struct GridItemStructure;
struct BubbleItemStructure;
struct BenchParamsStructure;

// Cells in their order; an empty one is none. An item that sits in a bubble may stand among plain ones.
using GridItems = std::vector<Shared<GridItemStructure>>;
using BubbleItems = std::vector<Shared<BubbleItemStructure>>;

// What lies in the inventory lies at its front, whoever has taken something out: its strip shows no gaps.
template <class Item>
void CloseGaps(std::vector<Shared<Item>>& inventory) {
    std::fill(std::remove(inventory.begin(), inventory.end(), nullptr), inventory.end(), nullptr);
}

// The state of a generator.
struct FactoryParamsStructure {
    int dropCount = 0;       // so far
    int onRechargeTill = 0;  // server time, 0 when it is not recharging
    int storedItems = 0;
    std::vector<int> items;  // still to be dropped in this order; none: as the configuration says
    int rechargeTimeIx = 0;
    Shared<BenchParamsStructure> benchParams;  // of benches only
    // What boosters have added.
    int noEnergyUseItems = 0;
    int higherTierItems = 0;
    int tierIncrement = 0;
    int extraItems = 0;
    bool onRechargeAndPaused = false;
};
BOOST_DESCRIBE_STRUCT(FactoryParamsStructure, (),
                      (dropCount, onRechargeTill, storedItems, items, rechargeTimeIx, benchParams, noEnergyUseItems,
                       higherTierItems, tierIncrement, extraItems, onRechargeAndPaused))

struct GridItemStructure {
    enum Flag : std::int8_t { Locked = 1, Hidden = 2, Bubble = 4, AdsRely = 8 };

    virtual ~GridItemStructure() = default;

    int uid = 0;  // unique within the profile
    int itemId = 0;
    std::int8_t flags = 0;                         // of Flag
    Shared<FactoryParamsStructure> factoryParams;  // none for a plain item
};
BOOST_DESCRIBE_STRUCT(GridItemStructure, (), (uid, itemId, flags, factoryParams))

struct BubbleItemStructure : GridItemStructure {
    std::int16_t bubbleResId = 0;
};
BOOST_DESCRIBE_STRUCT(BubbleItemStructure, (GridItemStructure), (bubbleResId))

struct BenchParamsStructure {
    int recipeId = 0;  // being crafted, else 0
    GridItems items;   // a slot each
};
BOOST_DESCRIBE_STRUCT(BenchParamsStructure, (), (recipeId, items))

}  // namespace hearth
