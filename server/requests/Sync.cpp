#include <algorithm>
#include <map>

#include "protocol/message/SyncMessages.h"
#include "server/core/Awards.h"
#include "server/core/History.h"
#include "server/core/Requests.h"
#include "server/requests/Catalog.h"
#include "server/requests/Collections.h"
#include "server/requests/Events.h"
#include "server/requests/Login.h"

namespace hearth::server {

namespace {

void CollectUids(const GridItems& items, std::vector<int>& uids) {
    for (const Shared<GridItemStructure>& item : items) {
        if (!item) continue;
        uids.push_back(item->uid);
        if (item->factoryParams && item->factoryParams->benchParams)
            CollectUids(item->factoryParams->benchParams->items, uids);
    }
}

std::vector<int> UidsOf(const GridItems& grid, const GridItems& inbox, const GridItems& inventory) {
    std::vector<int> uids;
    for (const GridItems* items : {&grid, &inbox, &inventory}) CollectUids(*items, uids);
    std::ranges::sort(uids);
    return uids;
}

// What is on the board that the state speaks of. The inventory belongs to the main board alone.
struct BoardPlace {
    GridItems& inbox;
    GridItems& mergeGrid;
    BubbleItems& bubbles;
    std::set<int>& unlockedItemIds;
    GridItems inventory;
};

BoardPlace PlaceOf(ProfileStructure& profile, int boardId) {
    if (boardId == 0)
        return {profile.inbox, profile.mergeGrid, profile.bubbles, *profile.unlockedItemIds, *profile.inventory};
    GameBoardStructure* const board = FindBoard(profile, boardId);
    if (!board) throw Refusal(ServerResultCode::SYNC_ERROR, "there is no board " + std::to_string(boardId));
    return {board->inbox, board->mergeGrid, *board->bubbles, *board->unlockedItemIds, {}};
}

// The game's picture of a board is the truth as long as it can have come from play.
void CheckHonesty(const SyncStateStructure& state, const BoardPlace& place) {
    if (state.mergeGrid.size() != 63) throw Refusal(ServerResultCode::SYNC_ERROR, "a board without its cells");
    if (state.mergeActions.empty() &&
        UidsOf(state.mergeGrid, state.inbox, state.inventory) != UidsOf(place.mergeGrid, place.inbox, place.inventory))
        throw Refusal(ServerResultCode::SYNC_ERROR, "items came or went without an action");
    const auto slotsBought =
        std::ranges::count(state.mergeActions, MergeActionType::BuyInventorySlot, &MergeActionStructure::action);
    if (state.boardId == 0 && std::ssize(state.inventory) > std::ssize(place.inventory) + slotsBought)
        throw Refusal(ServerResultCode::SYNC_ERROR, "inventory slots came without an action");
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
    DailyCounts& daily = DailyCountsOf(session);
    for (const MergeActionStructure& action : state.mergeActions) {
        daily.merges += action.action == MergeActionType::Merge;
        for (const GenericAwardStructure& change : action.balance)
            if (change.assetKind == AssetKind::CREDITS && change.count < 0)
                daily.credits -= std::max(change.count, -10000);
    }
}

void Apply(Session& session, const SyncStateStructure& state) {
    ProfileStructure& profile = session.Profile();
    // An event that has ended meanwhile must not cost the player what was done on other boards.
    const std::vector<int>& played = session.account.playedEvents;
    if (std::ranges::find(played, state.boardId) != played.end() && !FindBoard(profile, state.boardId)) return;
    const BoardPlace place = PlaceOf(profile, state.boardId);
    CheckHonesty(state, place);
    CountSharedDrops(session, state, place.mergeGrid);

    place.mergeGrid = state.mergeGrid;
    place.inbox = state.inbox;
    place.bubbles = state.bubbles;
    if (state.boardId == 0) profile.inventory = state.inventory;
    profile.gridItemUidSeq = std::max(profile.gridItemUidSeq, state.gridItemUidSeq);
    profile.energy = std::max(0, state.energy);
    profile.energyUpdateTime = std::min(state.energyUpdateTime, session.now);
    profile.obtainedGenerators = state.obtainedGenerators;
    Discover(session, place.unlockedItemIds, place.mergeGrid);
    if (state.mergeActions.empty()) return;

    profile.exp = std::max(0, state.experience);
    profile.stars = std::max(0, state.stars);
    profile.credits = std::max(0, state.credits);
    for (const MergeActionStructure& action : state.mergeActions)
        Discover(session, place.unlockedItemIds, action.targetItems);
    CountForToday(session, state);
    if (const Shared<BoardLessEventRecord>& event = state.boardLessEventRecord)
        if (GameBoardStructure* const board = FindBoard(profile, event->eventId)) {
            board->level = std::max(board->level, event->level);
            board->bpExperience = std::max(0, event->eventCurrency);
        }
}

// False when the game's states can't follow from what the server has: then the server's state stands.
bool TakeStates(Session& session, const InitialSyncRequest& request) {
    History history(session);
    if (!history.IsKnown(request.lastSynTime)) return false;
    const bool hasLostAnswers = history.HasLostAnswersSince(request.lastSynTime);
    try {
        bool isNew = false;
        for (const SyncStateStructure& state : request.syncStates) {
            if (!history.Add(request.lastSynTime, state)) continue;
            // Items that were only moved aren't worth going back behind what the game has not heard.
            if (hasLostAnswers && state.mergeActions.empty()) continue;
            Apply(session, state);
            isNew = true;
        }
        if (isNew && hasLostAnswers) history.RepeatLostAnswers();
        if (isNew) history.ForgetOtherDevices();
        return true;
    } catch (const Refusal& refusal) {
        LogWarning("server: profile " + std::to_string(session.Profile().id) + " keeps its state: " + refusal.what());
        session.accounts.Restore(session.account);
        session.after.clear();
        return false;
    }
}

void Sync(Session& session, const InitialSyncRequest& request, InitialSyncResponse& response) {
    const bool isLogin = request.type == SyncType::Initial || request.type == SyncType::Handshake;
    if (isLogin) Greet(session);

    // Without a stamp the game has never had a profile: what it sends then is only its own empty board.
    const bool isNewcomer = request.lastSynTime == 0;
    const bool hasLostAnswers = !isNewcomer && History(session).HasLostAnswersSince(request.lastSynTime);
    const bool isTaken = isNewcomer || TakeStates(session, request);
    for (const SyncStateStructure& state : request.syncStates)
        response.processedSynStateRecords.push_back(state.recordId);
    // With this code the game takes the profile as a whole, where it would otherwise go on with its own, and tells the
    // player that something was lost. At log-in it takes the whole profile anyway.
    const bool isRegular = request.type == SyncType::Regular;
    const bool losesPlay = !isTaken && std::ranges::any_of(request.syncStates, [](const SyncStateStructure& state) {
        return !state.mergeActions.empty();
    });
    if (losesPlay || (isRegular && (!isTaken || hasLostAnswers)))
        response.errCode = static_cast<int>(ServerResultCode::SYNC_ERROR);

    UpdateEvents(session);
    if (isLogin) CountLogin(session);
    if (isLogin || !isTaken) response.enterAccount = EnterAccountOf(session);
    History(session).Stamp();
}

}  // namespace

void AddSync(Requests& requests) {
    requests.On<InitialSyncRequest, InitialSyncResponse>(Sync);
}

}  // namespace hearth::server
