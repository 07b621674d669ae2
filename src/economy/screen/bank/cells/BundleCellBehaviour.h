/*
 * Declares the card of a bundle, which is filled by Init and remembers its product for the tap.
 */
#pragma once

#include <vector>

#include "data/resources/PaymentResource.h"
#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class CommonRewardCell;
class Image;
class PriceTag;
class Text;

// Several things together for real money.
class BundleCellBehaviour : public Component {
    // Boost.Describe takes these by name: a member renamed below has to be renamed here too.
    BOOST_DESCRIBE_CLASS(BundleCellBehaviour, (Component),
                         (itemCells, icon, titleText, discountText, Price, oldPriceText, OnBuyClick), (), ())

public:
    std::vector<Ref<CommonRewardCell>> itemCells;
    Ref<Image> icon;
    Ref<Text> titleText;
    Ref<Text> discountText;  // on a badge
    Ref<PriceTag> Price;
    Ref<Text> oldPriceText;  // struck out

    void Init(const Shared<const PaymentResource>& product);
    void OnBuyClick();

private:
    // Set by Init, and what OnBuyClick sells.
    Shared<const PaymentResource> product_;
};

}  // namespace hearth
