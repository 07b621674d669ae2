#pragma once

#include <source_location>
#include <string>

#include "engine/base/Error.h"
#include "engine/base/Event.h"

namespace hearth {

class AssertionError : public Error {
public:
    explicit AssertionError(std::string message, std::source_location where = std::source_location::current())
        : Error("AssertionError", std::move(message), where) {}
};

// Checks of what can't be otherwise. A check that fails tells OnFailure (the road of calls and the message) and then
// throws an AssertionError, unless ThrowOnFailure is off.
struct AssertUtils {
    static inline bool ThrowOnFailure = true;
    static inline Event<const std::string&, const std::string&> OnFailure;

    static void IsTrue(bool condition, const std::string& message = {},
                       std::source_location where = std::source_location::current()) {
        if (condition) return;
        const AssertionError error(message, where);
        OnFailure.Raise(error.Trace(), message);
        if (ThrowOnFailure) throw error;
    }
    static void IsFalse(bool condition, const std::string& message = {},
                        std::source_location where = std::source_location::current()) {
        IsTrue(!condition, message, where);
    }
};

}  // namespace hearth
