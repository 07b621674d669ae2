/*
 * Keeps one ad loaded by listening to the mediation's events for its kind. The end of a showing,
 * or a failed one, leads back to Load, and a failed load does so after a growing delay. Show gives
 * no result: callers learn the outcome from the same events.
 */
#include "services/rules/ads/AdUnit.h"

#include <algorithm>

#include "core/Wait.h"
#include "core/logging/MobileLogger.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/outside/OutsideServices.h"

namespace hearth {

namespace {

void LogAll(AdEvents& events) {
    const std::pair<const char*, Event<const AdReport&>*> all[] = {
        {"loaded", &events.Loaded},
        {"displayed", &events.Displayed},
        {"display failed", &events.DisplayFailed},
        {"clicked", &events.Clicked},
        {"revenue paid", &events.RevenuePaid},
        {"received reward", &events.RewardReceived},
        {"hidden", &events.Hidden},
    };
    for (const auto& [name, event] : all)
        event->Add([name](const AdReport& report) { LogMessage(Format("ad {0}: {1}", name, report.ToText())); });
}

}  // namespace

// The listeners hold `this`, so the unit must stay where it is while the mediation can raise
// events.
AdUnit::AdUnit(AdKind kind, std::string id) : mediation_(*OutsideServices::Get().ads), kind_(kind), id_(std::move(id)) {
    AdEvents& events = mediation_.Events(kind);
    LogAll(events);
    events.Loaded.Add([this](const AdReport&) { failures_ = 0; });
    events.LoadFailed.Add(this, &AdUnit::OnLoadFailed);
    events.DisplayFailed.Add([this](const AdReport&) { Load(); });
    events.Hidden.Add([this](const AdReport&) { Load(); });
}

void AdUnit::Load() {
    if (!IsReady()) mediation_.Load(kind_, id_);
}

bool AdUnit::IsReady() const {
    return mediation_.IsReady(kind_, id_);
}

void AdUnit::Show(const std::string& placementName) {
    const bool isAsked = Guard([&] { mediation_.Show(kind_, id_, placementName); }, [] { return "showing an ad"; });
    // When the call throws, this event takes the place of the ending, so that waiting listeners
    // get their answer and the next ad is loaded.
    if (!isAsked) mediation_.Events(kind_).DisplayFailed.Raise({.unit = id_, .placement = placementName});
}

void AdUnit::OnLoadFailed(const AdReport& report) {
    // Waits 2, 4, 8, 16, 32 and then 64 seconds: failures_ stops at 6, which also keeps the shift
    // small. A loaded ad sets it back to 0.
    failures_ = std::min(failures_ + 1, 6);
    const int delay = 1 << failures_;
    MobileLogger::Warning(
        Format("ad {0} failed to load with error code: {1}\nRetrying in {2}s...", id_, report.error, delay), true);
    Wait::ForSeconds(delay, [this] { Load(); });
}

}  // namespace hearth
