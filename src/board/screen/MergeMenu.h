#pragma once

#include <deque>
#include <optional>
#include <string_view>
#include <vector>

#include "board/rules/BoardScreen.h"
#include "board/screen/SlotCell.h"
#include "ui/popups/IPopupWindow.h"
#include "ui/popups/PopupAnimations.h"

namespace hearth {

class BaseTooltip;
class BoardGuest;
class BubblesLayer;
class Canvas;
class InfoPanel;
class InventoryPanel;
class NotificationLabel;
class ObjectPool;
class SellDialog;
class TasksPanel;
class Toast;
class TopMenu;

// The board's window, on which the whole game is played: 9 rows of 7 slots, the bubbles that float over them, and below
// what is known about the selected item, the orders, and the inventory. It shows the main board or that of an event,
// whichever CurrentBoardContext names.
//
// It decides nothing: taps and drops go to BoardController, and what that tells is shown by BoardItemAnimator. Here is
// what the player has selected (MergeMenuSelection.cpp), the sale that can still be taken back, and the redrawing of it
// all. MergeMenuCells.cpp has what others do with the cells.
class MergeMenu : public Component, public IPopupWindow, public BoardScreen {
    BOOST_DESCRIBE_CLASS(MergeMenu, (Component),
                         (Background, Body, Board, BoardLayout, BottomPanel, ItemCellsPool, ItemCellsContainer, Flying,
                          RewardSlot, TopMenuAligner, BubblesLayer, InfoPanel, TasksPanel, InventoryPanel,
                          BattlePassButton, sellDialog, ShopBtn, BackBtn, SettingsBtn, InventoryBtn,
                          BankNotificationLabel, FloatingText, tapHintEffect, Prompt, Calls, slotCell, background,
                          backgroundEvent, OnBackButtonClick, OnSettingsClick, OnInventoryClick, OnShopClick,
                          OnUndoSell),
                         (), ())

public:
    // The one in the main menu.
    static MergeMenu& Get();

    Ref<Image> Background;  // shows the next, or on the board of an event the one after that
    Ref<Sprite> background, backgroundEvent;
    Ref<RectTransform> Body;  // moves in and out
    Ref<RectTransform> Board, BoardLayout, BottomPanel;
    Ref<RectTransform> TopMenuAligner;  // as high as the room above the board, where the top bar is
    Ref<SceneObject> slotCell;          // the original of all slots
    Ref<ObjectPool> ItemCellsPool;
    Ref<SceneObject> ItemCellsContainer;
    Ref<Canvas> Flying;  // what is on its way: above all else but windows, also where a lesson has darkened the board
    std::vector<Ref<SlotCell>> SlotCells;  // by the number of their cell
    Ref<SimpleSlotCell> RewardSlot;        // the newest item of the inbox
    Ref<hearth::BubblesLayer> BubblesLayer;
    Ref<hearth::InfoPanel> InfoPanel;
    Ref<hearth::TasksPanel> TasksPanel;
    Ref<hearth::InventoryPanel> InventoryPanel;
    Ref<BoardGuest> BattlePassButton;  // on the board of an event
    Ref<SellDialog> sellDialog;
    Ref<SceneObject> ShopBtn, BackBtn, InventoryBtn;
    Ref<SceneObject> SettingsBtn;  // in the place of BackBtn where there is no home, which has its own
    Ref<NotificationLabel> BankNotificationLabel;
    Ref<Toast> FloatingText;
    Ref<SceneObject> tapHintEffect;       // a finger over a slot
    Ref<SceneObject> Prompt;              // what to do here: in the place of the info panel
    std::vector<Ref<BaseTooltip>> Calls;  // of the strip's cells. They stand before the prompt, which gives way

    // Once, when everything has loaded.
    void Init();

    // Opens the board. Whatever is asked for while the window still moves is done when it has come to rest. Nothing
    // happens as long as the player's state isn't known.
    void Show(PopupAnimationKind kind, bool isSilent);
    void Show(int boardId, PopupAnimationKind kind);
    // With a finger that points at the slot, if there is one.
    void ShowMainBoard(Ref<SlotCell> hintSlot = nullptr);

    // While the home is seen, from which the player will go there.
    void DrawAhead();

    struct HideOptions {
        Action onHidden = nullptr;  // also when it was closed already
        bool offersPromotions = false;
        bool checksGiftMarathon = false;
        bool staysOnBoard = false;  // another window takes its place, not the home
        PopupAnimationKind kind = PopupAnimationKind::DownUpBounce;
    };
    void Hide(HideOptions options);
    // What the back key does. Where there is no home to go back to, it leads from an event to the main board, and from
    // there out of the game.
    void Hide();
    // Without a movement. Calls back first.
    void InstantHide(const Action& onHidden = nullptr);
    // To the home; without one the board opens again, for windows that close over an empty screen.
    void TrySwitchToMeta();
    // Or is on its way out.
    bool HasLeft() const { return !willBeOpen_; }
    void UpdateBackButton(bool isVisible);

    // The selection: a slot or a bubble.

    Ref<SlotCell> SelectedSlot() const { return selectedSlot_; }
    int SelectedBubbleUid() const { return selectedBubbleUid_; }  // -1 for none
    Shared<GridItem> SelectedItem() const;
    Ref<SlotCell> FindSlot(int uid) const;  // that shows this item; none when it isn't on the board
    // The frame around it appears with SetSelected, mostly when the item has landed there.
    void UpdateSelectedSlot(int ix);
    void UpdateSelectedSlot(Ref<SlotCell> slot);
    // With the frame.
    void SelectSlot(int ix);
    void SelectBubble(int uid);
    void RemoveSelection();
    void SetSelectionVisible(bool isVisible);
    // As a tap on it, which uses the item.
    void ClickSelectedSlot();
    // A tutorial can forbid to use an item so, and hears whether something came out of it.
    Callback<bool(const GridItem&)> IsTapBanned;
    Callback<void(const GridItem&, bool hasDropped)> AfterTap;
    bool CheckSelectItem(std::string_view family, int level) const;
    void OnBubbleDispose(int uid);
    // The player taps an item or begins to drag one: they have gone on from the last sale, and from what they tapped
    // among the orders.
    void TurnToItems();
    // Takes an ingredient out of the selected bench.
    bool DropFromBench(int itemId);

    // A sold item has vanished from the board, but the sale is only done when the player goes on; until then it can be
    // taken back.

    void SellItem();  // the selected one
    void SellPendingItem();
    void UndoSell();
    void OnUndoSell();
    int PendingSellIx() const { return pendingSellIx_; }  // -1 for none
    int SellingItemUid() const;
    Event<> OnItemSell;

    // Out of the inbox.
    void TakePresent(int uid);
    void UpdateRewardSlot();
    // Off: the slot is empty while items fly into the inbox.
    void ToggleUpdateRewardSlot(bool isOn);
    Event<> TakeFromRewardSlot;
    Event<> OnExitClick;  // the player leaves the board

    // Cells of the pool, ready to show something.
    ItemCell& SpawnItemCell(SceneObject& parent);
    void ReturnItemCell(SceneObject& cell);
    // What flies above everything: an empty one, one that shows an item, and one that looks like a cell and pushes
    // bubbles aside. To be handed back.
    RectTransform& CreateItemCellCopy();
    RectTransform& CreateItemCellCopy(const Shared<GridItem>& item);
    RectTransform& CreateItemCellCopy(const ItemCell& source);

    void UpdateBankBtnNotificationCounter();

    void OnBackButtonClick();
    void OnSettingsClick();
    void OnInventoryClick();
    void OnShopClick();

    bool IsOpen() const override { return isActive_; }
    void SetActive(bool isActive) override;
    bool IsCovered() const override;
    int PendingSaleCell() const override { return pendingSellIx_; }
    int PendingSalePrice() const override;
    int DraggedItemUid() const override;
    void ShowWarning(std::string_view key, int cell) override;
    void ShowNoSpace() override;
    void ReturnDraggingItem() override;
    void ShowChoiceBox(const Shared<GridItem>& box) override;
    Vector3 SlotPosition(int cell) const override;
    Vector2 SlotSize() const override;

    Component& GetMainWindow() override { return *this; }
    Ref<RectTransform> GetPopupTransform() override { return Body; }

protected:
    void OnBuilt() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    // Opening and closing take their turns.
    void WhenAtRest(Action change);
    void ComeToRest();
    void Open(PopupAnimationKind kind, bool isSilent);
    void Close(const HideOptions& options);
    void ReturnToHomeScene();
    void LandWhatFlies();
    void HoldStill(bool isHeld);
    void LayOut();
    float BannerHeight() const;

    void CreateSlots();
    void RefreshBoard();
    void ReloadBoardView();
    void RefreshCells();
    void PlaceCells();
    void OnProgressReverted();
    void OnProfileApplied();
    void OnDragStarted(int uid);

    void OnSaleConfirmed(int uid);
    void OnSlotClick(int ix);
    void UseItem(int ix);
    void OnRewardSlotClick(int ix);
    Ref<ItemCell> CellAt(int ix) const;
    bool IsCompletingTask() const;

    bool isInitialised_ = false;
    std::optional<float> boardHeight_;  // where the layout hangs it
    bool isActive_ = false;
    bool isMoving_ = false;    // from the first moment of a change to its last
    bool willBeOpen_ = false;  // when all that was asked for is done
    std::deque<Action> waiting_;

    Ref<SlotCell> selectedSlot_;
    int selectedBubbleUid_ = -1;
    int pendingSellIx_ = -1, pendingSellUid_ = -1;

    int framesToRefresh_ = 0;
    double secondsToBounce_ = 0;
};

}  // namespace hearth
