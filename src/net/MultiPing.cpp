/*
 * Pings several machines side by side and logs how they answer. StartPings returns at once with
 * targets whose Reply is still empty; the callbacks fill them in later, and the caller polls the
 * same shared objects. Run starts a routine that does this for a fixed list, tells each answer as
 * it comes and then sums up.
 */
#include "net/MultiPing.h"

#include <algorithm>

#include "core/Wait.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace hearth::MultiPing {

namespace {

const char* OutcomeText(EchoReply::Outcome outcome) {
    switch (outcome) {
        case EchoReply::Outcome::Success:
            return "success";
        case EchoReply::Outcome::Cancelled:
            return "cancelled";
        case EchoReply::Outcome::SendError:
            return "sendError";
        default:
            return "error";
    }
}

// Takes the list by value, since it removes the targets it has told; the caller's list stays whole
// for the summary, and both share the same targets.
Routine Tell(PingTargets targets) {
    const double deadline = Clock::Get().RealTime() + 3;
    // Ends early once all have answered; a machine that is silent for 3 seconds gets no line of
    // its own.
    while (!targets.empty() && Clock::Get().RealTime() < deadline) {
        std::erase_if(targets, [](const Shared<PingTarget>& target) {
            if (target->Reply) LogMessage(TimeUtils::NowText() + " ~~~ " + target->ToText());
            return target->Reply != nullptr;
        });
        co_await Seconds(0.03);
    }
}

Routine TellAll() {
    // The third one is not expected to answer.
    const PingTargets targets = StartPings({{"cloudflare-dns", "1.1.1.1"},
                                            {"quad9-dns", "9.9.9.9"},
                                            {"bad-ip", "10.255.255.1"},
                                            {"example.org", "93.184.215.14"}},
                                           3000);
    LogMessage(TimeUtils::NowText() + " ~~~ Starting pings...");
    co_await Tell(targets);
    LogMessage(Format("{0} ~~~ Any success: {1}", TimeUtils::NowText(), AnySuccess(targets)));
    LogMessage(Format("{0} ~~~ All success: {1}", TimeUtils::NowText(), AllSuccess(targets)));
}

}  // namespace

std::string PingTarget::ToText() const {
    // Without an answer the numbers come from a default reply, and the outcome is left blank so
    // that it doesn't look like a real one.
    const EchoReply reply = Reply ? *Reply : EchoReply();
    return Format("Name: {0}, Outcome: {1}, Status: {2}, RoundTripTime: {3}", Name,
                  Reply ? OutcomeText(reply.outcome) : "", reply.status, reply.roundTrip);
}

PingTargets StartPings(const std::vector<std::pair<std::string, std::string>>& targets, int timeout) {
    PingTargets started;
    for (const auto& [name, address] : targets) {
        const auto target = MakeShared<PingTarget>(name);
        // The callback holds a share of the target, so a late answer has somewhere to go even if
        // the caller has dropped the list.
        Device::Get().Ping(address, timeout,
                           [target](const EchoReply& reply) { target->Reply = MakeShared<EchoReply>(reply); });
        started.push_back(target);
    }
    return started;
}

bool AnySuccess(const PingTargets& targets) {
    // A target still waiting counts as no success, here and in AllSuccess. An empty list gives
    // false here but true there.
    return std::ranges::any_of(targets, [](const Shared<PingTarget>& target) { return target->IsSuccess(); });
}
bool AllSuccess(const PingTargets& targets) {
    return std::ranges::all_of(targets, [](const Shared<PingTarget>& target) { return target->IsSuccess(); });
}

void Run() {
    CoroutineManager::Start(TellAll());
}

}  // namespace hearth::MultiPing
