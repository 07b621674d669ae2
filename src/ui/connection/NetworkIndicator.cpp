/*
 * Turns reachability and quality of the connection into one of three states and switches the icons
 * to match. The state is read once at the first activation and afterwards follows the monitor's
 * event, both by the same rule.
 */
#include "ui/connection/NetworkIndicator.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/TweenPlayer.h"
#include "net/NetworkMonitor.h"

namespace hearth {

HEARTHFOLD_COMPONENT(NetworkIndicator);

namespace {

using Status = NetworkIndicator::NetworkStatus;

constexpr double GoodQuality = 0.75, BadQuality = 0.5;

// No connection outweighs any quality. The limits belong to the better side: 0.5 is still a
// periodic problem and 0.75 is already normal, while 0.49 is an error.
Status StatusOf(bool isConnected, double quality) {
    if (!isConnected || quality < BadQuality) return Status::NETWORK_ERROR;
    return quality < GoodQuality ? Status::PERIODIC_PROBLEM : Status::NORMAL;
}

void Switch(Image& icon, TweenPlayer& pulse, bool isOn) {
    icon.SetEnabled(isOn);
    if (isOn)
        pulse.Play();
    else
        pulse.Pause();
}

}  // namespace

void NetworkIndicator::OnFirstActive() {
    NetworkMonitor& monitor = GameRegister::Get<NetworkMonitor>();
    monitor.StateChanged.Add(this, &NetworkIndicator::OnStateChanged);
    // The event tells only of changes, so the present state has to be fetched here.
    InitByStatus(StatusOf(monitor.IsServerReachable(), monitor.Quality()));
}

void NetworkIndicator::OnStateChanged(NetworkStateEventArgs state) {
    InitByStatus(StatusOf(state.reachable, state.quality));
}

void NetworkIndicator::InitByStatus(NetworkStatus status) {
    Switch(*redIcon_, *redIconAnim_, status == Status::NETWORK_ERROR);
    Switch(*yellowIcon_, *yellowIconAnim_, status == Status::PERIODIC_PROBLEM);
    // The background is optional, unlike the icons and their animations.
    if (background_) background_->SetEnabled(status != Status::NORMAL);
}

}  // namespace hearth
