/*
 * Takes or gives currency for what is done to one item on the board: a sale, an unlocking, or an
 * early end to a recharge or craft. A check that fails returns before anything is paid or changed.
 * Acts are recorded with gains as positive and costs as negative balances. A video takes another
 * path: its result arrives later, through callbacks that look the item up again.
 */
#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/rules/BoardShop.h"
#include "board/rules/VideoReward.h"
#include "data/model/PlayerProfile.h"
#include "data/resources/ResourceManager.h"
#include "services/rules/analytics/MarketingAnalytics.h"

// What the player pays for, or is paid for.
namespace hearth {

void BoardController::SellAt(int ix) {
    // Held across ClearCell, since the record and the extra action still need the item.
    const Item item = geometry_.At(ix);
    if (!item || item->isLocked || item->ItemRes->sellPrice <= 0) return;
    const int price = item->ItemRes->sellPrice;
    profile_.AddStars(price);
    MarketingAnalytics::SendEarnVirtualCurrencyEvent("STARS", price);
    ClearCell(ix);
    Record({.action = MergeActionType::Sell,
            .sourceItemUids = {item->uid},
            .balance = {{.assetKind = AssetKind::STARS, .count = price}}});
    RaiseExtraAction(ix, MergeActionType::Sell, item);
}

void BoardController::UnlockAt(int ix) {
    const Item item = geometry_.At(ix);
    if (!item || !item->isLocked || item->ItemRes->unlockPrice <= 0) return;
    const int price = item->ItemRes->unlockPrice;
    // Credits are taken before the lock is touched, so a failed payment leaves the item as it was.
    if (!Shop().SpendCredits(price)) return Shop().ShowNotEnough(AssetKind::CREDITS);
    item->isLocked = false;
    FreeItem(*item);
    OnCellChanged.Raise(ix);
    Record({.action = MergeActionType::Unlock,
            .sourceItemUids = {item->uid},
            .balance = {{.assetKind = AssetKind::CREDITS, .count = -price}}});
    RaiseExtraAction(ix, MergeActionType::Unlock, item);

    std::vector<int> revealed;
    // The same spread as after a merge onto a locked item, but here listeners are told only if
    // something was revealed.
    RevealAround(ix, revealed);
    if (revealed.empty()) return;
    OnCellsRevealed.Raise(revealed);
    Record({.action = MergeActionType::Reveal, .sourceItemUids = revealed});
}

void BoardController::SpeedUpWithCredits(int ix, int price) {
    const Item item = geometry_.At(ix);
    // It may have ended since the player saw the price.
    if (!item || item->onRechargeTill <= Now()) return;
    if (!Shop().SpendCredits(price)) return Shop().ShowNotEnough(AssetKind::CREDITS);
    // Recorded while onRechargeTill still holds the old time; the speed-up is a second act.
    Record({.action = MergeActionType::UpdateFactoryParams,
            .sourceItemUids = {item->uid},
            .targetItems = {GridItem::ToStructure(item)}});
    // The rest happens by itself, as it would have done later.
    item->onRechargeTill = Now();
    Act act{.action = MergeActionType::SpeedUpRecharge,
            .balance = {{.assetKind = AssetKind::CREDITS, .count = -price}}};
    // A bench is recorded as a craft, with its state after the change; other items are named by
    // uid.
    if (item->IsBench()) {
        act.action = MergeActionType::SpeedUpCraft;
        act.targetItems = {GridItem::ToStructure(item)};
    } else {
        act.sourceItemUids = {item->uid};
    }
    // Copied, because act is moved away on the next line.
    const MergeActionType action = act.action;
    Record(std::move(act));
    RaiseExtraAction(ix, action, item);
}

void BoardController::SpeedUpByAd(int ix, Action onSuccess) {
    const Item item = geometry_.At(ix);
    if (!item) return;
    // Done only once an item is found, as it is onEnd that opens the screen again.
    Screen().SetActive(false);
    // The server's answer may bring the whole board anew: by its uid the item is found again.
    const auto find = [this, uid = item->uid] { return geometry_.At(PlaceOf(uid, geometry_.Grid())); };
    EarnByVideo({.paymentKey = item->IsBench() ? "RechargeBench.ads" : "RechargeGenerator.ads",
                 .placement = AdPlacementKind::SpeedUpRechargeAds,
                 .itemUid = item->uid,
                 .hasComeAnyway =
                     [=, this] {
                         // An item that is gone counts as finished too.
                         const Item now = find();
                         return !now || Now() >= now->onRechargeTill;
                     },
                 .onEnd =
                     [=, this](bool isGiven) {
                         const Item now = isGiven ? find() : nullptr;
                         // An opened chest must not begin to open once more.
                         if (now && !now->isRechargePaused && !now->IsBench() && !now->ItemRes->needUnlock)
                             now->onRechargeTill = Now() + now->ItemRes->rechargeTimeSec;
                         // Reached with or without the reward, or the board would stay stopped.
                         Screen().SetActive(true);
                         if (isGiven) onSuccess();
                     }});
}

}  // namespace hearth
