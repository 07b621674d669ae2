#pragma once

#include "data/resources/ItemResource.h"
#include "engine/base/Event.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class Button;
class Image;
class Sprite;

struct AwardSprite {
    AssetKind kind{};
    Ref<Sprite> sprite;
};
BOOST_DESCRIBE_STRUCT(AwardSprite, (), (kind, sprite))

// A tier of a family on its own, for a list of one's own. It may carry an award to be taken.
class ItemFamilyCell : public Component {
    BOOST_DESCRIBE_CLASS(ItemFamilyCell, (Component),
                         (itemIcon, itemBackground, unknownIcon, unknownBackground, selectedBackground, generator,
                          awardButton, awardImage, awardSprites),
                         (), ())

public:
    Ref<Image> itemIcon;
    Ref<SceneObject> itemBackground;                  // of a tier that the player knows
    Ref<SceneObject> unknownIcon, unknownBackground;  // of one that isn't known
    Ref<SceneObject> selectedBackground, generator;
    Ref<Button> awardButton;
    Ref<Image> awardImage;
    std::vector<AwardSprite> awardSprites;  // where an award is to look otherwise than everywhere else

    void SetItem(const ItemResource& item, bool isKnown, bool isSelected);
    void SetAward(const GenericAwardStructure& award, int itemId);
    // The award was tapped: with the item's id, and what to call when the player has it.
    Event<int, Action> OnAwardClickEvent;

private:
    void GiveAward(const GenericAwardStructure& award);
};

}  // namespace hearth
