#include "board/screen/info/FamilyChainLayout.h"

#include <algorithm>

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

constexpr float RoomForSale = 62;  // below a thing that is sold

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
        fill(*Cells.back(), tier, Cells.size() % columns == 0 || Cells.size() == family.size());
    }
    const float side = grid.CellSize().x;
    grid.SetCellSize({side, std::ranges::any_of(Cells, &FamilyBoxChainCell::IsOnSale) ? side + RoomForSale : side});
}

void FamilyChainLayout::Layout(const ItemResource& current) {
    const ItemDiscoveryService& discoveries = GameRegister::Get<ItemDiscoveryService>();
    FillCells(current, [&](FamilyBoxChainCell& cell, const auto& tier, bool isRowEnd) {
        const bool isCurrent = tier->id == current.id;
        cell.Set(tier, isCurrent, isCurrent || discoveries.IsDiscovered(*tier), isRowEnd);
    });
}

void FamilyChainLayout::LayoutCollection(const ItemResource& anyTier) {
    FillCells(anyTier,
              [](FamilyBoxChainCell& cell, const auto& tier, bool isRowEnd) { cell.SetCollection(tier, isRowEnd); });
}

}  // namespace hearth
