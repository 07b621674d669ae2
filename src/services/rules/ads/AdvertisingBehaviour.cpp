/*
 * Starts the ad service, then runs rewarded videos one at a time on events from the mediation.
 * InitAndShowGdprOverlays sets up the first listeners and the time limit; OnStarted builds the
 * units, and until unit_ exists no video is available and banner wishes are only remembered.
 * ShowRewardedVideo stores its callback in pending_, RewardReceived notes the placement in
 * rewardPlacement_, and OnEnded turns that into the answer. The callbacks kept in onReady_ and
 * pending_ are emptied as they are called.
 */
#include "services/rules/ads/AdvertisingBehaviour.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/Wait.h"
#include "core/logging/MobileLogger.h"
#include "data/platform/UserSettings.h"
#include "data/sync/GameServerClient.h"
#include "engine/base/Guard.h"
#include "engine/system/outside/OutsideServices.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/PurchaseErrorMessages.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/record/AccountRecords.h"
#include "services/rules/ServiceKeys.h"
#include "services/rules/ads/AdPlacement.h"
#include "services/rules/ads/InterstitialAdController.h"
#include "services/rules/ads/TrackingConsent.h"
#include "services/rules/analytics/StatsEventReporter.h"

namespace hearth {

namespace {

constexpr double LongestStart = 10, LongestWayToPicture = 15;  // seconds

}  // namespace

// Defined here, where InterstitialAdController is complete; the header only names it, and a
// unique_ptr can't delete an incomplete type.
AdvertisingBehaviour::AdvertisingBehaviour() = default;
AdvertisingBehaviour::~AdvertisingBehaviour() = default;

void AdvertisingBehaviour::InitAndShowGdprOverlays(Action onReady) {
    if (std::exchange(isInitialized_, true)) return;
    onReady_ = std::move(onReady);
    AdMediation& mediation = *OutsideServices::Get().ads;
    mediation.Started.Add(this, &AdvertisingBehaviour::OnStarted);
    // Set before the start is tried, so that a service which doesn't answer can't hold up the
    // game.
    Wait::ForSeconds(LongestStart, [this] { TellReady(); });
    GameRegister::Get<TrackingConsent>().Decided.Add(this, &AdvertisingBehaviour::TellConsent);
    const bool isStarting = Guard(
        [&] {
            // An answer from an earlier run reaches the service before it starts; a later one
            // comes through Decided.
            TellConsent();
            mediation.Start(ServiceKeys::Get().adMediationKey, UserSettings::Get().isAdMediationDebug);
        },
        [] { return "start of the ad service"; });
    if (!isStarting) TellReady();
}

void AdvertisingBehaviour::TellConsent() {
    if (const auto consent = GameRegister::Get<TrackingConsent>().Answer())
        OutsideServices::Get().ads->SetTrackingAllowed(*consent);
}

// Reached from the timer, from OnStarted and from a failed start; the first of them takes the
// callback away, so the others have none to run.
void AdvertisingBehaviour::TellReady() {
    std::exchange(onReady_, nullptr)();
}

void AdvertisingBehaviour::OnStarted() {
    if (unit_) return;
    Guard(
        [this] {
            // Made before unit_, because OnEnded uses it without a check.
            interstitial_ = std::make_unique<InterstitialAdController>();
            AdMediation& mediation = *OutsideServices::Get().ads;
            mediation.Load(AdKind::Banner, ServiceKeys::Get().bannerAdUnit);

            unit_ = std::make_unique<AdUnit>(AdKind::Rewarded, ServiceKeys::Get().rewardedAdUnit);
            AdEvents& events = mediation.rewarded;
            events.Loaded.Add([this](const AdReport&) { availabilityChanged_.Raise(true); });
            events.LoadFailed.Add([this](const AdReport&) { OnLoadFailed(); });
            events.Displayed.Add([this](const AdReport&) { LetTapsGo(); });
            events.DisplayFailed.Add([this](const AdReport&) { OnEnded(); });
            events.RewardReceived.Add([this](const AdReport& report) { rewardPlacement_ = report.placement; });
            events.Hidden.Add([this](const AdReport&) { OnEnded(); });
            events.RevenuePaid.Add(this, &AdvertisingBehaviour::SendImpression);
            unit_->Load();
            // Makes up for a banner asked for before the start.
            if (isBannerShown_) ShowBanner(true);
        },
        [] { return "the ad service has started"; });
    // Outside the guard, so the game goes on even if the setup threw.
    TellReady();
}

void AdvertisingBehaviour::SetUserId(const std::string& id) {
    OutsideServices::Get().ads->SetUserId(id);
}

void AdvertisingBehaviour::AddCallbackOnRewardedVideoAvailable(Callback<void(bool)> listener) {
    availabilityChanged_.AddOnce(std::move(listener));
}

bool AdvertisingBehaviour::IsRewardedVideoAvailable(bool checkNetwork) const {
    return unit_ && unit_->IsReady() && (!checkNetwork || GameRegister::Get<NetworkMonitor>().IsServerReachable());
}

void AdvertisingBehaviour::ShowRewardedVideo(AdPlacementKind placement, Callback<void(bool)> onDone,
                                             bool checkNetwork) {
    if (checkNetwork && !GameRegister::Get<NetworkMonitor>().IsServerReachable()) {
        PurchaseErrorMessages::ShowInternetRequired();
        return onDone(false);
    }
    const std::string name = AdPlacement::Name(placement);
    const bool isAvailable = IsRewardedVideoAvailable();
    if (isAvailable && pending_) OnEnded();  // there is another one, so it is over
    // While another video is under way its reward must stay, as OnEnded still has to read it.
    if (!pending_) ClearRewardPlacement();
    MobileLogger::Log("AdvertisingBehaviour.ShowRewardedVideo: placement=" + name, true);
    if (!isAvailable) {
        MobileLogger::Warning("there is no rewarded video to show", true);
        PurchaseErrorMessages::ShowErrorToast("AdsNotAvailable", true);
        return onDone(false);
    }
    // Must be in place before Show, which raises DisplayFailed within the call when the mediation
    // throws; OnEnded then answers at once.
    pending_ = std::move(onDone);
    HoldTaps();
    GameRegister::Get<StatsEventReporter>().SendEvent("Advertising", {{"StartShowRewardedVideo", name}});
    unit_->Show(name);
}

void AdvertisingBehaviour::HoldTaps() {
    waitsForPicture_ = std::make_shared<Holds::Hold>(GameRegister::Get<LoadingOverlay>().Hold());
    // The timer keeps the hold of its own video. If one begins at 0 s and the next at 12 s, the
    // timer at 15 s releases the first hold and leaves the second.
    Wait::ForSeconds(LongestWayToPicture, [hold = waitsForPicture_] { *hold = nullptr; });
}

void AdvertisingBehaviour::LetTapsGo() {
    if (waitsForPicture_) *waitsForPicture_ = nullptr;
}

void AdvertisingBehaviour::End(bool isRewarded) {
    LetTapsGo();
    // Emptied before it is called, so the callback can begin the next video without losing that
    // one's pending_.
    std::exchange(pending_, nullptr)(isRewarded);
}

void AdvertisingBehaviour::OnLoadFailed() {
    ClearRewardPlacement();
    End(false);
    availabilityChanged_.Raise(false);
}

// What was earned stays earned when it broke off afterwards.
void AdvertisingBehaviour::OnEnded() {
    // The noted placement doubles as the flag: reward then hidden gives true, hidden alone gives
    // false. It stays set afterwards for GetRewardPlacementName.
    const bool isRewarded = !rewardPlacement_.empty();
    if (isRewarded) interstitial_->PushCooldown(GameSettings::InterstitialCooldownAfterRewarded);
    End(isRewarded);
}

void AdvertisingBehaviour::SendImpression(const AdReport& report) {
    AdMediation& mediation = *OutsideServices::Get().ads;
    const auto request = MakeShared<AdImpressionRequest>();
    request->quiet = true;
    request->impressionData = MakeShared(ImpressionDataStructure{.adUnit = report.unit,
                                                                 .country = mediation.CountryCode(),
                                                                 .segmentName = mediation.SegmentName(),
                                                                 .placement = report.placement,
                                                                 .adNetwork = report.network,
                                                                 .revenue = report.revenue,
                                                                 .precision = report.revenuePrecision});
    GameRegister::Get<GameServerClient>().Send(request);
}

void AdvertisingBehaviour::ShowBanner(bool isShown) {
    // Remembered even when nothing can be shown yet; OnStarted looks at it.
    isBannerShown_ = isShown;
    if (!unit_) return;
    AdMediation& mediation = *OutsideServices::Get().ads;
    if (isShown)
        mediation.ShowBanner(ServiceKeys::Get().bannerAdUnit);
    else
        mediation.HideBanner(ServiceKeys::Get().bannerAdUnit);
}

}  // namespace hearth
