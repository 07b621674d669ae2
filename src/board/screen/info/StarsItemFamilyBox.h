#pragma once

#include "engine/record/Shared.h"
#include "ui/hud/IFamilyInfoBox.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class FamilyChainLayout;
class ObjectPool;
class ScrollView;
class Text;

// Explains an item: all tiers of its family, as far as the player knows them. Of what gives other items it also tells
// which, and what its next tier will give besides; of anything else, what it is good for.
class StarsItemFamilyBox : public PopupWindow, public IFamilyInfoBox {
    BOOST_DESCRIBE_CLASS(StarsItemFamilyBox, (PopupWindow),
                         (familyTitle, description, productionTitle, itemsChainPromptTitle, itemsChain, cellPool,
                          productionGrid, productionNextLevelGrid, fadeAtEnd, scrollRect, HandleCancelClick),
                         (), ())

public:
    Ref<Text> familyTitle, productionTitle, itemsChainPromptTitle;
    Ref<Text> description;  // a sentence about the family
    Ref<FamilyChainLayout> itemsChain;
    Ref<ObjectPool> cellPool;                                  // pictures of what it gives
    Ref<SceneObject> productionGrid, productionNextLevelGrid;  // each in a field that vanishes when it is empty
    Ref<SceneObject> fadeAtEnd;                                // there is more below
    Ref<ScrollView> scrollRect;

    void Show(const Shared<const ItemResource>& item) override;
    void HandleCancelClick() override { Close(); }

protected:
    void OnBack() override { HandleCancelClick(); }

private:
    void FillProduction(const ItemResource& item);
    void ShowItems(SceneObject& grid, const std::vector<int>& ids);
    void FitHeight();
};

}  // namespace hearth
