#pragma once

#include "engine/system/outside/Analytics.h"

namespace hearth {

// A social network that counts how its users play.
class SocialNetwork {
public:
    virtual ~SocialNetwork() = default;

    virtual bool IsInitialized() = 0;
    // Answers exactly once and never inside the call.
    virtual void Initialize(Action answer) = 0;
    // Whether it may know who saw which advertisement. It is told at each start, since it may not remember, and
    // whenever the player changes their mind. Answers whether it keeps to that.
    virtual bool SetTrackingAllowed(bool isAllowed) = 0;
    virtual void ReportActivation() = 0;
    virtual void LogEvent(const std::string& name, const AnalyticsParameters& parameters) = 0;
};

}  // namespace hearth
