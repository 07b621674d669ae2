/*
 * Turns single results about the server into a reachable flag and a smoothed quality. Results come
 * from the monitor's own ping, from a look at the device's network or from outside through
 * SetResult, and all wait in pending_ until Tick handles them. ProcessResult then moves the result
 * to last_, updates the quality and raises StateChanged if something changed. At most one ping is
 * under way, held by ping_.
 */
#include "net/NetworkMonitor.h"

#include <cmath>

#include "core/GameSettings.h"
#include "core/logging/MobileLogger.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/system/Device.h"

namespace hearth {

namespace {

std::string_view BeforeErrorPage(std::string_view text) {
    // Adding to i rather than subtracting from the size keeps texts shorter than 6 from wrapping
    // round below zero.
    for (std::size_t i = 0; i + 6 <= text.size(); ++i)
        if (EqualsIgnoreCase(text.substr(i, 6), "<html>")) return Trim(text.substr(0, i));
    return text;
}

}  // namespace

void NetworkMonitor::Reset() {
    quality_ = Device::Get().IsInternetReachable() ? 1 : 0;
    StateChanged.Raise({.reachable = IsServerReachable(), .quality = quality_});
}

void NetworkMonitor::Tick(float) {
    // Goes first, so that a result it sets without a ping is handled in the same tick.
    Check();
    ProcessResult();
}

bool NetworkMonitor::IsServerReachable() const {
    if (!Device::Get().IsInternetReachable()) return false;
    // Until a first result is there, the server is taken to be reachable if the device has a
    // network.
    return !GameSettings::ServerPingEnabled || !last_ || last_->success;
}

void NetworkMonitor::SetResult(bool success, double elapsed, std::string_view errorMessage, PingSource source) {
    pending_ = {Clock::Get().Now(), success, std::string(BeforeErrorPage(errorMessage)), elapsed, source};
}

void NetworkMonitor::Check() {
    const double now = Clock::Get().RealTime();
    if (ping_ || now - lastCheckAt_ < GameSettings::NetworkMonitorInterval) return;
    lastCheckAt_ = now;
    if (!GameSettings::ServerPingEnabled) {
        const bool isReachable = Device::Get().IsInternetReachable();
        return SetResult(isReachable, 0, isReachable ? "" : "Internet Not Reachable", PingSource::MonitorConnectivity);
    }
    const std::string& server = GameSettings::MainServer.StatsUrl;
    ping_ = std::make_unique<HttpRequest>(HttpCall{.url = server + (server.ends_with('/') ? "ping/" : "/ping/"),
                                                   .connectTimeout = GameSettings::ServerPingTimeout * 1000,
                                                   .timeout = GameSettings::ServerPingTimeout * 1000});
    pingStartedAt_ = now;
    ping_->Start([this] { OnPingDone(); });
}

void NetworkMonitor::OnPingDone() {
    // Taking the request out of ping_ lets Check start another one later, and keeps this one alive
    // until its answer has been read.
    const std::unique_ptr<HttpRequest> ping = std::move(ping_);
    const int status = ping->Response() ? ping->Response()->status : 0;
    std::string error;
    if (ping->State() != HttpState::Finished)
        error = Format("NET_RUNTIME_ERROR ({0})",
                       ping->ErrorText().empty() ? EnumName(ping->State()) : std::string_view(ping->ErrorText()));
    else if (status < 200 || status >= 300)
        error = Format("Invalid Status Code '{0}'", status);
    SetResult(error.empty(), (Clock::Get().RealTime() - pingStartedAt_) * 1000, error, PingSource::MonitorPing);
}

void NetworkMonitor::ProcessResult() {
    if (!pending_) return;
    // Must be worked out before last_ is overwritten in the next step.
    const bool isFirst = !last_, hasChanged = last_ && last_->success != pending_->success;
    last_ = std::move(pending_);
    // A moved-from optional still counts as filled; without this the same result would be handled
    // again at each tick.
    pending_.reset();
    // News from outside puts off the monitor's own check by a full interval.
    if (last_->source == PingSource::External) lastCheckAt_ = Clock::Get().RealTime();

    const double before = quality_;
    // The first result sets 0 or 1 outright. Later a failure weighs more than a success: from 1
    // one failure leads to 0.3, and a success after it to 0.65.
    if (isFirst)
        quality_ = last_->success ? 1 : 0;
    else
        quality_ = last_->success ? 0.5 * before + 0.5 : 0.3 * before;
    // The steps alone would only creep towards the ends. From 1, four failures give 0.3, 0.09,
    // 0.027 and 0.0081, which becomes 0.
    if (quality_ > 0.99) quality_ = 1;
    if (quality_ < 0.01) quality_ = 0;

    PingStage stage = PingStage::Quality;
    if (isFirst)
        stage = PingStage::Initial;
    else if (hasChanged)
        stage = PingStage::Connect;
    else if (std::abs(quality_ - before) <= 1e-7)
        return;

    const std::string line = Format(
        "NetworkMonitor: ServerPingResult{{time={0}, success={1}, errorMessage={2}, elapsed={3:0.#} ms, source={4}}}, "
        "connectQuality={5:0.0000}, stateChange={6}",
        last_->time, last_->success, last_->errorMessage, last_->elapsed, EnumName(last_->source), quality_,
        EnumName(stage));
    last_->success ? MobileLogger::Log(line, true) : MobileLogger::Error(line, true);
    StateChanged.RaiseAs("OnServerReachableEvent", {last_->success, quality_, stage, last_->source});
}

}  // namespace hearth
