#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace hearth {

// HTTP for those who know the key, which is the first part of every path. On this machine any program may knock, and
// any web page whose name is pointed to 127.0.0.1: they get 403 before their body is read.
//
// Nobody can fill the memory or keep others waiting for long: a request has a second to begin, and what it announces
// has a limit. Whoever knows the key has twenty for the body, which may come from a phone with a bad connection. One
// that is too large isn't read at all.
class PrivateHttp {
public:
    struct Request {
        std::string method, path, body;              // the path begins after the key, and has no query
        std::map<std::string, std::string> headers;  // their names in small letters
    };
    struct Answer {
        int status = 200;
        std::string body;
        std::map<std::string, std::string> headers;
        bool isLost = false;            // the connection breaks in its place
        std::function<Answer()> later;  // makes it in place of all that, on a thread of its own
    };

    // All others wait for `answer`. What takes its time is done `later`, and may use the request.
    PrivateHttp(const std::string& key, std::size_t largestBody, std::function<Answer(const Request&)> answer);
    // Waits for the answers that are being made.
    ~PrivateHttp();

    // On this machine alone, once. Returns the port, with 0 for any free one; nothing when it is taken or not allowed.
    int Listen(int port);

private:
    class Host;
    std::unique_ptr<Host> host_;
};

}  // namespace hearth
