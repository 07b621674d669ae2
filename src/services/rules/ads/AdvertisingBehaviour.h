#pragma once

#include <memory>
#include <string>

#include "core/Holds.h"
#include "engine/base/Event.h"
#include "protocol/record/CatalogRecords.h"
#include "services/rules/ads/AdUnit.h"

namespace hearth {

class InterstitialAdController;

// The game's front to the service that shows advertisements, and the videos that the player watches to earn something.
class AdvertisingBehaviour {
public:
    AdvertisingBehaviour();
    ~AdvertisingBehaviour();

    // Starts the ad service, after the player was asked what advertisers may know. Calls back exactly once, whatever
    // happens, after ten seconds at the latest: the game's start waits for it. Any later call does nothing.
    void InitAndShowGdprOverlays(Action onReady);
    void SetUserId(const std::string& id);

    // With `checkNetwork` the game server must be within reach too: it gives what the video earns.
    bool IsRewardedVideoAvailable(bool checkNetwork = true) const;
    // Told whenever a video has become available, or none could be had.
    void AddCallbackOnRewardedVideoAvailable(Callback<void(bool)> listener);
    // Calls back with true when the player has seen enough to be rewarded and closed the video, else with false; then
    // the player has been told why there was none. Each caller is answered once: asked for a second video before the
    // first one's end, it has none, and the first one goes on.
    //
    // It takes seconds until a video is seen. Taps wait for that, but not for ever.
    void ShowRewardedVideo(AdPlacementKind placement, Callback<void(bool)> onDone, bool checkNetwork = true);

    // The name of the placement whose video was watched last. Purchases ask for it; empty until the next reward when
    // another video was begun or the purchase is done.
    const std::string& GetRewardPlacementName() const { return rewardPlacement_; }
    void ClearRewardPlacement() { rewardPlacement_.clear(); }

    // None until the ad service has started.
    InterstitialAdController* Interstitial() const { return interstitial_.get(); }
    // At once, or as soon as the ad service has started.
    void ShowBanner(bool isShown);

private:
    void TellConsent();
    void OnStarted();
    void TellReady();
    void OnLoadFailed();
    void OnEnded();
    void SendImpression(const AdReport& report);
    void HoldTaps();
    void LetTapsGo();
    void End(bool isRewarded);

    bool isInitialized_ = false;
    bool isBannerShown_ = false;
    Action onReady_;
    std::unique_ptr<AdUnit> unit_;
    std::unique_ptr<InterstitialAdController> interstitial_;
    Event<bool> availabilityChanged_;
    Callback<void(bool)> pending_;                  // of the video under way
    std::shared_ptr<Holds::Hold> waitsForPicture_;  // the player does
    std::string rewardPlacement_;
};

}  // namespace hearth
