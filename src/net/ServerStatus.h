#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>

namespace hearth {

// How an exchange with the server ended, below the level of its answer. Only OK is a success. Some of the values are
// never met by this game; they belong to the protocol.
enum class ServerStatus : std::int32_t {
    OK = 200,
    INDEFINITE = -1,
    PROPHYLACTIC_WORK = 0,
    INCORRECT_KEY = 1,
    INTERNAL_SERVER_ERROR = 3,
    BANNED = 4,
    RECONNECT_TIMEOUT = 5,
    INCORRECT_PROTOCOL_VERSION = 6,
    RUNTIME_ERROR = 7,              // the request couldn't be built, or its answer not be handled
    DESERIALIZATION_EXCEPTION = 8,  // the answer was no list of commands
    HANDLER_EXCEPTION = 9,
    RECOVER_STATE = 10,
    BAD_REQUEST_400 = 400,
    UNAUTHORIZED_401 = 401,
    INTERNAL_SERVER_ERROR_500 = 500,
    BAD_GATEWAY_502 = 502,
    RECONNECT_ACTION = -100,  // a text came in place of an answer, and says nothing that we know
    COULD_NOT_RESOLVE_HOST = 4040,
    NOT_FOUND_404 = 404,
    UNABLE_TO_RESOLVE_HOST = 601,
    HAS_NO_RESPONSE_FROM_SERVER = 602,
    UNKNOWN_HOST_EXCEPTION = 605,
    WEB_CONNECT_NETWORK_ERROR = 606,
    WEB_CONNECT_HTTP_ERROR = 607,
    HTTP_STATUS_CODE = 608,  // any other status of HTTP
    CONNECT_TIMEOUT = 609,
    REQUEST_TIMEOUT = 610,
    REQUEST_ABORTED = 611,
    REQUEST_ERROR = 612,
    JAVA_NET = 717
};
BOOST_DESCRIBE_ENUM(ServerStatus, OK, INDEFINITE, PROPHYLACTIC_WORK, INCORRECT_KEY, INTERNAL_SERVER_ERROR, BANNED,
                    RECONNECT_TIMEOUT, INCORRECT_PROTOCOL_VERSION, RUNTIME_ERROR, DESERIALIZATION_EXCEPTION,
                    HANDLER_EXCEPTION, RECOVER_STATE, BAD_REQUEST_400, UNAUTHORIZED_401, INTERNAL_SERVER_ERROR_500,
                    BAD_GATEWAY_502, RECONNECT_ACTION, COULD_NOT_RESOLVE_HOST, NOT_FOUND_404, UNABLE_TO_RESOLVE_HOST,
                    HAS_NO_RESPONSE_FROM_SERVER, UNKNOWN_HOST_EXCEPTION, WEB_CONNECT_NETWORK_ERROR,
                    WEB_CONNECT_HTTP_ERROR, HTTP_STATUS_CODE, CONNECT_TIMEOUT, REQUEST_TIMEOUT, REQUEST_ABORTED,
                    REQUEST_ERROR, JAVA_NET)

}  // namespace hearth
