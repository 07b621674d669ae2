#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/rules/PurchaseOrder.h"

namespace hearth {

class PlayerProfile;
struct PaidPurchaseRecord;

// Every price is paid here: in crystals, stars or energy, by watching a video, or not at all. The server is first told
// what was played until now, then asked for the purchase; it takes the price and gives what was bought, and its answer
// becomes the player's state.
//
// The player can't touch the game until the answer is there. What was paid by watching a video or with money isn't lost
// with the connection: it is sent again once the server can be reached. What was paid with money isn't lost with the
// game either: it is kept on the device until the server has given it, and the server knows it by its receipt.
//
// What the player has, can afford, spends and gets is in PaymentBalances.cpp.
class PaymentController {
public:
    PaymentController();

    // A shortage that the game knows of isn't sent: the player is led to where there is more, and the order ends with
    // NET_CANCELED. So does one for a video that wasn't watched to its end, and the same again within half a second
    // after the last one: nobody can have seen yet what came of that.
    void PurchaseProduct(PurchaseOrder order);
    // Leaves it to the server whether there is enough.
    void PurchaseResource(PurchaseOrder order);
    // The same, but when stars are missing and can't be bought, it calls `onNotEnoughStars` and says how to get them.
    void BuyResource(PurchaseOrder order, const Action& onNotEnoughStars = nullptr);
    // For real money. The store asks the player first, and calls the thing `name`; then the server gives it.
    void BuyForMoney(PurchaseOrder order, const std::string& name);
    // For the bank and its like: shows the waiting, what was bought if `showsAward`, and what went wrong. An order that
    // says so lets its awards fly itself, when `onDone` is called.
    void BuyProduct(PurchaseOrder order, Callback<void(bool)> onDone = nullptr, bool showsAward = false);
    void BuyOfferwall(const Shared<const ProductStructure>& product);
    // Whoever asks lets it fly to the counters.
    void ReceiveFree(const std::string& key, Callback<void(const PurchaseResponse&)> onSuccess,
                     Callback<void(ServerResultCode)> onError);

    // Buys again what was paid for while the server couldn't be reached, also in an earlier run. Happens by itself when
    // it can.
    void ReplayAll();
    bool HasUnsent() const { return !unsent_.empty(); }
    // The same for what the server refused, such as the pass of an event that was over by then.
    void ReplayRefused();

    // What a response brought, in the one right order: currencies, catalogue, profile, top bar. All experience is
    // summed up in its first award. The top bar doesn't show the awards yet: whoever got them lets them fly there, or
    // calls ShopScreens::ShowAtOnce.
    void ApplyAwards(std::vector<GenericAwardStructure>& awards, const Shared<ProfileStructure>& profile,
                     const Shared<ProductsCatalogStructure>& catalog);

    // 0 when it can't be paid in this way; for a video 1.
    static int GetPrice(const Shared<const PaymentResource>& resource, AssetKind kind);
    int GetBalance(AssetKind kind) const;
    bool CanAfford(const Shared<const PaymentResource>& resource, AssetKind kind) const;
    bool IsNotEnough(const ProductStructure& product, AssetKind kind) const;
    // Leads the player to where there is more of it.
    void ShowNotEnough(AssetKind kind);
    // Without the server: an action of the board tells it. False when there are fewer; then none are taken.
    bool SpendCredits(int amount);

    // When an offer was bought, in server time, as the last catalogue has it.
    bool HasOfferPayment(const std::string& key) const;
    int GetOfferPaymentCount(const std::string& key) const;
    // Whether it can be bought now: OK, or why not. The server asks the same, but when money was paid that is too late.
    ServerResultCode WhyNotNow(const PaymentResource& payment, int boardId = 0) const;

private:
    // An order on its way. Each keeps its own price and callbacks: several may be under way at once.
    struct Purchase {
        PurchaseOrder order;
        std::string receipt;  // for real money
        int price = 0;
        bool isPaid = false;  // by a video or with money: there is no way back
        bool isSent = false;  // the server may know it already
        bool isAnswered = false;
        bool isGivenUp = false;  // whoever asked was told that it failed
    };
    using PurchaseRef = std::shared_ptr<Purchase>;
    struct Ended {
        std::string key;
        double at = 0;
    };

    bool IsSameTap(const PurchaseOrder& order) const;
    void Begin(PurchaseOrder order, int price);
    // On the device, until the server has given it; the store hears of that. False when it is there already.
    static bool Keep(const PaidPurchaseRecord& paid);
    void AwaitServer(const PaidPurchaseRecord& paid);
    void OnPaidLate(const std::string& product, const std::string& receipt);
    // The receipt of a purchase that has not arrived. Whoever buys the same again needn't pay again.
    std::string TakeUnusedReceipt(const std::string& key);
    void SyncAndSend(const PurchaseRef& purchase);
    // None when it can't go now.
    Shared<GameRequest> MakeRequest(const PurchaseRef& purchase);
    void OnAnswer(const PurchaseRef& purchase, const PurchaseResponse& response);
    void OnNoAnswer(const PurchaseRef& purchase, ServerResultCode code);
    void Fail(const PurchaseRef& purchase, ServerResultCode code, const std::string& message = {});
    void ShowLate(const std::string& key, const std::vector<GenericAwardStructure>& awards);
    // What a lost answer would have said of the shop.
    void RenewCatalog();

    void Withdraw(const Purchase& purchase);
    void ApplyAward(const GenericAwardStructure& award);

    PlayerProfile& profile_;
    Ended last_;                        // whatever came of it
    std::vector<PurchaseRef> unsent_;   // paid, and waiting for the server to be reached
    std::vector<PurchaseRef> refused_;  // paid with money, and waiting for a better time
    bool isCatalogOld_ = false;         // the server may have given what it still offers
};

}  // namespace hearth
