#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "server/core/AccountStore.h"
#include "server/core/Content.h"
#include "server/requests/Accounts.h"
#include "server/requests/Requests.h"
#include "server/requests/Rescue.h"

namespace hearth::server {

struct Answer {
    bool isUnderstood = true;  // false: the body was no request
    std::string body;
    std::string newToken;
};

// The server without its door: from the bytes of a request to the bytes of its answer. One thread at a time.
class Game {
public:
    Game(const std::filesystem::path& content, const std::filesystem::path& accounts, std::uint64_t seed,
         Rescue rescue = {}, bool takesSlips = false);

    Answer Handle(std::string_view body, const Headers& headers, int now);

    // With the next answer the game gets a newer configuration, or hears that it is too old.
    void PushConfigs(ConfigUpdateType type);
    void PushVersion(int lowest);
    // The next synchronisation is refused, with the server's profile.
    void RefuseNextSync() { refusesSync_ = true; }

private:
    // Does what is asked for and saves it. None when the request has no answer.
    std::shared_ptr<GameResponse> Play(Session& session, const GameRequest& request, bool hasNewToken);
    Answer Refuse(const GameRequest& request, ServerResultCode code) const;

    Content content_;
    AccountStore accounts_;
    Requests requests_;
    Random random_;
    std::vector<CommandEnvelope> pushes_;
    bool refusesSync_ = false;

    // The last exchange of each device that asked just now. The network may bring a request twice, and what it asks for
    // is done once.
    struct Exchange {
        int time = 0;
        std::string request;
        Answer answer;
    };
    std::map<std::pair<int, std::string>, Exchange> last_;  // by player and device
};

}  // namespace hearth::server
