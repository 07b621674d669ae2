#pragma once

#include <map>
#include <optional>

#include "engine/system/outside/AdMediation.h"

namespace hearth {

// Plays the whole road of a real mediation without any advertiser: ads load after a while, cover the screen, earn their
// reward when the countdown is over, and can be closed early. What goes wrong is set by tests.
//
// An interface may show the pretended ad: it listens to Opened, draws SecondsLeft and calls Click and Close. When
// nobody listens, the ad closes by itself after its countdown.
class LocalAdMediation : public AdMediation {
public:
    double secondsToLoad = 0.5;
    double secondsToAppear = 0;  // real ones take some
    double secondsOfAnAd = 5;
    // How many of the next ones fail.
    int failingLoads = 0, failingDisplays = 0;

    struct ShownAd {
        AdKind kind;
        AdReport report;
        double endsAt;
    };
    Event<const ShownAd&> Opened;
    // None while no ad covers the screen.
    const std::optional<ShownAd>& Shown() const { return shown_; }
    double SecondsLeft() const;
    void Click();
    // Before the countdown is over there is no reward.
    void Close();

    // What the game asked for, for tests.
    std::string key, userId;
    std::optional<bool> isTrackingAllowed;
    bool isBannerShown = false;

    void Start(const std::string& key, bool isVerbose) override;
    void SetTrackingAllowed(bool isAllowed) override { isTrackingAllowed = isAllowed; }
    void SetUserId(const std::string& id) override { userId = id; }
    std::string CountryCode() override { return "XX"; }
    std::string SegmentName() override { return "local"; }
    void Load(AdKind kind, const std::string& unit) override;
    bool IsReady(AdKind kind, const std::string& unit) override;
    void Show(AdKind kind, const std::string& unit, const std::string& placement) override;
    void ShowBanner(const std::string&) override { isBannerShown = true; }
    void HideBanner(const std::string&) override { isBannerShown = false; }

private:
    enum class Stock { None, Loading, Ready };

    void EndLoading(AdKind kind, const std::string& unit);
    void Open(AdKind kind, AdReport report);
    void EndCountdown();

    std::map<std::pair<AdKind, std::string>, Stock> stock_;
    std::optional<ShownAd> shown_;
    bool isStarted_ = false;
    bool isCovered_ = false;  // from the call on, so that two ads never lie on each other
};

}  // namespace hearth
