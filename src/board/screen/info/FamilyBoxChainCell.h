#pragma once

#include <vector>

#include "data/resources/ItemResource.h"
#include "engine/draw/Sprites.h"
#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class CommonButton;
class Text;

// A tier in the chain of a family. The window about an item shows what the player knows of it, and lets a tier be
// bought that is in the flash sale. The collections show what was discovered, and a badge for the award that waits.
class FamilyBoxChainCell : public Component {
    BOOST_DESCRIBE_CLASS(FamilyBoxChainCell, (Component),
                         (icon, cell, cellSprites, count, arrow, locked, saleContainer, sellTimer, buyBtn,
                          collectionContainer, rewardIcon, OnBuyClick, OnCollectClick),
                         (), ())

public:
    Ref<Image> icon, cell;
    std::vector<Ref<Sprite>> cellSprites;  // of the cell: the tier that is meant, known, unknown, with an award
    Ref<Text> count;                       // its level
    Ref<SceneObject> arrow;                // to the next tier
    Ref<SceneObject> locked;               // in place of what isn't known
    Ref<SceneObject> saleContainer;
    Ref<Image> sellTimer;
    Ref<CommonButton> buyBtn;
    Ref<SceneObject> collectionContainer;
    Ref<Image> rewardIcon;

    bool IsOnSale() const { return saleContainer->IsSelfActive(); }

    // The last one of a row has no arrow.
    void Set(const Shared<const ItemResource>& item, bool isCurrent, bool isKnown, bool isRowEnd);
    void SetCollection(const Shared<const ItemResource>& item, bool isRowEnd);
    void UpdateCollection();

    void OnBuyClick();
    void OnCollectClick();
    void AnimateReward() { Bounce(*rewardIcon); }
    // What waits to be taken swells a little, if it is seen.
    static void Bounce(Image& reward);

private:
    enum Look { Current, Known, Unknown, Awarded };
    void Show(const Shared<const ItemResource>& item, Look look, bool isRowEnd);
    void ShowSale(int price);
    Routine CountDown();
    void OnAwarded(const std::vector<GenericAwardStructure>& awards);

    Shared<const ItemResource> item_;
    int saleEnds_ = 0;
    RoutineHandle countdown_;
};

}  // namespace hearth
