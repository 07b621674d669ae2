/*
 * Gives the derived services the shared player profile and server client from GameRegister, and
 * turns a refused response into a single error entry in the log.
 */
#include "data/sync/ServerService.h"

#include "core/GameRegister.h"
#include "core/logging/MobileLogger.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "protocol/message/MessageTypes.h"

namespace hearth {

ServerService::ServerService()
    : profile_(GameRegister::Get<PlayerProfile>()), client_(GameRegister::Get<GameServerClient>()) {}

void ServerService::LogErrorResponse(const GameResponse& response) {
    const std::string what = Format("Got error code: {0}({1}):'{2}' in response", EnumName(response.ResultCode()),
                                    response.errCode, OneLine(response.errMessage));
    // With its request attached, the entry tells what was refused; otherwise the full response is
    // all there is to identify it by.
    if (response.request)
        MobileLogger::Error(what + " to >> " + MessageText(*response.request), true);
    else
        MobileLogger::Error(what + ", full response << " + MessageText(response));
}

}  // namespace hearth
