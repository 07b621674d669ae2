#pragma once

#include "data/resources/ItemResource.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Button;
class CanvasGroup;
class Image;

// One of the things that a choice box offers. A tap picks it or puts it back.
class ChoiceRewardCell : public Component {
    BOOST_DESCRIBE_CLASS(ChoiceRewardCell, (Component),
                         (icon, back, check, group, btn, commonSprite, selectedSprite, OnSelectClick, OnInfoClick), (),
                         ())

public:
    Ref<Image> icon, back, check;
    Ref<CanvasGroup> group;
    Ref<Button> btn;
    Ref<Sprite> commonSprite, selectedSprite;  // of the back

    void SetItem(int itemId, Callback<void(ChoiceRewardCell&)> onSelect);
    int ItemId() const { return item_ ? item_->id : -1; }

    void ToggleSelection(bool isSelected);
    // Off: it pales and takes no taps.
    void SetEnabled(bool isEnabled);

    void OnSelectClick();
    void OnInfoClick();

private:
    Shared<const ItemResource> item_;
    Callback<void(ChoiceRewardCell&)> onSelect_;
};

}  // namespace hearth
