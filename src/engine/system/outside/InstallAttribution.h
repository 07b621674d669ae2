#pragma once

#include <map>
#include <string>

#include "engine/base/Event.h"

namespace hearth {

// The service that knows which advertisement a player came from.
class InstallAttribution {
public:
    virtual ~InstallAttribution() = default;

    virtual void Start(const std::string& developerKey, const std::string& applicationId, bool isDebug) = 0;
    // The player's account with a sign-in service, empty for none.
    virtual void SetCustomerUserId(const std::string& id) = 0;
    virtual void SetUninstallToken(const std::string& token) = 0;
    // Its name for this installation.
    virtual std::string InstallId() = 0;
    virtual void SendEvent(const std::string& name, const std::map<std::string, std::string>& parameters) = 0;

    // Texts in JSON: where the player came from, and the link that opened the game.
    Event<const std::string&> ConversionDataReceived, ConversionDataFailed, OpenedByLink, OpenedByLinkFailed;
};

}  // namespace hearth
