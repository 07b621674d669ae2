#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/system/outside/Analytics.h"

namespace hearth {

// The game's front to the service that counts what players do, collects crashes and knows how to call players back.
// That one takes a while to start, and may never: what is said before is kept, and told in its order.
class AnalyticsService {
public:
    AnalyticsService();

    bool IsReady() const { return isReady_; }
    // Now, or once it has started.
    void WhenReady(Action action);
    void LogEvent(const std::string& name, const AnalyticsParameters& parameters = {});
    // A failure that the game has survived, with a line about what was being done.
    void LogException(const std::string& message, const std::exception& error);

    // Calls back with the name by which this installation can be called, now or when it is known, and with each new
    // one.
    void WhenTokenReady(Callback<void(const std::string&)> callback);

private:
    void OnChecked(const std::string& status);

    bool isReady_ = false;
    std::vector<Action> held_;
    std::string token_;
    Event<const std::string&> tokenReceived_;
};

}  // namespace hearth
