#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Callback.h"

namespace hearth {

using AnalyticsParameters = std::vector<std::pair<std::string, std::variant<std::string, std::int64_t, double>>>;

// The service that counts what players do.
class Analytics {
public:
    virtual ~Analytics() = default;

    // Whether all that it needs is there. Answers "available", or what is wrong, exactly once and never inside the
    // call.
    virtual void Check(Callback<void(const std::string& status)> answer) = 0;
    virtual void LogEvent(const std::string& name, const AnalyticsParameters& parameters) = 0;
};

}  // namespace hearth
