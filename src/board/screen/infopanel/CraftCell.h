#pragma once

#include <string>

#include "data/model/GridItem.h"
#include "ui/widgets/CommonCell.h"

namespace hearth {

// A place in a bench: an ingredient, which a tap takes out again, or the family that is missing there.
class CraftCell : public CommonCell {
    BOOST_DESCRIBE_CLASS(CraftCell, (CommonCell), (familyIcon, deleteIcon, plusIcon, infoBtn), (), ())

public:
    Ref<Image> familyIcon;
    Ref<SceneObject> deleteIcon, plusIcon;
    Ref<hearth::Button> infoBtn;  // a tap on the cell itself may take something out

    // For those that take ingredients.
    void Init();
    // None for an empty place. `family` is the one that belongs there; empty when any may.
    void SetItem(const Shared<const ItemResource>& item, const std::string& family);
    // The very thing that is missing, as a silhouette.
    void ShowWanted(const ItemResource& item);
    void ResetItem();

private:
    void OnClick();
    void ShowFamily();
    void ShowEmpty();

    int itemId_ = -1;
    std::string slotFamily_;
};

}  // namespace hearth
