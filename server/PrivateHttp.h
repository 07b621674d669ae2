#pragma once

#include <httplib.h>

#include <atomic>
#include <string>

namespace hearth {

// HTTP for those who know the key, which is the first part of every path; the handlers see the rest. On this machine
// any program may knock, and any web page whose name is pointed to 127.0.0.1: they get 403 before their body is read.
//
// Nobody can fill the memory or keep others waiting for long: a request has a second to arrive, its head has a limit,
// and no more is read than the head has announced. A body that is too large isn't read at all.
class PrivateHttp : public httplib::Server {
public:
    PrivateHttp(const std::string& key, std::size_t largestBody);

    // On the port that it was bound to, until it is stopped.
    void Serve();

private:
    bool process_and_close_socket(socket_t socket) override;

    const std::string beginning_;  // of every path
    std::atomic<int> open_ = 0;    // connections that have a thread
};

}  // namespace hearth
