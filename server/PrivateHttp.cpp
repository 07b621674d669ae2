#include "server/PrivateHttp.h"

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/thread_pool.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/http/write.hpp>
#include <list>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace hearth {

namespace {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;
using boost::beast::tcp_stream;
using namespace std::chrono_literals;

constexpr std::uint32_t LargestHead = 16 << 10;
constexpr std::chrono::milliseconds TimeToAsk = 1s, TimeToAskInACrowd = 100ms, TimeToTakeAnswer = 5s;
constexpr std::chrono::milliseconds TimeToSend = 20s;  // the game waits no longer
constexpr int Places = 256, Crowd = Places / 2;
// Never "text/...": the game takes that for an error page of something between it and the server.
constexpr const char* ContentType = "application/octet-stream";

// An operation returns its error in place of throwing it: that somebody hangs up is nothing unusual.
constexpr asio::as_tuple_t<asio::use_awaitable_t<>> Tell;

}  // namespace

// One thread does everything but wait: to hand an answer over from another one takes longer than all the rest.
class PrivateHttp::Host {
public:
    Host(const std::string& key, std::size_t largestBody, std::function<Answer(const Request&)> answer)
        : beginning_("/" + key + "/"), largestBody_(largestBody), answer_(std::move(answer)) {}

    ~Host() {
        asio::post(io_, [this] {
            acceptor_.close();
            // Nothing more is heard, but what has been asked can still be answered.
            boost::system::error_code isGone;
            for (tcp_stream& visitor : visitors_) visitor.socket().shutdown(tcp::socket::shutdown_receive, isGone);
        });
    }

    int Listen(int port) {
        boost::system::error_code error;
        // A browser that the game opens would else inherit the port, and keep it when the game has ended.
        acceptor_.assign(tcp::v4(), socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0));
        acceptor_.set_option(tcp::acceptor::reuse_address(true));
        acceptor_.bind({asio::ip::address_v4::loopback(), static_cast<asio::ip::port_type>(port)}, error);
        if (!error) acceptor_.listen(tcp::acceptor::max_listen_connections, error);
        if (error) {
            acceptor_.close();
            return 0;
        }
        const int opened = acceptor_.local_endpoint().port();
        for (int i = 0; i < Places; ++i) asio::co_spawn(io_, KeepPlace(), asio::detached);
        thread_ = std::jthread([this] { io_.run(); });
        return opened;
    }

private:
    // For one visitor after the other.
    asio::awaitable<void> KeepPlace() {
        while (acceptor_.is_open()) {
            auto [error, socket] = co_await acceptor_.async_accept(Tell);
            if (error) {  // such as too many open files
                co_await asio::steady_timer(io_, 20ms).async_wait(Tell);
                continue;
            }
            const auto visitor = visitors_.emplace(visitors_.end(), std::move(socket));
            try {
                co_await Serve(*visitor);
            } catch (const std::exception& failure) {
                LogException(failure, "server");
            }
            visitor->socket().shutdown(tcp::socket::shutdown_both, error);
            visitors_.erase(visitor);
        }
    }

    asio::awaitable<void> Serve(tcp_stream& visitor) {
        visitor.socket().set_option(tcp::no_delay(true));
        boost::beast::flat_buffer received;
        for (bool isLast = false; !isLast;) {
            // The game speaks at once. Whoever doesn't is soon gone when others may wait for the place.
            const bool isCrowded = visitors_.size() > Crowd;
            http::request_parser<http::string_body> parser;
            parser.header_limit(LargestHead);
            parser.body_limit(boost::none);  // it has one, but whoever has no key doesn't hear of it
            visitor.expires_after(isCrowded ? TimeToAskInACrowd : TimeToAsk);
            const auto [headError, headSize] = co_await http::async_read_header(visitor, received, parser, Tell);
            if (headError && !parser.got_some()) co_return;
            Answer answer{.status = headError ? 400 : Refusal(parser)};
            isLast = answer.status != 200 || isCrowded || !parser.keep_alive();
            if (answer.status == 200) {
                // Here, where a lack of memory ends this visit alone.
                parser.get().body().reserve(parser.content_length().value_or(0));
                visitor.expires_after(TimeToSend);
                if (parser.get()[http::field::expect] == "100-continue") {
                    http::response<http::empty_body> leave(http::status::continue_, 11);
                    co_await http::async_write(visitor, leave, Tell);
                }
                const auto [error, size] = co_await http::async_read(visitor, received, parser, Tell);
                if (error) co_return;
                answer = co_await Ask(parser.release());
            }
            isLast = isLast || answer.isLost || !acceptor_.is_open();
            if (!co_await Send(visitor, std::move(answer), isLast)) co_return;
        }
    }

    // 200 when the body may come.
    int Refusal(const http::request_parser<http::string_body>& parser) const {
        const auto& head = parser.get();
        if (!head.target().starts_with(beginning_)) return 403;
        if (head.count(http::field::transfer_encoding)) return 411;
        if (head.count(http::field::content_encoding)) return 415;  // it could unpack to anything
        return parser.content_length().value_or(0) > largestBody_ ? 413 : 200;
    }

    asio::awaitable<Answer> Ask(http::request<http::string_body> received) {
        const std::string_view target = received.target();
        Request request{.method = received.method_string(),
                        .path = std::string(target.substr(0, target.find('?')).substr(beginning_.size() - 1)),
                        .body = std::move(received.body())};
        for (const auto& field : received) request.headers.emplace(LowerCase(field.name_string()), field.value());
        try {
            Answer answer = answer_(request);
            if (!answer.later) co_return answer;
            asio::thread_pool own(1);
            co_return co_await asio::co_spawn(
                own, [&]() -> asio::awaitable<Answer> { co_return answer.later(); }, asio::use_awaitable);
        } catch (const std::exception& error) {
            LogException(error, "server");
            co_return Answer{.status = 500};
        }
    }

    asio::awaitable<bool> Send(tcp_stream& visitor, Answer answer, bool isLast) {
        http::response<http::string_body> response(http::int_to_status(answer.status), 11, std::move(answer.body));
        response.set(http::field::content_type, ContentType);
        for (const auto& [name, value] : answer.headers) response.set(name, value);
        response.keep_alive(!isLast);
        response.prepare_payload();
        // Who hears nothing at all asks once more. So a lost answer begins, and ends before its body.
        if (answer.isLost) response.content_length(response.body().size() + 1);
        visitor.expires_after(TimeToTakeAnswer);
        const auto [error, size] = co_await http::async_write(visitor, response, Tell);
        co_return !error;
    }

    const std::string beginning_;  // of every path
    const std::size_t largestBody_;
    const std::function<Answer(const Request&)> answer_;

    asio::io_context io_{1};
    tcp::acceptor acceptor_{io_};
    std::list<tcp_stream> visitors_;
    std::jthread thread_;
};

PrivateHttp::PrivateHttp(const std::string& key, std::size_t largestBody, std::function<Answer(const Request&)> answer)
    : host_(std::make_unique<Host>(key, largestBody, std::move(answer))) {}
PrivateHttp::~PrivateHttp() = default;

int PrivateHttp::Listen(int port) {
    return host_->Listen(port);
}

}  // namespace hearth
