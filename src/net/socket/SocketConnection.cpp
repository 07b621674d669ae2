/*
 * Keeps one TCP connection on a thread of its own and carries commands both ways over it. Run()
 * connects, polls, feeds what it receives to a CommandStream and passes each complete command to
 * Dispatch(), which answers a ping itself and gives the rest to the handlers. SendCommand() may be
 * called from several threads, so a lock keeps the bytes of one command together. The handlers are
 * read without a lock, which is why they must be in place before Connect().
 */
#include "net/socket/SocketConnection.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <cstring>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "protocol/framing/CommandCodec.h"
#include "protocol/message/MessageTypes.h"

namespace hearth {

namespace {

constexpr double PingInterval = 10;
// The longest sleep in poll(), and so about how late an idle connection notices a stop request or
// a due ping.
constexpr int LookAround = 50;  // milliseconds

// -1 when nobody is there.
int OpenSocket(const std::string& host, int port) {
    const addrinfo wanted{.ai_family = AF_UNSPEC, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) return -1;
    int opened = -1;
    // A failed address sets `opened` back to -1, which sends the loop on to the next one.
    for (const addrinfo* address = found; address && opened < 0; address = address->ai_next) {
        opened = socket(address->ai_family, address->ai_socktype | SOCK_CLOEXEC, 0);
        if (opened >= 0 && connect(opened, address->ai_addr, address->ai_addrlen) != 0) {
            close(opened);
            opened = -1;
        }
    }
    freeaddrinfo(found);
    const int yes = 1;  // a command goes out at once, however short it is
    if (opened >= 0) setsockopt(opened, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof(yes));
    return opened;
}

}  // namespace

SocketConnection::SocketConnection(std::string host, int port, Shared<NetMessage> ping, Shared<NetMessage> pong)
    : host_(std::move(host)), port_(port), ping_(std::move(ping)), pong_(std::move(pong)) {}

void SocketConnection::Connect() {
    thread_ = std::jthread([this](std::stop_token stop) { Run(std::move(stop)); });
}

void SocketConnection::CloseConnection() {
    // Assigning an empty jthread asks the old one to stop and joins it. A handler runs on that
    // very thread, so it must not call this.
    thread_ = {};
}

bool SocketConnection::SendCommand(const NetMessage& command) {
    HeapByteBuf buf(100);
    Bytes bytes;
    const auto encode = [&] { bytes = CommandCodec::EncodeCommand(CommandEnvelope::Pack(command), buf); };
    if (!Guard(encode, [] { return "a command for a socket"; })) return false;
    std::lock_guard lock(sending_);
    lastSentAt_ = Clock::Get().RealTime();
    // send() may take only a part: when 1000 of 3000 bytes went out, the next round offers the
    // other 2000.
    for (std::size_t done = 0; done < bytes.size();) {
        const ssize_t sent = socket_ < 0 ? -1 : send(socket_, &bytes[done], bytes.size() - done, MSG_NOSIGNAL);
        if (sent < 0 && errno == EINTR) continue;
        if (sent < 0) return false;
        done += static_cast<std::size_t>(sent);
    }
    return true;
}

void SocketConnection::Run(std::stop_token stop) {
    socket_ = OpenSocket(host_, port_);
    if (socket_ < 0) return LogError("nobody answers at " + host_ + ":" + std::to_string(port_));
    lastSentAt_ = Clock::Get().RealTime();
    CommandStream stream;
    std::array<std::uint8_t, 1024> bytes;
    bool isOpen = true;
    while (isOpen && !stop.stop_requested()) {
        pollfd waiting{.fd = socket_, .events = POLLIN, .revents = 0};
        if (poll(&waiting, 1, LookAround) > 0) {
            const ssize_t count = recv(socket_, bytes.data(), bytes.size(), 0);
            isOpen = count > 0;
            if (isOpen) stream.Add(std::span(bytes).first(static_cast<std::size_t>(count)));
            while (const auto envelope = stream.Next())
                Guard([&] { Dispatch(*envelope); }, [] { return "a command over a socket"; });
        }
        // Sending any command resets lastSentAt_, receiving doesn't. After a last command at
        // second 100, the ping is due from 110 on.
        if (Clock::Get().RealTime() - lastSentAt_ >= PingInterval) isOpen = isOpen && SendCommand(*ping_);
    }
    // No sender may be halfway through when the descriptor closes, as the system can give its
    // number to something else.
    std::lock_guard lock(sending_);
    close(socket_.exchange(-1));
}

void SocketConnection::Dispatch(const CommandEnvelope& envelope) {
    const std::shared_ptr<NetMessage> message = envelope.Unpack();
    const NetMessage &command = *message, &ping = *ping_;
    // Exact types are compared, so a handler doesn't hear classes derived from its own. A ping
    // ends here and reaches no handler, not even the default one.
    if (typeid(command) == typeid(ping)) {
        SendCommand(*pong_);
        return;
    }
    const auto handler = handlers_.find(typeid(command));
    if (handler != handlers_.end())
        handler->second(command);
    else if (defaultHandler_)
        defaultHandler_(command);
    else
        LogError("no listener found for " + MessageText(command));
}

}  // namespace hearth
