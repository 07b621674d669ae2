/*
 * Keeps a stock for each kind and unit, which goes from None through Loading to Ready, and lets
 * one ad at a time cover the screen. Show takes the ad out of the stock, Open starts its
 * countdown, and Close ends it with Hidden. Load, Show and Close put their events off with Later,
 * so listeners don't run inside those calls.
 */
#include "engine/system/outside/LocalAdMediation.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/system/Device.h"
#include "engine/system/outside/Later.h"

namespace hearth {

std::string AdReport::ToText() const {
    return Format("[unit: {0}, placement: {1}, network: {2}, revenue: {3} {4}, error: {5}]", unit, placement, network,
                  revenue, revenuePrecision, error);
}

void LocalAdMediation::Start(const std::string& withKey, bool) {
    if (isStarted_) return;
    isStarted_ = true;
    key = withKey;
    Later(0, {this, [this] { Started.Raise(); }});
}

void LocalAdMediation::Load(AdKind kind, const std::string& unit) {
    Stock& stock = stock_[{kind, unit}];
    if (stock == Stock::Loading) return;  // that one's end answers both
    stock = Stock::Loading;
    Later(secondsToLoad, {this, [this, kind, unit] { EndLoading(kind, unit); }});
}

void LocalAdMediation::EndLoading(AdKind kind, const std::string& unit) {
    const bool isOnline = Device::Get().IsInternetReachable();
    const bool hasFailed = !isOnline || failingLoads > 0;
    // Being offline doesn't use up a planned failure. With failingLoads at 1, an offline load ends
    // with NetworkError, the next one online with NoFill, and the one after that is Loaded.
    if (isOnline && failingLoads > 0) --failingLoads;
    // Set before the events are raised, so that a listener that calls IsReady, Show or Load finds
    // the new state.
    stock_[{kind, unit}] = hasFailed ? Stock::None : Stock::Ready;
    AdReport report{.unit = unit, .network = "Local"};
    if (hasFailed) report.error = isOnline ? "NoFill" : "NetworkError";
    AdEvents& events = Events(kind);
    if (hasFailed)
        events.LoadFailed.Raise(report);
    else
        events.Loaded.Raise(report);
}

bool LocalAdMediation::IsReady(AdKind kind, const std::string& unit) {
    const auto found = stock_.find({kind, unit});
    return found != stock_.end() && found->second == Stock::Ready;
}

void LocalAdMediation::Show(AdKind kind, const std::string& unit, const std::string& placement) {
    AdReport report{.unit = unit, .placement = placement, .network = "Local"};
    if (!IsReady(kind, unit)) {
        report.error = "AdNotReady";
    } else if (isCovered_) {
        report.error = "AdAlreadyShown";
    } else {
        // Taken before the planned failures are looked at: a display that fails costs its ad too.
        stock_[{kind, unit}] = Stock::None;
        if (failingDisplays > 0) {
            --failingDisplays;
            report.error = "DisplayFailed";
        }
    }
    if (report.error.empty()) {
        isCovered_ = true;
        Later(secondsToAppear, {this, [this, kind, report] { Open(kind, report); }});
    } else {
        Later(0, {this, [this, kind, report] { Events(kind).DisplayFailed.Raise(report); }});
    }
}

void LocalAdMediation::Open(AdKind kind, AdReport report) {
    // This copy is made before the revenue is filled in, so only RevenuePaid carries it; Clicked,
    // RewardReceived and Hidden report 0.
    shown_ = {kind, report, Clock::Get().UnscaledTime() + secondsOfAnAd};
    Opened.Raise(*shown_);
    AdEvents& events = Events(kind);
    events.Displayed.Raise(report);
    report.revenue = 0.01;
    report.revenuePrecision = "exact";
    events.RevenuePaid.Raise(report);
    Later(secondsOfAnAd, {this, [this] { EndCountdown(); }});
}

double LocalAdMediation::SecondsLeft() const {
    return shown_ ? std::max(shown_->endsAt - Clock::Get().UnscaledTime(), 0.0) : 0;
}

// Timers aren't cancelled when an ad is closed, so each has to check whose end it is. An ad opened
// at 10 would end at 15; closed at 12 and followed by one opened at 13, its timer finds 3 seconds
// left at 15 and does nothing. The small tolerance keeps rounding from losing a reward.
void LocalAdMediation::EndCountdown() {
    if (!shown_ || SecondsLeft() > 1e-6) return;  // that one was closed early, and this is the next
    if (shown_->kind == AdKind::Rewarded) rewarded.RewardReceived.Raise(shown_->report);
    if (Opened.IsEmpty()) Close();
}

void LocalAdMediation::Click() {
    if (shown_) Events(shown_->kind).Clicked.Raise(shown_->report);
}

void LocalAdMediation::Close() {
    if (!shown_) return;
    // shown_ is emptied at once, so a second Close does nothing, and the ad travels in a copy. The
    // screen counts as covered until the next frame, and is freed before Hidden so that a listener
    // may show another ad right there.
    Later(0, {this, [this, ad = *shown_] {
                  isCovered_ = false;
                  Events(ad.kind).Hidden.Raise(ad.report);
              }});
    shown_ = std::nullopt;
}

}  // namespace hearth
