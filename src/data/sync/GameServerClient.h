#pragma once

#include <string>
#include <string_view>

#include "core/Holds.h"
#include "net/ServerCommandChannel.h"

namespace hearth {

struct VersionPush;

// The road to the server as the game uses it: it says who is playing, shows the player that something takes long or
// went wrong, and signs in again when the server has forgotten the player.
class GameServerClient : public ServerCommandChannel {
public:
    GameServerClient();

    // From now on requests go out. Those that wait go with the next one.
    void Init();
    // Says anew who is playing. To be called after another account or token was stored.
    void InitHeaders();

    // Shows the loading overlay while an exchange takes long, unless somebody shows it already.
    bool AutoLoadingOverlay = true;
    // Also tells the log when a quiet request fails.
    bool LogFailures = false;

private:
    bool IsReady() const override { return isReady_; }
    std::string Url() const override;
    const char* TokenPreferenceKey() const override;
    void HandleFailure(const PendingCommand& command, const Outcome& outcome) override;

    void SetSignInHeaders();
    void OnExchangeCompleted(const GameRequest& request, ServerStatus status, int elapsed, int frames);
    void OnRequestLagged(const GameRequest& request, int lag, int frames);
    void AuthErrorHandler(const NetMessage& message);
    void OnVersionPush(const VersionPush& push);

    bool isReady_ = false;
    Holds::Hold waiting_;  // of an exchange that takes long
};

// "0.1.2.3" as one number, a byte for each part, and back.
int PackVersion(std::string_view text);
std::string VersionText(int version);

}  // namespace hearth
