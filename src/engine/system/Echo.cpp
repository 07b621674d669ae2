/*
 * Sends ICMP echo requests and polls for their answers once a frame, so nothing here blocks. Send
 * opens a socket and queues the request in waiting_; Look, run in the Input phase, asks IsAnswered
 * about each one and, once there is a reply, removes it, closes its socket and calls back. A
 * request that couldn't be sent is queued too, with socket -1, so its failure is also reported by
 * Look and not from within Send.
 */
#include "engine/system/Echo.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/ip_icmp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/frame/Engine.h"

namespace hearth {

namespace {

// The system fills in the number and the check sum of such a request.
int SendTo(const std::string& address) {
    sockaddr_in target{};
    target.sin_family = AF_INET;
    if (inet_pton(AF_INET, address.c_str(), &target.sin_addr) != 1) return -1;
    const int socket = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, IPPROTO_ICMP);
    if (socket < 0) return -1;
    icmphdr request{};
    request.type = ICMP_ECHO;
    // Connecting lets send go without an address, and lets recv report an ICMP error through
    // errno.
    if (connect(socket, reinterpret_cast<sockaddr*>(&target), sizeof(target)) == 0 &&
        send(socket, &request, sizeof(request), 0) == sizeof(request))
        return socket;
    close(socket);
    return -1;
}

}  // namespace

EchoRequests& EchoRequests::Get() {
    return Engine::Part<EchoRequests>();
}

EchoRequests::EchoRequests() {
    Engine::Get().At(Phase::Input, [this] { Look(); });
}

EchoRequests::~EchoRequests() {
    for (const Request& request : waiting_)
        if (request.socket >= 0) close(request.socket);
}

void EchoRequests::Send(const std::string& address, double timeout, Callback<void(const EchoReply&)> answer) {
    waiting_.push_back({SendTo(address), Clock::Get().RealTime(), timeout, std::move(answer)});
}

bool EchoRequests::IsAnswered(const Request& request, EchoReply& reply) {
    if (request.socket < 0) {
        reply = {EchoReply::Outcome::SendError, "", 0};
        return true;
    }
    // In seconds, up to the frame that notices the answer: 0.042 is reported as 42 ms.
    const double elapsed = Clock::Get().RealTime() - request.sentAt;
    icmphdr answer{};
    const ssize_t size = recv(request.socket, &answer, sizeof(answer), 0);
    // The answer is tested before the time-out, so one found in a late frame still counts. EAGAIN
    // only means that nothing has come yet.
    if (size >= static_cast<ssize_t>(sizeof(answer)) && answer.type == ICMP_ECHOREPLY)
        reply = {EchoReply::Outcome::Success, "Success", std::llround(elapsed * 1000)};
    else if (size < 0 && errno != EAGAIN && errno != EINTR)
        reply = {EchoReply::Outcome::Error, "DestinationUnreachable", 0};
    else if (elapsed >= request.timeout)
        reply = {EchoReply::Outcome::Error, "TimedOut", 0};
    else
        return false;
    return true;
}

void EchoRequests::Look() {
    // An answer may send the next request.
    for (std::size_t i = waiting_.size(); i-- > 0;) {
        EchoReply reply;
        if (!IsAnswered(waiting_[i], reply)) continue;
        // Taken out before the callback, whose Send may make waiting_ reallocate.
        const Request request = std::move(waiting_[i]);
        waiting_.erase(waiting_.begin() + static_cast<std::ptrdiff_t>(i));
        if (request.socket >= 0) close(request.socket);
        Guard([&] { request.answer.CallIfAlive(reply); }, [] { return std::string("the answer to an echo request"); });
    }
}

}  // namespace hearth
