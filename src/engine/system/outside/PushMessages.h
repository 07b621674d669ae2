#pragma once

#include <string>

#include "engine/base/Event.h"

namespace hearth {

// The service that can call players back while the game is closed.
class PushMessages {
public:
    virtual ~PushMessages() = default;

    // The name by which this installation is reached; it may come at any time, or never.
    Event<const std::string& /*token*/> TokenReceived;
};

}  // namespace hearth
