#pragma once

#include <cstdint>
#include <string>

#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "protocol/ServerResultCode.h"
#include "protocol/framing/NetMessage.h"

// What all messages have in common. MessageTypes.h tells which there are and under which numbers they travel.
namespace hearth {

BOOST_DESCRIBE_STRUCT(NetMessage, (), ())

struct GameMessage : NetMessage {
    std::int64_t id = 0;  // a request gets it when it is sent
};
BOOST_DESCRIBE_STRUCT(GameMessage, (NetMessage), (id))

// From the server, unasked.
struct ServerPush : GameMessage {};
BOOST_DESCRIBE_STRUCT(ServerPush, (GameMessage), ())

struct GameRequest : GameMessage {
    bool quiet = false;  // no waiting sign and no log lines for it; stays here
};
BOOST_DESCRIBE_STRUCT(GameRequest, (GameMessage), ())

struct RegistrationIdRequest : GameRequest {
    std::string registrationId;
};
BOOST_DESCRIBE_STRUCT(RegistrationIdRequest, (GameRequest), (registrationId))

struct GameResponse : GameMessage {
    std::int64_t requestId = 0;  // the `id` of the request that it answers
    int errCode = 0;
    std::string errMessage;
    Shared<GameRequest> request;  // set by who receives the response; does not travel

    ServerResultCode ResultCode() const { return static_cast<ServerResultCode>(errCode); }
    bool IsOk() const { return errCode == 0; }
};
BOOST_DESCRIBE_STRUCT(GameResponse, (GameMessage), (requestId, errCode, errMessage))

// A refusal that tells no more than its code.
struct ErrorResponse : GameResponse {};
BOOST_DESCRIBE_STRUCT(ErrorResponse, (GameResponse), ())

}  // namespace hearth
