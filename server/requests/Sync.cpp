#include <algorithm>
#include <map>
#include <set>

#include "protocol/message/SyncMessages.h"
#include "protocol/record/DailyTasks.h"
#include "server/core/Board.h"
#include "server/core/History.h"
#include "server/requests/Catalog.h"
#include "server/requests/Collections.h"
#include "server/requests/Events.h"
#include "server/requests/Gifts.h"
#include "server/requests/Login.h"
#include "server/requests/Marathon.h"
#include "server/requests/Orders.h"
#include "server/requests/Quests.h"
#include "server/requests/Requests.h"

namespace hearth::server {

namespace {

void CollectUids(const GridItems& items, std::multiset<int>& uids) {
    for (const Shared<GridItemStructure>& item : items) {
        if (!item) continue;
        uids.insert(item->uid);
        if (item->factoryParams && item->factoryParams->benchParams)
            CollectUids(item->factoryParams->benchParams->items, uids);
    }
}

std::multiset<int> UidsOf(const GridItems& grid, const GridItems& inbox, const GridItems& inventory) {
    std::multiset<int> uids;
    for (const GridItems* items : {&grid, &inbox, &inventory}) CollectUids(*items, uids);
    return uids;
}

const GridItemStructure* FindItem(const GridItems& cells, int uid) {
    const auto item = std::ranges::find_if(cells, [uid](const auto& one) { return one && one->uid == uid; });
    return item == cells.end() ? nullptr : &**item;
}

// The game's picture of a board is the truth as long as it can have come from play.
void CheckHonesty(const SyncStateStructure& state, const Board& board) {
    if (state.mergeGrid.size() != 63) throw Refusal(ServerResultCode::SYNC_ERROR, "a board without its cells");
    if (board.inventory && !state.inventory)
        throw Refusal(ServerResultCode::SYNC_ERROR, "a board without its inventory");
    const GridItems stored = board.inventory ? *state.inventory : GridItems();
    const GridItems storedBefore = board.inventory ? *board.inventory : GridItems();
    if (state.mergeActions.empty() &&
        UidsOf(state.mergeGrid, state.inbox, stored) != UidsOf(board.mergeGrid, board.inbox, storedBefore))
        throw Refusal(ServerResultCode::SYNC_ERROR, "items came or went without an action");
    const auto slotsBought =
        std::ranges::count(state.mergeActions, MergeActionType::BuyInventorySlot, &MergeActionStructure::action);
    if (std::ssize(stored) > std::ssize(storedBefore) + slotsBought)
        throw Refusal(ServerResultCode::SYNC_ERROR, "inventory slots came without an action");
}

// Whether somebody did something. Energy comes back, a craft is ready, a bubble bursts and a hive gives honey without
// anybody, and each device counts that by itself.
bool IsPlayed(Session& session, const SyncStateStructure& state) {
    const std::optional<Board> board = FindBoard(session.Profile(), state.boardId);
    if (!board) return false;  // of an event that is over
    const auto isGone = [&](int uid) { return !FindItem(board->mergeGrid, uid); };
    const auto givesByItself = [&](int uid) {
        const GridItemStructure* const item = FindItem(board->mergeGrid, uid);
        const ItemConfigRecord* const kind = item ? session.content.Item(item->itemId) : nullptr;
        return kind && kind->isAutoDrop;
    };
    return std::ranges::any_of(state.mergeActions, [&](const MergeActionStructure& action) {
        const std::vector<int>& sources = action.sourceItemUids;
        switch (action.action) {
            case MergeActionType::RestoreEnergy:
            case MergeActionType::CraftFinished:
            case MergeActionType::MoveToInbox:  // what was in a bubble
                return false;
            case MergeActionType::Dispose:  // bubbles lie on no cell, and one may have burst on another device, too
                return std::ranges::none_of(sources, [&](int uid) { return isGone(uid) || givesByItself(uid); });
            case MergeActionType::DropFromFactory:
                return std::ranges::none_of(sources, givesByItself);
            default:
                return true;
        }
    });
}

// Whether somebody has begun to open this chest. The game records no action for that.
bool IsBegun(const Session& session, const GridItemStructure& chest, const GridItemStructure& shown) {
    const auto isOpen = [](const GridItemStructure& item) {
        return item.factoryParams && (item.factoryParams->storedItems > 0 || item.factoryParams->onRechargeTill > 0);
    };
    const ItemConfigRecord* const kind = session.content.Item(chest.itemId);
    return kind && kind->needUnlock && !isOpen(chest) && isOpen(shown);
}

bool BeginsChest(Session& session, const SyncStateStructure& state) {
    const std::optional<Board> board = FindBoard(session.Profile(), state.boardId);
    return board && std::ranges::any_of(state.mergeGrid, [&](const Shared<GridItemStructure>& shown) {
               const GridItemStructure* const item = shown ? FindItem(board->mergeGrid, shown->uid) : nullptr;
               return item && IsBegun(session, *item, *shown);
           });
}

// Puts the items where the game shows them, and begins to open the chests that open there. Answers whether anything was
// otherwise. What the game has just made was never moved: another device may have given the same number to something.
bool Arrange(const Session& session, GridItems& cells, const GridItems& shownCells, const std::multiset<int>& made) {
    bool isChanged = false;
    for (std::size_t cell = 0; cell < std::min(cells.size(), shownCells.size()); ++cell) {
        const Shared<GridItemStructure>& shown = shownCells[cell];
        if (!shown || made.contains(shown->uid)) continue;
        const auto isShownHere = [&](const auto& item) { return item && item->uid == shown->uid; };
        const auto item = std::ranges::find_if(cells, isShownHere);
        if (item == cells.end()) continue;
        if (IsBegun(session, **item, *shown)) {
            *item = MakeShared<GridItemStructure>(*shown);
            isChanged = true;
        }
        if (isShownHere(cells[cell])) continue;
        std::swap(cells[cell], *item);
        isChanged = true;
    }
    return isChanged;
}

void Discover(Session& session, std::set<int>& unlocked, const GridItems& items) {
    constexpr int covered = GridItemStructure::Locked | GridItemStructure::Hidden | GridItemStructure::Bubble;
    for (const Shared<GridItemStructure>& item : items)
        if (item && !(item->flags & covered) && unlocked.insert(item->itemId).second)
            AddDiscovery(session, item->itemId);
}

// Generators of some kinds share one order of drops, over all copies that a player has.
void CountSharedDrops(Session& session, const SyncStateStructure& state, const GridItems& gridBefore) {
    std::map<int, int> itemOf;
    for (const GridItems* grid : {&gridBefore, &state.mergeGrid})
        for (const Shared<GridItemStructure>& item : *grid)
            if (item) itemOf[item->uid] = item->itemId;
    for (const MergeActionStructure& action : state.mergeActions) {
        if (action.action != MergeActionType::DropFromFactory || action.sourceItemUids.empty()) continue;
        const int generator = itemOf[action.sourceItemUids.front()];
        const ItemConfigRecord* const config = session.content.Item(generator);
        if (config && config->isGlobalOrder) ++(*session.Profile().globalDropCount)[generator];
    }
}

void CountForToday(Session& session, const SyncStateStructure& state) {
    for (const MergeActionStructure& action : state.mergeActions) {
        // What was done before midnight still counts for that day.
        DailyCounts& last = session.account.daily;
        DailyCounts& daily = action.serverTime / 86400 == last.day ? last : DailyCountsOf(session);
        for (const DailyTaskKind& kind : DailyTaskKinds) daily.done[kind.type] += kind.action == action.action;
        for (const GenericAwardStructure& change : action.balance)
            if (change.assetKind == AssetKind::CREDITS && change.count < 0)
                daily.done[ProductType::DailyQuest_SpentCredits] -= std::max(change.count, -10000);
    }
}

// The game shows a count of its own meanwhile, which nobody asks for.
void CountEventPoints(Session& session, const SyncStateStructure& state, int stamp) {
    ProfileStructure& profile = session.Profile();
    const auto race = std::ranges::find(profile.gameBoards, GameBoardType::BoardLess, &GameBoardStructure::type);
    const bool isRacing =
        state.boardId == MainBoard && race != profile.gameBoards.end() && IsEventShownBy(session, race->boardId, stamp);
    const auto pointsOfMerge = [&](int when) {
        return std::ranges::any_of(*profile.buffStates,
                                   [&](const BuffStateStructure& buff) {
                                       return buff.buffId == static_cast<int>(BuffKind::DoublingEventCurrency) &&
                                              when >= buff.activated && when < buff.expired;
                                   })
                   ? 2
                   : 1;
    };
    int tickets = 0, merges = 0;
    for (const MergeActionStructure& action : state.mergeActions)
        for (const GenericAwardStructure& change : action.balance) {
            if (change.assetKind == AssetKind::GameBoardEvent_BpExperience)
                tickets += std::clamp(change.count, 0, 1000);
            if (change.assetKind == AssetKind::EVENT_CURRENCY && action.action == MergeActionType::Merge)
                merges += std::clamp(change.count, 0, pointsOfMerge(action.serverTime));
        }
    AddEventPoints(session, state.boardId, tickets);
    if (isRacing) AddEventPoints(session, race->boardId, merges);
}

// None when the state is passed over: an event that has ended meanwhile must not cost the player what was done on other
// boards.
std::optional<Board> BoardOf(Session& session, const SyncStateStructure& state, int stamp) {
    const bool isEvent = std::ranges::find(session.content.Rules().events, state.boardId, &EventBoard::boardId) !=
                         session.content.Rules().events.end();
    if (isEvent && !IsEventShownBy(session, state.boardId, stamp)) return std::nullopt;
    const std::optional<Board> board = FindBoard(session.Profile(), state.boardId);
    if (!board) throw Refusal(ServerResultCode::SYNC_ERROR, "there is no board " + std::to_string(state.boardId));
    return board;
}

void Apply(Session& session, const SyncStateStructure& state, const Board& board, int stamp) {
    ProfileStructure& profile = session.Profile();
    CheckHonesty(state, board);
    CountSharedDrops(session, state, board.mergeGrid);

    board.mergeGrid = state.mergeGrid;
    board.inbox = state.inbox;
    board.bubbles = state.bubbles;
    if (board.inventory) *board.inventory = *state.inventory;
    profile.gridItemUidSeq = std::max(profile.gridItemUidSeq, state.gridItemUidSeq);
    profile.energy = std::max(0, state.energy);
    profile.energyUpdateTime = std::min(state.energyUpdateTime, session.now);
    profile.obtainedGenerators = state.obtainedGenerators;
    Discover(session, board.unlockedItemIds, board.mergeGrid);
    if (state.mergeActions.empty()) return;

    profile.exp = std::max(0, state.experience);
    profile.stars = std::max(0, state.stars);
    profile.credits = std::max(0, state.credits);
    for (const MergeActionStructure& action : state.mergeActions)
        Discover(session, board.unlockedItemIds, action.targetItems);
    CountForToday(session, state);
    CountEventPoints(session, state, stamp);
}

enum class Taken {
    None,  // the game's states can't follow from what the server has: then the server's state stands
    All,
    ButTime  // the game hasn't heard what time did elsewhere, and must
};

Taken TakeStates(Session& session, const InitialSyncRequest& request) {
    const int stamp = request.lastSynTime;
    History history(session);
    if (!history.IsKnown(stamp)) return Taken::None;
    const bool hasLostAnswers = history.HasLostAnswersSince(stamp);
    try {
        const bool missesTime = history.MissesTime(stamp);
        bool makesOthersOld = false, isTimeNews = false, isPassedOver = false;
        std::set<int> changedBoards;
        std::multiset<int> made;
        for (const SyncStateStructure& state : request.syncStates) {
            for (const MergeActionStructure& action : state.mergeActions) CollectUids(action.targetItems, made);
            if (!history.Add(stamp, state)) continue;
            const std::optional<Board> board = BoardOf(session, state, stamp);
            if (!board) continue;
            const bool isPlayed = IsPlayed(session, state);
            makesOthersOld |= isPlayed || Arrange(session, board->mergeGrid, state.mergeGrid, made);
            // What time did isn't worth going back behind what the game has not heard: it does that again, here too.
            if (!isPlayed && (hasLostAnswers || missesTime)) {
                isPassedOver = true;
                continue;
            }
            Apply(session, state, *board, stamp);
            changedBoards.insert(state.boardId);
            isTimeNews |= !std::ranges::all_of(state.mergeActions, [](const MergeActionStructure& action) {
                return action.action == MergeActionType::RestoreEnergy;
            });
        }
        if (!request.syncStates.empty()) history.ForgetStampsBefore(stamp);
        if (hasLostAnswers && !changedBoards.empty()) history.RepeatLostAnswers(stamp, changedBoards);
        if (makesOthersOld)
            history.ForgetOtherDevices();
        else if (isTimeNews)
            history.NoteTime();
        return missesTime && (isPassedOver || changedBoards.empty()) ? Taken::ButTime : Taken::All;
    } catch (const Refusal& refusal) {
        LogWarning("server: profile " + std::to_string(session.Profile().id) + " keeps its state: " + refusal.what());
        session.accounts.Restore(session.account);
        session.after.clear();
        return Taken::None;
    }
}

// Whether the player misses nothing of it though another device has played since: nobody did anything, or it was taken
// before that.
bool IsNoLoss(Session& session, const InitialSyncRequest& request, const SyncStateStructure& state) {
    const History history(session);
    const bool isOutdated = !history.IsKnown(request.lastSynTime) && request.lastSynTime <= session.Profile().syncTime;
    return isOutdated && (history.Has(state) || !(IsPlayed(session, state) || BeginsChest(session, state)));
}

void Sync(Session& session, const InitialSyncRequest& request, InitialSyncResponse& response) {
    const bool isLogin = request.type == SyncType::Initial || request.type == SyncType::Handshake;
    if (isLogin) Greet(session);

    // Without a stamp the game has never had a profile: what it sends then is only its own empty board. And what it
    // tells of a house that was begun anew since has no place any more.
    const bool isOfOldHouse = request.lastSynTime != 0 && request.lastSynTime <= session.account.begunAnew;
    const bool isNewcomer = request.lastSynTime == 0 || isOfOldHouse;
    if (!isOfOldHouse) session.account.devicesToHear.erase(session.device);
    if (!isNewcomer) ForgetGiftsSeen(session, request.lastSynTime);
    const bool hasLostAnswers = !isNewcomer && History(session).HasLostAnswersSince(request.lastSynTime);
    const bool hasForgotten = !isNewcomer && History(session).HasForgotten(request);
    const bool missesNews = History(session).MissesNews(request);
    // Nothing is lost when the server's state stands: it has all that the game had sent.
    const Taken taken = isNewcomer || hasForgotten ? Taken::All : TakeStates(session, request);
    std::vector<int>& processed = response.processedSynStateRecords;
    for (const SyncStateStructure& state : request.syncStates)
        if (isOfOldHouse || (!isNewcomer && (taken != Taken::None || IsNoLoss(session, request, state))))
            processed.push_back(state.recordId);
    // With this code the game takes the profile as a whole, where it would otherwise go on with its own. At log-in it
    // takes the whole profile anyway, and hears only of a loss.
    const bool losesPlay = !isNewcomer && processed.size() < request.syncStates.size();
    if (losesPlay || (!isLogin && (taken != Taken::All || hasForgotten || hasLostAnswers)))
        response.errCode = static_cast<int>(ServerResultCode::SYNC_ERROR);
    if (isOfOldHouse) response.errCode = static_cast<int>(ServerResultCode::ALREADY_WIPED);

    EndEvents(session);
    ServerChange change;
    if (isLogin) {
        const History::Watch watch(session);
        CountLogin(session);
        OpenQuests(session);
        UpdatePiggyBank(session);
        UpdateMarathonPause(session);
        FillOrders(session);
        FillCollections(session);
        AddMissingPhotos(session);
        BeginNextEvent(session);
        GiveGifts(session);
        change = watch.Change();
    }
    // Another device may go on all the same: it hears of the change with its next answer.
    if (change == ServerChange{})
        History(session).Stamp(true);
    else
        History(session).Note(std::move(change), true);
    if (isLogin || !response.IsOk() || missesNews) response.enterAccount = EnterAccountOf(session);
    if (!isLogin) return;  // a game that plays on takes no letter from this answer
    session.account.gifts.shownTo = session.device;
    session.account.gifts.shownSince = session.Profile().syncTime;
}

}  // namespace

void AddSync(Requests& requests) {
    requests.On<InitialSyncRequest, InitialSyncResponse>(Sync);
}

}  // namespace hearth::server
