#pragma once

#include "data/resources/ItemResource.h"
#include "economy/rules/PurchaseOrder.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/prices/PriceTag.h"

namespace hearth {

// A product of the server's catalogue: its picture, how much it gives, how many are left, and what it costs. A tap
// buys it, in whatever way it is paid; on the picture of an item it tells about that.
//
// Cells are used again for other products, so each Init says of everything how it looks.
class BaseProductCellBehaviour : public Component {
    BOOST_DESCRIBE_CLASS(BaseProductCellBehaviour, (Component),
                         (Icon, CountText, StockText, Price, InfoButton, placement, OnButtonClick, OnInfoClick), (), ())

public:
    Ref<Image> Icon;
    Ref<Text> CountText, StockText;
    Ref<PriceTag> Price;
    Ref<SceneObject> InfoButton;  // tells about the item that it gives
    AdPlacementKind placement{};  // of the video that pays for it

    void Init(const Shared<const ProductStructure>& product);
    void OnButtonClick();
    void OnInfoClick();

protected:
    // What its kind of cell shows besides, or in another way.
    virtual void ShowProduct() {}
    virtual PurchaseOrder Order() const;
    virtual void Buy(PurchaseOrder order);
    virtual void OnBought(bool isBought) {}
    // For kinds of cells that would rather be gone than asleep.
    void HideVideoWhenOffline();

    const ProductStructure& Product() const { return *product_; }
    AssetKind PriceKind() const;  // FREE without a price
    int AwardCount() const;
    const Shared<const ItemResource>& Item() const;  // what it gives; none for a currency
    bool IsOnItsWay() const { return isOnItsWay_; }

    void OnFirstActive() override;

private:
    // Asleep while it is sold out, or while there is no video to pay with.
    void UpdateButton();

    Shared<const ProductStructure> product_;
    bool isOnItsWay_ = false;
};

}  // namespace hearth
