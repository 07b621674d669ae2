#pragma once

#include <boost/mp11/algorithm.hpp>
#include <cstdint>
#include <string>
#include <type_traits>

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
    bool quiet = false;      // neither a waiting sign nor a word when it fails; stays here
    bool mayBeLost = false;  // it is asked once more, and only that tells whether the server can be reached; stays here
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
    Shared<GameRequest> request;  // set by whoever receives the response; does not travel

    ServerResultCode ResultCode() const { return static_cast<ServerResultCode>(errCode); }
    bool IsOk() const { return errCode == 0; }
};
BOOST_DESCRIBE_STRUCT(GameResponse, (GameMessage), (requestId, errCode, errMessage))

struct ProfileStructure;

// Whether this response brings all that the player has, as the server knows it. It replaces what the game has.
template <class Response>
inline constexpr bool BringsProgress = [] {
    bool found = false;
    boost::mp11::mp_for_each<boost::describe::describe_members<Response, boost::describe::mod_public>>(
        [&](auto member) {
            found |= std::is_same_v<std::remove_cv_t<decltype(member.pointer)>, Shared<ProfileStructure> Response::*>;
        });
    return found;
}();

// A refusal that tells no more than its code.
struct ErrorResponse : GameResponse {};
BOOST_DESCRIBE_STRUCT(ErrorResponse, (GameResponse), ())

}  // namespace hearth
