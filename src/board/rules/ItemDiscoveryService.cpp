/*
 * Turns drops, merges and unlocked or revealed cells of the board into a lasting record of item
 * kinds. Init subscribes to the controller's events, and each of them ends in Discover, which
 * stores a new kind with the current board and then tells listeners.
 */
#include "board/rules/ItemDiscoveryService.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"

namespace hearth {

ItemDiscoveryService::ItemDiscoveryService()
    : controller_(GameRegister::Get<BoardController>()),
      board_(GameRegister::Get<CurrentBoardContext>()),
      profile_(GameRegister::Get<PlayerProfile>()) {}

void ItemDiscoveryService::Init() {
    controller_.OnItemDropped.Add(this, [this](int, int, const auto& item, bool, bool) { Discover(*item); });
    controller_.OnItemsMerged.Add(this, [this](int, int, const auto& item, bool, int) { Discover(*item); });
    controller_.OnExtraActionRegistered.Add(this, [this](int, MergeActionType action, const auto& item) {
        // A revealed item that is still locked doesn't count yet; its later unlocking does.
        if (action == MergeActionType::Unlock || (action == MergeActionType::Reveal && !item->isLocked))
            Discover(*item->ItemRes);
    });
}

bool ItemDiscoveryService::IsDiscovered(const ItemResource& item) const {
    return profile_.unlockedItemIds.contains(item.id) ||
           std::ranges::any_of(profile_.gameBoards,
                               [&](const auto& board) { return board->unlockedItemIds.contains(item.id); });
}

// Kinds known from another board are neither stored again nor announced. Storing comes before the
// event, so listeners find the kind already recorded.
void ItemDiscoveryService::Discover(const ItemResource& item) {
    if (IsDiscovered(item)) return;
    board_.UnlockedItemIds().insert(item.id);
    Discovered.Raise();
}

}  // namespace hearth
