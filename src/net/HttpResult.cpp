/*
 * Reduces a finished HTTP exchange to one status and one error text. The constructor judges the
 * response first and the state of the request after it, and whichever finds a failure records it
 * through Fail. StatusFromErrorText recognises known failures by their wording and serves
 * CheckResponse for bodies that are plain text or pages.
 */
#include "net/HttpResult.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"

namespace hearth {

HttpResult::HttpResult(HttpState state, const HttpResponse* response, std::string_view requestError) {
    // A refused response has already set the status, so the state is then skipped: it would
    // replace the more exact reason with a general one.
    if (!response || CheckResponse(*response)) CheckState(state, requestError);
}

void HttpResult::CheckState(HttpState state, std::string_view requestError) {
    switch (state) {
        case HttpState::Finished:
            break;
        case HttpState::ConnectionTimedOut:
            return Fail(ServerStatus::CONNECT_TIMEOUT, "Connection Timed Out");
        case HttpState::TimedOut:
            return Fail(ServerStatus::REQUEST_TIMEOUT, "Request Timed Out");
        case HttpState::Aborted:
            LogWarning("Request Aborted");
            // The words go to the log alone; errorText stays empty for an aborted request.
            return Fail(ServerStatus::REQUEST_ABORTED, "");
        case HttpState::Error:
            return Fail(ServerStatus::REQUEST_ERROR,
                        requestError.empty() ? "Unknown Request Error" : "Request Error: " + std::string(requestError));
        default:
            return Fail(ServerStatus::REQUEST_ERROR, Format("Invalid Request State '{0}'", EnumName(state)));
    }
}

bool HttpResult::CheckResponse(const HttpResponse& response) {
    const auto type = response.headers.find("content-type");
    // Comes before the look at the status code, so a "text/html; charset=utf-8" page sent with 200
    // still counts as a failure.
    if (type != response.headers.end() && LowerCase(type->second).find("text") != std::string::npos) {
        const ServerStatus known = StatusFromErrorText(response.body);
        // A body with "502 Bad Gateway" in it gives BAD_GATEWAY_502; wording that is not known
        // gives RECONNECT_ACTION. The whole body is kept as error text.
        Fail(known == ServerStatus::INDEFINITE ? ServerStatus::RECONNECT_ACTION : known, response.body);
        return false;
    }
    const int code = response.status;
    if ((code >= 200 && code < 300) || code == 304) return true;
    if (code == 400)
        Fail(ServerStatus::BAD_REQUEST_400, "400 Bad Request");
    else if (code == 401)
        Fail(ServerStatus::UNAUTHORIZED_401, "401 Unauthorized");
    else if (code == 404)
        Fail(ServerStatus::NOT_FOUND_404, "404 Not Found");
    else if (code == 502)
        Fail(ServerStatus::BAD_GATEWAY_502, "502 Bad Gateway");
    else
        Fail(ServerStatus::HTTP_STATUS_CODE, std::to_string(code) + " Bad HTTP status code");
    return false;
}

void HttpResult::Fail(ServerStatus newStatus, std::string text) {
    status = newStatus;
    errorText = std::move(text);
}

ServerStatus StatusFromErrorText(std::string_view text) {
    // These two must be the whole text, in upper or lower case; the parts in the table may stand
    // anywhere, but their case counts.
    if (EqualsIgnoreCase(text, "401 Unauthorized")) return ServerStatus::UNAUTHORIZED_401;
    if (EqualsIgnoreCase(text, "400 Bad Request")) return ServerStatus::BAD_REQUEST_400;
    static constexpr std::pair<std::string_view, ServerStatus> known[] = {
        {"couldn't connect to host", ServerStatus::HAS_NO_RESPONSE_FROM_SERVER},
        {"The request timed out", ServerStatus::HAS_NO_RESPONSE_FROM_SERVER},
        {"Recv failure: Connection was reset", ServerStatus::HAS_NO_RESPONSE_FROM_SERVER},
        {"404 Not Found", ServerStatus::NOT_FOUND_404},
        {"Unable to resolve host", ServerStatus::UNABLE_TO_RESOLVE_HOST},
        {"502 Bad Gateway", ServerStatus::BAD_GATEWAY_502},
        {"java.net.UnknownHostException", ServerStatus::UNKNOWN_HOST_EXCEPTION},
        {"Could not resolve host", ServerStatus::COULD_NOT_RESOLVE_HOST},
        {"java.net", ServerStatus::JAVA_NET},
    };
    // The first match wins, so a longer part must stand before one that it contains:
    // "java.net.UnknownHostException" would otherwise end as JAVA_NET.
    for (const auto& [part, status] : known)
        if (text.find(part) != std::string_view::npos) return status;
    return ServerStatus::INDEFINITE;
}

}  // namespace hearth
