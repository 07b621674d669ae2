/*
 * Sends requests to small servers on this machine and checks the state, answer and error text they
 * end with. HttpTest runs an httplib server on its own thread beside the engine, while Port is a
 * bare socket for peers that stay silent or break off. A request is started and then needs frames:
 * Run drives them until it is done, and Asker waits for it inside a routine. The slow page sleeps
 * in game time, so timeouts can be tried without waiting as long in reality.
 */
#include "engine/system/Http.h"

#include <gtest/gtest.h>
#include <httplib.h>
#include <sys/socket.h>

#include <thread>

#include "engine/base/PendingWork.h"
#include "engine/record/Enum.h"
#include "engine/record/Gzip.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// A port of this machine that is taken but answers nobody by itself.
struct Port {
    Port() : socket(::socket(AF_INET, SOCK_STREAM, 0)) {
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof(address);
        EXPECT_EQ(bind(socket, reinterpret_cast<sockaddr*>(&address), size), 0);
        EXPECT_EQ(listen(socket, 0), 0);
        // Binding to port 0 let the system choose, so the real number is read back for Url().
        getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    }
    ~Port() { close(socket); }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)); }

    int socket;
    sockaddr_in address{};
};

// A small server beside the game, and a held clock whose frames wait for it.
struct HttpTest : testing::Test {
    HttpTest() {
        // Sends back what arrived, and puts the word expect where a plain space stands if the
        // request had an Expect header. The bodies compared below thus also show that none was
        // sent.
        const auto echo = [](const httplib::Request& request, httplib::Response& response) {
            response.set_header("X-Tarn-User-Token", "t1");
            response.set_content(request.method + " " + request.get_header_value("Content-Type") + " " +
                                     request.get_header_value("x-name") +
                                     (request.has_header("Expect") ? "expect " : " ") + request.body,
                                 "application/octet-stream");
        };
        server.Get("/echo", echo);
        server.Put("/echo", echo);
        server.Post("/echo", echo);
        server.Get("/away", [](const auto&, auto& response) { response.set_redirect("/echo"); });
        server.Get("/packed", [](const auto&, auto& response) {
            const std::string text(10000, 'a');
            response.set_header("Content-Encoding", "gzip");
            response.set_content(GzipBytes(text), "application/octet-stream");
        });
        server.Get("/slow", [this](const auto&, auto& response) {
            // The stop token ends this wait early, so the destructor isn't held up by a handler
            // still asleep.
            PendingWork::Sleep(30, ending.get_token());
            response.set_content("late", "application/octet-stream");
        });
        server.set_tcp_nodelay(true);  // else each answer waits 40 ms for an acknowledgement
        // Bound before the thread starts, so At() knows the port at once.
        port = server.bind_to_any_port("127.0.0.1");
        thread = std::jthread([this] { server.listen_after_bind(); });
    }
    ~HttpTest() override {
        while (!server.is_running()) std::this_thread::yield();  // one that has not begun can't be stopped
        ending.request_stop();
        server.stop();
    }

    std::string At(const char* path) const { return "http://127.0.0.1:" + std::to_string(port) + path; }

    // To the end, in frames of the held clock.
    void Run(HttpRequest& request) {
        request.Start();
        // The bound lets a request that never ends return here after 10000 s of game time instead
        // of hanging the test.
        for (int i = 0; i < 100000 && !request.IsDone(); ++i) run.engine.RunFor(0.1, 0.1);
    }

    std::stop_source ending;
    httplib::Server server;
    int port = 0;
    // Declared after server and ending, so it is destroyed, and thereby joined, before either of
    // them goes.
    std::jthread thread;
    TestEngine run;
};

TEST_F(HttpTest, SendsWhatWasAskedAndHandsTheAnswerOver) {
    // The length is given because the text begins with a zero byte, where the plain constructor
    // would stop.
    const std::string bytes("\0\1\xff binary", 10);
    HttpRequest put({.method = HttpMethod::Put, .url = At("/echo"), .body = bytes, .headers = {{"x-name", "Zoë"}}});
    Run(put);
    ASSERT_EQ(EnumName(put.State()), "Finished") << put.ErrorText();
    EXPECT_EQ(put.Response()->status, 200);
    EXPECT_EQ(put.Response()->body, "PUT application/octet-stream Zoë " + bytes);
    EXPECT_EQ(put.Response()->headers.at("x-tarn-user-token"), "t1");

    HttpRequest post({.method = HttpMethod::Post,
                      .url = At("/echo"),
                      .body = "{}",
                      .headers = {{"content-type", "application/json"}}});
    Run(post);
    EXPECT_EQ(post.Response()->body, "POST application/json  {}");

    HttpRequest packed({.url = At("/packed")});
    Run(packed);
    EXPECT_EQ(packed.Response()->body, std::string(10000, 'a'));

    HttpRequest away({.url = At("/away")});
    Run(away);
    EXPECT_EQ(away.Response()->status, 302) << "a redirect would carry the tokens elsewhere";
}

TEST_F(HttpTest, EveryFailureHasItsOwnEnd) {
    // Its queue has room for one connection, so the next one waits for ever.
    const Port deaf;
    const int first = socket(AF_INET, SOCK_STREAM, 0);
    connect(first, reinterpret_cast<const sockaddr*>(&deaf.address), sizeof(deaf.address));

    // A line break in a header value would begin another header, so that call must end in Error.
    // The slow page takes 30 s of game time against a limit of 20000 ms.
    const struct {
        const char* what;
        HttpCall call;
        HttpState state;
    } cases[] = {
        {"nobody listens", {.url = "http://127.0.0.1:1/"}, HttpState::Error},
        {"a file", {.url = "file:///etc/passwd"}, HttpState::Error},
        {"no address", {.url = ""}, HttpState::Error},
        {"a header that begins another one",
         {.url = At("/echo"), .headers = {{"x-name", "a\r\nx-tarn-user-token: stolen"}}},
         HttpState::Error},
        {"never connected", {.url = deaf.Url(), .connectTimeout = 60}, HttpState::ConnectionTimedOut},
        {"slow in game time", {.url = At("/slow"), .timeout = 20000}, HttpState::TimedOut},
    };
    for (const auto& each : cases) {
        HttpRequest request(each.call);
        Run(request);
        EXPECT_EQ(EnumName(request.State()), EnumName(each.state)) << each.what;
        // Timeouts are told by the state alone; a text comes just with Error.
        EXPECT_EQ(request.ErrorText().empty(), each.state != HttpState::Error) << each.what;
        EXPECT_EQ(request.Response(), nullptr) << each.what;
    }
    close(first);
}

// The status line came, the rest never did: whoever asks must see both. Of two headers with one name the first counts.
TEST_F(HttpTest, ABrokenAnswerStillHasItsStatus) {
    const Port port;
    // Declared after port, so the thread is joined before the listening socket closes.
    const std::jthread breaker([&] {
        const int peer = accept(port.socket, nullptr, nullptr);
        char request[1000];
        // The request is read first, because closing a socket with unread data can reset the
        // connection and lose the half answer.
        EXPECT_GT(recv(peer, request, sizeof(request), 0), 0);
        // Promises 100 bytes and delivers 4, so the request ends in Error but keeps status 502 and
        // the partial body.
        const std::string_view half =
            "HTTP/1.1 502 Bad Gateway\r\nX-Name: first\r\nx-name: second\r\nContent-Length: 100\r\n\r\nhalf";
        send(peer, half.data(), half.size(), 0);
        close(peer);
    });
    HttpRequest request({.url = port.Url()});
    Run(request);
    EXPECT_EQ(request.State(), HttpState::Error);
    ASSERT_NE(request.Response(), nullptr);
    EXPECT_EQ(request.Response()->status, 502);
    EXPECT_EQ(request.Response()->body, "half");
    EXPECT_EQ(request.Response()->headers.at("x-name"), "first");
}

struct Asker : Component {
    // The url is taken by value, since a reference could dangle once the routine is suspended. The
    // request lives in the routine's frame and goes away with it.
    Routine Ask(std::string url) {
        HttpRequest request({.url = std::move(url)});
        co_await request.Send();
        ++answers;
    }
    int answers = 0;
};

TEST_F(HttpTest, RoutinesAskSideBySideAndStoppingOneAbortsItsRequest) {
    Asker& asker = Scene::Get().Make("asker").Add<Asker>();
    for (int i = 0; i < 20; ++i) asker.StartRoutine(asker.Ask(At("/echo")));
    const RoutineHandle stopped = asker.StartRoutine(asker.Ask(At("/slow")));
    EXPECT_EQ(asker.answers, 0);
    run.engine.RunFor(0.1, 0.1);
    stopped.Stop();
    // Twice the 30 s of the slow page, so an answer that Stop failed to prevent would raise the
    // count to 21.
    run.engine.RunFor(60, 0.1);
    EXPECT_EQ(asker.answers, 20);
}

TEST(Http, TheEngineMayEndBeforeItsRequests) {
    const Port silent;
    // Declared outside the block, so it outlives the engine and is destroyed when that has already
    // ended.
    std::optional<HttpRequest> request;
    {
        TestEngine run;
        request.emplace(HttpCall{.url = silent.Url()});
        request->Start([] { ADD_FAILURE() << "nobody is called any more"; });
        run.engine.RunFrame(0.1);
    }
    request.reset();
}

TEST(Http, KnowsThisMachine) {
    for (const char* url : {"http://127.0.0.1:80/x", "https://LOCALHOST", "http://[::1]:5/"})
        EXPECT_TRUE(IsLocalAddress(url)) << url;
    // The familiar address appears as the beginning of another host's name, in the path, and as
    // the user name before the @.
    for (const char* url :
         {"http://127.0.0.1.example.org/", "http://example.org/127.0.0.1", "http://localhost@example.org/", ""})
        EXPECT_FALSE(IsLocalAddress(url)) << url;
    EXPECT_TRUE(IsSafeAddress("https://example.org/") && IsSafeAddress("http://127.0.0.1:80/"));

    TestEngine run;
    HttpRequest request({.url = "http://example.org/"});
    // The refusal arrives as a finished request in state Error, not as an exception from Start.
    request.Start();
    while (!request.IsDone()) run.engine.RunFrame(0.1);
    EXPECT_EQ(request.State(), HttpState::Error);
    EXPECT_EQ(request.ErrorText(), "only https leads to other machines, not http://example.org/");
}

}  // namespace
}  // namespace hearth
