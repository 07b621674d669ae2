/*
 * Runs HTTP requests on one network thread with libcurl's multi interface, and hands each result
 * back to the main thread as a job. HttpRequest is the caller's handle; the HttpExchange it shares
 * with the network thread outlives it where necessary. Start passes the exchange through
 * HttpRequests to HttpThread, which sets it up, drives it and calls Finish; the job queued there
 * calls HttpRequest::End. Aborts and time-outs by the game's clock go the other way, as atomic
 * flags followed by a Wake.
 */
#include "engine/system/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/PendingWork.h"
#include "engine/base/Text.h"
#include "engine/frame/Engine.h"
#include "engine/system/MainThread.h"

namespace hearth {

namespace {

// A deleter with the library's cleanup function built in, so the handles below need not store a
// function pointer.
template <auto Free>
struct Freed {
    template <class T>
    void operator()(T* thing) const {
        Free(thing);
    }
};
using Easy = std::unique_ptr<CURL, Freed<curl_easy_cleanup>>;
using Multi = std::unique_ptr<CURLM, Freed<curl_multi_cleanup>>;
using HeaderList = std::unique_ptr<curl_slist, Freed<curl_slist_free_all>>;
using Url = std::unique_ptr<CURLU, Freed<curl_url_cleanup>>;

// A line break inside a header would begin another one of the sender's choice.
bool IsSafeInHeader(std::string_view text) {
    // The length 3 is needed to search for the zero byte as well: a literal without it would end
    // there. Header lines go to libcurl as C strings, which a zero would cut short.
    return text.find_first_of(std::string_view("\r\n\0", 3)) == std::string_view::npos;
}

}  // namespace

class HttpThread;

// What the main thread and the network thread share of one request. The network thread alone touches the lower half,
// until it hands the exchange back by a job for the main thread.
struct HttpExchange : std::enable_shared_from_this<HttpExchange> {
    // Filled before the start and not changed after, so the network thread reads it without a
    // lock. libcurl doesn't copy the body, so it has to stay here until the transfer is over.
    HttpCall call;
    HttpRequest* request = nullptr;  // main thread only; none once the request is gone
    double startedAt = 0;
    std::atomic<bool> isRunning = false;
    std::atomic<bool> isAborted = false;
    std::atomic<bool> isOutOfTime = false;  // by the game's clock
    // Set at the very end of Finish, when the job for the main thread is already queued.
    std::atomic<bool> isOver = false;
    // Shared, so that Abort can still wake it when HttpRequests is gone.
    std::shared_ptr<HttpThread> network;

    std::unique_ptr<PendingWork> pending;
    Easy easy;
    HeaderList headers;
    bool isConnected = false;
    char errorBuffer[CURL_ERROR_SIZE] = {};
    HttpState state = HttpState::Queued;
    std::string errorText;
    std::optional<HttpResponse> response;

    // False when it has already called Finish with an error; the caller must then let go of the
    // exchange.
    bool SetUp();
    void Finish(HttpState endState, std::string text = {});

    static std::size_t OnHeader(char* data, std::size_t size, std::size_t count, void* exchange);
    static std::size_t OnBody(char* data, std::size_t size, std::size_t count, void* exchange);
    static int OnConnected(void* exchange, char*, char*, int, int);
};

// The thread that talks to all servers at once.
class HttpThread {
public:
    using Exchange = std::shared_ptr<HttpExchange>;

    HttpThread() : multi_(curl_multi_init()) {
        // More would only starve a small server, which gives each connection a thread for as long as it stays open.
        curl_multi_setopt(multi_.get(), CURLMOPT_MAX_HOST_CONNECTIONS, 6L);
    }

    void Begin(Exchange exchange) {
        {
            std::lock_guard lock(mutex_);
            coming_.push_back(std::move(exchange));
        }
        // Comes after the push, so the woken thread finds the exchange. A wake-up sent while no
        // poll is going on makes the next poll return at once, so it isn't lost.
        Wake();
    }
    void Wake() { curl_multi_wakeup(multi_.get()); }

    // Each round takes new exchanges, drops the aborted ones, moves the data, ends what is done
    // and then sleeps until there is traffic, a wake-up or a minute has passed. Dropping comes
    // right after taking, so a request aborted while it was queued ends before any of it is sent.
    void Run(std::stop_token stop) {
        while (!stop.stop_requested()) {
            TakeNewOnes();
            DropAborted();
            int running = 0;
            curl_multi_perform(multi_.get(), &running);
            int left = 0;
            // End gets both fields by value, because the message is no longer valid once End
            // removes its handle.
            while (const CURLMsg* message = curl_multi_info_read(multi_.get(), &left))
                if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
            curl_multi_poll(multi_.get(), nullptr, 0, 60'000, nullptr);
        }
        // A handle must leave the multi handle before it is freed. Clearing both lists also breaks
        // the ring in which an exchange holds this thread object and the object holds the
        // exchange.
        for (const Exchange& exchange : running_) curl_multi_remove_handle(multi_.get(), exchange->easy.get());
        running_.clear();
        std::lock_guard lock(mutex_);
        coming_.clear();
    }

private:
    void TakeNewOnes() {
        std::vector<Exchange> coming;
        {
            // Only the swap needs the lock, so Begin doesn't keep the main thread waiting while
            // exchanges are set up.
            std::lock_guard lock(mutex_);
            coming.swap(coming_);
        }
        for (Exchange& exchange : coming) {
            if (!exchange->SetUp()) continue;
            exchange->isRunning = true;
            curl_multi_add_handle(multi_.get(), exchange->easy.get());
            running_.push_back(std::move(exchange));
        }
    }

    void DropAborted() {
        // The test has effects of its own: it ends the exchange that it tells erase_if to remove.
        // The handle is removed first because Finish frees it. An abort wins over a time-out that
        // came along with it.
        std::erase_if(running_, [&](const Exchange& exchange) {
            if (!exchange->isAborted && !exchange->isOutOfTime) return false;
            curl_multi_remove_handle(multi_.get(), exchange->easy.get());
            exchange->Finish(exchange->isAborted     ? HttpState::Aborted
                             : exchange->isConnected ? HttpState::TimedOut
                                                     : HttpState::ConnectionTimedOut);
            return true;
        });
    }

    // Ends a transfer that libcurl reports as done, whether it went well or not. Time-outs are
    // told apart by isConnected, as in DropAborted. Where libcurl left no details in errorBuffer,
    // the general text for the code is used.
    void End(CURL* easy, CURLcode result) {
        curl_multi_remove_handle(multi_.get(), easy);
        const auto found =
            std::ranges::find_if(running_, [&](const Exchange& exchange) { return exchange->easy.get() == easy; });
        // Keeps the exchange alive through Finish, as the erase gives up the list's reference.
        const Exchange exchange = std::move(*found);
        running_.erase(found);
        if (result == CURLE_OK)
            exchange->Finish(HttpState::Finished);
        else if (result == CURLE_OPERATION_TIMEDOUT)
            exchange->Finish(exchange->isConnected ? HttpState::TimedOut : HttpState::ConnectionTimedOut);
        else
            exchange->Finish(HttpState::Error,
                             *exchange->errorBuffer ? exchange->errorBuffer : curl_easy_strerror(result));
    }

    std::mutex mutex_;
    std::vector<Exchange> coming_;
    Multi multi_;
    std::vector<Exchange> running_;  // the network thread's own
};

// The engine's side: starts the thread, and watches the time-outs that only the game's clock knows.
class HttpRequests {
public:
    static HttpRequests& Get() { return Engine::Part<HttpRequests>(); }

    HttpRequests() {
        // Static, so it runs once per process even if this part of the engine is made again.
        static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
        if (isReady != CURLE_OK) LogError("no network: " + std::string(curl_easy_strerror(isReady)));
        network_ = std::make_shared<HttpThread>();
        thread_ = std::jthread([network = network_](std::stop_token stop) { network->Run(stop); });
        Engine::Get().At(Phase::Input, [this] { WatchTheClock(); });
    }
    // The poll knows nothing of the stop token, so without the wake-up the join could take up to a
    // minute. thread_ is declared last and so destroyed first: it is joined while the other
    // members still exist.
    ~HttpRequests() {
        thread_.request_stop();
        network_->Wake();
    }

    void Begin(std::shared_ptr<HttpExchange> exchange) {
        // These fields must be set before the exchange is handed over, since from then on the
        // network thread may finish it.
        exchange->network = network_;
        exchange->startedAt = Clock::Get().RealTime();
        underWay_.push_back(exchange);
        network_->Begin(std::move(exchange));
    }
    // Called from the job that Finish queues, so underWay_ stays with the main thread and needs no
    // lock.
    void Forget(const HttpExchange& exchange) {
        std::erase_if(underWay_, [&](const auto& each) { return each.get() == &exchange; });
    }

private:
    // A server that is slow in game time is slow for no real time at all when the clock is held.
    void WatchTheClock() {
        // While the clock isn't held, libcurl's own time-out is enough.
        if (underWay_.empty() || !Clock::Get().IsHeld()) return;
        const double now = Clock::Get().RealTime();
        for (const auto& exchange : underWay_) {
            const int limit = exchange->call.timeout;
            // A limit of 0 or less means none. With a start at 5.0 s and a timeout of 20000 ms,
            // time is up from 25.0 s on.
            if (limit <= 0 || exchange->isOutOfTime || now < exchange->startedAt + limit / 1000.0) continue;
            // Set before the wake-up, or the thread could look too early and go back to sleep. The
            // loop stays valid during the wait, because Forget runs only in a job on this same
            // thread.
            exchange->isOutOfTime = true;
            network_->Wake();
            exchange->isOver.wait(false);  // else the clock would run on until the thread has noticed
        }
    }

    std::shared_ptr<HttpThread> network_;
    std::vector<std::shared_ptr<HttpExchange>> underWay_;
    std::jthread thread_;
};

HttpRequest::HttpRequest(HttpCall call) : exchange_(std::make_shared<HttpExchange>()) {
    exchange_->call = std::move(call);
}

HttpRequest::~HttpRequest() {
    // Cleared first, as Abort would otherwise queue a call to it.
    onDone_ = nullptr;
    Abort();
}

void HttpRequest::Start(Action onDone) {
    // The pointer is set while the request is under way and endState_ once it is over, so together
    // they rule out a second start. An abort before the start rules it out too.
    if (exchange_->request || endState_) throw Error("this request was started before: " + Url());
    onDone_ = std::move(onDone);
    exchange_->request = this;
    exchange_->pending = std::make_unique<PendingWork>(IsLocalAddress(Url()) ? PendingWork::Pace::ClockWaits
                                                                             : PendingWork::Pace::RealTime);
    HttpRequests::Get().Begin(exchange_);
}

Routine HttpRequest::Send() {
    Start();
    co_await Until([this] { return IsDone(); });
}

// The state changes at once, without waiting for the network thread. When that thread finishes the
// exchange later, its job finds no request and the result is dropped.
void HttpRequest::Abort() {
    if (endState_) return;
    endState_ = HttpState::Aborted;
    if (!exchange_->request) return;
    exchange_->request = nullptr;
    exchange_->isAborted = true;
    exchange_->network->Wake();
    // Called from a job and not from within Abort. The job holds its own copy, so this request may
    // be gone by then.
    const Action onDone = std::exchange(onDone_, nullptr);
    if (onDone) MainThread::Run([onDone] { onDone.CallIfAlive(); });
}

void HttpRequest::End(HttpExchange& exchange) {
    exchange.request = nullptr;
    endState_ = exchange.state;
    errorText_ = std::move(exchange.errorText);
    response_ = std::move(exchange.response);
    // Moved to a local, so that the call doesn't run out of a member that it may destroy. Nothing
    // of this object may be used after it.
    const Action onDone = std::exchange(onDone_, nullptr);
    if (onDone) onDone.CallIfAlive();  // it may destroy this request
}

const std::string& HttpRequest::Url() const {
    return exchange_->call.url;
}

HttpState HttpRequest::State() const {
    if (endState_) return *endState_;
    if (!exchange_->request) return HttpState::Initial;
    return exchange_->isRunning ? HttpState::Processing : HttpState::Queued;
}

// Runs on the network thread and turns the call into a libcurl handle. The address and the headers
// are checked first, so a refused call never reaches the network.
bool HttpExchange::SetUp() {
    if (!IsSafeAddress(call.url)) {
        Finish(HttpState::Error, "only https leads to other machines, not " + call.url);
        return false;
    }
    easy.reset(curl_easy_init());
    // The value goes through C varargs without conversion, so its type must be exactly what the
    // option expects; hence the casts to long and the 1L.
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(easy.get(), option, value); };

    bool hasType = false;
    const auto addHeader = [&](const std::string& line) {
        // Appending returns the head of the list, so ownership is released for the call and taken
        // back after it. The line is copied.
        headers.reset(curl_slist_append(headers.release(), line.c_str()));
    };
    for (const auto& [name, value] : call.headers) {
        if (name.empty() || !IsSafeInHeader(name) || !IsSafeInHeader(value)) {
            Finish(HttpState::Error, "a header that can't be sent");
            return false;
        }
        hasType = hasType || EqualsIgnoreCase(name, "Content-Type");
        // An empty X-Mark is passed as "X-Mark;" because libcurl takes "X-Mark:" as an order to
        // leave the header out.
        addHeader(value.empty() ? name + ";" : name + ": " + value);  // that is how an empty one is asked for
    }
    // The size is given, so the body may contain zero bytes. Setting the fields makes this a POST;
    // the custom request only changes the word, so a PUT sends its body the same way.
    if (call.method != HttpMethod::Get) {
        // Without this libcurl would declare the body to be a form.
        if (!hasType) addHeader("Content-Type: application/octet-stream");
        addHeader("Expect:");  // no waiting for leave to send the body
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(call.body.size()));
        set(CURLOPT_POSTFIELDS, call.body.data());
        set(CURLOPT_CUSTOMREQUEST, call.method == HttpMethod::Put ? "PUT" : "POST");
    }
    set(CURLOPT_HTTPHEADER, headers.get());

    set(CURLOPT_URL, call.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    if (IsLocalAddress(call.url)) set(CURLOPT_PROXY, "");
    set(CURLOPT_ACCEPT_ENCODING, "gzip");
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(call.connectTimeout));
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(call.timeout));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // the game's end must not wait for a name server
    set(CURLOPT_ERRORBUFFER, errorBuffer);
    set(CURLOPT_HEADERFUNCTION, &HttpExchange::OnHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &HttpExchange::OnBody);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_PREREQFUNCTION, &HttpExchange::OnConnected);
    set(CURLOPT_PREREQDATA, this);
    return true;
}

// The connection stands and the request goes out next. The connecting time would not tell: it is 0 when an older
// connection is used again.
int HttpExchange::OnConnected(void* exchange, char*, char*, int, int) {
    static_cast<HttpExchange*>(exchange)->isConnected = true;
    return CURL_PREREQFUNC_OK;
}

std::size_t HttpExchange::OnHeader(char* data, std::size_t size, std::size_t count, void* exchange) {
    const std::string_view line(data, size * count);
    std::optional<HttpResponse>& response = static_cast<HttpExchange*>(exchange)->response;
    if (line.starts_with("HTTP/")) {
        // Each status line starts afresh, so what came with an interim answer such as 100 doesn't
        // mix with the final one.
        response.emplace();
        // In "HTTP/1.1 404 Not Found" the blank is at 8, and the three characters from 9 on are
        // the status. Without a blank the minimum keeps substr within the line, and it yields an
        // empty text instead of throwing.
        const std::size_t blank = std::min(line.find(' '), line.size() - 1);
        response->status = ParseInt(line.substr(blank + 1, 3)).value_or(0);
    } else if (const std::size_t colon = line.find(':'); response && colon != std::string_view::npos) {
        response->headers.emplace(LowerCase(line.substr(0, colon)), Trim(line.substr(colon + 1)));
    }
    return size * count;
}

std::size_t HttpExchange::OnBody(char* data, std::size_t size, std::size_t count, void* exchange) {
    if (std::optional<HttpResponse>& response = static_cast<HttpExchange*>(exchange)->response)
        response->body.append(data, size * count);
    // Any other number would make libcurl fail the transfer.
    return size * count;
}

// Runs on the network thread, once the handle is out of the multi handle or before it was ever
// added.
void HttpExchange::Finish(HttpState endState, std::string text) {
    state = endState;
    errorText = std::move(text);
    // The handle goes before the list of headers that it points to.
    easy.reset();
    headers.reset();
    // Kept until the job is queued, so there is no moment with neither pending work nor a job to
    // show for the exchange.
    const std::unique_ptr<PendingWork> heldUntilHandedOver = std::move(pending);
    MainThread::Run([self = shared_from_this()] {
        HttpRequests::Get().Forget(*self);
        // Checked only here, on the main thread, because an abort may clear it before the job
        // runs.
        if (self->request) self->request->End(*self);
    });
    isOver = true;
    isOver.notify_all();
}

bool IsSafeAddress(const std::string& url) {
    return url.starts_with("https://") || IsLocalAddress(url);
}

bool IsLocalAddress(const std::string& url) {
    // libcurl's own parser finds the host, so the answer fits the machine that the transfer will
    // go to. An address without a scheme doesn't parse and so isn't local.
    const Url parsed(curl_url());
    char* text = nullptr;
    if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK ||
        curl_url_get(parsed.get(), CURLUPART_HOST, &text, 0) != CURLUE_OK)
        return false;
    const std::string host = LowerCase(text);
    curl_free(text);
    // Digits and dots alone may follow "127.", since a host with letters there is a name that may
    // lead anywhere.
    return host == "localhost" || host == "[::1]" ||
           (host.starts_with("127.") && host.find_first_not_of("0123456789.") == std::string::npos);
}

}  // namespace hearth
