#pragma once

#include <string>

#include "core/Ticker.h"
#include "data/sync/ServerService.h"

namespace hearth {

struct ProductsCatalogStructure;

// Fetches what the shop sells. Once the flash sale has run out it asks for a new one by itself.
class CatalogService : public ServerService, public ITickable {
public:
    // One of the two is called, once; before `onSuccess` the catalogue has been applied.
    void RequestCatalog(Action onSuccess = nullptr, Action onFail = nullptr);
    // The same without telling the server first what was played; for whoever has just done that.
    void SendCatalogRequest(Action onSuccess = nullptr, Action onFail = nullptr);
    // Asks the server to put something into the catalogue that isn't always there.
    void RefreshCatalog(const std::string& reason, Action onSuccess, Action onFail);
    // From which server time on there will be an offer of this group.
    void GetInstantOfferInfo(const std::string& offerGroup, Callback<void(int)> onDate, Action onFail);

    // From the log-in on.
    void EnablePolling() { isPolling_ = true; }
    void Tick(float deltaTime) override;

    // One that came with another answer.
    void Apply(const ProductsCatalogStructure& catalog);

private:
    bool isPolling_ = false;
    bool isRequested_ = false;
    bool isOutdated_ = false;  // it doesn't count what was played while it was on its way
    float untilPoll_ = 60;
};

}  // namespace hearth
