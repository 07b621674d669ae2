#pragma once

#include <string>
#include <string_view>

#include "engine/system/Http.h"
#include "net/ServerStatus.h"

namespace hearth {

// What an exchange over HTTP came to, once it is done:
//
//     HttpRequest request({.method = HttpMethod::Post, .url = address, .body = text});
//     co_await request.Send();
//     if (HttpResult(request).IsOk()) ...
struct HttpResult {
    explicit HttpResult(const HttpRequest& request)
        : HttpResult(request.State(), request.Response(), request.ErrorText()) {}
    HttpResult(HttpState state, const HttpResponse* response, std::string_view requestError);

    bool IsOk() const { return status == ServerStatus::OK; }

    ServerStatus status = ServerStatus::OK;
    std::string errorText;

private:
    // A text is an error page of something between us and the server, whatever its HTTP status says.
    bool CheckResponse(const HttpResponse& response);
    void CheckState(HttpState state, std::string_view requestError);
    void Fail(ServerStatus newStatus, std::string text);
};

// What the networks and servers of players' devices say when they fail; INDEFINITE for anything else.
ServerStatus StatusFromErrorText(std::string_view text);

}  // namespace hearth
