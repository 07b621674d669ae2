#pragma once

#include <string_view>

namespace hearth::server {

// Logs an event that the game reports, {"deviceId": "...", "eventType": "..."}. False when the body is no object of
// texts.
bool TakeEvent(std::string_view body);

}  // namespace hearth::server
