#pragma once

#include <string>
#include <vector>

#include "data/model/GridItem.h"
#include "engine/frame/Routine.h"
#include "ui/widgets/BaseTooltip.h"

namespace hearth {

class BenchCraftPanel;
class BoosterCell;
class BoosterHint;
class Button;
class CommonButton;
class Image;
class RectTransform;
struct ItemTooltip;
class Text;

// Tells about the selected item, and offers what can be done with it for a price: selling, freeing, hurrying up,
// opening a bubble. It is there while something is selected, or while a sale can be taken back.
class InfoPanel : public BaseTooltip {
    BOOST_DESCRIBE_CLASS(InfoPanel, (BaseTooltip),
                         (Title, Description, TimeLeft, SellLabel, Tooltip, TooltipText, TooltipRT, BoosterHint, Icon,
                          Web, TapHint, TooltipBtn, InfoBtn, BenchCraftPanel, BoostersContainer, BoostersCells, SellBtn,
                          AdsBtn, SpeedUpBtn, UnlockBtn, UndoBtn, BigInfoBtn, BtnsHeader, DescriptionContainer,
                          SingleBtnContainer, MultiBtnsContainer, OnSellClick, OnSpeedUpClick, OnUnlockClick,
                          OnAdsClick, OnTooltipClick, OnInfoClick),
                         (), ())

public:
    Ref<Text> Title, Description;
    Ref<Text> TimeLeft;   // until it has recharged, or until its work is done
    Ref<Text> SellLabel;  // while a sale can be taken back
    Ref<BaseTooltip> Tooltip;
    Ref<Text> TooltipText;
    Ref<RectTransform> TooltipRT;
    Ref<hearth::BoosterHint> BoosterHint;
    Ref<Image> Icon, Web;
    Ref<SceneObject> TapHint;         // one more tap takes it
    Ref<Button> TooltipBtn, InfoBtn;  // what it does; its whole family
    Ref<hearth::BenchCraftPanel> BenchCraftPanel;
    Ref<SceneObject> BoostersContainer;
    std::vector<Ref<BoosterCell>> BoostersCells;
    Ref<CommonButton> SellBtn, AdsBtn, SpeedUpBtn, UnlockBtn, UndoBtn, BigInfoBtn;
    Ref<Text> BtnsHeader;  // over several buttons
    Ref<RectTransform> DescriptionContainer;
    Ref<SceneObject> SingleBtnContainer, MultiBtnsContainer;

    // Once, by the board's window.
    void Init();
    // Shows what is selected now, or hides.
    void UpdateHeader();
    // The player taps on the thing itself: what that does to its buttons is no surprise.
    void ExpectChange() { placedFor_ = -1; }

    void OnSellClick();
    void OnSpeedUpClick();
    void OnUnlockClick();
    void OnAdsClick();
    void OnTooltipClick();
    void OnInfoClick();
    void UpdateWatchBtnInteractable();

private:
    struct Offer {
        Ref<CommonButton> button;
        std::string value;
    };
    struct Offers {
        std::vector<Offer> list;
        std::string caption;  // of all, or of the first when the last one is the sale
        bool withSale = false;
    };
    Offers FindOffers(const GridItem& item);
    bool CanBeSold(const GridItem& item) const;
    void ShowItem(const GridItem& item);
    void ShowBoosts(const GridItem& item);
    void ShowButtons(std::initializer_list<Ref<CommonButton>> fixed, const Offers& offers);
    void SetTooltip(const ItemTooltip& tooltip);
    Routine HideTooltipLater();

    float fullWidth_ = 0;
    int creditPrice_ = 0;
    int shownUid_ = -1;
    std::vector<Ref<CommonButton>> placedButtons_;
    int placedFor_ = -1;  // the item of these buttons
    RoutineHandle tooltipRoutine_;
};

}  // namespace hearth
