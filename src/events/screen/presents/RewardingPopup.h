#pragma once

#include "ui/popups/AbstractAwardPopup.h"

namespace hearth {

class Button;
class ObjectPool;
class ScrollView;
class Text;

// Presents that somebody hands over: they pop up one after another over the darkened screen, and a tap takes them. It
// gives nothing: the player has all of it already.
class RewardingPopup : public AbstractAwardPopup {
    BOOST_DESCRIBE_CLASS(RewardingPopup, (AbstractAwardPopup),
                         (closeText, closeCollider, cellsPool, cellsContainer, viewport, scrollRect, topBarPlace), (),
                         ())

public:
    Ref<Text> closeText;        // "Tap to take it"
    Ref<Button> closeCollider;  // the whole screen
    Ref<ObjectPool> cellsPool;
    Ref<RectTransform> cellsContainer, viewport;
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> topBarPlace;

    struct Options {
        bool enableCloseCollider = true;  // a tap closes it; else only Hide
        Action closeCallBack = nullptr;
        // Currencies fly to the top bar: when the window has closed, or before, and then the bar lies above it.
        bool showTweensOnClosePopup = false, showTweenBeforeClosePopup = false;
    };
    void Show(const std::vector<GenericAwardStructure>& awards, Options options);
    void Hide();

protected:
    void OnBack() override;

    void ReturnCells();
    // The words appear, and then a tap does this.
    void AwaitTap(const char* words, double seconds, Action onTap);
    // Before currencies fly and the window closes.
    virtual void LeaveCells() {}
    virtual void OnClosing() {}

private:
    void FillCells(const std::vector<GenericAwardStructure>& awards);
    void PopCellsIn();
    Action Flights() const;
    void CloseNow(Action onHidden);

    Options options_;
    bool isHiding_ = false;
    bool hasStars_ = false, hasCredits_ = false, hasEnergy_ = false;
};

}  // namespace hearth
