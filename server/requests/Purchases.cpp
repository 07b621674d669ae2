#include <algorithm>
#include <climits>
#include <utility>

#include "engine/base/Text.h"
#include "protocol/message/ShopMessages.h"
#include "server/core/Awards.h"
#include "server/core/Board.h"
#include "server/core/History.h"
#include "server/requests/Catalog.h"
#include "server/requests/Marathon.h"
#include "server/requests/Payments.h"
#include "server/requests/Requests.h"

// The server knows what a thing costs and what it gives. Of the request only the key, the way of paying and the
// parameters count.
namespace hearth::server {

namespace {

struct ForSale {
    CatalogSectionId section;
    Shared<ProductStructure> product;
    Shared<PurchaseVariantStructure> variant;
};

std::optional<ForSale> FindProduct(Session& session, const PurchaseRequest& request) {
    const Shared<ProductsCatalogStructure> catalog = LastCatalogOf(session);
    std::optional<ForSale> found;
    for (const Shared<CatalogSectionStructure>& section : catalog->catalogSections) {
        std::vector<Shared<ProductStructure>> products = section->products;
        if (section->forcedRefreshProduct) products.push_back(section->forcedRefreshProduct);
        for (const Shared<ProductStructure>& product : products)
            for (const Shared<PurchaseVariantStructure>& variant : product->purchaseMethodVariants)
                if (variant->purchaseKey == request.purchaseKey &&
                    (!found || variant->price->assetKind == request.withdrawKind))
                    found = ForSale{section->sectionId, product, variant};
    }
    return found;
}

// What was paid with a video or with money the player can't get back, so the game sends such a purchase until it has an
// answer. When only the answer was lost, real money is known by its receipt, also if the player goes on with another
// profile since. A video comes again without its number.
bool WasGivenAlready(Session& session, const PurchaseRequest& request) {
    if (request.extraParams) {
        const bool wasGiven = session.accounts.KnowsReceipt(*request.extraParams);
        session.account.shop.receipts.insert(*request.extraParams);
        return wasGiven;
    }
    return Parameter(request, PurchaseParamKey::purchaseNum).empty() && History(session).TakeVideo(request.purchaseKey);
}

// Whoever heard no answer and buys the same again does so under the same number. A number that isn't counted any more
// is of another day, and another device counts what it has heard of itself. Remembers the purchase for the next time.
bool IsSameAgain(Session& session, const PurchaseRequest& request, const ForSale& sale) {
    const std::string number = Parameter(request, PurchaseParamKey::purchaseNum);
    const std::string purchase = Format("{0}, {1}, {2}", session.device, request.purchaseKey, number);
    const bool isCounted = ParseInt(number).value_or(INT_MAX) <= sale.product->FirstVariant()->quantity;
    return std::exchange(session.account.shop.lastPurchase, purchase) == purchase && isCounted;
}

std::vector<GenericAwardStructure> BuyProduct(Session& session, const PurchaseRequest& request, const ForSale& sale) {
    const AssetKind kind = sale.variant->price->assetKind;
    if (kind != request.withdrawKind) throw Refusal(ServerResultCode::INVALID_ARGUMENT, "it is not paid in this way");
    // Each video that was watched pays for something.
    if (kind != AssetKind::ADVERTISING && IsSameAgain(session, request, sale)) return sale.product->content;
    if (sale.variant->IsSoldOut()) throw Refusal(ServerResultCode::PRODUCT_LIMIT_REACHED);
    if (const Shared<ProductRequirementStructure>& requirement = sale.product->productRequirement)
        if (requirement->current < requirement->required)
            throw Refusal(ServerResultCode::VALIDATION_ERROR, "not earned yet");
    if (sale.product->productType == ProductType::DailyQuest_Main) CheckDailyQuests(session);
    if (kind == AssetKind::FREE_FOR_DONATER && session.account.shop.moneyPurchases == 0)
        throw Refusal(ServerResultCode::IS_NOT_DONATER);

    // The next sale comes by itself when the last one has ended.
    const bool isDue =
        sale.product->productType == ProductType::FlashSaleRefresh && session.now >= session.account.shop.flashSaleEnds;
    Charge(session, request, kind, isDue ? 0 : sale.variant->price->count);
    if (sale.product->productType == ProductType::Marathon) return TakeMarathonStep(session);
    if (sale.product->productType == ProductType::FlashSaleRefresh) {
        ShopState& shop = session.account.shop;
        if (kind == AssetKind::ADVERTISING) {
            shop.flashSaleRefreshes = sale.variant->quantity + 1;
            shop.flashSaleDay = session.Day();
        } else {
            CountPurchase(session, sale.section, *sale.variant);
        }
        RenewFlashSale(session);
        return {};
    }
    CountPurchase(session, sale.section, *sale.variant);
    session.account.shop.offerPayments[request.purchaseKey] = session.now;
    // What costs nothing is asked for with the board that is played, also at an event, where it would end with that.
    return Give(session, sale.product->content, kind == AssetKind::FREE ? MainBoard : request.boardId);
}

void Buy(Session& session, const PurchaseRequest& request, PurchaseResponse& response) {
    response.purchaseKey = request.purchaseKey;
    if (!Parameter(request, PurchaseParamKey::adPlacementName).empty()) session.paidByVideo = request.purchaseKey;
    if (WasGivenAlready(session, request)) return;
    if (const auto sale = FindProduct(session, request)) {
        response.awards = BuyProduct(session, request, *sale);
        return;
    }
    const PaymentConfigRecord* const payment = session.content.Payment(request.purchaseKey);
    if (!payment || !payment->isActive)
        throw Refusal(ServerResultCode::ITEM_NOT_FOUND, "nothing is sold under this key");
    BuyPayment(session, request, *payment, response);
}

}  // namespace

void AddPurchases(Requests& requests) {
    requests.On<PurchaseRequest, PurchaseResponse>(Buy);
}

}  // namespace hearth::server
