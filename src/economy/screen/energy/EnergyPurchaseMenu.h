#pragma once

#include <vector>

#include "engine/frame/Routine.h"
#include "ui/hud/IEnergyMenu.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class EnergyPurchaseCellBehaviour;
class ObjectPool;
class Text;

// The window in which the player gets energy: for crystals, for a video, and once in the tutorial for nothing. Whoever
// leaves it without any may be made an offer.
class EnergyPurchaseMenu : public PopupWindow, public IEnergyMenu {
    BOOST_DESCRIBE_CLASS(EnergyPurchaseMenu, (PopupWindow), (CellsPool, cellsContainer, timer, Hide), (), ())

public:
    Ref<ObjectPool> CellsPool;
    Ref<RectTransform> cellsContainer;
    Ref<Text> timer;

    void Show(bool offersOnClose = false);
    void Hide();
    // There are other products or stocks than before.
    void Refresh();
    // For something else, and without an offer.
    void Leave(Action then) { Close(std::move(then)); }
    // One of its products was bought: it makes room, and the energy flies to its counter.
    void OnBought();

    Shared<ProductStructure> GetTutorialEnergyStructure() const override;
    bool WasEnergyEmpty() const override { return wasEnergyEmpty_; }
    bool IsAnimating() const override { return PopupWindow::IsAnimating(); }
    Ref<RectTransform> CellsContainer() const override { return cellsContainer; }
    bool IsFreeEnergyOnItsWay() const override;

protected:
    void OnBack() override { Hide(); }
    void OnEnabled() override;

private:
    std::vector<Shared<ProductStructure>> Products() const;
    void BuildCells();
    Routine TimerRoutine();
    void MakeOffer();
    void CloseForOffer();

    bool offersOnClose_ = false, wasEnergyEmpty_ = false;
    bool isAsking_ = false;                      // the server, for an offer
    Ref<EnergyPurchaseCellBehaviour> freeCell_;  // none while nothing is free
};

}  // namespace hearth
