#pragma once

#include <string>
#include <vector>

#include "engine/base/Random.h"
#include "protocol/ServerResultCode.h"
#include "protocol/framing/CommandEnvelope.h"
#include "protocol/message/GameMessage.h"
#include "server/core/Account.h"
#include "server/core/AccountStore.h"
#include "server/core/Content.h"

namespace hearth::server {

// Thrown by the handler of a request: the player gets the code, and whatever was changed before is undone.
class Refusal : public Error {
public:
    explicit Refusal(ServerResultCode code, std::string message = {},
                     std::source_location where = std::source_location::current())
        : Error("Refusal", std::move(message), where), code(code) {}

    const ServerResultCode code;
};

// What the handler of a request works with: who asks, when, and what there is.
class Session {
public:
    Session(Account& account, AccountStore& accounts, const Content& content, Random& random, int now,
            std::string device)
        : account(account), accounts(accounts), content(content), random(random), now(now), device(std::move(device)) {}

    ProfileStructure& Profile() { return *account.profile; }
    int Day() const { return now / 86400; }

    // Goes out before the response, as it is now.
    void Push(const NetMessage& message) { before.push_back(CommandEnvelope::Pack(message)); }
    void PushAfter(const NetMessage& message) { after.push_back(CommandEnvelope::Pack(message)); }

    Account& account;
    AccountStore& accounts;
    const Content& content;
    Random& random;
    const int now;
    const std::string device;
    // The purchase key, when the player watched a video for it.
    std::string paidByVideo;
    std::vector<CommandEnvelope> before, after;
};

}  // namespace hearth::server
