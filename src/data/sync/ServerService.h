#pragma once

#include "data/sync/GameServerClient.h"

namespace hearth {

class PlayerProfile;

// What all services that talk to the game server have in common.
class ServerService {
public:
    // Accepts the answer to this very request, when it is one of these kinds.
    template <class... Responses>
    static ServerCommandChannel::Matcher ResponseFor(Shared<GameRequest> request) {
        return [request = std::move(request)](const NetMessage& message) {
            const auto* const response = dynamic_cast<const GameResponse*>(&message);
            return response && response->requestId == request->id &&
                   ((dynamic_cast<const Responses*>(response) != nullptr) || ...);
        };
    }

protected:
    ServerService();

    // One line for every refusal.
    static void LogErrorResponse(const GameResponse& response);

    PlayerProfile& profile_;
    GameServerClient& client_;
};

}  // namespace hearth
