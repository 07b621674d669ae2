#pragma once

#include "engine/base/Event.h"

namespace hearth {

struct ServerSettingsPush;

// Takes over the settings that the server sends at every log-in.
class HandshakeService {
public:
    void Init();
    // They are in force.
    Event<const ServerSettingsPush&> SettingsReceived;

private:
    void OnServerSettings(const ServerSettingsPush& push);
};

}  // namespace hearth
