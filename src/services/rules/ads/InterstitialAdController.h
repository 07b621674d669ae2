#pragma once

#include "engine/base/Callback.h"
#include "protocol/record/CatalogRecords.h"
#include "services/rules/ads/AdUnit.h"

namespace hearth {

// Advertisements over the whole screen between two quests. The server says whether there are any and from which level
// on; after each of them, and after a rewarded video, the player has some time without.
class InterstitialAdController {
public:
    InterstitialAdController();

    // Calls back once: at once with false when the player sees none, else with whether it was shown.
    void ShowInterstitial(AdPlacementKind placement, Callback<void(bool)> onDone, bool checkNetwork = true);
    void PreloadInterstitial() { unit_.Load(); }

    bool IsCooldownPassed() const;
    // The next one comes so many seconds from now at the earliest. A longer wait stays.
    void PushCooldown(int seconds);

private:
    void OnHidden(const AdReport& report);

    AdUnit unit_;
    Callback<void(bool)> pending_;
};

}  // namespace hearth
