#pragma once

#include <string>

#include "data/sync/ServerService.h"
#include "engine/base/Event.h"
#include "engine/record/Shared.h"

namespace hearth {

struct ConfigsPush;
enum class ConfigUpdateType : std::int32_t;

// Puts the configuration that the server sends into force, and keeps enough of it on the device for the next start.
class ConfigService : public ServerService {
public:
    ConfigService();
    // Begins with what the device has kept; the server's will follow.
    void Init();

    // What the player sees follows the server's latest configuration. Else items may be missing, and the board must not
    // be sent as the player's.
    bool IsConfigActual() const;
    const std::string& AppliedConfigVersion() const { return appliedVersion_; }
    // Any configuration was applied, kept or new.
    bool IsLoaded() const { return isLoaded_; }

    // A configuration is in force: that which the device has kept, or a new one. Whoever needs a table that neither the
    // ResourceManager nor the EventBoardsConfig holds, such as that of the diary, takes it from here. What the device
    // keeps lacks some of them.
    Event<const ConfigsPush&> ConfigsReceived;
    // For services that are made later: hears at once the one that is in force, and all that come.
    void Follow(Callback<void(const ConfigsPush&)> listener);

private:
    void OnConfigsPush(const ConfigsPush& push);
    // Answers whether all of it is in force.
    bool ApplyConfig(const ConfigsPush& config);
    void HandleUpdateType(ConfigUpdateType type);
    Routine RestartPrompt();

    std::string appliedVersion_, serverVersion_;
    bool isLoaded_ = false;
    Shared<const ConfigsPush> last_;
    Holds::Hold waiting_;  // for the restart
};

}  // namespace hearth
