#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <typeindex>
#include <unordered_map>

#include "engine/record/Shared.h"
#include "net/socket/CommandStream.h"
#include "protocol/framing/NetMessage.h"

namespace hearth {

// A lasting connection that carries the same commands as HTTP does, in both directions and at any time. The game itself
// has no use for it; servers that speak to each other do. It keeps itself alive, and stays closed once it was lost.
class SocketConnection {
public:
    using CommandHandler = std::function<void(const NetMessage&)>;

    // A ping goes out after ten seconds of silence; the other side's is answered with a pong.
    SocketConnection(std::string host, int port, Shared<NetMessage> ping, Shared<NetMessage> pong);
    ~SocketConnection() { CloseConnection(); }

    // Returns at once. What comes is handed out on the connection's own thread.
    void Connect();
    bool IsConnected() const { return socket_ >= 0; }
    void CloseConnection();

    // To be set before connecting. Whatever has no handler of its own goes to the default one.
    template <class Message>
    void AddHandler(CommandHandler handler) {
        handlers_.emplace(typeid(Message), std::move(handler));
    }
    void SetDefaultHandler(CommandHandler handler) { defaultHandler_ = std::move(handler); }

    // From any thread. False when the connection is gone, and for what is no command.
    bool SendCommand(const NetMessage& command);

private:
    void Run(std::stop_token stop);
    void Dispatch(const CommandEnvelope& envelope);

    const std::string host_;
    const int port_;
    const Shared<NetMessage> ping_, pong_;
    std::unordered_map<std::type_index, CommandHandler> handlers_;
    CommandHandler defaultHandler_;

    std::mutex sending_;
    std::atomic<int> socket_ = -1;
    std::atomic<double> lastSentAt_ = 0;
    std::jthread thread_;
};

}  // namespace hearth
