/*
 * Opens, closes, lays out and redraws the board's window. Show and Hide hand their work to one
 * queue through WhenAtRest; Open and Close set isMoving_, and the callback at the end of their
 * movement calls ComeToRest, which runs what has gathered meanwhile. willBeOpen_ follows the
 * requests at once, isMoving_ what is being carried out. Open draws the board that
 * CurrentBoardContext names, so the board has to be set before it, and a pending sale settled
 * before that. Between movements OnFrame keeps the cells over their slots and OnLateFrame redraws
 * them now and then. Init must have run first, as it makes the slots that the rest walks through.
 */
#include "board/screen/MergeMenu.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/rules/BubbleService.h"
#include "board/screen/BoardGuest.h"
#include "board/screen/BoardItemAnimator.h"
#include "board/screen/DropHighlight.h"
#include "board/screen/ItemDragController.h"
#include "board/screen/MergeHintController.h"
#include "board/screen/bubbles/BubblesLayer.h"
#include "board/screen/infopanel/InfoPanel.h"
#include "board/screen/infopanel/SellDialog.h"
#include "board/screen/inventory/InventoryMenu.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "board/screen/level/LevelUpBox.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Wait.h"
#include "core/pools/ObjectPool.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/sync/ConfigService.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/draw/Screen.h"
#include "engine/sound/Music.h"
#include "engine/sound/Sounds.h"
#include "engine/system/Application.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Term.h"
#include "engine/ui/Text.h"
#include "events/rules/GiftMarathonService.h"
#include "notices/ShopScreens.h"
#include "notices/Toast.h"
#include "quests/rules/QuestScene.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "ui/helpers/EventPictures.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/BackActionRegistry.h"
#include "ui/popups/ExitConfirmation.h"
#include "ui/popups/Windows.h"
#include "ui/settings/SettingsMenu.h"
#include "ui/widgets/BaseTooltip.h"
#include "ui/widgets/NotificationLabel.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MergeMenu);

namespace {

constexpr int FramesBetweenRefreshes = 30;
constexpr double SecondsBetweenBounces = 3;
constexpr float TallestWithoutBanner = 0.5125f;  // width by height

CurrentBoardContext& Current() {
    return GameRegister::Get<CurrentBoardContext>();
}

}  // namespace

MergeMenu& MergeMenu::Get() {
    // The result is dereferenced at once, so this works only after OnBuilt has added the window to
    // Windows.
    return *Windows::Find<MergeMenu>();
}

void MergeMenu::OnBuilt() {
    Windows::Add(*this, Windows::Kind::Screen);
}

void MergeMenu::Init() {
    // A second run would make another set of slots and add every listener twice.
    if (isInitialised_) return;
    isInitialised_ = true;
    GameRegister::SetUnowned<BoardScreen>(*this);

    // It is laid out once while nothing of it is drawn.
    const Ref<Canvas> canvas = Object().Parent()->GetAbove<Canvas>();
    canvas->SetEnabled(false);
    Object().SetActive(true);
    CreateSlots();

    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    // A sale that can still be taken back is settled when a sync begins, so that it doesn't stay
    // open across it.
    sync.SyncStarting.Add(this, &MergeMenu::SellPendingItem);
    sync.ProgressReverted.Add(this, &MergeMenu::OnProgressReverted);
    sync.ProfileApplied.Add(this, &MergeMenu::OnProfileApplied);
    ItemDragController& drag = GameRegister::Get<ItemDragController>();
    drag.DragStarted.Add(this, &MergeMenu::OnDragStarted);
    drag.DragEnded.Add({this, [this](int uid) { DragEnded.Raise(uid); }});
    GameRegister::Get<BoardItemAnimator>();  // these two listen from now on
    GameRegister::Get<DropHighlight>();

    Application& application = Application::Get();
    // The player may not come back from any of these, so the sale can't wait for their next tap.
    for (Event<>* leaving : {&application.FocusLost, &application.Paused, &application.Quitting})
        leaving->Add(this, &MergeMenu::SellPendingItem);

    Screen::Get().Resized.Add({this, [this] {
                                   // A closed window needs nothing here, since Open lays it out
                                   // anyway.
                                   if (IsActiveAndEnabled()) LayOut();
                               }});

    Wait::ForNextFrame({this, [this, canvas] {
                            canvas->SetEnabled(true);
                            // A Show within this first frame has already set isMoving_, and its
                            // window must not be switched off in the middle of its entrance.
                            if (!isMoving_) Object().SetActive(false);
                        }});

    TopMenu::Get().Init();
    InfoPanel->Init();
    TasksPanel->Init();
    InventoryPanel->Init();
    sellDialog->Init({this, &MergeMenu::OnSaleConfirmed});
    // The lambda asks for the setting each time it runs, as newly received configs may have
    // changed it.
    const auto updateBackButton = [this] { UpdateBackButton(GameSettings::IsVisibleMeta); };
    updateBackButton();
    GameRegister::Get<ConfigService>().ConfigsReceived.Add({this, [=](const ConfigsPush&) { updateBackButton(); }});
}

// They are put there one by one: effects lie among them and would disturb a layout.
void MergeMenu::CreateSlots() {
    constexpr int columns = BoardGridGeometry::Columns, rows = BoardGridGeometry::Rows;
    // The size of one slot, in the units of Board.
    const Vector2 room = Board->Size() * Vector2{1.0f / columns, 1.0f / rows};
    for (int ix = 0; ix < BoardGridGeometry::Cells; ++ix) {
        SceneObject& slot = Instantiate(*slotCell, &Board->Object());
        // The halves are whole numbers and count from the middle of the board: with 7 columns and
        // 9 rows, column 0 lies 3 slots to the left, column 6 lies 3 to the right, and row 0 lies
        // 4 above. Column 3 and row 4 are in the centre. With an even count the grid would no
        // longer be centred.
        slot.Rect().SetAnchoredPosition({static_cast<float>(BoardGridGeometry::ColumnOf(ix) - columns / 2) * room.x,
                                         static_cast<float>(rows / 2 - BoardGridGeometry::RowOf(ix)) * room.y});
        slot.SetName("Cell" + std::to_string(ix));
        slot.Get<Image>()->SetSprite(ix % 2 == 0 ? "slot_light" : "slot_dark");
        // Appended in the order of ix, so that the index in SlotCells is the number of the cell;
        // SlotPosition relies on it.
        SlotCells.push_back(slot.Get<SlotCell>());
        SlotCells.back()->Init(ix, {this, &MergeMenu::OnSlotClick});
        // The item's cell isn't a child of its slot but lies in the common layer, where PlaceCells
        // brings it over the slot.
        SlotCells.back()->SetItem(&SpawnItemCell(*ItemCellsContainer), false);
    }
}

void MergeMenu::OnEnabled() {
    Pointers::Get().ForgiveHaste(Object());
    // Hide is overloaded, and the cast picks the one without options. OnDisabled has to name the
    // same pair to take it out again.
    GameRegister::Get<BackActionRegistry>().RegisterBehindAll(
        {this, static_cast<void (MergeMenu::*)()>(&MergeMenu::Hide)});
}

void MergeMenu::OnDisabled() {
    GameRegister::Get<BackActionRegistry>().Unregister({this, static_cast<void (MergeMenu::*)()>(&MergeMenu::Hide)});
    // However the window gets switched off, hints and banner end here. LayOut decides about the
    // banner anew at the next opening.
    GameRegister::Get<MergeHintController>().Reset();
    GameRegister::Get<AdvertisingBehaviour>().ShowBanner(false);
}

// --- Opening and closing ---

void MergeMenu::WhenAtRest(Action change) {
    waiting_.push_back(std::move(change));
    // At rest the change runs before this returns. Otherwise it waits for the ComeToRest at the
    // end of the movement.
    if (!isMoving_) ComeToRest();
}

// Runs the waiting changes in the order they were asked for, until one of them starts a movement;
// the others then wait for the end of that one. If Hide and then Show are called during an
// entrance, Close starts when the entrance is over, and Open only when the window is out.
void MergeMenu::ComeToRest() {
    isMoving_ = false;
    while (!isMoving_ && !waiting_.empty()) {
        // It leaves the queue before it is called: it may ask for further changes and so come back
        // in here, and would otherwise be run twice.
        const Action change = std::move(waiting_.front());
        waiting_.pop_front();
        change.CallIfAlive();
    }
}

void MergeMenu::Show(PopupAnimationKind kind, bool isSilent) {
    // Set when asked, not when done, so that a Hide that follows during a movement knows there
    // will be something to close.
    willBeOpen_ = true;
    WhenAtRest({this, [this, kind, isSilent] { Open(kind, isSilent); }});
}

void MergeMenu::Show(int boardId, PopupAnimationKind kind) {
    willBeOpen_ = true;
    WhenAtRest({this, [this, boardId, kind] {
                    SellPendingItem();  // it lies on the board that is still shown
                    LandWhatFlies();
                    // The board changes only when its turn has come. Done at the time of the
                    // request, it would change under a window that still shows the other one.
                    Current().BoardId = boardId;
                    Open(kind, false);
                }});
}

void MergeMenu::ShowMainBoard(Ref<SlotCell> hintSlot) {
    Show(CurrentBoardContext::MainBoardId, PopupAnimationKind::DownUpBounce);
    if (!hintSlot) return;
    // Show has queued its Open before this. Open starts a movement, so this runs once the window
    // has settled, and has to, because Open itself switches the finger off.
    WhenAtRest({this, [this, hintSlot] {
                    // The slot may have gone while this waited, and Open does nothing while the
                    // player's state isn't known.
                    if (!hintSlot || !IsActiveAndEnabled()) return;
                    tapHintEffect->GetTransform().SetPosition(hintSlot->GetTransform().Position());
                    tapHintEffect->SetActive(true);
                }});
}

// Backdrop and items are what takes long. The small things come when they are seen, and so share a texture with those
// beside them.
void MergeMenu::DrawAhead() {
    Background->SetSprite(background);
    std::vector<Ref<Image>> images{Background};
    for (const Ref<SlotCell>& slot : SlotCells) {
        ItemCell& cell = *slot->ItemCell();
        // The view is updated first, so that the icon collected below already has the picture of
        // its item. Empty cells are updated too but add nothing to draw.
        cell.UpdateView(cell.Item(), false);
        if (cell.Item()) images.push_back(cell.Icon);
    }
    UiUtils::DrawAhead(images);
}

void MergeMenu::Open(PopupAnimationKind kind, bool isSilent) {
    // Left before isMoving_ is set, so the queue goes on with the next change instead of waiting
    // for a movement that never ends.
    if (GameRegister::Get<PlayerProfile>().gridItemUidSeq <= 0) return;
    isMoving_ = true;
    SellPendingItem();
    if (RewardSlot->ItemCell()) {
        // Back to the pool while the slot still knows the cell; after SetItem(nullptr) it could no
        // longer be reached from here.
        ReturnItemCell(RewardSlot->ItemCell()->Object());
        RewardSlot->SetItem(nullptr, true);
    }
    const bool isMain = Current().IsMainBoard();
    const Shared<GameBoardParams> event = Current().BoardParams();
    const Ref<Sprite> itsOwn = event ? EventPictures::Backdrop(*event) : nullptr;
    // An event without a backdrop of its own gets the common one for events.
    Background->SetSprite(isMain ? background : itsOwn ? itsOwn : backgroundEvent);
    Object().SetActive(true);
    // The last movement may have left the body elsewhere, and the entrance should start from its
    // proper place.
    Body->SetLocalPosition({});
    RemoveSelection();
    RefreshBoard();
    BubblesLayer->UpdateLayout({this, &MergeMenu::SelectBubble});
    InfoPanel->Object().SetActive(false);
    InfoPanel->Tooltip->Object().SetActive(false);
    LayOut();

    if (!isSilent) Sounds::Get().Play("CoreTransition");
    Music::Get().Controller("MainThemeController").ChangePiece(isMain ? "Gameplay_music" : "ValentineDay");
    PlaylistController& ambience = Music::Get().Controller("AmbientController");
    isMain ? ambience.Resume() : ambience.Pause();

    // Runs a frame after the entrance has ended. Only now does IsOpen() turn true, and only if
    // nothing has switched the window off meanwhile; ComeToRest follows in either case, or the
    // queue would stand still.
    const auto settle = [this] {
        isActive_ = IsActiveAndEnabled();
        if (isActive_) {
            GameRegister::Get<AppMenu>().ShowHome(false);
            OnShown.Raise();
        }
        ComeToRest();
    };
    PopupAnimations::Show(*this, kind, {this, [this, settle] { Wait::ForNextFrame({this, settle}); }});
    GameRegister::Get<BubbleService>().RemoveBubblesOnBoard();
    tapHintEffect->SetActive(false);
}

void MergeMenu::Hide(HideOptions options) {
    // Where there is no home behind it, it stays, and what was to be seen there comes above it.
    const bool isAllThereIs = !GameSettings::IsVisibleMeta && !options.staysOnBoard;
    // With nothing to close, the callback still takes its turn in the queue, so it comes after the
    // changes that were asked for earlier.
    if (!willBeOpen_ || isAllThereIs) return WhenAtRest(std::move(options.onHidden));
    willBeOpen_ = false;
    WhenAtRest({this, [this, options = std::move(options)] { Close(options); }});
}

void MergeMenu::Hide() {
    if (IsCompletingTask()) return;
    OnExitClick.Raise();
    if (GameSettings::IsVisibleMeta)
        Hide({.offersPromotions = true, .checksGiftMarathon = true});
    else if (Current().IsMainBoard())
        ExitConfirmation::RequestExit();
    else
        ShowMainBoard();
}

void MergeMenu::Close(const HideOptions& options) {
    if (!IsActiveAndEnabled()) return;
    // From here on new requests wait, also those made by what is called below, until the end
    // callback calls ComeToRest.
    isMoving_ = true;
    SellPendingItem();  // before the board becomes another one
    GameRegister::Get<ItemDragController>().CancelDrag();
    RemoveSelection();
    // The order matters: what flies has to land while the cells still take updates, then HoldStill
    // freezes them, and only then may TrySwitchToMeta make the main board current.
    LandWhatFlies();
    HoldStill(true);
    isActive_ = false;
    if (!options.staysOnBoard) TrySwitchToMeta();
    Pointers::Get().ForgiveHaste(Hud::Get().Object());  // what stands around the home is seen only now
    TopMenu::Get().MoveLevelShine();
    // The cells are released before anything else can open the board again. A Show from within
    // onHidden still finds isMoving_ set, so it is queued and starts with the ComeToRest below.
    const auto end = [this, onHidden = options.onHidden] {
        HoldStill(false);
        TopMenu::Get().ReturnLevelShine();
        onHidden.CallIfAlive();
        ComeToRest();
    };
    PopupAnimations::Hide(*this, options.kind, {this, end});
    GiftMarathonService& marathon = GameRegister::Get<GiftMarathonService>();
    // A new marathon goes first: in that case neither the sync nor the promotions are asked for
    // here.
    if (options.checksGiftMarathon && marathon.CanGenerateMarathon()) return marathon.GenerateMarathon();
    GameRegister::Get<ProgressSyncService>().SyncNow();
    if (options.offersPromotions) GameRegister::Get<ShopScreens>().OfferPromotions();
}

// Its cell waits for it, hidden, and is about to keep the picture that it has.
void MergeMenu::LandWhatFlies() {
    std::vector<Ref<SceneObject>> flying;
    // Collected first, because the end of a flight may hand its copy back and so change the list
    // of children while it is walked. For the same reason each one is checked again below.
    for (const auto& child : Flying->Object().Children()) flying.emplace_back(child.get());
    for (const Ref<SceneObject>& each : flying)
        if (each) Tweens::Get().Complete(each->GetTransform());
}

// While it leaves, the board of an event isn't the current one any more: what is touched now would be done on the main
// board, and what is drawn anew would show that.
void MergeMenu::HoldStill(bool isHeld) {
    Body->Object().Get<CanvasGroup>()->SetBlocksPointer(!isHeld);
    // RefreshBoard lifts this too, which is why OnProgressReverted doesn't redraw a window on its
    // way out.
    for (const Ref<SlotCell>& slot : SlotCells) slot->ItemCell()->StopUpdate = isHeld;
}

void MergeMenu::InstantHide(const Action& onHidden) {
    SellPendingItem();
    onHidden.CallIfAlive();
    // The flags fall after the callback, which therefore can't yet tell from them that the board
    // is being left.
    willBeOpen_ = isActive_ = false;
    Object().SetActive(false);
}

void MergeMenu::TrySwitchToMeta() {
    if (GameSettings::IsVisibleMeta)
        ReturnToHomeScene();
    else if (!IsActiveAndEnabled())
        Show(PopupAnimationKind::DownUpBounce, false);
}

void MergeMenu::ReturnToHomeScene() {
    GameRegister::Get<AppMenu>().ShowHome(true);
    Current().BoardId = CurrentBoardContext::MainBoardId;
    Sounds::Get().Play("WindowClose");
    Music::Get().Controller("MainThemeController").ChangePiece("Home_music");
    // Open pauses the ambience on the board of an event, and without this the home would stay
    // silent after it.
    Music::Get().Controller("AmbientController").Resume();
}

// On a tall screen an advertisement may lie below everything; so many pixels.
float MergeMenu::BannerHeight() const {
    const Vector2 screen = Screen::Get().Size();
    // The height is that of a banner of 320 by 50 stretched to the full width. A screen of 1080 by
    // 2400 has a ratio of 0.45 and gets 168.75 pixels; one of 1080 by 1920 has 0.5625 and gets
    // none.
    return GameSettings::IsBannerAdsEnabled && screen.x / screen.y < TallestWithoutBanner ? screen.x * 50 / 320 : 0;
}

// The board hangs where the layout puts it, or higher if a banner leaves too little room. The top bar goes right above
// it, and what lies below it gets the middle of the room that is left there.
void MergeMenu::LayOut() {
    const Vector3 slid = Body->LocalPosition();  // it may be on its way in or out
    // Positions are measured on the screen below, so the body has to stand in its place meanwhile.
    // It gets its offset back at the end, and a running animation goes on undisturbed.
    Body->SetLocalPosition({});
    const float unit = Screen::Get().CanvasScale();  // pixels for a canvas unit
    const float banner = BannerHeight(), half = BoardLayout->Height() * unit * 0.5f;
    // Remembered the first time only, before anything is moved. Read again later, it could be a
    // height already raised for a banner, and the board would climb with each layout.
    if (!boardHeight_) boardHeight_ = BoardLayout->AnchoredPosition().y;
    // The bubbles get the same height as the board, or they would no longer float over their
    // places.
    const auto hangBoard = [this](float y) {
        for (RectTransform* const part : {&*BoardLayout, &BubblesLayer->Rect()})
            part->SetAnchoredPosition({part->AnchoredPosition().x, y});
    };
    hangBoard(*boardHeight_);
    // The lowest that the middle of the board may be, in pixels: banner, panel and half a board,
    // with 4 to spare. With 170, 200 and 700 that is 1074; a middle at 1000 is then raised by 74
    // pixels, which at 2 pixels to a unit are 37 units. A board that is high enough stays.
    const float needed = banner + BottomPanel->Height() * unit + half + 4;
    if (banner > 0) hangBoard(*boardHeight_ + std::max(0.0f, needed - BoardLayout->Position().y) / unit);
    // Read again, as the board may just have been raised.
    const float middle = BoardLayout->Position().y;
    TopMenuAligner->SetSize({TopMenuAligner->Width(), (Screen::Get().Size().y - (middle + half)) / unit});

    const float room = middle - half - banner, panel = BottomPanel->Height() * unit;
    // Half of the room, unless the panel is higher than that half: with a room of 400, a panel of
    // 100 is put at 200, one of 300 at 100. The lower bound below then lifts the second to 152, so
    // that it doesn't reach into the banner.
    const float y = room * 0.5f + panel > room ? room - panel : room * 0.5f;
    const Vector3 place = BottomPanel->Position();
    BottomPanel->SetPosition({place.x, banner + std::max(panel * 0.5f + 2, y), place.z});
    Body->SetLocalPosition(slid);
    GameRegister::Get<AdvertisingBehaviour>().ShowBanner(banner > 0);
}

void MergeMenu::UpdateBackButton(bool isVisible) {
    BackBtn->SetActive(isVisible);
    SettingsBtn->SetActive(!isVisible);
}

void MergeMenu::SetActive(bool isActive) {
    // Switching off works at any time, switching on only for a window that is shown and at rest.
    // During an entrance it is left to Open's last step.
    isActive_ = isActive && IsActiveAndEnabled() && !isMoving_;
}

bool MergeMenu::IsCovered() const {
    return GameRegister::Get<ShopScreens>().IsBankOpen() || Windows::IsOpen<LevelUpBox>();
}

bool MergeMenu::IsCompletingTask() const {
    return TasksPanel->IsTaskCompletion;
}

// The player comes home to where the next repair waits.
void MergeMenu::OnBackButtonClick() {
    if (IsCompletingTask()) return;
    // Asked before Hide, which may close at once and make the main board current; afterwards an
    // event could no longer be told from it.
    const bool isMain = Current().IsMainBoard();
    Hide();
    if (GameSettings::IsVisibleMeta && isMain) GameRegister::Get<QuestScene>().LookAtNextQuest();
}

void MergeMenu::OnInventoryClick() {
    SellPendingItem();
    Sounds::Get().Play("Click");
    Windows::Find<InventoryMenu>()->Show();
}

void MergeMenu::OnSettingsClick() {
    Windows::Find<SettingsMenu>()->Show();
}

void MergeMenu::OnShopClick() {
    if (IsCompletingTask()) return;
    SellPendingItem();
    Sounds::Get().Play("Click");
    Hud::Get().OpenBank();
    // Counted after the bank has been opened, so that the label goes if the bank now counts as
    // seen.
    UpdateBankBtnNotificationCounter();
}

// What there is for free in the bank today, until the player has looked.
void MergeMenu::UpdateBankBtnNotificationCounter() {
    if (GameRegister::Get<ShopScreens>().WasBankSeen()) return BankNotificationLabel->SetCountOnRedBubble(0);
    const auto energy = GameRegister::Get<PlayerProfile>().GetCatalogSection(CatalogSectionId::Energy);
    // The first product of one of these types decides, even if a later one could still be had.
    // Without such a product nothing is offered.
    const auto isOffered = [&](std::initializer_list<ProductType> types) {
        for (const Shared<ProductStructure>& product : energy->products)
            if (std::ranges::find(types, product->productType) != types.end()) return !product->IsSoldOut();
        return false;
    };
    // Each offer counts as 0 or 1, so the label shows 2 at most. The lambda reads the section,
    // which is why a missing one is sorted out before it is called.
    const int count = !energy ? 0
                              : isOffered({ProductType::DailyEnergyAds, ProductType::DailyEnergyAdsLess}) +
                                    isOffered({ProductType::DailyPiggyBank});
    BankNotificationLabel->SetCountOnRedBubble(count);
}

// --- Redrawing ---

void MergeMenu::RefreshBoard() {
    sellDialog->Close();  // it asks about something that may be gone
    for (const Ref<SlotCell>& slot : SlotCells) {
        // A closing may have left the cells frozen, so they are released before they are drawn.
        slot->ItemCell()->StopUpdate = false;
        slot->ItemCell()->ResetStatus();
        slot->ItemCell()->UpdateItemView();
    }
    UpdateRewardSlot();
    UpdateBankBtnNotificationCounter();
    TasksPanel->Rebuild();
    TasksPanel->ScrollTo(0, 0);
    const bool isMain = Current().IsMainBoard();
    InventoryPanel->Object().SetActive(isMain);
    InventoryPanel->Rebuild();
    InventoryBtn->SetActive(isMain);
    BattlePassButton->Object().SetActive(!isMain);
    BattlePassButton->Rebuild();
    Prompt->Get<Term>()->SetTerm(isMain ? "TapToLearn" : "MergeForPresents");
}

void MergeMenu::ReloadBoardView() {
    // The drag and the selection refer to cells as they were, so both end before the board is
    // drawn anew.
    GameRegister::Get<ItemDragController>().CancelDrag();
    RemoveSelection();
    RefreshBoard();
    BubblesLayer->UpdateLayout({this, &MergeMenu::SelectBubble});
    InfoPanel->UpdateHeader();
}

void MergeMenu::OnProgressReverted() {
    if (!IsActiveAndEnabled()) return;
    UndoSell();
    // A window on its way in is redrawn, one on its way out isn't: the main board may be current
    // already, and its items would appear in the picture of the event.
    const bool isLeaving = isMoving_ && !willBeOpen_;  // it keeps its picture
    if (!isLeaving) ReloadBoardView();
}

void MergeMenu::OnProfileApplied() {
    if (IsActiveAndEnabled()) TasksPanel->RebuildSlow();
}

// The items lie in a layer above all slots, each where its slot is: whatever lifted one out, it comes back.
void MergeMenu::PlaceCells() {
    const RectTransform& layer = ItemCellsContainer->Rect();
    // Slots are children of Board, cells are children of the layer. The matrix leads from the
    // one's space over the world into the other's, so the cells stay over their slots even if the
    // two are moved or scaled differently.
    const Matrix way = layer.WorldMatrix().Inverse() * Board->WorldMatrix();
    const Vector2 middle = layer.LocalBox().Center();  // where a cell hangs
    for (const Ref<SlotCell>& slot : SlotCells)
        slot->ItemCell()->Rect().SetAnchoredPosition(way.Apply(slot->GetTransform().LocalPosition().Flat()) - middle);
}

void MergeMenu::OnFrame() {
    PlaceCells();
    // While a window is open, the flying layer goes back to its place in the tree and doesn't
    // cover it.
    if (Windows::IsAnyOpen())
        Flying->FollowTree();
    else
        Flying->SetOrder(10);  // above the shade of a lesson
    // One active call is enough to hide the prompt, and it returns when the last one has gone.
    Prompt->SetActive(std::ranges::none_of(Calls, [](const auto& call) { return call->IsActiveAndEnabled(); }));
    GameRegister::Get<MergeHintController>().Tick(static_cast<float>(Clock::Get().Step()));
}

void MergeMenu::OnLateFrame() {
    secondsToBounce_ -= Clock::Get().Step();
    if (secondsToBounce_ <= 0) {
        // Set anew rather than added to, so after a long frame the generators bounce once and
        // don't catch up. The count starts at 0, which makes them bounce in the first frame too.
        secondsToBounce_ = SecondsBetweenBounces;
        const MergeHintController& hints = GameRegister::Get<MergeHintController>();
        // Cells that a hint is moving are left out, so that two animations don't pull at the same
        // one.
        for (const Ref<SlotCell>& slot : SlotCells)
            if (!slot->IsEmpty() && !hints.IsHinted(*slot->ItemCell())) slot->ItemCell()->AnimateGeneratorBounce();
    }
    // Starts at 0, so the first frame refreshes. Then 30 frames count down from 30 to 1 and are
    // skipped, and the one after them refreshes again.
    if (framesToRefresh_-- > 0) return;
    framesToRefresh_ = FramesBetweenRefreshes;
    RefreshCells();
}

void MergeMenu::RefreshCells() {
    // The selected item may have gone without a tap. The selection goes before the header is
    // updated, which would otherwise still speak of an empty slot.
    if (selectedSlot_ && selectedSlot_->IsEmpty()) RemoveSelection();
    InfoPanel->UpdateHeader();
    for (const Ref<SlotCell>& slot : SlotCells) slot->ItemCell()->UpdateItemView();
    BubblesLayer->UpdateView();
    TasksPanel->Tick();
}

}  // namespace hearth
