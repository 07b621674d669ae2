/*
 * Moves a purchase's price out of the profile and its awards into it, and answers the questions
 * asked about a payment: price, balance, count of earlier payments and reasons to refuse. Awards
 * are added one by one, then the catalogue and the profile that came with them are applied, and
 * last the session is told, so that listeners find all of it in place. The balances live in the
 * profile; changes are saved through PlayerProfileRepository, except where a server profile is
 * handed to ProgressSyncService.
 */
#include "core/GameRegister.h"
#include "core/collections/CollectionUtils.h"
#include "data/model/CurrentBoardContext.h"
#include "data/model/GameBoardParams.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/store/PlayerProfileRepository.h"
#include "data/sync/ProgressSyncService.h"
#include "data/sync/Session.h"
#include "economy/rules/OfferService.h"
#include "economy/rules/PaymentController.h"
#include "economy/rules/PaymentKeys.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/record/LogText.h"
#include "notices/ShopScreens.h"
#include "protocol/record/ProfileRecords.h"
#include "services/rules/analytics/MarketingAnalytics.h"

// What the player has, and how a purchase changes it.
namespace hearth {

namespace {

// Stands in the log below the award or the price that it belongs to.
void LogBalance(std::string_view step, AssetKind kind, int balance) {
    LogMessage(Format("            =0= {0}, {1}:{2}", step, CollectionUtils::enumName(kind), balance));
}

}  // namespace

void PaymentController::Withdraw(const Purchase& purchase) {
    // Subtracts without comparing, so the balance must cover the price beforehand. Other price
    // kinds change no balance here, but the profile is saved all the same.
    if (purchase.order.priceKind == AssetKind::STARS) {
        profile_.AddStars(-purchase.price);
        LogBalance("minus Stars", AssetKind::STARS, profile_.Stars());
        MarketingAnalytics::SendSpendVirtualCurrencyEvent(purchase.order.key, "STARS", purchase.price);
    }
    if (purchase.order.priceKind == AssetKind::CREDITS) {
        profile_.AddCredits(-purchase.price);
        LogBalance("minus Credits", AssetKind::CREDITS, profile_.Credits());
    }
    GameRegister::Get<PlayerProfileRepository>().Save();
}

void PaymentController::ApplyAwards(std::vector<GenericAwardStructure>& awards, const Shared<ProfileStructure>& profile,
                                    const Shared<ProductsCatalogStructure>& catalog) {
    // Before the balances change and before experience is added up, so the screens hear of the
    // awards as they came.
    GameRegister::Get<ShopScreens>().AwaitAwards(awards);
    GenericAwardStructure* experience = nullptr;
    for (GenericAwardStructure& award : awards) {
        // The first experience award collects the others: 10 and 5 leave 15 in the first and 5 in
        // the second. The pointer holds because the vector doesn't grow meanwhile.
        if (award.assetKind != AssetKind::EXPERIENCE)
            ApplyAward(award);
        else if (!experience)
            experience = &award;
        else
            experience->count += award.count;
    }
    // Without a catalogue the offer lists are emptied until the next update, while the profile's
    // own catalogue isn't touched here.
    if (catalog)
        profile_.ApplyProductsCatalog(*catalog);
    else
        GameRegister::Get<OfferService>().UpdateOffers(nullptr);
    if (profile)
        GameRegister::Get<ProgressSyncService>().ApplyProfile(*profile, true);
    else
        GameRegister::Get<PlayerProfileRepository>().Save();
    GameRegister::Get<Session>().OnProfileUpdated(true, true);
}

void PaymentController::ApplyAward(const GenericAwardStructure& award) {
    LogMessage("    =0= OnPurchaseResponse, award: " + LogText(award));
    if (award.assetKind == AssetKind::CREDITS) {
        profile_.AddCredits(award.count);
        LogBalance("AddCredits", AssetKind::CREDITS, profile_.Credits());
    }
    if (award.assetKind == AssetKind::ENERGY) {
        profile_.AddEnergy(award.count);
        LogBalance("AddEnergy", AssetKind::ENERGY, profile_.Energy());
    }
    if (award.assetKind == AssetKind::STARS) {
        profile_.AddStars(award.count);
        LogBalance("AddStars", AssetKind::STARS, profile_.Stars());
        MarketingAnalytics::SendEarnVirtualCurrencyEvent("STARS", award.count);
    }
}

int PaymentController::GetPrice(const Shared<const PaymentResource>& resource, AssetKind kind) {
    if (!resource) return 0;
    // For a video, 1 only means that the price table names it; it is no amount.
    if (kind == AssetKind::ADVERTISING) return resource->ParsePriceTable().contains("ADVERTISING") ? 1 : 0;
    return resource->AmountOf(EnumName(kind));
}

int PaymentController::GetBalance(AssetKind kind) const {
    switch (kind) {
        case AssetKind::CREDITS:
            return profile_.Credits();
        case AssetKind::STARS:
            return profile_.Stars();
        case AssetKind::ENERGY:
            return profile_.Energy();
        default:
            return 0;
    }
}

bool PaymentController::CanAfford(const Shared<const PaymentResource>& resource, AssetKind kind) const {
    return GetBalance(kind) >= GetPrice(resource, kind);
}

bool PaymentController::SpendCredits(int amount) {
    // All or nothing: with 30 credits a call for 50 changes nothing, and one for 30 leaves 0.
    if (profile_.Credits() < amount) return false;
    profile_.AddCredits(-amount);
    GameRegister::Get<PlayerProfileRepository>().Save();
    return true;
}

bool PaymentController::HasOfferPayment(const std::string& key) const {
    return profile_.offerPayments.contains(key);
}

int PaymentController::GetOfferPaymentCount(const std::string& key) const {
    return CollectionUtils::getOrNull(profile_.offerPayments, key);
}

ServerResultCode PaymentController::WhyNotNow(const PaymentResource& payment, int boardId) const {
    const std::int64_t now = GameRegister::Get<ServerClock>().Now();
    // The main board skips this check. On another board the event must be known and unfinished,
    // and `finish` itself is already too late: at 1000 an event that ends at 1000 is refused.
    if (boardId != CurrentBoardContext::MainBoardId) {
        const auto event = profile_.FindGameBoard(boardId);  // the server takes it away at the end
        if (!event || now >= event->finish) return ServerResultCode::GAME_EVENT_VALIDATION_ERROR;
        // Asked ahead of the payment's own rules, so a pass the board already has is reported as
        // bought whatever the player's level.
        if (event->hasBattlePass && PaymentKeys::IsBattlePass(payment.paymentKey))
            return ServerResultCode::ALREADY_PURCHASED;
    }
    return payment.WhyNotNow(profile_.Level(), GetOfferPaymentCount(payment.paymentKey), now);
}

}  // namespace hearth
