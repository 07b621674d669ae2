/*
 * Takes orders for products, resources, free gifts and real-money payments, checks what the device
 * can know, and wraps each in a shared Purchase that travels to the server and back. Begin and
 * BuyForMoney both lead to SyncAndSend, where MakeRequest builds the request, OnAnswer books a
 * reply and OnNoAnswer deals with a missing one. Paid purchases that can't get through wait in
 * unsent_ until ReplayAll; refused ones with a receipt wait in refused_. last_ and isCatalogOld_
 * carry the outcome over to the next tap and the next profile update.
 */
#include "economy/rules/PaymentController.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "core/collections/CollectionUtils.h"
#include "core/logging/MobileLogger.h"
#include "core/time/TimeUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/AssetKinds.h"
#include "data/store/LocalStore.h"
#include "data/store/PaidPurchasesTable.h"
#include "data/sync/AskServer.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/PaymentKeys.h"
#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/outside/OutsideServices.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/MessageBoxService.h"
#include "notices/PurchaseErrorMessages.h"
#include "notices/ShopScreens.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/ProfileRecords.h"
#include "services/rules/ads/AdPlacement.h"
#include "services/rules/ads/AdvertisingBehaviour.h"
#include "services/rules/analytics/MarketingAnalytics.h"
#include "services/rules/analytics/StatsEventReporter.h"

namespace hearth {

namespace {

// Counted from the moment OnAnswer or OnNoAnswer ran, not from the tap before.
constexpr double SecondsOfOneTap = 0.5;
constexpr double SecondsToSeeWhatCame = 3;

std::string Name(PurchaseParamKey key) {
    return std::string(EnumName(key));
}

LoadingOverlay& Overlay() {
    return GameRegister::Get<LoadingOverlay>();
}

bool IsServerReachable() {
    return GameRegister::Get<NetworkMonitor>().IsServerReachable();
}

// Begin marks such an order as paid, so it survives a lost connection. With the placement Void the
// same price kinds count as an ordinary order, and no video is asked for.
bool IsPaidByVideo(const PurchaseOrder& order) {
    return (order.priceKind == AssetKind::ADVERTISING || order.priceKind == AssetKind::ADS_VIEWS) &&
           order.placement != AdPlacementKind::Void;
}

int PriceOf(const ProductStructure& product, AssetKind kind) {
    const Shared<PriceStructure> price = product.PriceFor(kind);
    return price ? price->count : 0;
}

// The overlay goes first: BuyProduct may have shown it already, and nothing is sent from here.
// last_ stays untouched, so further quick taps don't lengthen the half second.
void Cancel(const PurchaseOrder& order) {
    Overlay().Hide();
    order.onError(ServerResultCode::NET_CANCELED);
}

// A video counts for one purchase, and only for the one that it was shown for.
bool TakeWatchedVideo(const PurchaseOrder& order) {
    AdvertisingBehaviour& ads = GameRegister::Get<AdvertisingBehaviour>();
    const std::string name = AdPlacement::Name(order.placement);
    // A video watched for another placement doesn't match, and Begin then cancels the order. The
    // event is sent either way.
    const bool isWatched = ads.GetRewardPlacementName() == name;
    GameRegister::Get<StatsEventReporter>().SendEvent(
        "Advertising", {{isWatched ? "FinishRewardedVideo" : "NotConfirmedRewardedVideo", name}});
    if (isWatched && order.priceKind == AssetKind::ADVERTISING) ads.ClearRewardPlacement();
    return isWatched;
}

}  // namespace

PaymentController::PaymentController() : profile_(GameRegister::Get<PlayerProfile>()) {
    // A recovered sync and an updated profile both set the waiting purchases going. With nothing
    // in unsent_ a replay does nothing, so it doesn't matter if both come.
    GameRegister::Get<ProgressSyncService>().RecoverStatusChanged.Add([this](SyncRecoveryStatus status) {
        if (status == SyncRecoveryStatus::Succeeded) ReplayAll();
    });
    GameRegister::Get<Session>().ProfileUpdated.Add([this](bool, bool) {
        ReplayAll();
        RenewCatalog();
    });
    GameRegister::Get<Session>().AccountRenewed.Add([this](const EnterAccountStructure& account) {
        if (!account.productsCatalog) return;
        // It doesn't count for today what was played since.
        isCatalogOld_ |= GameRegister::Get<ProgressSyncService>().HasPendingSync();
        // The flag stays set on the path below, so RenewCatalog fetches the whole catalogue at the
        // next profile update.
        if (!isCatalogOld_) return GameRegister::Get<CatalogService>().Apply(*account.productsCatalog);
        // The rest comes later. But nobody may pay once more for what another device has bought.
        profile_.offerPayments = account.productsCatalog->offerPayments;
    });
    // Payments kept from an earlier run wait in unsent_ for ReplayAll. They are loaded, and the
    // listener is added, before the store starts, so that whatever it reports on starting is
    // heard.
    for (const PaidPurchaseRecord& paid : GameRegister::Get<PaidPurchasesTable>().All()) AwaitServer(paid);
    StoreGateway& store = *OutsideServices::Get().store;
    store.PaidLate.Add(this, &PaymentController::OnPaidLate);
    Guard([&] { store.Start(); }, [] { return "start of the store"; });
}

// --- What can be bought ---

void PaymentController::PurchaseProduct(PurchaseOrder order) {
    const ProductStructure& product = *order.product;
    if (order.key.empty()) order.key = product.PurchaseKey();
    if (IsSameTap(order)) return Cancel(order);
    if (IsNotEnough(product, order.priceKind)) {
        ShowNotEnough(order.priceKind);
        return order.onError(ServerResultCode::NET_CANCELED);
    }
    if (order.parameters.empty()) {
        const auto variant = product.FirstVariant();
        // One above the variant's quantity: 2 is sent as "3". When the caller has set parameters
        // of their own, no number is added.
        order.parameters[Name(PurchaseParamKey::purchaseNum)] = variant ? std::to_string(variant->quantity + 1) : "";
    }
    // The board of the first award wins over one that the caller has put into the order.
    if (const auto award = product.FirstAward()) order.boardId = award->boardId;
    order.amount = PriceOf(product, order.priceKind);
    const int price = order.amount;
    Begin(std::move(order), price);
}

void PaymentController::PurchaseResource(PurchaseOrder order) {
    order.key = order.resource->paymentKey;
    if (IsSameTap(order)) return Cancel(order);
    // Read before the call to Begin, because arguments are evaluated in no fixed order and the
    // move could have emptied order.resource by then.
    const int price = GetPrice(order.resource, order.priceKind);
    Begin(std::move(order), price);
}

void PaymentController::BuyResource(PurchaseOrder order, const Action& onNotEnoughStars) {
    // At a price of 50 with 30 stars, 20 are missing and the hint says so. With 50 stars or more
    // the result is zero or below and the order goes on.
    const int missing = GetPrice(order.resource, AssetKind::STARS) - profile_.Stars();
    if (order.priceKind != AssetKind::STARS || GameSettings::IsCoinsSectionEnabled || missing <= 0)
        return PurchaseResource(std::move(order));
    onNotEnoughStars();
    Overlay().Hide();
    GameRegister::Get<MessageBoxService>().ShowMessage(
        LocalizedText::Localize("NotEnoughStarsTitle"),
        LocalizedText::Localize("NotEnoughStarsHint", std::to_string(missing)));
    order.onError(ServerResultCode::NET_CANCELED);
}

// Overwrites both callbacks of the order, so the caller hears of the end through onDone, before
// the awards or the error are shown. An order without a product must have a resource, since
// PurchaseResource reads its key from there.
void PaymentController::BuyProduct(PurchaseOrder order, Callback<void(bool)> onDone, bool showsAward) {
    Overlay().ShowFaded(1, 1);
    order.onSuccess = [=](const PurchaseResponse& response) {
        onDone(true);
        ShopScreens& screens = GameRegister::Get<ShopScreens>();
        if (showsAward) screens.ShowBought(response.awards);
        screens.RefreshShop();
    };
    // Tells OnAnswer that the callback above shows the awards; otherwise ShowAtOnce would bring
    // them a second time. A flag that the caller has set is kept.
    order.showsAwards |= showsAward;
    order.onError = [=](ServerResultCode code) {
        onDone(false);
        PurchaseErrorMessages::ShowError(code);
    };
    if (order.product)
        PurchaseProduct(std::move(order));
    else
        PurchaseResource(std::move(order));
}

void PaymentController::BuyOfferwall(const Shared<const ProductStructure>& product) {
    PurchaseProduct(
        {.product = product,
         .priceKind = AssetKind::OFFERWALL_CREDITS,
         .showsAwards = true,
         .onSuccess =
             [](const PurchaseResponse& response) { GameRegister::Get<ShopScreens>().ShowBought(response.awards); },
         .onError = [](ServerResultCode code) { PurchaseErrorMessages::ShowError(code); }});
}

// Goes straight to Begin, without the check for a repeated tap. As the order has neither product
// nor resource, its request carries no purchaseParams the first time.
void PaymentController::ReceiveFree(const std::string& key, Callback<void(const PurchaseResponse&)> onSuccess,
                                    Callback<void(ServerResultCode)> onError) {
    LogMessage("=0= try receive purchase by free: " + key);
    Begin({.key = key,
           .priceKind = AssetKind::FREE,
           .boardId = GameRegister::Get<CurrentBoardContext>().BoardId,
           .amount = 1,
           .showsAwards = true,
           .onSuccess = std::move(onSuccess),
           .onError = std::move(onError)},
          0);
}

// Kinds without a counter are left to the server. With one, 40 against a price of 50 is a
// shortage, and 50 is enough.
bool PaymentController::IsNotEnough(const ProductStructure& product, AssetKind kind) const {
    return InfoOf(kind).hasCounter && GetBalance(kind) < PriceOf(product, kind);
}

void PaymentController::ShowNotEnough(AssetKind kind) {
    Overlay().Hide();
    GameRegister::Get<ShopScreens>().ShowNotEnough(kind);
}

// --- The road to the server and back ---

// The answer comes between two taps of an unsteady finger. But nobody watches a video by mistake.
bool PaymentController::IsSameTap(const PurchaseOrder& order) const {
    // After an answer at 10.0 s the same key is turned away at 10.3 s and accepted at 10.5 s.
    // Another key passes at once, since last_ remembers a single one.
    return order.key == last_.key && Clock::Get().Time() < last_.at + SecondsOfOneTap && !IsPaidByVideo(order);
}

void PaymentController::Begin(PurchaseOrder order, int price) {
    const bool isPaidByVideo = IsPaidByVideo(order);
    if (isPaidByVideo) {
        if (!TakeWatchedVideo(order)) return Cancel(order);
        // Put among the parameters so that a second try carries it too: MakeRequest keeps this one
        // when it drops others.
        order.parameters[Name(PurchaseParamKey::adPlacementName)] = AdPlacement::Name(order.placement);
    }
    // Held by a shared pointer because the callbacks of the request outlive this call and work on
    // the same flags.
    SyncAndSend(
        std::make_shared<Purchase>(Purchase{.order = std::move(order), .price = price, .isPaid = isPaidByVideo}));
}

// Nobody is asked to pay while the server can't give.
void PaymentController::BuyForMoney(PurchaseOrder order, const std::string& name) {
    order.key = order.resource->paymentKey;
    order.priceKind = AssetKind::CASH;
    const auto purchase = std::make_shared<Purchase>(Purchase{.order = std::move(order)});
    // A receipt left in unsent_ or refused_ stands for money already paid, so the purchase goes
    // straight to the server and the store isn't asked again.
    purchase->receipt = TakeUnusedReceipt(purchase->order.key);
    purchase->isPaid = !purchase->receipt.empty();
    if (purchase->isPaid) return SyncAndSend(purchase);

    // One hold shared by the callbacks, let go by whichever ends the wait. While the overlay is
    // held OnPaidLate puts off its replay, so a receipt that also arrives as the answer here isn't
    // sent from both places.
    const auto waiting = std::make_shared<Holds::Hold>(Overlay().Hold());
    const auto fail = [=, this](ServerResultCode code, const std::string& message = {}) {
        *waiting = nullptr;
        Fail(purchase, code, message);
    };
    const Callback<void(const StoreGateway::Result&)> answer([=, this](const StoreGateway::Result& result) {
        Overlay().ShowFaded(1, 1);
        if (result.outcome == StoreGateway::Outcome::Cancelled) return fail(ServerResultCode::PURCHASE_CANCELED);
        if (result.outcome == StoreGateway::Outcome::Failed)
            return fail(ServerResultCode::PURCHASE_ERROR, result.error);
        // There is no way back from here: isPaid makes MakeRequest and OnNoAnswer put the purchase
        // into unsent_ instead of dropping it.
        purchase->isPaid = true;
        purchase->receipt = result.receipt;
        // The store may just have told of it as paid late.
        std::erase_if(unsent_, [&](const PurchaseRef& one) { return one->receipt == result.receipt; });
        // Comes before the request, so that a game which ends while waiting for the server can
        // find the receipt at its next start.
        Keep({purchase->order.key, purchase->receipt, purchase->order.boardId});
        SyncAndSend(purchase);
        *waiting = nullptr;
    });
    // Another device may have bought it.
    GameRegister::Get<ProgressSyncService>().SetNeedsSync();
    GameRegister::Get<ProgressSyncService>().SyncIfNeedAndThen(
        [=, this] {
            if (!IsServerReachable()) return fail(ServerResultCode::NET_CONNECT_ERROR);
            // Asked after the sync, to judge by the newest state, and before the store, while a
            // refusal still costs the player nothing.
            const ServerResultCode why = WhyNotNow(*purchase->order.resource, purchase->order.boardId);
            if (why != ServerResultCode::OK) return fail(why);
            Overlay().Block();
            const bool isAsked = Guard([&] { OutsideServices::Get().store->Buy(purchase->order.key, name, answer); },
                                       [] { return "asking the store"; });
            // If the store couldn't be asked, no answer is to be expected, and without this the
            // hold would stay and the order would have no end.
            if (!isAsked) fail(ServerResultCode::PURCHASE_ERROR);
        },
        [=](ServerResultCode code) { fail(code); });
}

// The flush comes before MarkKept: if the store closed the purchase first and the game ended in
// between, the payment could be lost. When the flush fails the store isn't told. The result says
// whether the receipt was new to the table, not whether it was written.
bool PaymentController::Keep(const PaidPurchaseRecord& paid) {
    const bool isNews = GameRegister::Get<PaidPurchasesTable>().Add(paid);
    if (GameRegister::Get<LocalStore>().Flush())
        Guard([&] { OutsideServices::Get().store->MarkKept(paid.receipt); }, [] { return "closing a purchase"; });
    return isNews;
}

// Given up from the start, because nobody is waiting for it: OnAnswer then reports through
// ShowLate, or through ShowError on a first refusal.
void PaymentController::AwaitServer(const PaidPurchaseRecord& paid) {
    unsent_.push_back(std::make_shared<Purchase>(
        Purchase{.order = {.key = paid.key, .priceKind = AssetKind::CASH, .boardId = paid.boardId},
                 .receipt = paid.receipt,
                 .isPaid = true,
                 .isGivenUp = true}));
}

// The player may be in the middle of something; and while they buy, the store may answer them with this very receipt.
void PaymentController::OnPaidLate(const std::string& product, const std::string& receipt) {
    const PaidPurchaseRecord paid{.key = product, .receipt = receipt};
    // A receipt that the table knows is being dealt with already, so a repeated report ends here.
    if (!Keep(paid)) return;
    AwaitServer(paid);
    const auto isBusy = [] {
        return !GameRegister::Get<Session>().IsProfileReady() || Overlay().IsHeld() ||
               GameRegister::Get<ShopScreens>().IsBusy();
    };
    // Just the sending waits. The purchase is in unsent_ already, where TakeUnusedReceipt can find
    // it and an earlier ReplayAll may send it.
    Wait::While(isBusy, [this] { ReplayAll(); });
}

std::string PaymentController::TakeUnusedReceipt(const std::string& key) {
    // Unsent purchases are searched before refused ones. Those paid by video have no receipt and
    // are passed over.
    for (std::vector<PurchaseRef>* const waiting : {&unsent_, &refused_}) {
        const auto paid = std::ranges::find_if(
            *waiting, [&](const PurchaseRef& one) { return !one->receipt.empty() && one->order.key == key; });
        if (paid == waiting->end()) continue;
        const std::string receipt = (*paid)->receipt;
        // Taken out of its list, so that one receipt travels with one purchase.
        waiting->erase(paid);
        return receipt;
    }
    return {};
}

// Used by first tries and replays alike; the flags in the purchase tell the three callbacks which
// of them it is.
void PaymentController::SyncAndSend(const PurchaseRef& purchase) {
    AskServer<PurchaseResponse>([=, this] { return MakeRequest(purchase); },
                                [=, this](const PurchaseResponse& response) { OnAnswer(purchase, response); },
                                [=, this](ServerResultCode code) { OnNoAnswer(purchase, code); });
}

Shared<GameRequest> PaymentController::MakeRequest(const PurchaseRef& purchase) {
    const PurchaseOrder& order = purchase->order;
    // What costs nothing is tried in any case.
    if (order.priceKind != AssetKind::FREE && !IsServerReachable()) {
        if (!purchase->isPaid) {
            Fail(purchase, ServerResultCode::NET_CONNECT_ERROR);
            return nullptr;
        }
        // Parked without calling Fail: the callbacks stay, so whoever asked still gets the answer
        // after the replay, unless they were told of a failure before.
        unsent_.push_back(purchase);
        Wait::While([] { return !IsServerReachable(); }, [this] { ReplayAll(); });
        return nullptr;
    }

    const auto request = MakeShared<PurchaseRequest>();
    request->purchaseKey = order.key;
    request->withdrawKind = order.priceKind;
    request->clientLocalTime = TimeUtils::NowText();
    request->boardId = order.boardId;
    if (!purchase->receipt.empty()) request->extraParams = purchase->receipt;
    // Set while the request is being built, before anyone knows whether it gets through, because
    // from then on the server may have it.
    if (!std::exchange(purchase->isSent, true)) {
        if (order.product) request->productType = order.product->productType;
        request->amount = order.amount;
        if (order.product || order.resource) request->purchaseParams = order.parameters;
    } else {
        // Without its number the server knows that it may have given this already.
        request->purchaseParams = order.parameters;
        // Of a purchaseNum "3" and an adPlacementName, the placement alone remains. Product type
        // and amount aren't filled in on this path either.
        std::erase_if(*request->purchaseParams, [](const auto& parameter) {
            return parameter.first != Name(PurchaseParamKey::adPlacementName) &&
                   parameter.first != Name(PurchaseParamKey::itemUid);
        });
    }
    return request;
}

void PaymentController::OnAnswer(const PurchaseRef& purchase, const PurchaseResponse& response) {
    // Set before the steps that could fail: if handling the answer breaks off, OnNoAnswer sees
    // this and doesn't queue again what the server has already decided.
    purchase->isAnswered = true;
    last_ = {purchase->order.key, Clock::Get().Time()};
    if (!response.IsOk()) {
        // Whoever paid keeps the receipt for another time, and hears of it once.
        const bool isNews = GameRegister::Get<PaidPurchasesTable>().MarkRefused(purchase->receipt);
        // A purchase that is still waited for reports its error through onError in Fail. One given
        // up has no callback left, so the message is shown here.
        if (isNews && purchase->isGivenUp) PurchaseErrorMessages::ShowError(response.ResultCode());
        if (!purchase->receipt.empty()) refused_.push_back(purchase);
        Fail(purchase, response.ResultCode(), response.errMessage);
        // On another device it may have been bought: then it would be offered, and refused, again and again.
        if (response.productsCatalog) GameRegister::Get<CatalogService>().Apply(*response.productsCatalog);
        return;
    }

    const AssetKind kind = purchase->order.priceKind;
    LogMessage(Format("=0= OnPurchaseResponse, SUCCESS, {0}: {1}, priceKind: {2}",
                      purchase->order.resource ? "resource" : "product", purchase->order.key,
                      CollectionUtils::enumName(kind)));
    // A copy, because ApplyAwards takes the awards by non-const reference and sums up the
    // experience in them; the callback and the screens below then see the same result.
    PurchaseResponse answer = response;
    // Otherwise the next start would load the receipt and send it again.
    GameRegister::Get<PaidPurchasesTable>().Remove(purchase->receipt);
    Withdraw(*purchase);
    ApplyAwards(answer.awards, answer.profileStructure, answer.productsCatalog);
    GameRegister::Get<ServerClock>().SetServerTime(answer.serverTime);
    // The purchase has succeeded by now, so a failure in the steps below must not reach the caller
    // as an error.
    purchase->order.onError = nullptr;
    // The callback is taken out before it runs, so it runs once. If it fails, ShowAtOnce shows the
    // awards even for an order that meant to show them itself.
    const bool isShown = Guard([&] { std::exchange(purchase->order.onSuccess, nullptr)(answer); },
                               [&] { return "after the purchase of " + purchase->order.key; });
    if (purchase->isGivenUp)
        ShowLate(purchase->order.key, answer.awards);
    else if (!purchase->order.showsAwards || !isShown)
        GameRegister::Get<ShopScreens>().ShowAtOnce(answer.awards);

    // Orders priced in ADS_VIEWS end here too.
    if (kind != AssetKind::ADVERTISING) return;
    const int total = answer.productsCatalog ? answer.productsCatalog->totalAdsViewsCount : 0;
    MarketingAnalytics::SendAdWatchedEvent(AdPlacement::Name(purchase->order.placement));
    MarketingAnalytics::SendAdWatchedTotalCountEvent(total);
    MarketingAnalytics::SendAdWatchedMultiplesOfTimeEvent(total);
}

// Also when the answer could not be taken over.
void PaymentController::OnNoAnswer(const PurchaseRef& purchase, ServerResultCode code) {
    last_ = {purchase->order.key, Clock::Get().Time()};
    // Once a request has been built, silence leaves open whether the server gave the goods, so the
    // catalogue counts as old until it is renewed.
    isCatalogOld_ |= purchase->isSent;
    // Queued and failed together: the player hears of the failure now, and a later replay that
    // succeeds is announced by ShowLate. What wasn't paid beforehand isn't tried again.
    if (purchase->isPaid && !purchase->isAnswered) unsent_.push_back(purchase);
    Fail(purchase, code);
}

void PaymentController::Fail(const PurchaseRef& purchase, ServerResultCode code, const std::string& message) {
    const std::string text = "=0= OnPurchaseResponse error: " + CollectionUtils::enumName(code) +
                             (message.empty() ? "" : ", " + OneLine(message));
    if (code == ServerResultCode::PURCHASE_CANCELED)
        MobileLogger::Log(text, true);  // as the player wished
    else
        MobileLogger::Error(text, true);
    // From here on neither callback can be reached: a purchase that arrives later doesn't call
    // someone who was told it failed, and a second failure doesn't tell them twice.
    purchase->isGivenUp = true;
    purchase->order.onSuccess = nullptr;
    std::exchange(purchase->order.onError, nullptr)(code);
}

// Nobody waits for it any more, so the player is told here. When only the answer had been lost, the server names
// nothing: then the counters show what they hadn't heard of.
void PaymentController::ShowLate(const std::string& key, const std::vector<GenericAwardStructure>& awards) {
    ShopScreens& screens = GameRegister::Get<ShopScreens>();
    // The first board with a battle pass lends its title to the message. Without one the message
    // is left out, but the awards are still shown.
    const auto event =
        std::ranges::find_if(profile_.gameBoards, [](const auto& board) { return board->hasBattlePass; });
    if (PaymentKeys::IsBattlePass(key) && event != profile_.gameBoards.end())
        GameRegister::Get<MessageBoxService>().ShowMessage(
            LocalizedText::Localize("BattlePassBought"),
            LocalizedText::Localize("BattlePassBoughtLate", LocalizedText::Localize((*event)->titleKey)));
    if (!awards.empty())
        screens.ShowBought(awards);
    else
        GameRegister::Get<Session>().OnProfileUpdated(true, true);
    screens.RefreshShop();
}

void PaymentController::ReplayAll() {
    // The list is emptied first because SyncAndSend can lead to MakeRequest or OnNoAnswer, which
    // push into unsent_; that would break a loop over the member itself.
    for (const PurchaseRef& purchase : std::exchange(unsent_, {})) SyncAndSend(purchase);
}

// Not at once. Whoever was told that it failed may tap again before they see that it didn't: by the old catalogue that
// purchase has the same number, and the server takes nothing for it.
void PaymentController::RenewCatalog() {
    // Cleared at once, so that further profile updates during the wait don't start requests of
    // their own. The second callback below sets it again, and a later update then tries anew.
    if (!std::exchange(isCatalogOld_, false)) return;
    Wait::ForSeconds(SecondsToSeeWhatCame, [this] {
        GameRegister::Get<CatalogService>().RequestCatalog(nullptr, [this] { isCatalogOld_ = true; });
    });
}

void PaymentController::ReplayRefused() {
    // Emptied before the loop as in ReplayAll, since a purchase that is refused again goes back
    // into refused_.
    for (const PurchaseRef& purchase : std::exchange(refused_, {})) SyncAndSend(purchase);
}

}  // namespace hearth
