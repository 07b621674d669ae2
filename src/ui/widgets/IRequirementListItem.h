#pragma once

#include "data/resources/ItemResource.h"

namespace hearth {

struct QuestAward;

// A row of a quest or level window: one thing that is needed, or one that is given.
class IRequirementListItem {
public:
    // The item; none for other things.
    virtual const Shared<const ItemResource>& GetItemResource() const = 0;
    virtual AssetKind GetAssetKind() const = 0;
    virtual GenericAwardStructure Award() const = 0;

    // `shaded`: the player can't reach it yet.
    virtual void SetRewardItem(const QuestAward& award, int count, bool shaded, bool showGenerator) = 0;
    virtual void SetRewardItem(const Shared<const ItemResource>& item, int count, bool shaded, bool showGenerator) = 0;
    virtual void SetRequiredItem(const Shared<const ItemResource>& item, int have, int need, bool showName) = 0;

    // A tap tells more about the item.
    virtual void HandleFamilyClick() = 0;

protected:
    ~IRequirementListItem() = default;
};

}  // namespace hearth
