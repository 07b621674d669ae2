#pragma once

#include <sched.h>
#include <sys/wait.h>
#include <unistd.h>

#include <functional>
#include <optional>

namespace hearth {

// Asks in a process of its own, which first borrows what a test must not do to this machine: to be without a network,
// or to have a full disk. None when it isn't lent.
inline std::optional<bool> AskApart(const std::function<bool()>& borrow, const std::function<bool()>& ask) {
    enum Answer { Yes, No, NotLent };
    const pid_t child = fork();
    if (child == 0) _exit(!borrow() ? NotLent : ask() ? Yes : No);
    int status = 0;
    if (waitpid(child, &status, 0) == child && WEXITSTATUS(status) == NotLent) return std::nullopt;
    return status == Yes;
}

}  // namespace hearth
