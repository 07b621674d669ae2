#pragma once

#include <vector>

#include "data/model/GridItem.h"
#include "protocol/ServerResultCode.h"
#include "ui/popups/PopupWindow.h"

namespace hearth {

class Button;
class ChoiceRewardCell;
struct ChoiceBoxResponse;
class Text;

// A box on the board from which the player may choose. The server decides what it offers: the first tap asks for that
// and opens the box for good. Then so many things can be picked as the box allows, and they take its place on the
// board.
class ChoiceBoxPopup : public PopupWindow {
    BOOST_DESCRIBE_CLASS(ChoiceBoxPopup, (PopupWindow), (rewardsCountText, takeBtn, boxIcon, cells, OnTakeClick, Hide),
                         (), ())

public:
    Ref<Text> rewardsCountText;  // how many may still be picked
    Ref<Button> takeBtn;
    Ref<Image> boxIcon;
    std::vector<Ref<ChoiceRewardCell>> cells;  // there are no more choices than these

    // One that is still closed opens first. Nothing happens without a box.
    void Show(const Shared<GridItem>& box);
    // The box stays as it is, and the choice begins anew the next time.
    void Hide() { Close(nullptr, PopupAnimationKind::DownUpBounce); }
    void OnTakeClick();

protected:
    void OnBack() override { Hide(); }

private:
    void OpenBox(int uid);
    void OnOpened(int uid, const ChoiceBoxResponse& response);
    void OnSelect(ChoiceRewardCell& cell);
    void ShowCount();
    // The button takes the place of the count, and what wasn't picked rests.
    void OfferToTake(bool isOffered);
    int CountLeft() const { return box_->ItemRes->dropsPerRecharge - static_cast<int>(picked_.size()); }
    bool IsComplete() const { return CountLeft() <= 0; }

    Shared<GridItem> box_;
    std::vector<int> picked_;  // ids of the items
};

}  // namespace hearth
