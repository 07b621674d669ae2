/*
 * Runs the board's rules against a screen and a shop that write down what they are asked, and
 * turns everything into one line of text that a test can compare. Events of the controller, calls
 * to the screen and the shop, and actions recorded for the server meet in Tell() and Flush(),
 * which share the log and the names by uid. Items are put straight into the grid or the inventory,
 * so preparing a board leaves no events behind. A test prepares, plays through the controller,
 * lets time go by with Pass() and then reads Log(), which empties the text for the next step.
 */
#pragma once

#include <gtest/gtest.h>

#include <map>

#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/rules/BoardShop.h"
#include "board/rules/RechargeService.h"
#include "core/Ticker.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/ServerClock.h"
#include "data/store/SyncRecordsTable.h"
#include "data/sync/ProgressSyncService.h"
#include "engine/record/Enum.h"
#include "tests/data/SmallGame.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {

// A game without a screen, in which a test puts items on the board and plays. Everything that the rules tell and record
// is written down in its order, in the words of Log().
struct BoardGame : TestFolder, SmallGame {
    // Fits in an int and leaves about 347 million seconds, some eleven years, before one would
    // overflow.
    static constexpr int Start = 1'800'000'000;  // server time

    // Answers the rules' questions from fields that the test sets, with -1 for no sale and no
    // dragged item.
    struct Screen : BoardScreen {
        explicit Screen(BoardGame& game) : game(game) {}
        bool IsCovered() const override { return isCovered; }
        int PendingSaleCell() const override { return pendingSale; }
        int DraggedItemUid() const override { return dragged; }
        void ShowWarning(std::string_view key, int cell) override { game.Tell("! " + std::string(key), cell); }
        void ShowNoSpace() override { game.Tell("! no space"); }
        void ReturnDraggingItem() override { game.Tell("hand back"); }
        void ShowChoiceBox(const Shared<GridItem>& box) override { game.Tell("choose from " + game.Name(box)); }

        BoardGame& game;
        bool isCovered = false;
        int pendingSale = -1, dragged = -1;
    };
    // Videos end at once, as the test says.
    struct Shop : BoardShop {
        explicit Shop(BoardGame& game) : game(game) {}
        void ShowNotEnough(AssetKind kind) override { game.Tell("! not enough " + std::string(EnumName(kind))); }
        bool TryShowEnergyOffer() override { return false; }
        bool IsVideoAvailable() const override { return hasVideo; }
        void ShowVideo(AdPlacementKind placement, Callback<void(bool)> onEnd) override {
            game.Tell("video " + std::string(EnumName(placement)));
            // Runs between the start of the video and its end, so that a test can change the board
            // while the player is watching. The end is told before this call returns.
            whileWatching();
            onEnd(isWatched);
        }
        void BuyForVideo(const std::string& key, AdPlacementKind, int uid,
                         Callback<void(ServerResultCode)> onEnd) override {
            game.Tell("buy " + key + " for " + game.names[uid]);
            // Comes before the answer, so a test can do here what the purchase would have changed
            // by then.
            onBuy();
            onEnd(answer);
        }

        BoardGame& game;
        bool hasVideo = true, isWatched = true;
        Action whileWatching, onBuy;
        ServerResultCode answer = ServerResultCode::OK;
    };

    // The items and levels have to be registered before a test makes anything from them. Listening
    // begins last, which keeps the preparation out of the log.
    BoardGame() {
        clock.SetServerTime(Start);
        GameRegister::SetUnowned<BoardScreen>(screen);
        GameRegister::SetUnowned<BoardShop>(shop);
        resources.RegisterItems(AllItems());
        resources.RegisterLevels({{.level = 1}, {.level = 9}});
        resources.MarkLoaded();
        profile.SetLevel(9);
        Listen();
    }

    // The small game's, and what only the rules of the board tell apart.
    static std::vector<ItemConfigRecord> AllItems() {
        std::vector<ItemConfigRecord> rows = Items();
        for (ItemConfigRecord& row : rows) {
            // The selling price follows the level, so a mug_2 sells for 2, and a test can tell
            // from the amount which mug was sold.
            if (row.family == "mug") row.sellPrice = row.level, row.unlockPrice = 10, row.bubblePrice = 6;
            if (row.family == "CRYSTALS") row.disposable = true;
            if (row.family == "cupboard") row.unlockPrice = 10;
        }
        // The icon takes the family's name, so the rows below needn't give one.
        const auto add = [&](ItemConfigRecord row) {
            row.iconKey = row.family;
            rows.push_back(std::move(row));
        };
        add({.id = 4002, .level = 2, .family = "choice", .dropsPerRecharge = 2});
        add({.id = 7004, .level = 1, .family = "ADD_ITEM_BOOSTER", .effect = 3});
        add({.id = 7005, .level = 1, .family = "CLONE_ITEM_BOOSTER", .effect = 4});
        add({.id = 7006, .level = 1, .family = "ENERGY_BOOSTER", .effect = 2});
        add({.id = 11302, .level = 2, .family = "chest", .needUnlock = true});
        // Gives flowers by itself.
        add({.id = 11501,
             .level = 1,
             .family = "hive",
             .generatedItemsStr = "flower_1",
             .dropsPerRecharge = 5,
             .rechargeTimeArray = {90},
             .isAutoDrop = true});
        // Is used up, and leaves other things or nothing.
        add({.id = 11601,
             .level = 1,
             .family = "bag",
             .guaranteedItemsStr = "mug_1",
             .dropOnDisposedStr = "flower_1,flower_2",
             .dropsPerRecharge = 1,
             .disposable = true});
        // Guarantees an item with its own key, bag_2, for the case where what comes out is the
        // same as what is used up.
        add({.id = 11602,
             .level = 2,
             .family = "bag",
             .guaranteedItemsStr = "bag_2",
             .dropsPerRecharge = 1,
             .disposable = true});
        return rows;
    }

    // In the cell: "mug_1", "#mug_1" webbed, "?mug_1" webbed and still hidden, "" nothing.
    Shared<GridItem> Put(int cell, std::string_view what) {
        // Writes to the grid without asking the controller, replacing what was there. An empty
        // text clears the cell and returns null.
        Shared<GridItem> item;
        if (!what.empty()) {
            // A question mark implies the web as well. Either sign is one character, so "?mug_1"
            // and "#mug_1" both make a mug_1.
            const bool isHidden = what.front() == '?', isLocked = isHidden || what.front() == '#';
            item = Named(Make(what.substr(isLocked ? 1 : 0), {.isLocked = isLocked, .isHidden = isHidden}));
        }
        board.Grid().at(static_cast<std::size_t>(cell)) = item;
        return item;
    }
    // Knows no signs for webbed or hidden, unlike Put(): the whole text is taken as the item's
    // key.
    Shared<GridItem> Store(int slot, std::string_view what) {
        return profile.inventory.at(static_cast<std::size_t>(slot)) = what.empty() ? nullptr : Named(Make(what));
    }
    // All cells but these hold something that matches nothing.
    void FillExcept(const std::set<int>& free) {
        // Cells that already hold something keep it, so what a test needs is put down first.
        for (int cell = 0; cell < BoardGridGeometry::Cells; ++cell)
            if (!free.contains(cell) && !controller.GetItem(cell, true)) Put(cell, "flower_3");
    }
    // The server's clock with everything that follows it.
    void Pass(double seconds) {
        // The clock jumps in one go and a single tick follows, so whatever came due in between has
        // to be caught up in that tick. The tick itself adds no time.
        Clock::Get().Advance(seconds);
        recharge.Tick(0);
    }

    // What happened since the last call, one thing after another. What begins with * was recorded for the server; "~"
    // at the end: only changed.
    std::string Log() {
        // Actions recorded after the last event are still waiting in the table and would be
        // missing from the text without this.
        Flush();
        std::string text = std::exchange(log, {});
        if (!hasRecorded && sync.HasPendingSync()) text += "~";
        return text;
    }
    std::string At(int cell) const { return Name(controller.GetItem(cell, true)); }
    std::string Inbox() const { return NamesOf(board.Inbox()); }
    std::string Inventory() const { return NamesOf(profile.inventory); }

    // Gives back the notation that Put() takes: a hidden item shows "?" even though it is webbed
    // too, and an empty cell gives an empty text.
    std::string Name(const Shared<GridItem>& item) const {
        return item ? (item->isHidden ? "?" : item->isLocked ? "#" : "") + item->ItemRes->Key() : "";
    }
    void Tell(const std::string& what) {
        // What was recorded before this event is written first, which keeps actions and events in
        // the order in which they happened.
        Flush();
        log += (log.empty() ? "" : "; ") + what;
    }
    template <class... Numbers>
    void Tell(std::string what, Numbers... numbers) {
        ((what += " " + std::to_string(numbers)), ...);
        // Picks the plain overload, which wins over the template with no numbers left.
        // Tell("moved", 3, 4) thus arrives there as "moved 3 4".
        Tell(what);
    }

    // Both helpers may only keep the reference while they are built, because the log and the names
    // come into being after them.
    Screen screen{*this};
    Shop shop{*this};
    ServerClock& clock = GameRegister::Get<ServerClock>();
    ProgressSyncService& sync = GameRegister::Get<ProgressSyncService>();
    SyncRecordsTable& records = GameRegister::Get<SyncRecordsTable>();
    CurrentBoardContext& board = GameRegister::Get<CurrentBoardContext>();
    BoardController& controller = GameRegister::Get<BoardController>();
    RechargeService& recharge = GameRegister::Get<RechargeService>();
    // Entries stay when an item is gone, so an action can still name the items that it used up.
    // Looking up an unknown uid gives an empty name.
    std::map<int, std::string> names;  // by uid

private:
    Shared<GridItem> Named(Shared<GridItem> item) {
        names[item->uid] = item->ItemRes->Key();
        return item;
    }
    // Empty slots show as "-", so positions stay readable: "mug_1 - flower_1" has its second slot
    // free.
    std::string NamesOf(const GridCells& cells) const {
        std::string text;
        for (const Shared<GridItem>& item : cells) text += (text.empty() ? "" : " ") + (item ? Name(item) : "-");
        return text;
    }

    // Writes each action as its sources, then ">" and its results, then the changes of balance.
    // Two mugs merged for 2 experience read "*Merge mug_1 mug_1 > mug_2 EXPERIENCE+2".
    void Flush() {
        for (const MergeActionStructure& action : records.TakeActions()) {
            hasRecorded = true;
            std::string text = "*" + std::string(EnumName(action.action));
            for (const int uid : action.sourceItemUids) text += " " + names[uid];
            if (!action.targetItems.empty() || action.bubble) text += " >";
            // Results are named here as they are written, because later actions and events may
            // know them by uid alone. An item that keeps its uid but becomes another gets its new
            // name this way.
            for (const auto& item : action.targetItems)
                text += " " + (names[item->uid] = resources.GetItem(item->itemId)->Key());
            if (action.bubble)
                text += " (" + (names[action.bubble->uid] = resources.GetItem(action.bubble->itemId)->Key()) + ")";
            // A negative count brings its own minus sign; only the others need a plus.
            for (const auto& change : action.balance)
                text += " " + std::string(EnumName(change.assetKind)) + (change.count < 0 ? "" : "+") +
                        std::to_string(change.count);
            log += (log.empty() ? "" : "; ") + text;
        }
    }

    void Listen() {
        // The handlers that use this copy it, since they outlive this method.
        const auto name = [](bool isFrom) { return isFrom ? std::string(" slot") : std::string(); };
        BoardController& c = controller;
        c.OnDropRejected.Add([=, this](int ix, bool fromSlot) { Tell("rejected" + name(fromSlot), ix); });
        c.OnItemMoved.Add([this](int from, int to) { Tell("moved", from, to); });
        c.OnDroppedFromInventory.Add([this](int slot, int cell, int uid) {
            // A uid of -1 stands for no item and leaves out the "for" part.
            Tell("placed" + (uid == -1 ? "" : " for " + names[uid]), slot, cell);
        });
        // With 5 points, a merge from slot 0 into cell 4 reads "merged slot for 5 mug_2 0 4"; zero
        // points aren't mentioned.
        c.OnItemsMerged.Add([=, this](int from, int to, const auto& result, bool fromSlot, int points) {
            Tell("merged" + name(fromSlot) + (points ? " for " + std::to_string(points) : "") + " " + result->Key(),
                 from, to);
        });
        c.OnCellChanged.Add([this](int ix) { Tell("changed", ix); });
        c.OnCellsRevealed.Add([this](const std::vector<int>& uids) {
            std::string text = "revealed";
            for (const int uid : uids) text += " " + names[uid];
            // An empty list leaves no trace in the log.
            if (!uids.empty()) Tell(text);
        });
        c.OnItemDropped.Add([this](int from, int to, const auto& item, bool isBoosted, bool) {
            Tell("dropped " + item->Key() + (isBoosted ? "+" : ""), from, to);
        });
        c.OnCurrencyDropped.Add(
            [this](AssetKind kind, int count, int ix) { Tell("paid " + std::string(EnumName(kind)), count, ix); });
        c.OnMovedToInventory.Add([this](int uid) { Tell("stored " + names[uid]); });
        c.OnMovedFromInventory.Add([this](int uid) { Tell("taken out " + names[uid]); });
        c.OnInventorySlotsSwapped.Add([this](int a, int b) { Tell("swapped slots", a, b); });
        c.OnEnergySpent.Add([this](int amount) { Tell("energy", amount); });
        c.OnDropTargetHover.Add([this](int ix, bool canMerge, bool canBoost) {
            // When both are possible, the merge is the one told.
            Tell(canMerge ? "would merge" : canBoost ? "would boost" : "nothing", ix);
        });
        c.OnExtraActionRegistered.Add([this](int ix, MergeActionType action, const auto&) {
            Tell("noted " + std::string(EnumName(action)), ix);
        });
        c.OnBubbleSpawned.Add([this](int ix, Vector3, const auto& bubble) {
            Tell("bubble " + (names[bubble->uid] = bubble->ItemRes->Key()), ix);
        });
        c.OnBubbleReleased.Add([this](int uid, const auto& item) {
            // The released item is named by its own uid, which need not be the bubble's.
            names[item->uid] = item->ItemRes->Key();
            Tell("out of the bubble " + item->ItemRes->Key());
        });
        c.OnBubbleRemoved.Add([this](int, bool isRedeemed) { Tell(isRedeemed ? "bubble redeemed" : "bubble gone"); });
        c.OnItemPutOnBench.Add([this](int from, int bench) { Tell("put on bench", from, bench); });
        c.OnBoosterApplied.Add([=, this](int from, int to, BoosterAction action, bool onBoard) {
            Tell("boosted" + name(!onBoard) + " " + std::string(EnumName(action)), from, to);
        });
    }

    std::string log;
    // Stays true from the first recorded action on, so "~" can appear only in a game that has
    // recorded nothing yet.
    bool hasRecorded = false;
};

}  // namespace hearth
