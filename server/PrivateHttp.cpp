#include "server/PrivateHttp.h"

#include <poll.h>

#include <algorithm>
#include <chrono>

#include "engine/base/Text.h"

namespace hearth {

namespace {

using namespace std::chrono_literals;
using Time = std::chrono::steady_clock::time_point;

constexpr std::size_t LargestHead = 16 << 10;
constexpr std::chrono::milliseconds TimeToAsk = 1s, TimeToAskInACrowd = 100ms, TimeToTakeAnswer = 5s;
// A connection has one of them to itself until it ends.
constexpr int Threads = 32, Crowd = Threads / 2;

Time Now() {
    return std::chrono::steady_clock::now();
}

// What a client says, as far as it is allowed to.
class Connection : public httplib::Stream {
public:
    Connection(socket_t socket, std::chrono::milliseconds timeToAsk) : socket_(socket), timeToAsk_(timeToAsk) {}

    // Whether a request begins within so much time.
    bool HasNext(std::chrono::milliseconds time) { return begin_ < end_ || IsReady(POLLIN, Now() + time); }
    void BeginRequest() {
        mayRead_ = LargestHead;
        readUntil_ = Now() + timeToAsk_;
    }
    void BeginBody(std::size_t size) {
        mayRead_ = size;
        readUntil_ = Now() + TimeToAsk;
    }
    bool IsAllRead() const { return mayRead_ == 0; }

    bool is_readable() const override { return begin_ < end_ || IsReady(POLLIN, readUntil_); }
    bool is_writable() const override { return IsReady(POLLOUT, Now() + TimeToTakeAnswer); }

    ssize_t read(char* to, std::size_t size) override {
        size = std::min(size, mayRead_);
        if (size == 0) return 0;
        if (begin_ == end_) {
            const ssize_t received =
                IsReady(POLLIN, readUntil_) ? recv(socket_, buffer_, sizeof buffer_, MSG_DONTWAIT) : -1;
            if (received <= 0) return received;
            begin_ = buffer_;
            end_ = buffer_ + received;
        }
        size = std::min(size, static_cast<std::size_t>(end_ - begin_));
        std::copy_n(begin_, size, to);
        begin_ += size;
        mayRead_ -= size;
        return static_cast<ssize_t>(size);
    }

    ssize_t write(const char* from, std::size_t size) override {
        const Time end = Now() + TimeToTakeAnswer;
        for (std::size_t sent = 0; sent < size;) {
            const ssize_t taken =
                IsReady(POLLOUT, end) ? send(socket_, from + sent, size - sent, MSG_DONTWAIT | MSG_NOSIGNAL) : -1;
            if (taken < 0) return -1;
            sent += static_cast<std::size_t>(taken);
        }
        return static_cast<ssize_t>(size);
    }

    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return socket_; }

private:
    bool IsReady(short event, Time until) const {
        pollfd wanted{.fd = socket_, .events = event};
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(until - Now());
        return poll(&wanted, 1, static_cast<int>(std::max(left, 0ms).count())) > 0;
    }

    const socket_t socket_;
    const std::chrono::milliseconds timeToAsk_;
    std::size_t mayRead_ = 0;
    Time readUntil_;
    char buffer_[4096];
    const char *begin_ = buffer_, *end_ = buffer_;  // of what was received and not read yet
};

}  // namespace

PrivateHttp::PrivateHttp(const std::string& key, std::size_t largestBody) : beginning_("/" + key + "/") {
    new_task_queue = [] { return new httplib::ThreadPool(Threads); };
    set_keep_alive_max_count(1000);
    set_tcp_nodelay(true);
    set_pre_routing_handler([=](const httplib::Request& request, httplib::Response& response) {
        if (request.path.empty())
            response.status = 403;
        else if (request.has_header("Transfer-Encoding"))
            response.status = 411;
        else if (request.has_header("Content-Encoding"))
            response.status = 415;  // it could unpack to anything
        else if (request.get_header_value<std::uint64_t>("Content-Length") > largestBody)
            response.status = 413;
        else
            return HandlerResponse::Unhandled;
        response.set_header("Connection", "close");
        return HandlerResponse::Handled;
    });
}

void PrivateHttp::Serve() {
    ::listen(svr_sock_, SOMAXCONN);  // the library lets five knock at once, and each further one wait for a second
    listen_after_bind();
}

bool PrivateHttp::process_and_close_socket(socket_t socket) {
    // The game speaks at once. Whoever doesn't is soon gone when others may wait for the thread.
    const auto timeToAsk = ++open_ > Crowd ? TimeToAskInACrowd : TimeToAsk;
    Connection connection(socket, timeToAsk);
    const auto hasNext = [&] {
        const Time end = Now() + timeToAsk;
        while (svr_sock_ != INVALID_SOCKET && Now() < end)
            if (connection.HasNext(20ms)) return true;
        return false;
    };
    const auto beginBody = [&](httplib::Request& request) {
        const bool isKnown = request.path.starts_with(beginning_);
        request.path.erase(0, isKnown ? beginning_.size() - 1 : request.path.npos);
        connection.BeginBody(request.get_header_value<std::uint64_t>("Content-Length"));
    };
    bool isGood = true, isLast = false;
    for (std::size_t left = keep_alive_max_count_; isGood && !isLast && left > 0 && hasNext(); --left) {
        connection.BeginRequest();
        isGood = process_request(connection, left == 1, isLast, beginBody) && connection.IsAllRead();
    }
    shutdown(socket, SHUT_RDWR);
    close(socket);
    --open_;
    return isGood;
}

}  // namespace hearth
