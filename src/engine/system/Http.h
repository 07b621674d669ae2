#pragma once

#include <boost/describe/enum.hpp>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Ref.h"
#include "engine/frame/Routine.h"

namespace hearth {

enum class HttpMethod { Get, Put, Post };

// What is asked of a server. Times are in milliseconds.
struct HttpCall {
    HttpMethod method = HttpMethod::Get;
    std::string url;
    int connectTimeout = 10'000;
    int timeout = 20'000;  // for the whole exchange
    std::string body;
    // Sent in this order. Without a content type among them a body is "application/octet-stream".
    std::vector<std::pair<std::string, std::string>> headers;
};

struct HttpResponse {
    int status = 0;
    std::map<std::string, std::string, std::less<>> headers;  // names in lower case, the first value of each
    std::string body;                                         // unpacked
};

// How an exchange stands or ended. Finished says that the whole answer is there, whatever its status.
enum class HttpState { Initial, Queued, Processing, Finished, Error, Aborted, ConnectionTimedOut, TimedOut };
BOOST_DESCRIBE_ENUM(HttpState, Initial, Queued, Processing, Finished, Error, Aborted, ConnectionTimedOut, TimedOut)

struct HttpExchange;

// One exchange with a server, beside the frames; any number may run at once. It begins once, with Start or Send, and
// ends on the main thread at the beginning of a later frame. Destroying it aborts it, and then nobody is called.
//
//     HttpRequest request({.url = address});
//     co_await request.Send();
//     if (request.State() == HttpState::Finished) Read(request.Response()->body);
//
// Only http and https, certificates are checked, and no redirect is followed: it would carry the headers elsewhere.
class HttpRequest : public Tracked {
public:
    explicit HttpRequest(HttpCall call);
    ~HttpRequest() override;

    void Start(Action onDone = nullptr);
    // The same for a routine, which waits for the end.
    Routine Send();
    void Abort();

    const std::string& Url() const;
    HttpState State() const;
    bool IsDone() const { return State() > HttpState::Processing; }
    // There from the end on, if at least the status line had come; also when the rest failed.
    const HttpResponse* Response() const { return response_ ? &*response_ : nullptr; }
    // What went wrong; empty in every state but Error.
    const std::string& ErrorText() const { return errorText_; }

private:
    friend struct HttpExchange;
    void End(HttpExchange& exchange);

    std::shared_ptr<HttpExchange> exchange_;
    std::optional<HttpState> endState_;
    std::optional<HttpResponse> response_;
    std::string errorText_;
    Action onDone_;
};

// Whether the address leads to this very machine.
bool IsLocalAddress(const std::string& url);
// What is sent can't be read on the way: to other machines only by https.
bool IsSafeAddress(const std::string& url);

}  // namespace hearth
