#pragma once

#include "ui/popups/PopupWindow.h"

namespace hearth {

class ObjectPool;
class Text;

// The window of the inventory: what lies in it, and one more place to be bought.
class InventoryMenu : public PopupWindow {
    BOOST_DESCRIBE_CLASS(InventoryMenu, (PopupWindow),
                         (CellsPool, CellsContainer, BuyCell, SlotPriceTmp, Hide, OnBuyClick), (), ())

public:
    Ref<ObjectPool> CellsPool;
    Ref<SceneObject> CellsContainer;
    Ref<SceneObject> BuyCell;
    Ref<Text> SlotPriceTmp;

    void Show();
    void Hide() { Close(); }
    void OnBuyClick();

protected:
    void OnBack() override { Hide(); }

private:
    void Fill();
};

}  // namespace hearth
