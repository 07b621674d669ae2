#pragma once

#include <functional>
#include <optional>
#include <string>

#include "server/core/DeviceCopy.h"
#include "server/core/Session.h"

namespace hearth::server {

// Of server and device, whatever one has lost the other one may still have. Once, at the server's start.
class Rescue {
public:
    // For a server that has no device beside it.
    Rescue() = default;
    // `serverKey` is in this server's address: any other one numbers its players in the same way. Without `isWanted`
    // nobody is asked.
    Rescue(std::optional<DeviceCopy> device, std::function<bool()> isWanted, std::string serverKey);

    // For an account whose newest save can't be read: the player says whether to go on from the device's copy. False
    // when it isn't newer, or isn't wanted.
    bool Mend(Account& account);
    // For what is missing or came back from an old copy, so that nobody could tell from reading it.
    void Reunite(AccountStore& accounts) const;

private:
    bool IsFromThisServer() const;
    bool IsFromThisMachine() const;

    std::optional<DeviceCopy> device_;
    std::function<bool()> isWanted_;
    std::string serverKey_;
    bool isRefused_ = false;
};

// For somebody who goes on from the device's copy. It doesn't tell which awards were taken for what the player had
// done, so all of them count as taken, and the first orders as handed in: else they would come twice.
void CountAwardsAsTaken(Session& session);

}  // namespace hearth::server
