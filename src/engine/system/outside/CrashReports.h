#pragma once

#include <exception>
#include <string>

namespace hearth {

// The service that collects failures from the players' machines.
class CrashReports {
public:
    virtual ~CrashReports() = default;

    virtual void SetUserId(const std::string& id) = 0;
    // A line that goes along with the next report.
    virtual void Log(const std::string& line) = 0;
    virtual void Report(const std::exception& error) = 0;
};

}  // namespace hearth
