#pragma once

#include "engine/base/Event.h"

namespace hearth {

class PlayerProfile;
struct EnterAccountStructure;
struct ServerSettingsPush;

// Begins the player's session when the server has accepted the log-in, and shows everywhere what the player has
// whenever an answer of the server has changed it.
class ProfileInitController {
public:
    ProfileInitController();

    // Once, as soon as there is a player, even without the server.
    void OnProfileInitialized();

    // After the first synchronisation, in this order. The account comes once more when the player changes to another
    // profile.
    void OnProfileUpdated(bool updateStars, bool updateCredits);
    void OnSyncReady();
    void OnLoginResponse(const EnterAccountStructure& account);
    void SetLoginCount(int count);

    void OnServerSettings(const ServerSettingsPush& push);

    // The server's state of the player has come in this run.
    bool IsProfileReady() const { return isProfileReady_; }
    // What the player has, or what time it is, has changed.
    Event<> ParametersUpdated;

private:
    void ShowProfileId();
    void QueueLoginPopups(const EnterAccountStructure& account);

    PlayerProfile& profile_;
    bool isInitialized_ = false, isProfileReady_ = false, isStarted_ = false;
};

}  // namespace hearth
