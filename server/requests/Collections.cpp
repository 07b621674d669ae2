/*
 * Records which levels of an item family the player has found, and pays the awards for them and
 * for the whole family. A found level waits in levelAwards until it is taken and then moves to
 * awardedLevels, so it is in one list at a time. Once both lists together are as long as the
 * family, the collection goes from LOCKED to UNLOCKED, and taking its award makes it AWARDED.
 */
#include "server/requests/Collections.h"

#include <algorithm>

#include "protocol/message/ProgressMessages.h"
#include "server/core/Awards.h"
#include "server/core/Board.h"
#include "server/requests/Requests.h"

namespace hearth::server {

namespace {

const FamilyCollectionConfigRecord* ConfigOf(const Session& session, std::string_view family) {
    const auto& all = *session.content.Configs().familyCollections;
    const auto found = std::ranges::find(all, family, &FamilyCollectionConfigRecord::family);
    return found == all.end() ? nullptr : &*found;
}

int SizeOfFamily(const Session& session, std::string_view family) {
    const auto& items = *session.content.Configs().items;
    return static_cast<int>(std::ranges::count(items, family, &ItemConfigRecord::family));
}

// A family gets its state at the first question about it. The reference points into a vector and
// may be invalid once another family is added, so TakeAward finishes with it before it calls Give.
FamilyAwardStateStructure& StateOf(Session& session, const std::string& family) {
    std::vector<FamilyAwardStateStructure>& states = session.account.collections;
    const auto found = std::ranges::find(states, family, &FamilyAwardStateStructure::family);
    if (found != states.end()) return *found;
    return states.emplace_back(FamilyAwardStateStructure{.family = family});
}

void TakeAward(Session& session, const FamilyAwardRequest& request, FamilyAwardResponse& response) {
    const ItemConfigRecord* const item = session.content.Item(request.itemId);
    const FamilyCollectionConfigRecord* const config = item ? ConfigOf(session, item->family) : nullptr;
    if (!config) throw Refusal(ServerResultCode::ITEM_NOT_FOUND, "this item is in no collection");
    FamilyAwardStateStructure& state = StateOf(session, item->family);
    if (request.collection) {
        if (state.collectionStatus != CollectionStatus::UNLOCKED)
            throw Refusal(ServerResultCode::AWARD_ALREADY_RECEIVED, "the collection has no award now");
        state.collectionStatus = CollectionStatus::AWARDED;
        response.awards = Give(session, session.content.Awards(config->familyAward));
    } else {
        // Nothing erased means either that the level was never found or that its award was taken;
        // both are refused alike.
        if (std::erase(state.levelAwards, item->level) == 0)
            throw Refusal(ServerResultCode::AWARD_ALREADY_RECEIVED, "the item has no award now");
        state.awardedLevels.push_back(item->level);
        response.awards = Give(session, session.content.Awards(config->award));
    }
    response.availableAwards = session.account.collections;
}

}  // namespace

void AddDiscovery(Session& session, int itemId) {
    const ItemConfigRecord* const item = session.content.Item(itemId);
    if (!item || !ConfigOf(session, item->family)) return;
    FamilyAwardStateStructure& state = StateOf(session, item->family);
    const auto has = [&](const std::vector<int>& levels) {
        return std::ranges::find(levels, item->level) != levels.end();
    };
    // A level in either list is known already, so it brings neither a second award nor a second
    // push.
    if (has(state.levelAwards) || has(state.awardedLevels)) return;
    state.levelAwards.push_back(item->level);
    FamilyAwardPush push;
    push.itemId = itemId;
    push.itemAward = true;
    // In a family of 8, six levels taken and two waiting make it whole. An AWARDED collection
    // isn't opened again, even if the family grows later.
    if (state.collectionStatus == CollectionStatus::LOCKED &&
        std::ssize(state.levelAwards) + std::ssize(state.awardedLevels) == SizeOfFamily(session, item->family)) {
        state.collectionStatus = CollectionStatus::UNLOCKED;
        push.collectionAward = true;
    }
    session.PushAfter(push);
}

void FillCollections(Session& session) {
    const std::size_t told = session.after.size();
    for (const Board& board : AllBoards(session.Profile()))
        for (const int itemId : board.unlockedItemIds) AddDiscovery(session, itemId);
    // Items found long ago shouldn't be announced as new. Only the pushes added by this loop are
    // cut off; those that waited before it stay.
    session.after.erase(session.after.begin() + static_cast<std::ptrdiff_t>(told), session.after.end());
}

void AddCollections(Requests& requests) {
    requests.On<FamilyAwardRequest, FamilyAwardResponse>(TakeAward);
}

}  // namespace hearth::server
