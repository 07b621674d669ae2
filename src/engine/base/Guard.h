#pragma once

#include <exception>
#include <string>

namespace hearth {

// Logs a failure that ended one piece of game code. What fails again and again is logged in full once, then once a
// second with its count.
void ReportFailure(const std::exception* error, const std::string& where);

// Runs game code so that its failure ends this call only. `where` names the place for the log and is asked only then.
// Answers whether the work came to its end.
template <class Work, class Where>
bool Guard(Work&& work, Where&& where) {
    try {
        work();
        return true;
    } catch (const std::exception& error) {
        ReportFailure(&error, where());
    } catch (...) {
        ReportFailure(nullptr, where());
    }
    return false;
}

}  // namespace hearth
