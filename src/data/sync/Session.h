#pragma once

#include "engine/base/Event.h"

namespace hearth {

struct EnterAccountStructure;
struct ServerSettingsPush;

// How far the game has come with the server, for whoever wants to hear of it: the first answer makes the player known,
// and each one may change what the player has. What the game does at a log-in is written down in
// app/start/LoginSteps.cpp.
class Session {
public:
    Session();

    // The server's state of the player has come in this run.
    bool IsProfileReady() const { return isProfileReady_; }

    // The server has changed what the player has, or has told what time it is. The flags: whether the counters of stars
    // and of credits may show it at once, or something flies there first.
    Event<bool, bool> ProfileUpdated;
    // The server has let the player in. Once more when the player changes to another profile, and again and again in a
    // game that stays open.
    Event<const EnterAccountStructure&> LoggedIn;
    // The same without a log-in: the game may have missed some of it.
    Event<const EnterAccountStructure&> AccountRenewed;

    // For those who bring the server's answers, in this order.
    void OnProfileUpdated(bool updateStars, bool updateCredits);
    void OnLoginResponse(const EnterAccountStructure& account);

private:
    void OnServerSettings(const ServerSettingsPush& push);

    bool isProfileReady_ = false;
};

}  // namespace hearth
