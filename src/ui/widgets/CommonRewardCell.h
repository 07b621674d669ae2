#pragma once

#include "data/resources/ItemResource.h"
#include "ui/widgets/CommonCell.h"

namespace hearth {

// Shows one award: its picture and "x5". For an item there is a button that tells more about it.
class CommonRewardCell : public CommonCell {
    BOOST_DESCRIBE_CLASS(CommonRewardCell, (CommonCell), (), (), ())

public:
    // With `setNativeSize` the icon gets the size in which its picture was drawn.
    void Init(const GenericAwardStructure& award, bool setNativeSize = false);
    void OnInfoClick();

    GenericAwardStructure ModifyStructure;  // what it shows
    Shared<const ItemResource> ItemRes;     // none for a currency
};

}  // namespace hearth
