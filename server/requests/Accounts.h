#pragma once

#include <map>
#include <string>

#include "server/core/DeviceCopy.h"
#include "server/core/Session.h"

namespace hearth::server {

// Names of the headers by which the game says who it is, in small letters.
using Headers = std::map<std::string, std::string>;

struct Identity {
    Account* account = nullptr;  // none: the game shall sign in again
    std::string device;
    std::string newToken;  // none when the game has a good one
    ServerResultCode error = ServerResultCode::UNAUTHORIZED;
};

// By the user token, or by the account of the device or sign-in service; that one gets a profile when it has none yet.
Identity Identify(AccountStore& accounts, const Headers& headers);

// Gives the account a new token, which only its owner ever sees in full.
std::string IssueToken(Account& account, const std::string& device);

// From then on the device signs in to this account.
void LinkDevice(Account& account, const DeviceCopy& device);

// The profile as on the first day. Who the player is stays.
void StartOver(Session& session);

}  // namespace hearth::server
