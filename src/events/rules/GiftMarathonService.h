#pragma once

#include "engine/base/Event.h"
#include "engine/record/Maybe.h"
#include "protocol/ServerResultCode.h"

namespace hearth {

class PlayerProfile;
class ServerClock;
struct GiftMarathonConfigRecord;

// A row of presents, each of which opens when the one before it was taken. It is there for a few days; after a pause
// comes the next one that the configuration names. The server makes it up and knows how far the player is.
class GiftMarathonService {
public:
    GiftMarathonService();

    // It runs, and something is left to take.
    bool IsMarathonActive() const;
    // Six presents are seen at a time, else three.
    bool HasSixSteps() const;

    bool CanGenerateMarathon() const;
    // Begins the next one. When the server refuses, the player is told.
    void GenerateMarathon();
    Event<> Beginning;  // the server is asked for it
    Event<> Begun;

private:
    Maybe<GiftMarathonConfigRecord> Config() const;  // of the player's last marathon

    PlayerProfile& profile_;
    ServerClock& clock_;
};

}  // namespace hearth
