#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class FamilyBoxChainCell;
class GridLayoutGroup;
class ObjectPool;
struct ItemResource;

// All tiers of a family, in the grid beside this.
class FamilyChainLayout : public Component {
    BOOST_DESCRIBE_CLASS(FamilyChainLayout, (Component), (pool), (), ())

public:
    Ref<ObjectPool> pool;
    std::vector<Ref<FamilyBoxChainCell>> Cells;

    // As the player knows them, with this one marked.
    void Layout(const ItemResource& current);
    // What was discovered, with its awards.
    void LayoutCollection(const ItemResource& anyTier);

private:
    template <class Fill>
    void FillCells(const ItemResource& item, Fill fill);
    void MakeRoomForPrices(GridLayoutGroup& grid, std::size_t columns) const;
};

}  // namespace hearth
