#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Callback.h"

namespace hearth {

// The game's front to the service that knows which advertisement a player came from. What is sent before it was started
// is kept.
class InstallAttributionBehaviour {
public:
    void Start();
    bool IsReady() const { return isReady_; }

    void SendEvent(const std::string& name, const std::map<std::string, std::string>& parameters = {});

    // The server is told both: the service's name for this installation, and what is known of the player's way here.
    std::string AttributionId;
    std::string ReferenceLink;  // empty until the service knows it

private:
    void OnOpenedByLink(const std::string& json);
    void SetReferenceLink(const std::string& link);
    // It may have something for this player in the shop.
    void TellServer() const;

    bool isReady_ = false;
    std::vector<Action> held_;
};

}  // namespace hearth
