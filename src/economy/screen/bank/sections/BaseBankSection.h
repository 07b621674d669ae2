#pragma once

#include "core/pools/ObjectPool.h"
#include "economy/screen/bank/BankTab.h"

namespace hearth {

// A part of the bank's column: it looks up what there is to be sold and makes a cell for each product. Without any, or
// when the bank was opened for something else, it isn't there.
class BaseBankSection : public Component {
    BOOST_DESCRIBE_CLASS(BaseBankSection, (Component), (tab, cellsContainer, cellsPool), (), ())

public:
    BankTab tab{};
    Ref<SceneObject> cellsContainer;
    Ref<ObjectPool> cellsPool;

    void Refresh(bool isAskedFor);
    void Close() { SetVisible(false); }
    // While the bank is open.
    virtual void UpdateEverySecond() {}

protected:
    // Takes its cells anew; false when there is nothing to be sold.
    virtual bool Fill() = 0;

    template <class Cell>
    Cell& AddCell() {
        return cellsPool->Get<Cell>(true, cellsContainer.Get());
    }

private:
    void SetVisible(bool isVisible);
};

}  // namespace hearth
