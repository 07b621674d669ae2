#pragma once

#include "core/Holds.h"
#include "data/platform/PlatformServices.h"
#include "data/sync/ServerService.h"

namespace hearth {

struct InitialSyncResponse;
struct LinkProfileResponse;
struct PlatformAccountResponse;

// Binds the player's game to an account of a sign-in service, so that it is there on another device too. When that
// account has a game already, the player may go on with that one, after a restart.
class LinkedProfileHandler : public ServerService {
public:
    // Asks the player to sign in, if the server wants that and it hasn't been done. For after the log-in.
    void OfferAccountLink();
    void ChangeCredentials(PlatformCredentials credentials);

private:
    void OnAccountAnswer(const PlatformAccountResponse& response);
    void OfferOtherHouse(int profileId, int level);
    void Link(int profileId, ServerCommandChannel::ErrorHandler onNoAnswer);
    void OnLinked(int profileId, const LinkProfileResponse& response);
    void HandleLinkedProfileChange(const InitialSyncResponse& response);
    void AskToRestart();

    PlatformCredentials credentials_;
    Holds::Hold waiting_;  // for the other house
};

}  // namespace hearth
