#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/Ticker.h"
#include "data/resources/OfferData.h"
#include "data/sync/ServerService.h"
#include "engine/base/Vector.h"

namespace hearth {

// The offers that the server makes to this player, and when one opens by itself: after the log-in, when the player has
// been away from the screen for a while, once when it is new, and when energy is missing again and again.
class OfferService : public ServerService, public ITickable {
public:
    OfferService();
    // From now on offers open by themselves. Each call after the first only looks at the catalogue again.
    void Init();
    // From the catalogue's section of offers; without one there are none any more. Happens by itself whenever the
    // player's catalogue changes.
    void UpdateOffers(const Shared<CatalogSectionStructure>& section);
    Event<> OffersChanged;
    void Tick(float deltaTime) override;

    // Those for the bank and for the side of the screen. They stay until the next catalogue, also when their time is
    // over.
    const std::vector<OfferData>& Offers() const { return offers_; }
    bool HasOffers() const { return !offers_.empty(); }
    // Whose time isn't over, the one that ends first above.
    std::vector<OfferData> ActiveOffers() const;
    // Those with a window of their own.
    const std::vector<OfferData>& InstantOffers() const { return instantOffers_; }

    // What buys it in the catalogue, and what that costs; none when it isn't sold any more.
    Shared<ProductStructure> ProductOf(const OfferData& offer) const;
    Shared<PriceStructure> PriceOf(const OfferData& offer) const;

    // The bank tells when the player sees an offer: it is then the last one to open by itself again.
    void AddShownOffer(const std::string& key);
    void ReportOfferView(const std::string& key, ProductReferer referer);
    // For a minute no new offer opens by itself.
    void PostponeReminder();

    // For the popup queue, which goes on in any case.
    void ShowLoginOffer();
    // For a tap that needs energy when there is none. Now and then that opens an offer of energy, and answers true.
    bool TryShowEnergyOffer();

    // The offer of energy in the energy window: the server says when there is one, and makes it when it is asked.
    Maybe<OfferData> GetInstantEnergyOffer() const;
    bool IsInstantEnergyAvailable() const;
    bool IsInstantEnergyDateKnown() const { return instantEnergyFrom_ != 0; }
    void RequestInstantEnergyDate(Action onDone);
    void ClaimInstantEnergy(Action onSuccess, Action onFail);  // one of them is called

private:
    void Take(OfferData offer);
    void MarkSeen(OfferData& offer);
    bool IsActive(const OfferData& offer) const;
    bool HasBeenIdle(float deltaTime);
    void ShowIdleOffer();
    void UpdateReminder();

    std::vector<OfferData> offers_, instantOffers_;
    std::vector<std::string> shownKeys_;                // the latest last
    std::set<std::string> seenKeys_;                    // which are new no more, whatever the server says
    std::map<std::string, std::int64_t> nextReportAt_;  // server time, by key
    std::int64_t nextReminderAt_ = 0;
    int tapsWithoutEnergy_ = 0;
    float idleTime_ = 0, untilSecond_ = 1;
    Vector2 lastPointerPlace_;
    int instantEnergyFrom_ = 0;  // 0: not known, -1: the server didn't say
    bool isInitialized_ = false;
};

}  // namespace hearth
