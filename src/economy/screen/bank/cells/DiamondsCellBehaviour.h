#pragma once

#include "data/resources/PaymentResource.h"
#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "engine/scene/SceneObject.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class Image;
class PriceTag;
class Text;

// Crystals: a pack for real money, of which the first one gives more, or some for a number of watched videos.
class DiamondsCellBehaviour : public Component {
    BOOST_DESCRIBE_CLASS(DiamondsCellBehaviour, (Component),
                         (Icon, CountText, oldCountText, salePercent, saleText, Price, OnButtonClick), (), ())

public:
    Ref<Image> Icon;
    Ref<Text> CountText, oldCountText;  // the second one is struck out: what it gives later
    Ref<Text> salePercent;              // on a badge
    Ref<Text> saleText;
    Ref<PriceTag> Price;

    void Init(const Shared<const PaymentResource>& product);
    void OnButtonClick();

private:
    void ShowPack(const PaymentResource& product);
    void ShowVideos(const PaymentResource& product);

    Shared<const PaymentResource> bought_;  // by a tap
    // FREE: for money. Else by watching one more video, or by those that were watched.
    AssetKind kind_{};
};

}  // namespace hearth
