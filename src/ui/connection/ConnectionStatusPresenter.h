#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <optional>
#include <string_view>

#include "data/sync/ProgressSyncService.h"
#include "engine/frame/Routine.h"

namespace hearth {

enum class NotificationKind : std::int32_t { None, PopupText, MessageBox };
BOOST_DESCRIBE_ENUM(NotificationKind, None, PopupText, MessageBox)

// Tells the player about the road to the server: that something needs it, that it is lost and found again, and at the
// start, what is to blame when nothing comes.
class ConnectionStatusPresenter {
public:
    double InitialSyncTimeout = 6;  // seconds

    // Once at the start: from then on a lost connection is shown.
    void Subscribe();

    // Whether the server's state of the player has come in this run; it stays so when the connection is lost. Whether
    // the server can be reached at this moment says OnlineCheck.
    bool IsOnline() const;
    // For what can't be done without. Offline the player is told so, and `onOffline` is called.
    void RunIfOnline(const Action& onOnline, NotificationKind kind = NotificationKind::PopupText,
                     const Action& onOffline = nullptr) const;
    void Notify(NotificationKind kind, std::string_view term, bool isError) const;

    // Waits for the first synchronisation. When it doesn't come in time, it looks for the reason and offers to try
    // again.
    void StartMonitoringInitialSyncOutcome(Component& host);

private:
    void OnRecoveryStatus(SyncRecoveryStatus status);
    void OfferRetry();
    void OnNetworkStateChanged(NetworkStateEventArgs state);
    void OnPlayLost();
    void OnBegunAnew();
    void OnCanSaveChanged(bool canSave);
    Routine MonitorInitialSync(Ref<Component> host);
    // The server has lost the player's game, and would begin a new one only for whoever has none.
    void OfferNewGame(Ref<Component> host);

    Holds::Hold waiting_;                // for the connection to come back
    std::optional<bool> showedWaiting_;  // before the connection was lost
    bool offersRetry_ = false;
};

}  // namespace hearth
