/*
 * Lets bubbles rise after merges, bursts them when their time is up, and opens them for crystals
 * or a video. A merge filters the kinds of the current board, rolls for those left and hands the
 * winner to the BoardController. The last times and counts, both by kind id, carry the limits from
 * one merge to the next. A video redeem ends in a later callback, and the uid noted at its start
 * holds back bursting until then.
 */
#include "board/rules/BubbleService.h"

#include <algorithm>

#include "board/rules/BoardController.h"
#include "board/rules/BoardScreen.h"
#include "board/rules/BoardShop.h"
#include "board/rules/VideoReward.h"
#include "core/GameRegister.h"
#include "core/collections/CollectionUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/EventBoardsConfig.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/TaskService.h"
#include "engine/base/Log.h"

namespace hearth {

namespace {

using ItemKind = Shared<const ItemResource>;

// A kind without an award of its own wraps the merged item itself. The lookup by key may find
// nothing, so CanSpawn tests the result before a kind becomes a candidate.
ItemKind ContentOf(const BubbleResource& bubble, const ItemKind& merged) {
    return bubble.awardStr.empty() ? merged : GameRegister::Get<ResourceManager>().GetItemByKey(bubble.awardStr);
}

bool IsAdAllowed(const ItemResource& content) {
    const bool isAllowed =
        GameRegister::Get<PlayerProfile>().IsAdPlacementEnabled(AdPlacementKind::BubbleItemRedeemAds, content.family);
    if (!isAllowed) LogMessage("^^^ Ads not available: BUBBLE_ITEM_REDEEM, family: " + content.family);
    return isAllowed;
}

}  // namespace

BubbleService::BubbleService()
    : controller_(GameRegister::Get<BoardController>()),
      board_(GameRegister::Get<CurrentBoardContext>()),
      profile_(GameRegister::Get<PlayerProfile>()),
      clock_(GameRegister::Get<ServerClock>()) {}

// --- Rising ---

Shared<GridItem> BubbleService::TrySpawnBubble(int ix, const ItemKind& merged) {
    const auto& kinds = board_.IsMainBoard() ? GameRegister::Get<ResourceManager>().AllBubbles()
                                             : GameRegister::Get<EventBoardsConfig>().GetBubbles(board_.BoardId);
    std::vector<Shared<const BubbleResource>> candidates;
    for (const auto& bubble : kinds)
        if (CanSpawn(*bubble, merged)) candidates.push_back(bubble);
    // Those of a later group have their turn when none of an earlier one rose.
    CollectionUtils::shuffle(candidates);
    CollectionUtils::sort(candidates, {}, [](const auto& bubble) { return bubble->rollOrder; });
    // Each candidate makes its own roll and the first success wins, so a place further back lowers
    // the odds: with two at 0.5 and even rolls, the second rises in about 0.25 of cases.
    const auto chosen = std::ranges::find_if(candidates, [&](const auto& bubble) {
        return Random::Get().Unit() <= static_cast<double>(bubble->SpawnChance(merged->level));
    });
    if (chosen == candidates.end()) return nullptr;

    const BubbleResource& bubble = **chosen;
    const ItemKind content = ContentOf(bubble, merged);
    // A maxAdsItemPrice of 0 sets no limit; at 50, content priced 50 still passes and 51 doesn't.
    const bool isCheapEnough = bubble.maxAdsItemPrice == 0 || bubble.maxAdsItemPrice >= content->bubblePrice;
    const bool isAdsRely = profile_.Level() >= bubble.minLevelForAds && isCheapEnough && IsAdAllowed(*content) &&
                           Random::Get().Unit() <= bubble.adsRedeemChance;
    lastSpawnTime_[bubble.id] = clock_.Now();
    ++spawnedThisRun_[bubble.id];
    return controller_.CreateBubble(ix, content, bubble, isAdsRely);
}

bool BubbleService::CanSpawn(const BubbleResource& bubble, const ItemKind& merged) const {
    const int level = profile_.Level();
    if (level < bubble.minLevel || merged->level < bubble.initialItemLevel) return false;
    // A limit of 0 or less means none.
    if (bubble.limitPerSession > 0 && CollectionUtils::getOrNull(spawnedThisRun_, bubble.id) >= bubble.limitPerSession)
        return false;
    if (bubble.contentType == BubbleContentType::ITEMS && (merged->bubblePrice <= 0 || !IsUseful(*merged)))
        return false;
    // With a cooldown of 60 and a last time of 1000, a merge at 1030 is refused and one at 1060
    // passes. A negative difference passes too, or a clock set back would block the kind until it
    // caught up.
    const std::int64_t sinceLast = clock_.Now() - CollectionUtils::getOrNull(lastSpawnTime_, bubble.id);
    if (sinceLast >= 0 && sinceLast < bubble.cooldownSeconds) return false;  // else the clock was ahead then

    const ItemKind content = ContentOf(bubble, merged);
    if (!content) return false;
    // Such a kind is tied to the video, so it rises just when one could be shown right now.
    const bool isForAdsOnly = bubble.adsRedeemChance >= 1;
    if (isForAdsOnly &&
        (level < bubble.minLevelForAds || !IsAdAllowed(*content) || !GameRegister::Get<BoardShop>().IsVideoAvailable()))
        return false;
    // A bubble whose kind can't be found counts as group -1. The new one isn't in the count yet:
    // at a limit of 2, one present bubble of the group lets another rise, two don't.
    return std::ranges::count_if(board_.Bubbles(), [&](const Shared<GridItem>& other) {
               const auto kind = other->BubbleRes();
               return (kind ? kind->concurrentGroup : -1) == bubble.concurrentGroup;
           }) < bubble.concurrentLimit;
}

// An order needs more of its family, or something that this family is spent for.
bool BubbleService::IsUseful(const ItemResource& merged) const {
    const TaskService& tasks = GameRegister::Get<TaskService>();
    if (tasks.IsBelowRequiredLevel(merged)) return true;
    const ResourceManager& resources = GameRegister::Get<ResourceManager>();
    const auto isNeeded = [&](const GenericAwardStructure& award) {
        const ItemKind& item = resources.GetItem(award.itemId);
        return item && tasks.IsBelowRequiredLevel(*item);
    };
    // Looks one step further: a disposable member of the family makes the merge useful if its
    // generated or guaranteed items include one that an order lacks.
    return std::ranges::any_of(resources.Items().GetFamily(merged.family), [&](const ItemKind& item) {
        return item->disposable && (std::ranges::any_of(item->generatedItems.Values(), isNeeded) ||
                                    std::ranges::any_of(item->guaranteedItems, isNeeded));
    });
}

// --- Bursting ---

void BubbleService::ExpireBubbles() {
    const GridCells& bubbles = board_.Bubbles();
    if (bubbles.empty() || pendingAdBubbleUid_ > 0) return;
    const BoardScreen& screen = GameRegister::Get<BoardScreen>();
    if (!clock_.IsSynced() || !screen.IsActive() || screen.IsCovered()) return;
    const std::int64_t now = clock_.Now();
    // Backwards, because a release may take the bubble out of this live list; the indices still to
    // come then stay valid.
    for (std::size_t i = bubbles.size(); i-- > 0;) {
        if (bubbles[i]->unknown) continue;
        const auto kind = bubbles[i]->BubbleRes();
        if (kind) bubbles[i]->KeepInReach(now, kind->expireSeconds);
        if (now < bubbles[i]->onRechargeTill) continue;
        controller_.ReleaseBubble(bubbles[i]->uid, kind ? kind->burstAwardStr : "", false);
    }
}

void BubbleService::RemoveBubblesOnBoard() {
    for (int ix = BoardGridGeometry::Cells; ix-- > 0;)
        if (const Shared<GridItem> item = controller_.GetItem(ix, true); IsBubble(item))
            controller_.ReleaseBubble(item->uid, "", false);
}

// Never negative: an end of 1000 gives 10 at 990 and 0 at 1010. No bubble gives 0 as well.
int BubbleService::SecondsLeft(const Shared<GridItem>& bubble) const {
    return bubble ? static_cast<int>(std::max<std::int64_t>(0, bubble->onRechargeTill - clock_.Now())) : 0;
}

// --- Opening ---

void BubbleService::RedeemForCredits(const Shared<GridItem>& bubble) {
    BoardShop& shop = GameRegister::Get<BoardShop>();
    if (!shop.SpendCredits(bubble->ItemRes->BubblePrice())) return shop.ShowNotEnough(AssetKind::CREDITS);
    controller_.RedeemBubble(bubble);
    BubbleRedeemed.Raise();
}

void BubbleService::StartAdRedeem(const Shared<GridItem>& bubble) {
    // Set before the video starts, so that ExpireBubbles can't burst this bubble before the
    // callback comes.
    pendingAdBubbleUid_ = bubble->uid;
    EarnByVideo({.paymentKey = board_.IsMainBoard() ? "BubbleItemRedeem.ads" : "game.event.bubble.item.redeem.1",
                 .placement = AdPlacementKind::BubbleItemRedeemAds,
                 .itemUid = bubble->uid,
                 .onEnd = {this, &BubbleService::FinishAdRedeem}});
}

// The server has put the content on the board or into the inbox.
void BubbleService::FinishAdRedeem(bool isGiven) {
    // Cleared on failure too, or no bubble would burst again.
    const int uid = std::exchange(pendingAdBubbleUid_, -1);
    if (!isGiven) return;
    for (const GridCells* const cells : {&board_.Inbox(), &board_.Grid()})
        for (const Shared<GridItem>& item : *cells)
            if (item && item->uid == uid) {
                // Handlers get their own reference, since they may empty the cell that the loop
                // variable refers to. Leaving the loop right after also avoids walking on through
                // a list they may have changed.
                controller_.OnBubbleReleased.Raise(uid, Shared<GridItem>(item));
                break;
            }
    controller_.OnBubbleRemoved.Raise(uid, true);
    BubbleRedeemed.Raise();
}

}  // namespace hearth
