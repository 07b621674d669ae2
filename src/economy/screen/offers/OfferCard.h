#pragma once

#include <vector>

#include "data/resources/OfferData.h"
#include "engine/base/Callback.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class CommonRewardCell;
class Image;
class PriceTag;
class Text;

// An offer: who makes it, what it gives and costs, and how long it stands. A tap buys it, for money or for whatever its
// price names.
class OfferCard : public Component {
    BOOST_DESCRIBE_CLASS(OfferCard, (Component),
                         (rewardCells, rewardCellsLarge, back, titleText, price, oldPrice, discount, timer, OnBuyClick),
                         (), ())

public:
    std::vector<Ref<CommonRewardCell>> rewardCells, rewardCellsLarge;  // the large ones if there are enough of them
    Ref<Image> back;
    Ref<Text> titleText;
    Ref<PriceTag> price;
    Ref<Text> oldPrice;  // struck out
    Ref<Text> discount;  // on a badge
    Ref<Text> timer;

    using CardAction = Callback<void(OfferCard&)>;
    // `onExpired` is called in every frame from then on.
    void Init(const OfferData& offer, CardAction onBuy, CardAction onExpired);
    void OnBuyClick();
    const std::string& Key() const { return offer_.key; }

protected:
    void OnLateFrame() override;

private:
    void ShowPrice();
    void BuyFromCatalog(const Shared<const ProductStructure>& product, AssetKind kind);

    OfferData offer_;
    CardAction onBuy_, onExpired_;
};

}  // namespace hearth
