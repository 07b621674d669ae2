/*
 * Plays the board through the real interface, with taps, drags and the back key, as the plan
 * suggests. Play makes one considered move, Juggle a hasty one that may fall into the animations
 * of the last. Both try their actions in a fixed order, and an action that returns false passes
 * the turn to the next. The counts in done_ rise from the game's own events, save for crafts,
 * which are judged by the bench's stock.
 */
#include "BoardPlayer.h"

#include <algorithm>

#include "board/rules/BoardShop.h"
#include "board/rules/RechargeService.h"
#include "board/screen/bubbles/BubbleFloatingCell.h"
#include "board/screen/bubbles/BubblesLayer.h"
#include "board/screen/choicebox/ChoiceBoxPopup.h"
#include "board/screen/choicebox/ChoiceRewardCell.h"
#include "board/screen/infopanel/InfoPanel.h"
#include "board/screen/infopanel/SellDialog.h"
#include "board/screen/inventory/InventoryMiniCell.h"
#include "board/screen/inventory/InventoryPanel.h"
#include "board/screen/level/LevelUpBox.h"
#include "board/screen/tasks/TaskCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "core/GameRegister.h"
#include "core/random/RandomUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/BenchRecipeResource.h"
#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/TaskService.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/system/outside/LocalAdMediation.h"
#include "engine/system/outside/OutsideServices.h"
#include "engine/ui/Input.h"
#include "tests/app/FingerWatch.h"
#include "ui/hud/Hud.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/CommonButton.h"
#include "ui/widgets/MergeButton.h"

namespace hearth {

BoardPlayer::BoardPlayer(WholeGame& game, bool isHasty)
    : game_(game),
      plan_(isHasty),
      board_(GameRegister::Get<BoardController>()),
      player_(GameRegister::Get<PlayerProfile>()),
      tasks_(GameRegister::Get<TaskService>()),
      hud_(Hud::Get()),
      window_(MergeMenu::Get()),
      info_(*window_.InfoPanel) {
    FingerWatch::Begin();
    board_.OnItemsMerged.Add([this](int, int, const auto&, bool, int) { ++done_.merges; });
    // Counts the times energy was spent, not how much.
    board_.OnEnergySpent.Add([this](int) { ++done_.generatorTaps; });
    board_.OnBoosterApplied.Add([this](int, int, BoosterAction, bool) { ++done_.boosters; });
    board_.OnMovedToInventory.Add([this](int) { ++done_.putAside; });
    board_.OnMovedFromInventory.Add([this](int) { ++done_.takenBack; });
    board_.OnDroppedFromInventory.Add([this](int, int, int) { ++done_.pulledOut; });
    // A bubble that goes without being redeemed adds nothing.
    board_.OnBubbleRemoved.Add([this](int, bool isRedeemed) { done_.bubbles += isRedeemed; });
    // The event gives the change: -30 adds 30 to what was spent, +30 adds nothing.
    player_.CreditsChanged.Add([this](int count) { done_.crystalsSpent += std::max(0, -count); });
    tasks_.TaskCompleted.Add([this] { ++done_.orders; });
    Windows::Find<LevelUpBox>()->LevelUp.Add([this] { ++done_.levels; });
    window_.OnItemUndoSell.Add([this] { ++done_.salesUndone; });
    // The game may have begun at home, and the curtain may still be rising.
    for (int i = 0; i < 10 && !window_.IsActiveAndEnabled(); ++i) {
        game_.Tap(*hud_.mergeMenuButton->GetBelow<Button>());
        game_.Run(1);
    }
}

bool BoardPlayer::Play() {
    plan_.Look();
    // The picture of the tenth play has a name ending in 1010; the added 1000 keeps the names in
    // order up to play 8999.
    if (++plays_ % 10 == 0) game_.TakePicture(Format("{0}-{1}", Screen::Get().Size().y, 1000 + plays_));
    // The order is the priority, since the first action that returns true ends the chain. Videos
    // and windows come first because they cover the board, the generator last because it fills the
    // board further.
    const bool hasActed = WatchVideo() || AnswerWindow() || RaiseLevel() || HandInOrder() || OpenBubble() ||
                          UseBooster() || UseBench() || OpenBox() || SellAndThinkAgain() || TakeFromInventory() ||
                          PutAside() || Merge() || TakePrize() || TakeFromInbox() || MakeRoom() || MoveHive() ||
                          TapGenerator();
    // When nothing could be done, the game gets more time to make something possible.
    game_.Run(hasActed ? 0.5 : 2);
    return hasActed;
}

void BoardPlayer::Juggle() {
    plan_.Look();
    const bool isBagFull = !plan_.HasFreeSlot(), isOrderFlying = window_.TasksPanel->IsTaskCompletion;
    // While an order is handed in, a tap on the inbox waits for its turn, unless the player goes on.
    const bool isWaiting = Random::Get().Int(0, 10) == 0 && TakeFromInbox(true);
    // Only the short circuit matters here, the result is dropped. After a waiting tap on the inbox
    // nothing else may be done, or the wait would be broken off. While an order flies, HandInOrder
    // refuses, so the turn goes to pulling something out of the bag.
    isWaiting || (Windows::IsAnyOpen() && AnswerWindow()) ||
        ((isBagFull || isOrderFlying) && (HandInOrder(true) || PullOutAnything())) || PutWantedAside() ||
        TakeFromInbox() || Merge() || TapGenerator() || PullOutAnything();
    // The long run gives the waiting tap its turn; the short random one lets the next move start
    // while things still fly.
    game_.Run(isWaiting ? 3 : Random::Get().Float(0, 0.3f));
}

// The hand.

void BoardPlayer::DragTo(int from, int to) {
    game_.Drag(PlaceOf(from), PlaceOf(to));
}

void BoardPlayer::Store(int cell) {
    Note("puts aside", At(cell));
    game_.Drag(PlaceOf(cell), window_.InventoryPanel->GetTransform().Position().Flat());
}

void BoardPlayer::PullOut(const InventoryMiniCell& cell, int to) {
    Note("pulls out of the bag", cell.Item());
    game_.Drag(cell.GetTransform().Position().Flat(), PlaceOf(to));
}

void BoardPlayer::Use(int cell) {
    // The first tap selects and the second uses, so a cell already selected gets just one. Without
    // this check it would be used twice.
    if (!window_.SelectedSlot() || window_.SelectedSlot()->Ix() != cell) game_.Tap(PlaceOf(cell));
    game_.Tap(PlaceOf(cell));
}

void BoardPlayer::Note(std::string_view what, const Item& item) {
    // Has to be called before the move, as the cell may be empty or hold something else after it.
    // Merging at 12.7 seconds gives "12 merges" and the item's key.
    diary_ +=
        Format("{0} {1}{2}\n", static_cast<int>(Clock::Get().Time()), what, item ? " " + item->ItemRes->Key() : "");
}

// The eyes.

int BoardPlayer::Find(const std::function<bool(const GridItem&)>& test) const {
    // The first match in the plan's order wins. Each cell listed there must hold an item, because
    // the test gets it by reference.
    for (const int cell : plan_.Cells())
        if (test(*At(cell))) return cell;
    return -1;
}

bool BoardPlayer::HasAllFor(const QuestTaskStructure& task) const {
    // An item required twice is counted twice: for 7, 7 and 9 there must be two of 7 and one of 9.
    return std::ranges::all_of(task.requiredItems, [&](int itemId) {
        return tasks_.CountItem(itemId) >= std::ranges::count(task.requiredItems, itemId);
    });
}

Vector2 BoardPlayer::PlaceOf(int cell) const {
    return window_.SlotPosition(cell).Flat();
}

// What there is to do.

bool BoardPlayer::WatchVideo() {
    const LocalAdMediation& ads = OutsideServices::Local<LocalAdMediation>();
    // While a video is shown this returns true even if it only waits, so that no other action taps
    // beneath it.
    if (!ads.Shown()) return false;
    game_.Run(1);
    if (ads.SecondsLeft() <= 0) game_.Tap(*Scene::Get().Find("CloseAd"));
    return true;
}

bool BoardPlayer::AnswerWindow() {
    // The windows with an answer of their own come before the general case, which would merely
    // close them with the back key.
    if (window_.sellDialog->Object().IsActive()) {
        Note("sells");
        game_.Tap(*window_.sellDialog->confirm);
    } else if (const LevelUpBox& box = *Windows::Find<LevelUpBox>(); box.Object().IsActive()) {
        // The level can be ready while the button doesn't take taps yet; then the window is
        // closed, and RaiseLevel opens it again later.
        const bool canRise = hud_.topMenu->CanLevelUp && box.levelUpButton->IsInteractable();
        Note(canRise ? "takes the next level" : "closes the window of the level");
        canRise ? game_.Tap(*box.levelUpButton) : Input::Get().PressKey(Key::Back);
        game_.Run(4);
    } else if (const ChoiceBoxPopup& choice = *Windows::Find<ChoiceBoxPopup>(); choice.Object().IsActive()) {
        // Each cell on show is tapped before the take button, so the choice is made by then.
        for (const Ref<ChoiceRewardCell>& cell : choice.cells)
            if (cell->Object().IsActive()) game_.Tap(*cell);
        game_.Tap(*choice.takeBtn);
    } else if (GameRegister::Get<ScreenStateQuery>().IsAnyPopupOpen()) {
        Note("closes a window");
        Input::Get().PressKey(Key::Back);
        game_.Run(2);
    } else {
        return false;
    }
    return true;
}

bool BoardPlayer::RaiseLevel() {
    if (!hud_.topMenu->CanLevelUp) return false;
    Note("looks at the level");
    game_.Tap(*hud_.topMenu->levelUpButton);
    game_.Run(1);
    return true;
}

bool BoardPlayer::HandInOrder(bool isInHaste) {
    const TasksPanel& strip = *window_.TasksPanel;
    // In haste only an order being handed in holds the player back; otherwise he waits until the
    // screener over the strip is gone.
    if (isInHaste ? strip.IsTaskCompletion : strip.screener->IsSelfActive()) return false;  // it is moving
    for (const Ref<TaskCell>& card : strip.taskCells) {
        // The button alone isn't enough: the items are counted again, as they may have left since
        // it appeared.
        if (!card->completeBtn->Object().IsActive() || !HasAllFor(card->Task())) continue;
        Note("hands in an order");
        game_.Tap(*card->completeBtn);
        if (!isInHaste) game_.Run(2);
        return true;
    }
    return false;
}

bool BoardPlayer::OpenBubble() {
    const GridCells bubbles = GameRegister::Get<CurrentBoardContext>().Bubbles();  // one may burst under the finger
    for (const Item& bubble : bubbles) {
        // Empty places among the bubbles give no cell and are passed over.
        const Ref<BubbleFloatingCell> cell = bubble ? window_.BubblesLayer->GetBubbleCell(bubble->uid) : nullptr;
        if (!cell || cell->IsDisposed()) continue;
        const int price = bubble->ItemRes->BubblePrice();
        const bool isForVideo = bubble->isAdsRely && GameRegister::Get<BoardShop>().IsVideoAvailable();
        // A video comes before crystals. Without one, a price of zero or less means that the
        // bubble can't be bought, and a price above the player's credits that he can't pay.
        if (!isForVideo && (price <= 0 || price > player_.Credits())) continue;
        Note(isForVideo ? "watches a video for what is in a bubble," : "buys what is in a bubble,", bubble);
        game_.Tap(*cell);
        // The buttons belong to whatever is selected. If the bubble burst under the tap, pressing
        // one could pay for something else.
        if (window_.SelectedBubbleUid() == bubble->uid) game_.Tap(isForVideo ? *info_.AdsBtn : *info_.SpeedUpBtn);
        return true;
    }
    return false;
}

bool BoardPlayer::UseBooster() {
    const PlayerPlan::Move use = plan_.FindBoosterUse();
    if (!use) return false;
    Note("drops a booster on", At(use.to));
    DragTo(use.from, use.to);
    return true;
}

bool BoardPlayer::UseBench() {
    const int bench = Find([](const GridItem& item) { return item.IsBench(); });
    // Only the first bench is looked at, and while it crafts there is nothing to do with it.
    if (bench == -1 || At(bench)->IsBenchCrafting()) return false;
    if (At(bench)->IsBenchCrafted()) {
        // What is taken out needs a cell; passing here lets a later action make room.
        if (plan_.FreeCells() == 0) return false;
        Note("takes from", At(bench));
        const int before = At(bench)->StoredItemsTotal();
        Use(bench);
        // Counted only if something came out: 3 before and 2 after is a craft, as is a bench that
        // is gone; 3 and 3 is not.
        done_.crafts += !At(bench) || At(bench)->StoredItemsTotal() < before;
        return true;
    }
    const auto isInside = [&](int itemId) {
        return std::ranges::any_of(At(bench)->containedItems,
                                   [&](const auto& inside) { return inside && inside->itemId == itemId; });
    };
    // A recipe for which everything is there. But for the first time, which is for curiosity, orders come before it.
    for (const auto& recipe : At(bench)->ItemRes->benchRecipes) {
        const auto isMissing = [&](const GenericAwardStructure& item) {
            return plan_.IsOnTheWay(*GameRegister::Get<ResourceManager>().GetItem(item.itemId));
        };
        // After the first craft a recipe must yield something that is on the way, or else use up
        // nothing that is.
        const bool isWorthIt = done_.crafts == 0 || std::ranges::any_of(recipe->resultItems, isMissing) ||
                               std::ranges::none_of(recipe->requireItems, isMissing);
        // Parts already inside bind the bench to the recipes that need them, so a recipe begun in
        // one play is continued in the next.
        const bool fits = std::ranges::all_of(
            At(bench)->containedItems, [&](const auto& inside) { return !inside || recipe->Requires(inside->itemId); });
        if (!isWorthIt || !fits) continue;
        std::vector<int> missing;
        for (const GenericAwardStructure& part : recipe->requireItems)
            if (!isInside(part.itemId))
                missing.push_back(Find([&](const GridItem& item) { return item.itemId == part.itemId; }));
        // If 5 is inside and 6 lies on cell 12, the list is just 12. With 6 nowhere it holds -1,
        // and the recipe is left alone, so none is begun that can't be completed now. An empty
        // list leaves nothing to drag.
        if (missing.empty() || std::ranges::count(missing, -1)) continue;
        Note("puts something into", At(bench));
        // One part for each play; the others follow once the board has been looked at again.
        DragTo(missing.front(), bench);
        return true;
    }
    return false;
}

// One chest at a time; what opens on the spot is used like a generator.
bool BoardPlayer::OpenBox() {
    const bool isOneOpening = GameRegister::Get<RechargeService>().IsUnlockRunning();
    const int cell = Find([&](const GridItem& item) {
        // A chest that needs unlocking but already has items stored counts as open and is left to
        // the generator's turn.
        const bool isClosed = item.ItemRes->needUnlock && item.storedItems <= 0;
        return (isClosed && !isOneOpening) || item.ItemRes->Is<ChoiceRewardBoxResource>();
    });
    if (cell == -1) return false;
    Note("opens", At(cell));
    Use(cell);
    return true;
}

bool BoardPlayer::SellAndThinkAgain() {
    // Set by the game's undo event, so this is tried again in later plays until an undo has really
    // happened.
    if (done_.salesUndone > 0) return false;
    const int cell = Find([](const GridItem& item) { return item.ItemRes->sellPrice > 0 && !item.ItemRes->safeSell; });
    if (cell == -1) return false;
    if (!window_.SelectedSlot() || window_.SelectedSlot()->Ix() != cell) game_.Tap(PlaceOf(cell));
    // The cell may now be selected, but that does no harm to the next action, since Use looks at
    // the selection first.
    if (!info_.SellBtn->Object().IsActive()) return false;
    Note("sells, and thinks again:", At(cell));
    game_.Tap(*info_.SellBtn);
    game_.Run(3);
    game_.Tap(*info_.UndoBtn);
    return true;
}

bool BoardPlayer::PutAside() {
    // Once is enough, and storing by MakeRoom counts as well.
    if (done_.putAside > 0) return false;
    const int cell =
        Find([&](const GridItem& item) { return item.ItemRes->family == "TOOLS" && plan_.Spare(item.itemId) > 0; });
    if (cell == -1) return false;
    Store(cell);
    return true;
}

bool BoardPlayer::TakeFromInventory() {
    // With fewer than three cells free, taking things back would soon fill the board again.
    if (plan_.FreeCells() < 3 || window_.InventoryPanel->Cells.empty()) return false;
    const InventoryMiniCell& cell = *window_.InventoryPanel->Cells.front();
    // Even plays drag the item out and odd ones tap it, so both ways are used.
    if (plays_ % 2 == 0) {
        PullOut(cell, board_.Geometry().EmptyCells().front());
    } else {
        Note("takes back", cell.Item());
        game_.Tap(cell);
    }
    return true;
}

bool BoardPlayer::PutWantedAside() {
    // Takes just what an order would miss, and boosters, so that orders and the bag get in each
    // other's way.
    const int cell = Find(
        [&](const GridItem& item) { return plan_.IsWanted(item.itemId) || item.ItemRes->Is<BoosterItemResource>(); });
    if (cell == -1 || !plan_.HasFreeSlot()) return false;
    Store(cell);
    return true;
}

bool BoardPlayer::PullOutAnything() {
    if (window_.InventoryPanel->Cells.empty()) return false;
    std::vector<int> cells = board_.Geometry().EmptyCells();
    // Occupied cells are targets too, so the item may be dropped onto another one.
    std::ranges::copy(plan_.Cells(), std::back_inserter(cells));
    PullOut(*RandomUtils::randomElement(window_.InventoryPanel->Cells), RandomUtils::randomElement(cells));
    return true;
}

bool BoardPlayer::Merge() {
    const PlayerPlan::Move merge = plan_.FindMerge();
    if (!merge) return false;
    Note("merges", At(merge.from));
    DragTo(merge.from, merge.to);
    return true;
}

bool BoardPlayer::TakePrize() {
    const int cell = Find([](const GridItem& item) { return item.ItemRes->Is<CurrencyItemResource>(); });
    if (cell == -1) return false;
    Note("takes", At(cell));
    Use(cell);
    return true;
}

bool BoardPlayer::TakeFromInbox(bool isInHaste) {
    // In haste the screener over the strip is ignored, which is how Juggle gets a tap that has to
    // wait.
    if (player_.inbox.empty() || plan_.FreeCells() == 0 || !window_.RewardSlot->Object().IsActive() ||
        (!isInHaste && window_.TasksPanel->screener->IsSelfActive()))
        return false;
    Note("takes from the inbox", player_.inbox.back());
    game_.Tap(*window_.RewardSlot);
    return true;
}

bool BoardPlayer::MoveHive() {
    const PlayerPlan::Move move = plan_.FindRoomForHive();
    if (!move) return false;
    Note("gives room to", At(move.from));
    DragTo(move.from, move.to);
    return true;
}

bool BoardPlayer::TapGenerator() {
    const int cell = plan_.FindGenerator();
    if (cell == -1) return false;
    Note("taps", At(cell));
    Use(cell);
    return true;
}

void BoardPlayer::TapWithoutEnergy() {
    // Asks for stock but not for the player's energy, so the tap goes out even when none is left.
    const int cell = Find([](const GridItem& item) { return item.ItemRes->useEnergy && item.StoredItemsTotal() > 0; });
    if (cell != -1) Use(cell);
}

bool BoardPlayer::MakeRoom() {
    if (const int surplus = plan_.FindSurplus(); surplus != -1) {
        Note("makes room, sells", At(surplus));
        game_.Tap(PlaceOf(surplus));
        // If the sale asks for confirmation, AnswerWindow gives it in the next play.
        if (info_.SellBtn->Object().IsActive()) game_.Tap(*info_.SellBtn);
        return true;
    }
    const int cell = Find([&](const GridItem& item) { return !item.ItemRes->IsGenerator(); });
    // Storing is for a full board only, and generators stay out of the bag, since the board needs
    // them to go on.
    if (plan_.FreeCells() > 0 || cell == -1 || !plan_.HasFreeSlot()) return false;
    Store(cell);
    return true;
}

}  // namespace hearth
