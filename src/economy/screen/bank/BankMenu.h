#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/resources/PaymentResource.h"
#include "economy/screen/bank/BankHeaderAnimator.h"
#include "economy/screen/bank/BankTab.h"
#include "engine/frame/Routine.h"
#include "engine/record/Shared.h"
#include "protocol/record/AwardRecords.h"
#include "ui/popups/IChainedPopup.h"
#include "ui/popups/IPopupWindow.h"

namespace hearth {

class BaseBankSection;
class ScrollView;

// The shop. It covers the whole screen: the top bar moves into its awning, and below scrolls one long column of
// sections, each of which knows what it sells. The layout says in which order they come.
//
// Hud::OpenBank is the usual way in: it also hides what lies behind, and brings it back. What a tap on a price does is
// in BankMenuPurchases.cpp.
class BankMenu : public Component, public IPopupWindow, public IChainedPopup {
    BOOST_DESCRIBE_CLASS(BankMenu, (Component),
                         (body, scrollRect, bg, top, topBarPlace, contentCanvasGroup, content, disableAdsHint,
                          PaymentsMethodHintItem, OfferwallItem, HandleCloseClick, OnOfferwallClick),
                         (), ())

public:
    using Product = Shared<const PaymentResource>;

    Ref<RectTransform> body;
    Ref<ScrollView> scrollRect;
    Ref<Image> bg;
    Ref<RectTransform> top;        // the awning
    Ref<SceneObject> topBarPlace;  // in it
    Ref<CanvasGroup> contentCanvasGroup;
    Ref<RectTransform> content;  // the column
    Ref<SceneObject> disableAdsHint;
    Ref<SceneObject> PaymentsMethodHintItem, OfferwallItem;  // two more rows, which nobody gets to see

    // `onHide` is called when it begins to close, `onShown` when it has come to rest and nothing behind it is seen any
    // more. Without tabs it shows everything. One that is open already stays as it is, with its own way back.
    void Show(Action onHide = nullptr, Action onShown = nullptr, std::vector<BankTab> tabs = {});
    // On the card of this offer. It may open by itself, under a finger that was meant for something else: so when it
    // has come to rest, nothing can be bought for another moment.
    void ShowOffer(const std::string& key);
    // `onHidden` is called when the top bar is back in its place; of a closed shop at once. `instantly` is for whoever
    // shows something else over the home: it doesn't move, and what it hid stays hidden.
    void Hide(Action onHidden = nullptr, bool instantly = false);
    void HandleCloseClick();
    void OnOfferwallClick();

    bool IsOpen() const;  // and not on its way out
    bool HasBeenShowed() const { return hasBeenShowed_; }
    // What is free today is new to the player.
    void ForgetThatItWasShowed() { hasBeenShowed_ = false; }

    // There are other products, prices or stocks than before.
    void Refresh();

    void ScrollToTop();
    void ScrollToSection(const BaseBankSection& section);

    // What a tap on a product does that the configuration names: it costs real money, or else nothing.
    void OnCellClick(const Product& product) { BuyByPriceKind(product, AssetKind::FREE); }
    void BuyByPriceKind(const Product& product, AssetKind kind);
    // For real money. The store calls it `name`, or if that is empty, by what it gives. `onBought` shows the awards in
    // the bank's place.
    void buyProduct(const Product& product, const std::string& name = {},
                    Callback<void(const std::vector<GenericAwardStructure>&)> onBought = nullptr);
    void ShowAward(const std::vector<GenericAwardStructure>& awards, Action onClose = nullptr);

    Component& GetMainWindow() override { return *this; }
    Ref<RectTransform> GetPopupTransform() override { return body; }

protected:
    void OnBuilt() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    std::vector<Ref<BaseBankSection>> Sections() const;
    void Open();
    void OnShown();
    void OnHidden();
    void Rebuild();
    Routine TickSections();
    Routine ScrollTo(Ref<RectTransform> section);

    std::optional<BankHeaderAnimator> animator_;  // once all of it stands in its place
    RoutineHandle showing_, hiding_;
    Action onHide_, onShown_;
    std::vector<Action> onHidden_;  // for whoever waits for this closing
    std::vector<BankTab> tabs_;
    bool hasBeenShowed_ = false;
    bool purchasesAllowed_ = true;  // not while one is on its way
    float untilRefresh_ = 0;
};

}  // namespace hearth
