#pragma once

#include "protocol/ServerResultCode.h"

// What a code means for whoever asked.
namespace hearth::ResultCodes {

constexpr bool IsOk(ServerResultCode code) {
    return code == ServerResultCode::OK;
}
constexpr bool IsNotEnough(ServerResultCode code) {
    return code >= ServerResultCode::NOT_ENOUGH_STARS && code <= ServerResultCode::NOT_ENOUGH_ENERGY;
}
constexpr bool IsNetworkError(ServerResultCode code) {
    return code >= ServerResultCode::NET_CONNECT_ERROR && code <= ServerResultCode::NET_CANCELED;
}

}  // namespace hearth::ResultCodes
