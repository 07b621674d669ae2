/*
 * Carries out purchases of payment rows, and holds the charging that shop products use too.
 * BuyPayment asks the row whether it may be bought now, finds the price for the chosen way of
 * paying, charges it, notes the time, and then picks what to do by purchase key or payment name.
 * The helpers change an item on the board, a bubble, the piggy bank or the wheel directly in the
 * profile; what isn't special gives the awards in the row. Whatever can't be done is thrown as a
 * Refusal.
 */
#include "server/requests/Payments.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "server/core/Awards.h"
#include "server/core/Board.h"
#include "server/requests/Catalog.h"
#include "server/requests/Events.h"
#include "server/requests/Marathon.h"

namespace hearth::server {

namespace {

void CheckVideo(const PurchaseRequest& request) {
    if (Parameter(request, PurchaseParamKey::adPlacementName).empty())
        throw Refusal(ServerResultCode::ADVERTISING_VALIDATION_ERROR, "no video was watched for it");
}

// The item with the uid that came along, on the board where it was played.
Shared<GridItemStructure> ItemOnBoard(Session& session, const PurchaseRequest& request) {
    // A uid that is missing or no number is looked up as 0. An unknown board ends in the same
    // refusal as an unknown item.
    const int uid = ParseInt(Parameter(request, PurchaseParamKey::itemUid)).value_or(0);
    if (const auto board = FindBoard(session.Profile(), request.boardId))
        for (const Shared<GridItemStructure>& item : board->mergeGrid)
            if (item && item->uid == uid) return item;
    throw Refusal(ServerResultCode::ITEM_NOT_FOUND, "no item with uid " + std::to_string(uid));
}

// Creates the parameters on first use and stores them in the item, so what callers write through
// the reference stays there.
FactoryParamsStructure& FactoryOf(GridItemStructure& item) {
    if (!item.factoryParams) item.factoryParams = MakeShared<FactoryParamsStructure>();
    return *item.factoryParams;
}

void RefillGenerator(Session& session, const PurchaseRequest& request) {
    const Shared<GridItemStructure> item = ItemOnBoard(session, request);
    const ItemConfigRecord* const config = session.content.Item(item->itemId);
    if (!config || config->dropsPerRecharge == 0) throw Refusal(ServerResultCode::INVALID_ARGUMENT, "no generator");
    FactoryParamsStructure& factory = FactoryOf(*item);
    // The store is set, not added to: a generator with 3 left and 10 drops per recharge has 10
    // afterwards, not 13. A positive itemsByAdsCount takes the place of the 10.
    factory.storedItems = config->itemsByAdsCount > 0 ? config->itemsByAdsCount : config->dropsPerRecharge;
    factory.onRechargeTill = 0;
}

void FinishCraft(Session& session, const PurchaseRequest& request) {
    FactoryParamsStructure& factory = FactoryOf(*ItemOnBoard(session, request));
    const BenchRecipeConfigRecord* const recipe =
        factory.benchParams ? session.content.Recipe(factory.benchParams->recipeId) : nullptr;
    // A time of 0 means no craft is under way. It is set to 0 below, so the same craft can't be
    // finished twice.
    if (!recipe || factory.onRechargeTill == 0) throw Refusal(ServerResultCode::ILLEGAL_STATE, "nothing is crafted");
    factory.items = session.content.ItemIds(recipe->resultItemsStr);
    factory.storedItems = static_cast<int>(factory.items.size());
    factory.onRechargeTill = 0;
}

// Turns a bubble into a real item with the same uid. The item lands on a random free cell, or in
// the inbox when the board is full, so it isn't lost.
void RedeemBubble(Session& session, const PurchaseRequest& request) {
    const std::optional<Board> board = FindBoard(session.Profile(), request.boardId);
    const int uid = ParseInt(Parameter(request, PurchaseParamKey::itemUid)).value_or(0);
    if (!board) throw Refusal(ServerResultCode::ITEM_NOT_FOUND, "no such board");
    const auto bubble = std::ranges::find_if(board->bubbles, [&](const auto& b) { return b && b->uid == uid; });
    if (bubble == board->bubbles.end()) throw Refusal(ServerResultCode::ITEM_NOT_FOUND, "no such bubble");
    auto item = MakeShared<GridItemStructure>();
    item->uid = uid;
    // Read before the erase, which ends the iterator.
    item->itemId = (*bubble)->itemId;
    board->bubbles.erase(bubble);

    // The draw is among free cells, not all cells: with 4, 9 and 17 free, a draw of 1 means cell
    // 9.
    std::vector<std::size_t> freeCells;
    for (std::size_t cell = 0; cell < board->mergeGrid.size(); ++cell)
        if (!board->mergeGrid[cell]) freeCells.push_back(cell);
    if (freeCells.empty())
        board->inbox.push_back(std::move(item));
    else
        board->mergeGrid[freeCells[static_cast<std::size_t>(
            session.random.Int(0, static_cast<int>(freeCells.size())))]] = std::move(item);
}

// Below minBorder nothing is paid out. The amount goes out as credits before it is set to 0, and
// clearing filledDate lets FillPiggyBank start afresh.
void BreakPiggyBank(Session& session, std::vector<GenericAwardStructure>& awards) {
    const Shared<PiggyBankStructure>& bank = session.Profile().piggyBank;
    if (!bank || bank->currentAmount < bank->minBorder)
        throw Refusal(ServerResultCode::ILLEGAL_STATE, "too little in it");
    awards = Give(session, {{.assetKind = AssetKind::CREDITS, .count = bank->currentAmount}});
    bank->currentAmount = 0;
    bank->filledDate = 0;
}

// A sector of the wheel; its number tells the game where to stop. Whoever pays for a turn gets more.
void SpinWheel(Session& session, AssetKind paidWith, PurchaseResponse& response) {
    const std::vector<FortuneWheelSectorRecord>& sectors = *session.content.Configs().fortuneWheelsConfig;
    if (sectors.empty()) throw Refusal(ServerResultCode::ILLEGAL_STATE, "there is no wheel");
    const auto& sector = sectors[static_cast<std::size_t>(session.random.Int(0, static_cast<int>(sectors.size())))];
    std::vector<GenericAwardStructure> awards = session.content.Awards(sector.reward);
    // A turn for a video counts as paid too. The factor is at least 1, so a parameter of 0 leaves
    // an award of 20 at 20, while 3 makes it 60.
    if (paidWith != AssetKind::FREE)
        for (GenericAwardStructure& award : awards)
            award.count *= std::max(1, session.content.Parameter(NamedParameters::WheelRewardMultiplier));
    response.awards = Give(session, awards);
    // The sector's own number from the config is told, not its index in the list.
    response.purchaseParams[std::string(EnumName(PurchaseParamKey::fortuneWheelSector))] =
        std::to_string(sector.sector);
}

// A row can have several prices, one for each way of paying; the first of the wanted kind counts.
// A kind the row doesn't list is refused, FREE included.
int PriceOf(const Session& session, const PaymentConfigRecord& payment, AssetKind kind) {
    for (const GenericAwardStructure& price : session.content.Prices(payment.priceString, payment.cooldown))
        if (price.assetKind == kind) return price.count;
    throw Refusal(ServerResultCode::INVALID_ARGUMENT, "it is not paid in this way");
}

}  // namespace

std::string Parameter(const PurchaseRequest& request, PurchaseParamKey key) {
    if (!request.purchaseParams) return {};
    const auto found = request.purchaseParams->find(std::string(EnumName(key)));
    return found == request.purchaseParams->end() ? std::string() : found->second;
}

// The count matters only in the default case. A video or cash purchase is merely counted, and
// moneyPurchases is what later opens products of kind FREE_FOR_DONATER. The check for a video
// comes before its count, so a refused one adds nothing.
void Charge(Session& session, const PurchaseRequest& request, AssetKind kind, int count) {
    switch (kind) {
        case AssetKind::FREE:
            return;
        case AssetKind::ADVERTISING:
            CheckVideo(request);
            ++session.account.shop.totalAdsViews;
            return;
        case AssetKind::CASH:
            // There is no store behind this server: everybody is rich here.
            ++session.account.shop.moneyPurchases;
            session.Profile().lastPaymentTime = session.now;
            return;
        default:
            Pay(session, kind, count);
            if (kind == AssetKind::CREDITS) DailyCountsOf(session).done[ProductType::DailyQuest_SpentCredits] += count;
    }
}

void BuyPayment(Session& session, const PurchaseRequest& request, const PaymentConfigRecord& payment,
                PurchaseResponse& response) {
    // A reference into the account, created as 0 for a key not bought before. WhyNotNow needs the
    // old time, and the new one is written only after Charge, so a refused payment leaves it as it
    // was.
    int& boughtAt = session.account.shop.offerPayments[request.purchaseKey];
    const ServerResultCode why = payment.WhyNotNow(session.Profile().level, boughtAt, session.now);
    if (why != ServerResultCode::OK) throw Refusal(why);
    Charge(session, request, request.withdrawKind, PriceOf(session, payment, request.withdrawKind));
    boughtAt = session.now;

    // A marathon step is tried first, since its key would otherwise fall through to the plain
    // awards at the end. An empty list of awards still counts as found. The generator, bench,
    // bubble and battle pass branches leave response.awards untouched, as their effect isn't a
    // list of awards.
    if (const auto awards = TakePaidMarathonStep(session, request.purchaseKey))
        response.awards = *awards;
    else if (request.purchaseKey == "RechargeGenerator.ads")
        RefillGenerator(session, request);
    else if (request.purchaseKey == "RechargeBench.ads")
        FinishCraft(session, request);
    else if (request.purchaseKey == "BubbleItemRedeem.ads" || payment.namePayment == "game.event.bubble.item.redeem")
        RedeemBubble(session, request);
    else if (session.Profile().piggyBank && session.Profile().piggyBank->paymentId == request.purchaseKey)
        BreakPiggyBank(session, response.awards);
    else if (payment.namePayment == "wheel.advertising")
        SpinWheel(session, request.withdrawKind, response);
    else if (payment.namePayment.ends_with("battle.pass.activate.expensive.rewards"))
        ActivateBattlePass(session, request.boardId);
    else
        response.awards = Give(session, session.content.Awards(payment.paymentParams), request.boardId);
}

}  // namespace hearth::server
