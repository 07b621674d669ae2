#pragma once

#include <vector>

#include "engine/frame/Routine.h"
#include "protocol/record/AwardRecords.h"
#include "ui/popups/IChainedPopup.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class Button;
class CanvasGroup;
class ObjectPool;
class RewardCell;
class Text;

// Shows what the player has just got, wherever it came from, and lets it fly to where it goes: currencies to their
// counters, items to the inbox beside the orders. It gives nothing: the player has all of it already.
class PurchaseRewardsPopup : public PopupWindow, public IChainedPopup {
    BOOST_DESCRIBE_CLASS(PurchaseRewardsPopup, (PopupWindow),
                         (background, itemsContainer, currencyContainer, topBarPlace, header, title, takeBtn,
                          rewardsPool, layoutOrder, Hide),
                         (), ())

public:
    Ref<Image> background;
    Ref<RectTransform> itemsContainer, currencyContainer;  // a row each
    Ref<SceneObject> topBarPlace;
    Ref<CanvasGroup> header;
    Ref<Text> title;
    Ref<Button> takeBtn;
    Ref<ObjectPool> rewardsPool;
    std::vector<Ref<RectTransform>> layoutOrder;  // from the inside out

    // `onClosed` is called once, when all is on its way. Where there is no item, nothing is shown if `dropsIfNoItems`:
    // the currencies fly at once, out of what they lay in (`origin`) or the middle of the screen. `liftsTopBar` puts
    // the top bar above the window.
    void Show(const std::vector<GenericAwardStructure>& awards, Action onClosed = nullptr, bool liftsTopBar = false,
              bool dropsIfNoItems = true, Ref<Transform> origin = nullptr);
    // The player takes it all.
    void Hide();

    // The darkness belongs to the window and fades by itself.
    Ref<Image> GetBackground() override { return nullptr; }

protected:
    void OnBack() override { Hide(); }

private:
    void DropAtOnce(const std::vector<GenericAwardStructure>& awards, const Transform& origin);
    void FillRows();
    void PopCellsIn();
    Routine CloseRoutine();
    void OnTaken();
    void End();

    std::vector<GenericAwardStructure> awards_;  // not taken yet: they stay when others come
    std::vector<Ref<RewardCell>> rewards_;
    Action onClosed_;
    RoutineHandle closing_;
};

}  // namespace hearth
