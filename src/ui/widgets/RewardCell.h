#pragma once

#include "data/resources/ItemResource.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace hearth {

// One award in a window that hands it over: the picture flies away from here when it is taken.
class RewardCell : public Component {
    BOOST_DESCRIBE_CLASS(RewardCell, (Component), (OnInfoClick), (),
                         (countLabel_, itemIcon_, shine_, infoButton_, commonCount_, energyCount_, creditsCount_))

public:
    static constexpr Vector2 IconSize{180, 180};

    // An award of kind FREE hides the cell.
    void Init(const GenericAwardStructure& award);

    // Before it flies: fades the count, and lets the shine shrink with it.
    void HideLabel(double seconds, bool withShine);
    void OnInfoClick();

    // The text style of counts of items, in place of the usual one.
    void SetCommonMaterialOverride(std::string style) { commonOverride_ = std::move(style); }

    Image& Icon() const { return *itemIcon_; }
    Ref<RectTransform> Shine() const { return shine_; }
    const GenericAwardStructure& Award() const { return award_; }
    const Shared<const ItemResource>& ItemRes() const { return itemRes_; }

private:
    Ref<Text> countLabel_;
    Ref<Image> itemIcon_;
    Ref<RectTransform> shine_;     // behind the icon; perhaps none
    Ref<SceneObject> infoButton_;  // for an item; perhaps none
    std::string commonCount_ = "Count", energyCount_ = "Count", creditsCount_ = "Count";  // text styles

    std::string commonOverride_;
    GenericAwardStructure award_;
    Shared<const ItemResource> itemRes_;
};

}  // namespace hearth
