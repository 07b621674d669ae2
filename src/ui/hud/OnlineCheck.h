#pragma once

#include "core/GameRegister.h"
#include "net/NetworkMonitor.h"

namespace hearth::OnlineCheck {

// Whether the server can be reached at this moment. Whether the player has been signed in at all since the start is
// another question: ConnectionStatusPresenter::IsOnline.
inline bool IsOnline() {
    return GameRegister::Get<NetworkMonitor>().IsServerReachable();
}

}  // namespace hearth::OnlineCheck
