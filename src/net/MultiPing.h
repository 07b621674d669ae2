#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/record/Shared.h"
#include "engine/system/Device.h"

namespace hearth {

// Asks several machines of the internet at once whether they are there: so a missing network is told from a server that
// is down.
namespace MultiPing {

struct PingTarget {
    std::string Name;
    Shared<EchoReply> Reply;  // none while the answer is awaited

    bool IsSuccess() const { return Reply && Reply->outcome == EchoReply::Outcome::Success; }
    std::string ToText() const;
};
// The answers come into these by themselves.
using PingTargets = std::vector<Shared<PingTarget>>;

// Names with their IPv4 addresses; the time-out is in milliseconds.
PingTargets StartPings(const std::vector<std::pair<std::string, std::string>>& targets, int timeout);
bool AnySuccess(const PingTargets& targets);
bool AllSuccess(const PingTargets& targets);

// Tells the console how some well-known machines answer. It takes up to three seconds.
void Run();

}  // namespace MultiPing

}  // namespace hearth
