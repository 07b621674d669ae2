#pragma once

#include <string>
#include <vector>

#include "engine/system/Device.h"

namespace hearth {

// The echo requests of Device::Ping that still wait for their answers. They use the kind of socket that needs no
// privileges, and are looked at once a frame.
class EchoRequests {
public:
    static EchoRequests& Get();
    EchoRequests();
    ~EchoRequests();

    void Send(const std::string& address, double timeout, Callback<void(const EchoReply&)> answer);

private:
    struct Request {
        int socket;  // -1 when it could not be sent
        double sentAt, timeout;
        Callback<void(const EchoReply&)> answer;
    };

    void Look();
    // Whether the request has its reply now.
    static bool IsAnswered(const Request& request, EchoReply& reply);

    std::vector<Request> waiting_;
};

}  // namespace hearth
