/*
 * Fills a grid with one pooled cell for each tier of an item's family, either as the player knows
 * them or as a collection. Both ways share FillCells and differ only in the function that fills a
 * cell. The room for prices is worked out last, since it asks the filled cells whether they are on
 * sale.
 */
#include "board/screen/info/FamilyChainLayout.h"

#include <algorithm>
#include <ranges>

#include "board/rules/ItemDiscoveryService.h"
#include "board/screen/info/FamilyBoxChainCell.h"
#include "core/GameRegister.h"
#include "core/pools/ObjectPool.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/GridLayoutGroup.h"
#include "ui/widgets/RewardListBuilder.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FamilyChainLayout);

namespace {

constexpr float PriceHeight = 62;

}  // namespace

template <class Fill>
void FamilyChainLayout::FillCells(const ItemResource& item, Fill fill) {
    pool->ReturnAll();
    Cells.clear();
    const RewardListBuilder::Items& family = RewardListBuilder::GetFamilyChain(item);
    GridLayoutGroup& grid = *Object().Get<GridLayoutGroup>();
    const auto columns = static_cast<std::size_t>(grid.ConstraintCount());
    for (const Shared<const ItemResource>& tier : family) {
        Cells.push_back(&pool->Get<FamilyBoxChainCell>(true, &Object()));
        // True at the end of a full row and for the last tier: with 4 columns and 6 tiers, for the
        // 4th and the 6th.
        fill(*Cells.back(), tier, Cells.size() % columns == 0 || Cells.size() == family.size());
    }
    MakeRoomForPrices(grid, columns);
}

// What a thing costs hangs below it. The last row needs no room for that unless something there is sold.
void FamilyChainLayout::MakeRoomForPrices(GridLayoutGroup& grid, std::size_t columns) const {
    // Without this the unsigned size minus one would wrap around.
    if (Cells.empty()) return;
    // Index of the first cell in the last row: with 6 cells and 4 columns, 5 / 4 * 4 = 4.
    const std::size_t lastRow = (Cells.size() - 1) / columns * columns;
    const float side = grid.CellSize().x;
    const float room = std::ranges::any_of(Cells, &FamilyBoxChainCell::IsOnSale) ? PriceHeight : 0;
    const bool isLastRowSold = std::ranges::any_of(Cells | std::views::drop(lastRow), &FamilyBoxChainCell::IsOnSale);
    grid.SetCellSize({side, side + room});
    // Every row grows by the room, also the last. A negative padding takes it back there if
    // nothing in that row is sold.
    grid.SetPadding({.bottom = isLastRowSold ? 0 : -room});
}

void FamilyChainLayout::Layout(const ItemResource& current) {
    const ItemDiscoveryService& discoveries = GameRegister::Get<ItemDiscoveryService>();
    FillCells(current, [&](FamilyBoxChainCell& cell, const auto& tier, bool isRowEnd) {
        const bool isCurrent = tier->id == current.id;
        // The current tier counts as known even if it isn't recorded as discovered.
        cell.Set(tier, isCurrent, isCurrent || discoveries.IsDiscovered(*tier), isRowEnd);
    });
}

void FamilyChainLayout::LayoutCollection(const ItemResource& anyTier) {
    FillCells(anyTier,
              [](FamilyBoxChainCell& cell, const auto& tier, bool isRowEnd) { cell.SetCollection(tier, isRowEnd); });
}

}  // namespace hearth
