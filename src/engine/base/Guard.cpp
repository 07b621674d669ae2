/*
 * Decides whether a failure is logged in full, only counted or summed up, by when the same text
 * last came from the same place.
 */
#include "engine/base/Guard.h"

#include <map>
#include <mutex>

#include "engine/base/Clock.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"

namespace hearth {

namespace {

struct Repeated {
    int sinceLastLine = 0;
    double lastLineAt = 0;
};

}  // namespace

void ReportFailure(const std::exception* error, const std::string& where) {
    static std::mutex mutex;
    static std::map<std::string, Repeated> failures;

    const Error unknown("something that is no exception was thrown");
    const std::exception& failure = error ? *error : unknown;
    const std::string key = where + "\n" + failure.what();
    const double now = Clock::Get().RealTime();
    int repeats = 0;
    {
        std::lock_guard lock(mutex);
        const auto [entry, isNew] = failures.try_emplace(key, Repeated{0, now});
        if (!isNew) {
            repeats = ++entry->second.sinceLastLine;
            // With failures at 0, 0.3, 0.6 and 1.2 seconds the first is logged in full, the next
            // two are only counted, and the last writes "3 times more".
            if (now - entry->second.lastLineAt < 1) return;
            entry->second = {0, now};
        }
    }
    // The lock is released by now, since a log listener may itself fail and be reported here.
    if (repeats == 0)
        LogException(failure, where);
    else
        LogError(std::string(failure.what()) + " [" + where + "] " + std::to_string(repeats) + " times more");
}

}  // namespace hearth
