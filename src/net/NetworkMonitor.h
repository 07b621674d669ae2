#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "core/Ticker.h"
#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/system/Http.h"

namespace hearth {

// Where a result came from: the monitor's own ping, its look at the device's network, or an exchange of the game.
enum class PingSource : std::int32_t { Undefined = 0, MonitorPing = 1, MonitorConnectivity = 2, External = 4 };
BOOST_DESCRIBE_ENUM(PingSource, Undefined, MonitorPing, MonitorConnectivity, External)

// What a change is about: the first result at all, the server found or lost, or how good the connection is.
enum class PingStage : std::int32_t { Undefined = -1, Initial = 0, Connect = 1, Quality = 2 };
BOOST_DESCRIBE_ENUM(PingStage, Undefined, Initial, Connect, Quality)

struct NetworkStateEventArgs {
    bool reachable = false;
    double quality = 0;
    PingStage stage = PingStage::Undefined;
    PingSource source = PingSource::Undefined;
};

// Knows whether the game server can be reached, and how good the connection has been lately: from 0 to 1. It asks the
// server now and then, and hears of every exchange that the game makes.
class NetworkMonitor : public ITickable {
public:
    // Begins with what the device says of its network.
    void Reset();
    void Tick(float deltaTime) override;

    bool IsServerReachable() const;
    double Quality() const { return quality_; }
    Event<NetworkStateEventArgs> StateChanged;

    // How an exchange with the server went, in milliseconds. Counts from the next frame on; of several in one frame
    // only the last one does. Of an error page only the words before it are kept.
    void SetResult(bool success, double elapsed, std::string_view errorMessage, PingSource source);

private:
    struct ServerPingResult {
        DateTime time;
        bool success = false;
        std::string errorMessage;
        double elapsed = 0;
        PingSource source = PingSource::Undefined;
    };

    void Check();
    void OnPingDone();
    void ProcessResult();

    std::unique_ptr<HttpRequest> ping_;  // while one is under way
    double pingStartedAt_ = 0;
    double lastCheckAt_ = Clock::Get().RealTime();
    double quality_ = 0;
    std::optional<ServerPingResult> last_, pending_;
};

}  // namespace hearth
