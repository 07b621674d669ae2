#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace hearth {

enum class AdKind { Rewarded, Interstitial, Banner };

// What the mediation tells about an ad: whose it is and what it brought in, or why it failed.
struct AdReport {
    std::string unit, placement, network, error;
    double revenue = 0;
    std::string revenuePrecision;

    std::string ToText() const;
};

// Everything that can happen to the ads of one kind, in the order of a good day. A reward always comes before the ad is
// hidden.
struct AdEvents {
    Event<const AdReport&> Loaded, LoadFailed, Displayed, DisplayFailed, RevenuePaid, Clicked, RewardReceived, Hidden;
    Event<const AdReport&> Expanded, Collapsed;  // of banners
};

// The service that finds advertisers for the game's ad units. Its events come on the main thread and never from inside
// the call that caused them.
class AdMediation : public Tracked {
public:
    ~AdMediation() override = default;

    // Started is raised once after the first call, also offline.
    virtual void Start(const std::string& key, bool isVerbose) = 0;
    Event<> Started;
    // Whether advertisements may be chosen by what is known of the player. Told before the start and whenever they
    // change their mind; not at all while nobody has asked them.
    virtual void SetTrackingAllowed(bool isAllowed) = 0;
    AdEvents rewarded, interstitial, banner;
    AdEvents& Events(AdKind kind) {
        return kind == AdKind::Rewarded ? rewarded : kind == AdKind::Interstitial ? interstitial : banner;
    }

    virtual void SetUserId(const std::string& id) = 0;
    virtual std::string CountryCode() = 0;
    virtual std::string SegmentName() = 0;

    // Ends with Loaded or LoadFailed. Nothing is loaded unasked.
    virtual void Load(AdKind kind, const std::string& unit) = 0;
    virtual bool IsReady(AdKind kind, const std::string& unit) = 0;
    // Covers the screen, if need be after some seconds. One showing takes one loaded ad: from this call on it isn't
    // ready any more. Always ends with Hidden or DisplayFailed, also when the system took the ad away.
    virtual void Show(AdKind kind, const std::string& unit, const std::string& placement) = 0;

    // At the middle of the screen's lower edge, on black.
    virtual void ShowBanner(const std::string& unit) = 0;
    virtual void HideBanner(const std::string& unit) = 0;
};

}  // namespace hearth
