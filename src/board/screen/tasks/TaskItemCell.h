#pragma once

#include "data/resources/ItemResource.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvents.h"

namespace hearth {

class Graphic;
class Image;
struct QuestTaskStructure;

// One of the things that an order asks for: its picture, whether the player has it, and whether the shop has it on
// sale. A tap tells more about it, as long as something of the order is missing.
class TaskItemCell : public Component, public IPointerClick {
    BOOST_DESCRIBE_CLASS(TaskItemCell, (Component),
                         (Icon, Check, Sale, ClickableArea, backImage, backDefaultSprite, backCompleteSprite), (), ())

public:
    Ref<Image> Icon;
    Ref<SceneObject> Check;  // the player has it
    Ref<SceneObject> Sale;
    Ref<Graphic> ClickableArea;
    Ref<Image> backImage;
    Ref<Sprite> backDefaultSprite, backCompleteSprite;

    void SetItem(int itemId, const QuestTaskStructure& task);
    void UpdateCell(const QuestTaskStructure& task);
    // Sales come and go by themselves.
    void Tick();

    bool EnoughItems() const { return availableCount_ > 0; }
    bool IsOnSale() const { return isOnSale_; }
    void SetBackComplete(bool isComplete);
    // The item has just landed here.
    void ShowDelivered();
    // The order can't be handed in for want of this one.
    void ShowMissing();

    void OnPointerClick(const PointerEvent& event) override;

private:
    Shared<const ItemResource> item_;
    int availableCount_ = 0;  // on the board and in the inventory
    bool isOnSale_ = false;
};

}  // namespace hearth
