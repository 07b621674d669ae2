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

    // Of the device, empty for none. The server hears of a new one.
    void SetAdvertisingId(const std::string& id);

    // The server is told both: the service's name for this installation, and what is known of the player's way here.
    std::string AttributionId;
    std::string ReferenceLink;  // empty until the service knows it

private:
    void OnOpenedByLink(const std::string& json);
    void SetReferenceLink(const std::string& link);
    // When it knows the player. It may have something for them in the shop.
    void TellServer() const;
    void SendTrackingInfo() const;

    bool isReady_ = false;
    std::vector<Action> held_;
};

}  // namespace hearth
