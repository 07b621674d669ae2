/*
 * Checks that the recorded actions are enough to rebuild a player's items and balances. A
 * ClumsyPlayer makes thousands of random moves, while each sync request that completes hands its
 * actions to a Ledger that began with the profile as it was before the first move. At the end that
 * Ledger has to equal a new one, made from the final profile. The random moves are repeatable, as
 * they are drawn from the fixture's seed.
 */
#include <algorithm>
#include <functional>
#include <map>

#include "ShippedGame.h"
#include "board/rules/BubbleService.h"
#include "data/resources/CurrencyItemResource.h"

namespace hearth {
namespace {

// All items and balances of a player, as they follow from the actions that were recorded.
class Ledger {
public:
    explicit Ledger(const PlayerProfile& profile) {
        for (const GridCells* const cells : {&profile.mergeGrid, &profile.inventory, &profile.inbox, &profile.bubbles})
            for (const Shared<GridItem>& item : *cells)
                if (item) Add(GridItem::ToStructure(item));
        // These four are also the only kinds that Replay counts, as it skips whatever has no entry
        // here.
        balances_ = {{AssetKind::STARS, profile.Stars()},
                     {AssetKind::CREDITS, profile.Credits()},
                     {AssetKind::ENERGY, profile.Energy()},
                     {AssetKind::EXPERIENCE, profile.Exp()}};
    }

    // Sources are removed before targets are added, because a uid may be in both. With sources 7
    // and 8 and target 7, both go and 7 comes back with its new kind; the other way round it would
    // be lost. Actions that fall to the default only add items or overwrite them.
    void Replay(const MergeActionStructure& action) {
        using enum MergeActionType;
        ++played[action.action];
        action_ = EnumName(action.action);
        for (const GenericAwardStructure& change : action.balance)  // what events count is none of the player's
            if (balances_.contains(change.assetKind)) balances_[change.assetKind] += change.count;
        switch (action.action) {
            case Merge:
            case Dispose:
            case Sell:
            case SplitByBooster:
            case IncreaseDropTierByBooster:
            case AddCapacityByBooster:
            case FreeDropsByBooster:
                for (const int uid : action.sourceItemUids) Remove(uid);
                break;
            case CloneByBooster:  // the item itself stays
                // Source 0 is the item that was cloned, source 1 the booster that is used up.
                Remove(action.sourceItemUids.at(1));
                break;
            case StartCraft:
                // The ingredients are used up, but the bench stays and is added again below with
                // its new content. Remove may insert into contentOf_ during this loop, which a
                // std::map allows without moving the vector that is being read.
                for (const int uid : contentOf_[action.targetItems.at(0)->uid]) Remove(uid);
                break;
            default:
                break;
        }
        for (const auto& item : action.targetItems) Add(item);
        if (action.bubble) Add(action.bubble);
    }

    std::map<int, int> items;  // kinds by uid
    std::map<MergeActionType, int> played;
    // The counts in played are left out, since a Ledger made straight from a profile has none.
    bool operator==(const Ledger& other) const { return items == other.items && balances_ == other.balances_; }

private:
    // Adds an item or overwrites the kind of a known uid. For a bench the list of its content is
    // made anew, but nothing is erased from items: when a bench with 8 and 9 comes back with only
    // 9, then 8 still belongs to the player, just no longer to the bench.
    void Add(const Shared<GridItemStructure>& item) {
        items[item->uid] = item->itemId;
        if (!item->factoryParams || !item->factoryParams->benchParams) return;
        std::vector<int>& content = contentOf_[item->uid];
        content.clear();
        for (const auto& contained : item->factoryParams->benchParams->items)
            if (contained) {
                content.push_back(contained->uid);
                items[contained->uid] = contained->itemId;
            }
    }
    // A bench takes along what is in it.
    void Remove(int uid) {
        // Erasing gives 0 for an unknown uid, so an item that is used up twice, or was never
        // recorded as gained, fails here with the name of the action.
        EXPECT_EQ(items.erase(uid), 1u) << "uid " << uid << " was not the player's, " << action_;
        for (const int contained : contentOf_[uid]) items.erase(contained);
    }

    std::map<AssetKind, int> balances_;
    std::string_view action_;
    std::map<int, std::vector<int>> contentOf_;  // of benches
};

// Does whatever comes to mind.
class ClumsyPlayer {
public:
    explicit ClumsyPlayer(ShippedGame& play) : play_(play) {}

    void Act() {
        BoardController& board = play_.controller;
        BubbleService& bubbles = GameRegister::Get<BubbleService>();
        const GridCells& inventory = play_.profile.inventory;
        const auto& stored = inventory.at(static_cast<std::size_t>(Slot()));
        // The upper bound is excluded, as Cell and Slot need it to be. Of the 24 draws, 12 have a
        // case of their own, so half of all moves go to the default.
        switch (chance_.Int(0, 24)) {
            case 0:
                return board.DropOnCell(Slot(), false, Cell());
            case 1:
                return board.MoveToInventory(FreeItem(), Slot());
            case 2:
                if (stored) board.MoveFromInventoryByUid(stored->uid);
                return;
            case 3:
                return board.SwapInventorySlots(Slot(), Slot());
            case 4:
                board.TakeFromInbox();
                return;
            case 5:
                // Only one in eight of these draws names a cell, the others pass -1. That makes a
                // sale about one move in 192, some 20 in the whole play, so that the board stays
                // full enough to play with.
                return board.SellAt(chance_.Int(0, 8) == 0 ? Cell() : -1);
            case 6:
                return board.UnlockAt(chance_.Int(0, 5) == 0 ? Cell() : -1);
            case 7:
                return board.SpeedUpWithCredits(Cell(), 1);
            case 8:
                if (const auto item = board.GetItem(FreeItem(), true); item && item->ItemRes->needUnlock)
                    play_.recharge.StartUnlock(item->uid);
                return;
            case 9:
                if (!play_.profile.bubbles.empty()) bubbles.RedeemForCredits(play_.profile.bubbles.front());
                return;
            case 10:
            case 11:
                return board.DropOnCell(FreeItem(), true, Cell());
            default:
                // A use is looked for first. The tap that follows when there is none draws another
                // item.
                if (!UseRandomItem()) board.TapGenerator(FreeItem());
        }
    }

    // With a full board there must be a merge, a sale or something to take.
    bool HasWayOn() const {
        const BoardController& board = play_.controller;
        if (board.Geometry().HasEmptyCell()) return true;
        for (int cell = 0; cell < BoardGridGeometry::Cells; ++cell) {
            // Without an empty cell there is an item in each, so it needs no check for null.
            const auto item = board.GetItem(cell, true);
            if (item->isLocked) continue;
            if (item->ItemRes->sellPrice > 0 || item->ItemRes->Is<CurrencyItemResource>() ||
                TargetFor(cell, true) != -1)
                return true;
        }
        return false;
    }

private:
    int Cell() { return chance_.Int(0, BoardGridGeometry::Cells); }
    int Slot() { return chance_.Int(0, static_cast<int>(play_.profile.inventory.size())); }
    // Gives up after 50 tries and returns whatever cell comes next, so callers have to expect an
    // empty or locked one.
    int FreeItem() {
        for (int tries = 0; tries < 50; ++tries) {
            const int cell = Cell();
            if (const auto item = play_.controller.GetItem(cell, true); item && !item->isLocked) return cell;
        }
        return Cell();
    }
    // Where dropping this item would make something of it.
    int TargetFor(int cell, bool onlyMerges) const {
        // Returns the first cell that fits, or -1, also when there is no item in the given cell.
        // With onlyMerges, benches and boosters don't count.
        const BoardController& board = play_.controller;
        const auto item = board.GetItem(cell, true);
        const auto* const booster = item ? dynamic_cast<const BoosterItemResource*>(item->ItemRes.get()) : nullptr;
        for (int other = 0; item && other < BoardGridGeometry::Cells; ++other) {
            const auto target = board.GetItem(other, true);
            if (other == cell || !target) continue;
            if (board.CanMerge(item.get()) && board.CanMerge(target.get()) && board.GetMergeResult(*item, *target))
                return other;
            if (onlyMerges) continue;
            const std::vector<int>& ingredients = target->ItemRes->containableItems;
            if (std::ranges::find(ingredients, item->itemId) != ingredients.end() && !target->IsBenchCrafting())
                return other;
            if (booster && target->CanApplyBooster(*booster)) return other;
        }
        return -1;
    }
    bool UseRandomItem() {
        const int cell = FreeItem(), target = TargetFor(cell, false);
        if (target != -1) play_.controller.DropOnCell(cell, true, target);
        return target != -1;
    }

    // Has to be declared before chance_, which takes its seed from it.
    ShippedGame& play_;
    Random chance_{play_.seed};
};

// What is recorded of a play is all that happened in it: replayed from the start it gives the same items and balances.
// The server has seen the same board, and took nothing back.
TEST_F(ShippedGame, TheRecordedActionsTellTheWholePlay) {
    // One of everything and an experienced player, so that everything gets played with.
    for (const auto& kind : resources.AllItems())
        if (kind->level <= 3) profile.inbox.push_back(profile.AssignUid(GridItem::Create(kind)));
    profile.AddExp(1000);
    run.sync.RecordAction({});
    while (LevelUp()) continue;
    resources.RegisterBubbles({{.id = 1,
                                .contentType = BubbleContentType::CREDITS,
                                .concurrentLimit = 3,
                                .initialSpawnChance = 0.3,
                                .expireSeconds = 60,
                                .burstAwardStr = "COINS_1"}});

    // Taken only after the inbox, the experience and the levels were set up, so these belong to
    // the starting state.
    Ledger ledger(profile);
    // A state may be sent more than once, but must be replayed once. The pair of sync time and
    // record id tells them apart: the same id under another sync time is new.
    std::set<std::pair<int, int>> seen;
    run.client.ExchangeCompleted.Add([&](const GameRequest& request, ServerStatus, int, int) {
        const auto* const sync = dynamic_cast<const InitialSyncRequest*>(&request);
        if (!sync) return;
        for (const SyncStateStructure& state : sync->syncStates)
            if (seen.emplace(sync->lastSynTime, state.recordId).second)
                for (const MergeActionStructure& action : state.mergeActions) ledger.Replay(action);
    });

    ClumsyPlayer player(*this);
    for (int i = 0; i < 4000; ++i) {
        player.Act();
        ASSERT_TRUE(player.HasWayOn()) << "after " << i;
        run.engine.RunFor(1, 1);
    }
    run.engine.RunFor(7200, 10);  // until no timer runs any more
    // The last actions reach the ledger only when a request that carries them completes, so one
    // more sync is forced and waited for before comparing.
    run.sync.SetNeedsSync();
    run.sync.SyncNow();
    run.Settle();

    Ledger actual(profile);
    // Compared on their own first, so that a failure can show which uids differ.
    EXPECT_EQ(ledger.items, actual.items);
    EXPECT_TRUE(ledger == actual);
    // This counts different kinds of action, not how many were played.
    EXPECT_GE(ledger.played.size(), 18u) << "too little was played to tell";
    EXPECT_EQ(std::ranges::count(run.heard, "reverted"), 0);
    ExpectSameAsServer();
}

}  // namespace
}  // namespace hearth
