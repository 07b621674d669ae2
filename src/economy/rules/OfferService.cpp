/*
 * Turns the catalogue's offer section into two lists, ordinary and instant offers, and decides
 * when an ordinary one opens. New catalogues reach UpdateOffers through the profile's
 * CatalogChanged event, and both lists are rebuilt from nothing. Tick drives two independent ways
 * of opening, one after idle time and one for fresh offers, while the log-in and taps without
 * energy come in by calls. What was seen or shown is kept by key outside the lists, so it can
 * outlive a rebuild. Instant energy goes through the server: synchronise first, then ask
 * CatalogService.
 */
#include "economy/rules/OfferService.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "data/sync/ProgressSyncService.h"
#include "economy/rules/CatalogService.h"
#include "economy/rules/PaymentKeys.h"
#include "economy/rules/PopupQueue.h"
#include "economy/rules/promotions/LimitedOffers.h"
#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/ui/Input.h"
#include "net/NetworkMonitor.h"
#include "notices/ShopScreens.h"
#include "protocol/message/ShopMessages.h"

namespace hearth {

namespace {

constexpr int ReminderPause = 60, ReportPause = 5;  // seconds
constexpr double QuietStart = 60;                   // seconds without reminders

std::int64_t Now() {
    return GameRegister::Get<ServerClock>().Now();
}

ShopScreens& Screens() {
    return GameRegister::Get<ShopScreens>();
}

bool Open(const OfferData& offer) {
    return Screens().ShowOffer(std::string(offer.key));  // the offers may change meanwhile
}

}  // namespace

OfferService::OfferService() {
    profile_.CatalogChanged.Add([this] { UpdateOffers(profile_.GetCatalogSection(CatalogSectionId::Offers)); });
}

void OfferService::Init() {
    if (!std::exchange(isInitialized_, true))
        client_.Subscribe<ProductsCatalogPush>([this](const ProductsCatalogPush& push) {
            // Goes only to the profile; its CatalogChanged event brings the offers back to
            // UpdateOffers.
            if (push.productsCatalog) profile_.ApplyProductsCatalog(*push.productsCatalog);
        });
    UpdateOffers(profile_.GetCatalogSection(CatalogSectionId::Offers));
}

void OfferService::UpdateOffers(const Shared<CatalogSectionStructure>& section) {
    // References, pointers and iterators into either list end here, so nobody may hold one across
    // a catalogue change.
    offers_.clear();
    instantOffers_.clear();
    GameRegister::Get<DiscountOfferService>().ClearDiscountOffer();
    if (section)
        for (const Shared<ProductStructure>& product : section->products)
            // One that can't be read costs the player only itself.
            Guard([&] { Take(OfferData::FromProduct(*product)); }, [] { return "an offer of the catalogue"; });
    // Turns of offers that are gone are dropped; one that comes back counts as never shown, though
    // `seenKeys_` still keeps it from being fresh.
    std::erase_if(shownKeys_, [&](const std::string& key) {
        return std::ranges::find(offers_, key, &OfferData::key) == offers_.end();
    });
    OffersChanged.Raise();
}

void OfferService::Take(OfferData offer) {
    const auto payment = GameRegister::Get<ResourceManager>().GetPayment(offer.purchaseKey);
    if (payment && payment->paymentType == BankProductType::DISCOUNT_OFFER)  // it has a window and a button of its own
        return GameRegister::Get<DiscountOfferService>().SetDiscountOffer({offer.purchaseKey, offer.expiryTime});
    // The server may send a seen offer as fresh again; as long as this service lives it stays
    // seen.
    if (seenKeys_.contains(offer.key)) offer.fresh = false;
    (PaymentKeys::IsInstantOffer(offer.key) ? instantOffers_ : offers_).push_back(std::move(offer));
}

bool OfferService::IsActive(const OfferData& offer) const {
    return offer.expiryTime > Now();
}

std::vector<OfferData> OfferService::ActiveOffers() const {
    std::vector<OfferData> active;
    std::ranges::copy_if(offers_, std::back_inserter(active),
                         [this](const OfferData& offer) { return IsActive(offer); });
    // Sorts the copy; `offers_` keeps the catalogue's order, by which the searches below take the
    // first match.
    std::ranges::sort(active, {}, &OfferData::expiryTime);
    return active;
}

void OfferService::MarkSeen(OfferData& offer) {
    offer.fresh = false;
    seenKeys_.insert(offer.key);
}

Shared<ProductStructure> OfferService::ProductOf(const OfferData& offer) const {
    if (const auto section = profile_.GetCatalogSection(CatalogSectionId::Offers))
        for (const Shared<ProductStructure>& product : section->products)
            if (product->PurchaseKey() == offer.purchaseKey) return product;
    return nullptr;
}

Shared<PriceStructure> OfferService::PriceOf(const OfferData& offer) const {
    const Shared<ProductStructure> product = ProductOf(offer);
    return product ? product->Price() : nullptr;
}

// --- What opens by itself ---

void OfferService::Tick(float deltaTime) {
    // Asked in each frame, since a short touch between two checks would go unnoticed; the reminder
    // needs only a look per second.
    if (HasBeenIdle(deltaTime)) ShowIdleOffer();
    untilSecond_ -= deltaTime;
    if (untilSecond_ > 0) return;
    untilSecond_ = 1;
    UpdateReminder();
}

bool OfferService::HasBeenIdle(float deltaTime) {
    const int longestIdle = GameSettings::OfferReminderIdleDuration;
    // A duration of 0 or less turns idle offers off. Until the session is long enough no idle time
    // is gathered either.
    if (longestIdle <= 0 || Clock::Get().RealTime() <= GameSettings::OfferReminderSessionDuration) return false;
    const Input& input = Input::Get();
    const Vector2 place = input.PointerPlace();
    const bool isTouched = input.WasAnythingPressed() || input.IsPointerDown() || place != lastPointerPlace_;
    lastPointerPlace_ = place;
    idleTime_ = isTouched || Screens().IsBankOpen() ? 0 : idleTime_ + deltaTime;
    // While the screens are busy the time isn't reset, so the offer opens in the first free frame
    // unless a touch comes before.
    if (idleTime_ < static_cast<float>(longestIdle) || Screens().IsBusy()) return false;
    idleTime_ = 0;
    return true;
}

// One that was never shown; else the one whose turn is longest ago.
void OfferService::ShowIdleOffer() {
    const OfferData* next = nullptr;
    std::ptrdiff_t nextTurn = 0;
    for (const OfferData& offer : offers_) {
        if (!IsActive(offer)) continue;
        const auto shown = std::ranges::find(shownKeys_, offer.key);
        // Never shown gives -1 and so beats every position. With b, a and c on offer and a, b
        // shown in that order, the turns are 1, 0 and -1, and c opens.
        const std::ptrdiff_t turn = shown == shownKeys_.end() ? -1 : shown - shownKeys_.begin();
        if (next && turn >= nextTurn) continue;
        next = &offer;
        nextTurn = turn;
    }
    if (next) Open(*next);
}

void OfferService::UpdateReminder() {
    if (Clock::Get().RealTime() < QuietStart || Now() < nextReminderAt_) return;
    if (GameRegister::Get<PopupQueue>().Count() > 0) return;  // the player is still being greeted
    const auto fresh =
        std::ranges::find_if(offers_, [this](const OfferData& offer) { return offer.fresh && IsActive(offer); });
    if (fresh == offers_.end() || Screens().IsBusy()) return;
    // Comes before the opening, so the next fresh offer waits a minute even if this one doesn't
    // open.
    PostponeReminder();
    // Before the bank reports it too: of several views in a row the server hears of the first one alone.
    ReportOfferView(fresh->key, Screens().IsBoardOpen() ? ProductReferer::Grid : ProductReferer::Meta);
    Open(*fresh);
}

void OfferService::PostponeReminder() {
    // The later time wins, so a pause already given isn't shortened when the server's clock is set
    // back.
    nextReminderAt_ = std::max(nextReminderAt_, Now() + ReminderPause);
}

void OfferService::ShowLoginOffer() {
    const auto offer = std::ranges::find_if(
        offers_, [this](const OfferData& candidate) { return candidate.showOnLogin && IsActive(candidate); });
    // The queue must go on when there is no offer and also when the offer didn't open.
    if (offer == offers_.end() || !Open(*offer)) GameRegister::Get<PopupQueue>().ScheduleNext();
}

bool OfferService::TryShowEnergyOffer() {
    // With a limit of 3 the first two taps answer false and the third looks for an offer. The
    // count starts again even if none is found.
    if (++tapsWithoutEnergy_ < GameSettings::OfferReminderNoEnergyTaps) return false;
    tapsWithoutEnergy_ = 0;
    const auto offer = std::ranges::find_if(offers_, [this](const OfferData& candidate) {
        return IsActive(candidate) && std::ranges::find(candidate.content, AssetKind::ENERGY,
                                                        &GenericAwardStructure::assetKind) != candidate.content.end();
    });
    return offer != offers_.end() && Open(*offer);
}

// --- What the player has seen ---

void OfferService::AddShownOffer(const std::string& key) {
    // Taken out first, so each key stands once and its position tells ShowIdleOffer its turn.
    std::erase(shownKeys_, key);
    shownKeys_.push_back(key);
}

void OfferService::ReportOfferView(const std::string& key, ProductReferer referer) {
    const auto offer = std::ranges::find(offers_, key, &OfferData::key);
    if (offer == offers_.end()) return;
    // Ahead of the pause below, so a view that isn't reported still ends the offer's freshness.
    MarkSeen(*offer);
    // A key not reported yet starts at 0 and passes. After a report at 100 a view at 104 is
    // dropped and one at 105 is sent.
    std::int64_t& nextReport = nextReportAt_[key];
    if (nextReport > Now()) return;
    nextReport = Now() + ReportPause;
    const auto request = MakeShared<ProductShownRequest>();
    request->sectionId = CatalogSectionId::Offers;
    request->productType = ProductType::Offer;
    request->purchaseKey = offer->purchaseKey;
    request->productName = offer->productName;
    request->referer = referer;
    request->quiet = true;
    client_.Send(request);
}

// --- The offer of energy ---

Maybe<OfferData> OfferService::GetInstantEnergyOffer() const {
    for (const OfferData& offer : instantOffers_)
        if (PaymentKeys::IsInstantEnergy(offer.key) && IsActive(offer)) return offer;
    return {};
}

bool OfferService::IsInstantEnergyAvailable() const {
    return instantEnergyFrom_ != 0 && Now() >= instantEnergyFrom_;
}

void OfferService::RequestInstantEnergyDate(Action onDone) {
    if (!GameRegister::Get<NetworkMonitor>().IsServerReachable()) return onDone();
    const Action fail([=, this] {
        instantEnergyFrom_ = -1;
        onDone();
    });
    const Callback<void(int)> take([=, this](int date) {
        instantEnergyFrom_ = date;
        onDone();
    });
    // A failed synchronisation and a failed request both end in `fail`, so `onDone` runs in either
    // case.
    GameRegister::Get<ProgressSyncService>().SyncIfNeedAndThen(
        [=] {
            GameRegister::Get<CatalogService>().GetInstantOfferInfo(std::string(PaymentKeys::InstantEnergy), take,
                                                                    fail);
        },
        [fail](ServerResultCode) { fail(); });
}

void OfferService::ClaimInstantEnergy(Action onSuccess, Action onFail) {
    if (!GameRegister::Get<NetworkMonitor>().IsServerReachable()) return onFail();
    GameRegister::Get<ProgressSyncService>().SyncIfNeedAndThen(
        [=] {
            // The new catalogue has been applied when `onSuccess` runs, so GetInstantEnergyOffer
            // can already find an offer that came with it.
            GameRegister::Get<CatalogService>().RefreshCatalog(std::string(PaymentKeys::InstantEnergy), onSuccess,
                                                               onFail);
        },
        [onFail](ServerResultCode) { onFail(); });
}

}  // namespace hearth
