#pragma once

#include "data/model/GridItem.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class Image;

// A place in the window of the inventory. A tap sends what lies there back to the board.
class InventoryCell : public Component {
    BOOST_DESCRIBE_CLASS(InventoryCell, (Component),
                         (Icon, InfoBtn, CheckIcon, MaxRank, cell, common, special, OnItemClick, OnInfoClick), (), ())

public:
    Ref<Image> Icon;
    Ref<SceneObject> InfoBtn;
    Ref<SceneObject> CheckIcon;  // an order wants it
    Ref<SceneObject> MaxRank;
    Ref<Image> cell;
    Ref<Sprite> common, special;  // of the cell; the second one when an order wants what is in it

    void Init(const Shared<GridItem>& item);  // none for an empty one
    void OnItemClick();
    void OnInfoClick();

protected:
    void OnDisabled() override;

private:
    void FlyToStrip();

    Shared<GridItem> item_;
    Ref<Image> flying_;
};

}  // namespace hearth
