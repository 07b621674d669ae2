#pragma once

namespace hearth {

struct ServerSettingsPush;

// Takes over the settings that the server sends at every log-in.
class HandshakeService {
public:
    void Init();

private:
    void OnServerSettings(const ServerSettingsPush& push);
};

}  // namespace hearth
