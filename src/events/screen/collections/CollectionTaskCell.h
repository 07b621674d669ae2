#pragma once

#include "board/screen/BoardGuest.h"
#include "data/resources/ItemResource.h"
#include "engine/base/Color.h"
#include "engine/draw/Sprites.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class Image;

// After the orders under the board: an item of the collections. One that was discovered leads to its award; without any
// order left, one that is still missing tells where it belongs.
class CollectionTaskCell : public BoardGuest {
    BOOST_DESCRIBE_CLASS(CollectionTaskCell, (BoardGuest),
                         (OnClick, resIcon, panelIcon, lockedColor, unlockedColor, backDefaultSprite,
                          backCompleteSprite, claimInfo, showInfo),
                         (), ())

public:
    Ref<Image> resIcon, panelIcon;
    Color lockedColor, unlockedColor;  // of the item
    Ref<Sprite> backDefaultSprite, backCompleteSprite;
    Ref<SceneObject> claimInfo, showInfo;  // what is seen when it was discovered, and when not

    void Rebuild() override;
    void OnClick();

private:
    void SetItem(const Shared<const ItemResource>& item, bool isCollected);

    Shared<const ItemResource> item_;
};

}  // namespace hearth
