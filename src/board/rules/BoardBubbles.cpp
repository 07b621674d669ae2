/*
 * Keeps bubbles in a list of their own beside the grid, from their creation until they are
 * redeemed or released. A redeemed bubble turns into an ordinary item and keeps its uid, while a
 * released one disappears and may leave a new item with another uid. Both ways out put the item on
 * a random free cell or into the inbox, tell the listeners, and then record the action.
 */
#include <algorithm>

#include "board/rules/BoardController.h"
#include "core/GameRegister.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/BubbleResource.h"
#include "data/resources/ResourceManager.h"
#include "services/rules/analytics/StatsEventReporter.h"

// Bubbles float over the board until somebody pays for what is in them, or until they burst.
namespace hearth {

// The cell only tells where the bubble rises from; the bubble itself takes no place on the grid.
// No action is recorded here.
BoardController::Item BoardController::CreateBubble(int ix, const ItemKind& content, const BubbleResource& bubble,
                                                    bool isAdsRely) {
    const Item item = profile_.AssignUid(GridItem::Create(content, {.bubbleResId = bubble.id, .isAdsRely = isAdsRely}));
    // A bubble uses the recharge time as the moment when its time is up.
    item->onRechargeTill = Now() + bubble.expireSeconds;
    board_.Bubbles().push_back(item);
    OnBubbleSpawned.Raise(ix, geometry_.RandomOutlinePoint(ix), item);
    GameRegister::Get<StatsEventReporter>().SendEvent(StatsEventReporter::BubbleSpawn,
                                                      {{"ItemId", content->id},
                                                       {"ItemKey", content->Key()},
                                                       {"Price", content->BubblePrice()},
                                                       {"IsAds", isAdsRely}});
    return item;
}

void BoardController::ReleaseBubble(int uid, std::string_view replacementKey, bool isRedeemed) {
    std::erase_if(board_.Bubbles(), [uid](const Item& bubble) { return bubble->uid == uid; });
    const GridCells& grid = geometry_.Grid();
    // A bubble can also lie in a cell of the grid, and then the cell must be emptied too. Asking
    // for isBubble keeps an ordinary item with this uid where it is.
    const auto cell =
        std::ranges::find_if(grid, [uid](const Item& item) { return item && item->isBubble && item->uid == uid; });
    if (cell != grid.end()) ClearCell(static_cast<int>(cell - grid.begin()));

    Act act{.action = isRedeemed ? MergeActionType::RedeemFromBubble : MergeActionType::Dispose,
            .sourceItemUids = {uid}};
    Item left;
    bool isInInbox = false;
    // A key that names no item leaves nothing behind; the action is then recorded without a
    // target.
    if (const ItemKind kind = resources_.GetItemByKey(replacementKey)) {
        left = profile_.AssignUid(GridItem::Create(kind));
        isInInbox = PlaceOnRandomEmptyCell(left) == -1;
        OnBubbleReleased.Raise(uid, left);
        act.targetItems = {GridItem::ToStructure(left)};
    }
    OnBubbleRemoved.Raise(uid, false);
    Record(std::move(act));
    // This has to follow the first record, which is the one that tells the server of the new uid.
    if (isInInbox) Record({.action = MergeActionType::MoveToInbox, .sourceItemUids = {left->uid}});
}

// By value: what the caller holds may be the very entry of the list that goes.
void BoardController::RedeemBubble(Item bubble) {
    const int price = bubble->ItemRes->BubblePrice();
    bubble->isBubble = bubble->isAdsRely = false;
    bubble->bubbleResId = -1;
    // The end of the bubble's time must go, or it would be taken for a recharge of the item.
    bubble->onRechargeTill = 0;
    std::erase(board_.Bubbles(), bubble);
    PlaceOnRandomEmptyCell(bubble);
    OnBubbleReleased.Raise(bubble->uid, bubble);
    OnBubbleRemoved.Raise(bubble->uid, true);
    // The balance is only reported here, not taken from the profile. A price of 30 is sent as -30.
    Record({.action = MergeActionType::RedeemFromBubble,
            .sourceItemUids = {bubble->uid},
            .balance = {{.assetKind = AssetKind::CREDITS, .count = -price}}});
}

}  // namespace hearth
